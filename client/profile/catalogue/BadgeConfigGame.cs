using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The badges and their kinds.</summary>
public sealed class BadgeConfigGame
{
    /// <summary>
    /// Fills the lists of badges and ribbons from the built-in configuration and marks the badges
    /// that the server reports as owned. Unlike frames, which are matched by Id, badges are matched
    /// by their place in the list.
    /// </summary>
    public BadgeConfigGame()
    {
        Catalogue.Table(ConfigGameType.BadgeItemConfigVersion2, badgeItems, BadgeItem.Keys);
        Catalogue.Table(ConfigGameType.BadgeTitleItemConfigVersion, badgeTitleItems, BadgeTitleItem.Keys);
        Api.AddPlayerParameterListener(PlayerParameterCode.OwnedBadges, value => SetOwned(WireValue.List(value, WireValue.Int)));
    }

    public List<BadgeItem> badgeItems { get; } = [];
    public List<BadgeTitleItem> badgeTitleItems { get; } = [];

    /// <summary>None for an empty slot, whose number is negative.</summary>
    public BadgeItem? GetBadgeItem(int id) => id < 0 || badgeItems.Count == 0 ? null : Catalogue.At(badgeItems, id);

    public BadgeTitleItem GetBadgeTitleItem(int titleId) => Catalogue.At(badgeTitleItems, titleId);

    /// <summary>The player has these, and those that everybody has.</summary>
    public void SetOwned(IEnumerable<int> places)
    {
        // With places 0 and 2, the first and third badges are marked and the others unmarked; a
        // number outside the table matches nothing. Free badges still read as owned.
        var owned = places.ToHashSet();
        for (int i = 0; i < badgeItems.Count; i++)
        {
            badgeItems[i].Owned = owned.Contains(i);
        }
    }
}

public sealed partial class IngameManager
{
    public BadgeConfigGame badgeConfigGame { get; } = new();
}
