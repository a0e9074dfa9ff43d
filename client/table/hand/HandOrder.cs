namespace Velmora.Client;

/// <summary>The orders in which a hand can be laid out.</summary>
public static class HandOrder
{
    public const int RunsFirst = 0;
    public const int GroupsFirst = 1;
    public const int Plain = 2;

    /// <summary>What the sort button does next.</summary>
    public static int Next(int sortTypeId) => sortTypeId + 1 >= 3 ? RunsFirst : sortTypeId + 1;

    public static List<CustomCard> Sort(IEnumerable<CustomCard> hand, int sortTypeId)
    {
        // From 3 up to 2, as the cards rank in play.
        List<CustomCard> rest = [.. hand.OrderBy(static c => c.IsTwo).ThenBy(static c => c.CardValue).ThenBy(static c => c.CardType)];
        return sortTypeId switch
        {
            RunsFirst => [.. TakeRuns(rest), .. TakeGroups(rest), .. rest],
            GroupsFirst => [.. TakeGroups(rest), .. TakeRuns(rest), .. rest],
            _ => rest,
        };
    }

    private static List<CustomCard> TakeGroups(List<CustomCard> rest) =>
        Take(rest, [.. rest.GroupBy(static c => c.CardValue).Where(static g => g.Count() >= 2).SelectMany(static g => g)]);

    /// <summary>One card of each value that stands in three or more consecutive ones.</summary>
    private static List<CustomCard> TakeRuns(List<CustomCard> rest)
    {
        var first = rest.Where(static c => !c.IsTwo).DistinctBy(static c => c.CardValue).ToDictionary(static c => (int)c.CardValue);
        bool IsRun(int start) => first.ContainsKey(start) && first.ContainsKey(start + 1) && first.ContainsKey(start + 2);
        return Take(rest, [.. first.Where(c => IsRun(c.Key - 2) || IsRun(c.Key - 1) || IsRun(c.Key)).Select(static c => c.Value)]);
    }

    private static List<CustomCard> Take(List<CustomCard> rest, List<CustomCard> taken)
    {
        rest.RemoveAll(taken.Contains);
        return taken;
    }
}
