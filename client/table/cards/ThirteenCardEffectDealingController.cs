/*
 * Flies a fixed set of card backs from the middle to one target. StartEffect is an iterator that
 * launches a card, then yields before the next, and calls done after the last wait. Hide clears
 * the sprites but doesn't end that iterator, so its routine must be disposed first, or it would
 * show further cards.
 */
using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Deals card backs from the deck in the middle to another player, one by one.</summary>
public sealed class ThirteenCardEffectDealingController
{
    private const int Cards = 13;
    private const double Between = 0.2;
    private const double Flight = 0.4;
    private const double Rest = 0.5;
    private readonly Sprite[] arrayCard;
    private readonly Point target;

    public ThirteenCardEffectDealingController(SpriteLayer layer, Point target)
    {
        this.target = target;
        arrayCard = [.. Enumerable.Range(0, Cards).Select(_ => layer.Add(new Sprite(Art.Of(TableSet.CardBack)) { Width = TablePlaces.PileWidth, Z = 50, IsVisible = false }))];
    }

    public Art Back { set => Array.ForEach(arrayCard, c => c.Art = value); }

    public void Hide()
    {
        foreach (var card in arrayCard)
        {
            Tween.Kill(card);
            card.IsVisible = false;
        }
    }

    public IEnumerable<Wait> StartEffect(Action done)
    {
        foreach (var card in arrayCard)
        {
            (card.X, card.Y, card.Rotation, card.Scale, card.IsVisible) = (TablePlaces.Middle.X, TablePlaces.Middle.Y, 45, 0.8, true);
            card.MoveTo(target.X, target.Y, Flight).Real();
            card.RotateTo(0, Flight).Real();
            card.ScaleTo(TablePlaces.BackWidth / TablePlaces.PileWidth, Flight).Real();
            // Hides the back 0.9 after its launch: 0.4 of flight and 0.5 of rest. With launches
            // 0.2 apart, up to five are visible together.
            card.Run(Flight + Rest, static _ => { }).Done(() => card.IsVisible = false);
            yield return Between;
        }

        done();
    }
}
