using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's cards at the bottom of the table, as the hand has them: what is selected stands out.</summary>
public sealed class HandRow(SpriteLayer layer)
{
    private const double SortTime = 0.2;
    private const double CloseRanks = 0.15;
    private const double CardFlight = 0.4;
    private readonly ThirteenCardItemController[] thirteenCardItemControllers =
        [.. Enumerable.Range(0, Deck.HandSize).Select(i => new ThirteenCardItemController(layer, TablePlaces.HandWidth, 100 + i))];

    /// <summary>Where the player's last play lay in the hand: from there it flies to the table.</summary>
    public Point viTriDanh { get; private set; } = TablePlaces.MyHand;

    private IEnumerable<ThirteenCardItemController> Shown => thirteenCardItemControllers.Where(static v => v.IsShown);

    /// <summary>The card of the hand at a place of the layer.</summary>
    public CustomCard? CardAt(Point place) => layer.SpriteAt(place)?.Tag is ThirteenCardItemController view && thirteenCardItemControllers.Contains(view) ? view.item : null;

    /// <summary>Lays out all that the player holds.</summary>
    public void Show(LiveHand hand)
    {
        Hide();
        for (int i = 0; i < hand.MyCards.Count; i++)
        {
            Lay(hand, i).Turn(SortTime);
        }
    }

    public void Hide() => Array.ForEach(thirteenCardItemControllers, static v => v.Hide());

    /// <summary>A card comes from the deck to its place.</summary>
    public void Deal(LiveHand hand, int index)
    {
        var view = Lay(hand, index);
        view.Put(TablePlaces.Middle.X, TablePlaces.Middle.Y, 45, 0.72);
        view.FlyHome(CardFlight);
    }

    /// <summary>Follows the hand: what was played is gone, the others close ranks, what is selected stands out.</summary>
    public void Follow(LiveHand hand)
    {
        ThirteenCardItemController[] gone = [.. Shown.Where(v => !hand.MyCards.Contains(v.item!))];
        if (gone.Length > 0)
        {
            viTriDanh = gone[0].Place;
            Array.ForEach(gone, static v => v.Hide());
            int i = 0;
            foreach (var view in Shown)
            {
                view.Lie(TablePlaces.Hand(i++, hand.MyCards.Count), CloseRanks);
            }
        }

        foreach (var view in Shown)
        {
            view.IsSelected = hand.CardSelects.Contains(view.item!);
        }
    }

    private ThirteenCardItemController Lay(LiveHand hand, int index)
    {
        var view = thirteenCardItemControllers[index];
        view.Item = hand.MyCards[index];
        view.Lie(TablePlaces.Hand(index, hand.MyCards.Count));
        return view;
    }
}
