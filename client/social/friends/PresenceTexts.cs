/*
 * Turns a player's status into a localized sentence by trying the cases from top to bottom, so a
 * guarded case must stand before the general one of the same state. An offline player without a
 * last-seen time gets a text with no time in it, while others get the elapsed time from LastSeen.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where a player is, in words.</summary>
public static class PresenceTexts
{
    /// <summary>
    /// In milliseconds. LastSeen divides by it in whole numbers and adds one: 90,000 ms give 1 + 1
    /// = 2 minutes, passed on as 120 seconds. A last-seen time a minute or more ahead of now would
    /// give zero or less and is raised to one minute.
    /// </summary>
    private const long Minute = 60_000;

    /// <param name="now">By the server's clock.</param>
    public static string Of(UserOnlineStatus status, long now) => status.OnlineStatus switch
    {
        OnlineStatus.Offline when status.TsLastSeen == 0 => LocalizationManager.GetText("friends_longoffline"),
        OnlineStatus.Offline => LocalizationManager.GetText("friends_lastonline", ("time", LastSeen(status.TsLastSeen, now))),
        OnlineStatus.OnlineInRoomAsLooker => LocalizationManager.GetText("friends_spectate"),
        OnlineStatus.OnlineInRoomAsPlayer when status.GamePlayMode != ThirteenCardGamePlayMode.Normal => LocalizationManager.GetText("friends_intournament"),
        OnlineStatus.OnlineInRoomAsPlayer => LocalizationManager.GetText(
            "friends_ingame",
            ("rankType", status.IsRank ? LocalizationManager.GetText("friends_ingame_rank_txt") : ""),
            ("gameMode", status.IsRank ? "" : LocalizationManager.GetText(status.GameMode switch
            {
                ThirteenCardGameMode.BasicMode => "friends_ingame_classic_txt",
                ThirteenCardGameMode.CardCountMode => "friends_ingame_cardcount_txt",
                _ => "friends_ingame_annihilation_txt",
            }))),
        _ => LocalizationManager.GetText("friends_online"),
    };

    /// <summary>A minute that has begun counts as a whole one.</summary>
    internal static string LastSeen(long seen, long now) => TimeLook.Words.Write(Math.Max(1, ((now - seen) / Minute) + 1) * 60);
}
