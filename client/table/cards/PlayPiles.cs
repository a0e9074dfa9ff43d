using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The plays in the middle of a table, a pile for each: the newest is lit, the ones before it lie darker behind.</summary>
public sealed class PlayPiles(SpriteLayer layer, TextInTableController caption)
{
    private readonly List<DisplayCardInTableController> displayCardInTableShows = [];

    /// <summary>What lies there, the oldest first.</summary>
    public IEnumerable<IReadOnlyList<CustomCard>> Shown => displayCardInTableShows.Where(static p => p.IsShown).Select(static p => p.Cards.ToArray());

    /// <param name="plays">The oldest first, each with the place that it comes from and how large it begins there.</param>
    /// <param name="flyTime">How long a new one takes to the middle.</param>
    /// <param name="callTime">How long a strong one is called out.</param>
    public void Show(IReadOnlyList<(CustomCard[] Cards, Point From, double Scale)> plays, double flyTime, double callTime)
    {
        while (displayCardInTableShows.Count < plays.Count)
        {
            displayCardInTableShows.Add(new(layer, displayCardInTableShows.Count, caption));
        }

        for (int i = 0; i < plays.Count; i++)
        {
            displayCardInTableShows[i].SetDisplayCard(plays[i].Cards, plays[i].From, plays[i].Scale, i < plays.Count - 1, flyTime, callTime);
        }

        displayCardInTableShows.Skip(plays.Count).ToList().ForEach(static p => p.Hide());
    }

    /// <summary>They step back behind what is shown over the table.</summary>
    public void Dim() => displayCardInTableShows.ForEach(static p => p.Dim());
}
