/*
 * Shows one play as a row of pooled cards. SetDisplayCard fills the row, moves it by a tween from
 * its last place to the newest or the older spot, and calls out a strong play. The tween goes
 * through Lay, which records place, so the next move starts where the row was last laid. Hide
 * clears IsShown, so the next play begins at its own startPos.
 */
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One play on the table: it flies from where it was played to the middle. Strong ones are called out.</summary>
public sealed class DisplayCardInTableController(SpriteLayer layer, int order, TextInTableController caption)
{
    private const double SameSpot = 20;

    /// <summary>What flies is over the hand that it comes from.</summary>
    private const double Above = 150;
    private readonly List<ThirteenCardItemController> cards = [];
    /// <summary>
    /// Neighbouring piles lean differently: orders 0 to 4 give -2, 0, 2, -1, 1, then it repeats.
    /// </summary>
    private readonly double lean = ((order * 7) % 5) - 2;
    private Tween? tweener;
    private Point place;

    public bool IsShown { get; private set; }

    /// <summary>What lies there.</summary>
    public IEnumerable<CustomCard> Cards => cards.Where(static c => c.IsShown).Select(static c => c.item!);

    /// <param name="startScale">How large the cards are where they were played.</param>
    public void SetDisplayCard(IReadOnlyList<CustomCard> play, Point startPos, double startScale, bool isBlack, double timerFlyAnimation, double timerDisplayAnimation)
    {
        var target = isBlack ? TablePlaces.Older : TablePlaces.Newest;
        bool isNew = !IsShown;
        // Read before place changes below. A pile going from Older (y 272) back to Newest (y 386)
        // is 114 away, so it is called out again; one that turns black is not.
        bool isLoud = isNew || (!isBlack && Point.Distance(place, target) > SameSpot);
        tweener?.Finish();
        if (isNew)
        {
            place = startPos;
        }

        IsShown = true;
        Fill(play, isBlack);
        double scale = isNew ? startScale : 1;
        if (isNew || place != target)
        {
            var from = place;
            cards.ForEach(c => c.Z = isNew ? Above : order);
            tweener = Tween.Run(this, timerFlyAnimation, t => Lay(from + ((target - from) * t), scale + ((1 - scale) * t))).Ease(Ease.OutQuad)
                .Done(() => cards.ForEach(c => c.Z = order));
            // Setting Item puts a card at its home, which is not set here, so the row must be laid
            // at its start at once.
            Lay(from, scale);
        }
        else
        {
            Lay(place, 1);
        }

        if (isLoud)
        {
            CallOut(play, timerDisplayAnimation);
        }
    }

    /// <summary>Steps back behind what is shown over the table.</summary>
    public void Dim() => cards.ForEach(static c => c.SetBlack(true));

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

            // The Item setter also moves the card and kills its tween, so a card that already
            // shows the right face is left alone.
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
            // Centred on the play: three cards give -1, 0, 1, so at scale 1 with a step of 50 they
            // lie at x 590, 640 and 690.
            double from = i - ((count - 1) / 2d);
            cards[i].Put(at.X + (from * step * scale), at.Y + (from * lean), lean, scale);
        }
    }

    private void CallOut(IReadOnlyList<CustomCard> play, double seconds)
    {
        CustomCard[] cards = [.. play];
        // The first match wins, so a play that passes both pair checks is called as four pairs. An
        // empty key means no call.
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
