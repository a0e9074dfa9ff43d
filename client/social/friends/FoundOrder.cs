namespace Velmora.Client;

/// <summary>The order in which found players are shown: whose name is nearest to what was typed comes first.</summary>
internal static class FoundOrder
{
    /// <summary>How a name may fit, the best way first.</summary>
    private static readonly Func<string, string, bool>[] Ways =
    [
        static (name, typed) => name == typed,
        static (name, typed) => Lower(name) == Lower(typed),
        static (name, typed) => name.Split(' ').Contains(typed),
        static (name, typed) => Lower(name).Split(' ').Contains(Lower(typed)),
        static (name, typed) => Folded(name).Split(' ').Contains(Folded(typed)),
        IsWithin,
        static (name, typed) => name.Contains(typed, StringComparison.Ordinal),
        static (name, typed) => CommonHelper.NormalizeString(name, false) == CommonHelper.NormalizeString(typed, false),
    ];

    /// <summary>Those who fit equally well stay as the server has them, but where the keyword is only a part of the name, short names come first.</summary>
    public static List<FriendItem> Of(IEnumerable<FriendItem> found, string typed) =>
    [
        .. found.Select(f => (Friend: f, Way: WayOf(f.UserUnit?.DisplayName, typed)))
            .OrderBy(static f => f.Way).ThenBy(static f => f.Way < Ways.Length && Ways[f.Way] == IsWithin ? f.Friend.UserUnit!.DisplayName.Length : 0)
            .Select(static f => f.Friend),
    ];

    /// <summary>A name that has not come yet fits in no way.</summary>
    private static int WayOf(string? name, string typed) =>
        !string.IsNullOrEmpty(name) && Array.FindIndex(Ways, way => way(name, typed)) is >= 0 and var way ? way : Ways.Length;

    private static bool IsWithin(string name, string typed) => Folded(name).Contains(Folded(typed), StringComparison.Ordinal);

    private static string Folded(string text) => CommonHelper.NormalizeString(text, true);

    private static string Lower(string text) => text.ToLowerInvariant();
}
