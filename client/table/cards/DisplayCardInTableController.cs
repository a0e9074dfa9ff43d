using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One play on the table: it flies from where it was played to the middle. Strong ones are called out.</summary>
public sealed class DisplayCardInTableController(SpriteLayer layer, int order, TextInTableController caption)
{
    private const double SameSpot = 20;
    private readonly List<ThirteenCardItemController> cards = [];
    private readonly double lean = ((order * 7) % 5) - 2;
    private Tween? tweener;
    private Point place;

    public bool IsShown { get; private set; }

    /// <summary>What lies there.</summary>
    public IEnumerable<CustomCard> Cards => cards.Where(static c => c.IsShown).Select(static c => c.item!);

    public void SetDisplayCard(IReadOnlyList<CustomCard> play, Point startPos, bool isBlack, double timerFlyAnimation, double timerDisplayAnimation)
    {
        var target = isBlack ? TablePlaces.Older : TablePlaces.Newest;
        bool isNew = !IsShown;
        bool isLoud = isNew || (!isBlack && Point.Distance(place, target) > SameSpot);
        tweener?.Finish();
        if (isNew)
        {
            place = startPos;
        }

        IsShown = true;
        Fill(play, isBlack);
        var from = place;
        tweener = Tween.Run(this, timerFlyAnimation, t => Lay(from + ((target - from) * t), isNew ? 0.6 + (0.4 * t) : 1)).Ease(Ease.OutQuad);
        Lay(from, isNew ? 0.6 : 1);
        if (isLoud)
        {
            CallOut(play, timerDisplayAnimation);
        }
    }

    public void Hide()
    {
        tweener?.Kill();
        IsShown = false;
        cards.ForEach(static c => c.Hide());
    }

    private void Fill(IReadOnlyList<CustomCard> play, bool isBlack)
    {
        while (cards.Count < play.Count)
        {
            cards.Add(new ThirteenCardItemController(layer, TablePlaces.PileWidth, order));
        }

        for (int i = 0; i < cards.Count; i++)
        {
            if (i >= play.Count)
            {
                cards[i].Hide();
                continue;
            }

            if (cards[i].item != play[i] || !cards[i].IsShown)
            {
                cards[i].Item = play[i];
            }

            cards[i].SetBlack(isBlack);
        }
    }

    private void Lay(Point at, double scale)
    {
        place = at;
        int count = cards.Count(static c => c.IsShown);
        double step = TablePlaces.PileStep(count);
        for (int i = 0; i < count; i++)
        {
            double from = i - ((count - 1) / 2d);
            cards[i].Put(at.X + (from * step * scale), at.Y + (from * lean), lean, scale);
        }
    }

    private void CallOut(IReadOnlyList<CustomCard> play, double seconds)
    {
        CustomCard[] cards = [.. play];
        var (key, sound) = cards switch
        {
            [{ IsTwo: true }, _, _] => ("table_call_three_twos", MusicType.BaHeoSFX),
            [{ IsTwo: true }, _] => ("table_call_two_twos", MusicType.HaiHeoSFX),
            _ when ThirteenCardPlayerController.HasComboFour(cards, out _) => ("table_call_four", MusicType.BombSFX),
            _ when ThirteenCardPlayerController.HasFourPipePairs(cards, out _) => ("table_call_four_pairs", MusicType.BombSFX),
            _ when ThirteenCardPlayerController.HasThreePipePairs(cards, out _) => ("table_call_three_pairs", MusicType.BombSFX),
            _ => ("", default),
        };
        if (key.Length > 0)
        {
            caption.Show(LocalizationManager.GetText(key), seconds);
            MusicManager.PlaySFS(sound);
        }
    }
}
