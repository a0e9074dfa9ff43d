using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The deck in the middle of the table, and the cards that fly from it while a hand is dealt.</summary>
public sealed class DealingStage
{
    private const int DeckHeight = 4;
    private const double DecoTime = 2;
    private readonly View table;
    private readonly Sprite[] arrayCardsDeco;
    private readonly ThirteenCardEffectDealingController[] arrayGroupCardEffect;
    private readonly List<Routine> dealing = [];

    public DealingStage(View table, SpriteLayer layer)
    {
        this.table = table;
        arrayCardsDeco = [.. Enumerable.Range(0, DeckHeight).Select(i => layer.Add(new Sprite(Art.Of(TableSet.CardBack))
        {
            Width = TablePlaces.PileWidth,
            X = TablePlaces.Middle.X + (i * 2),
            Y = TablePlaces.Middle.Y - (i * 3),
            Z = 40,
            Rotation = -6,
            IsVisible = false,
        }))];
        arrayGroupCardEffect = [.. TablePlaces.Dealt.Select(place => new ThirteenCardEffectDealingController(layer, place))];
    }

    /// <summary>The hand can't be used yet.</summary>
    public bool IsDealing => dealing.Exists(static r => !r.Ended);

    public void PaintBacks()
    {
        var back = Art.Of(TableSet.CardBack);
        Array.ForEach(arrayCardsDeco, c => c.Art = back);
        Array.ForEach(arrayGroupCardEffect, d => d.Back = back);
    }

    /// <summary>The deck lies in the middle, and nobody is dealt to.</summary>
    public void SetDefaultEffectShuffling()
    {
        Stop();
        Array.ForEach(arrayCardsDeco, static c => c.IsVisible = true);
    }

    public void HideDeck() => Array.ForEach(arrayCardsDeco, static c => c.IsVisible = false);

    /// <summary>Ends a deal that is under way.</summary>
    public void Stop()
    {
        dealing.ForEach(static r => r.Dispose());
        dealing.Clear();
        Array.ForEach(arrayGroupCardEffect, static s => s.Hide());
    }

    /// <param name="others">The places on the screen to which cards fly face down.</param>
    /// <param name="myCards">How the player's own cards come; none if he gets none.</param>
    /// <param name="dealt">Called for each of the others when he has all his cards.</param>
    public void StartEffectShuffling(IReadOnlyCollection<int> others, IEnumerable<Wait>? myCards, Action dealt)
    {
        SetDefaultEffectShuffling();
        if (!table.IsLive)
        {
            return;
        }

        dealing.AddRange(others.Select(i => table.Run(arrayGroupCardEffect[i].StartEffect(dealt))));
        if (myCards != null)
        {
            dealing.Add(table.Run(myCards));
        }

        table.Run(IEHideCardDeco(others.Count + (myCards == null ? 0 : 1)));
    }

    private IEnumerable<Wait> IEHideCardDeco(int numPlayer)
    {
        for (int i = 0; i < numPlayer; i++)
        {
            yield return DecoTime / numPlayer;
            arrayCardsDeco[^(i + 1)].IsVisible = false;
        }
    }
}
