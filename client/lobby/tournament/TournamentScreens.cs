/*
 * Ties each tournament popup type to a factory, so a popup is built only when its factory is
 * called.
 */
namespace Velmora.Client;

/// <summary>Tournaments: their lobby, and what opens from there.</summary>
internal static class TournamentScreens
{
    /// <summary>
    /// The rank screen passes ShowType.View and names its Hud parts; the others give only type and
    /// factory and take the defaults of PopupItem.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.ThirteenCardPlayRank, static () => new ThirteenCardPlayRankPopup(), ShowType.View, Hud.Avatar | Hud.TopBar | Hud.Back | Hud.BottomBar | Hud.Chat),
        new(PopupType.RegisterTournament, static () => new RegisterTournamentPopup()),
        new(PopupType.UnRegisterTournament, static () => new UnRegisterTournamentPopup()),
        new(PopupType.ThirteenCardTournamentRewardInfo, static () => new ThirteenCardTournamentRewardInfoPopup()),
        new(PopupType.TournamentInfo, static () => new TournamentInfoPopup()),
        new(PopupType.TournamentLeaderboard, static () => new TournamentLeaderboardPopup()),
    ];
}
