/*
 * Queues hunting results and shows them one after another in a panel that slides in. Show adds to
 * the queue and makes the view visible, which starts Tell through OnEnabled; Tell works until the
 * queue is empty and then hides the view. OnDisabled puts the panel back at its hidden place, from
 * where the next slide starts.
 */
using System.Globalization;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Slides in when the player has hunted pigs: how many of the season they make now, and the place among the hunters.</summary>
public partial class KrostelUIIngame : View
{
    private const double timeStartToEnd = 5;
    private const double timeAmountToTotal = 2;
    private const double timeFX = 0.3;
    private const double Counting = 0.1;
    private const double Hidden = -340;
    private readonly Queue<DataUI> notifyQueue = [];
    private readonly TranslateTransform place = new(Hidden, 0);

    public KrostelUIIngame()
    {
        InitializeComponent();
        (RenderTransform, IsVisible) = (place, false);
    }

    /// <param name="rank">From 1.</param>
    public void Show(int amount, int total, int rank)
    {
        // The entry goes in before the view turns visible, so that Tell finds it. While Tell is
        // busy, a further entry waits for its turn in the loop.
        notifyQueue.Enqueue(new(amount, total, rank));
        IsVisible = true;
    }

    /// <summary>Forgets all of them, at once.</summary>
    public void Dequeue()
    {
        notifyQueue.Clear();
        IsVisible = false;
    }

    protected override void OnEnabled() => Run(Tell());

    protected override void OnDisabled() => place.X = Hidden;

    private IEnumerable<Wait> Tell()
    {
        while (notifyQueue.TryDequeue(out var news))
        {
            // With amount 5 and total 120 this shows 115 and "+5"; two seconds after the slide it
            // counts up to 120 and drops the gain.
            Write(news.total - news.amount, "+" + Text(news.amount));
            textRank.Text = news.rank is > 0 and < LeaderBoardManager.NoRank ? Text(news.rank) : "--";
            yield return Wait.For(Slide(0).Ease(Ease.OutBack));
            yield return timeAmountToTotal;
            Tween.Count(this, news.total - news.amount, news.total, Counting, n => Write(n, ""));
            // The remaining 5 - 2 = 3 seconds include the count of 0.1 seconds, which isn't waited
            // for.
            yield return timeStartToEnd - timeAmountToTotal;
            yield return Wait.For(Slide(Hidden));
        }

        IsVisible = false;
    }

    private Tween Slide(double to)
    {
        double from = place.X;
        return Tween.Run(place, timeFX, part => place.X = from + ((to - from) * part)).Real();
    }

    private void Write(long amount, string gain) => (textAmount.Text, textGain.Text, textGain.IsVisible) = (Text(amount), gain, gain.Length > 0);

    private static string Text(long number) => number.ToString("N0", CultureInfo.CurrentCulture);

    private readonly record struct DataUI(int amount, int total, int rank);
}
