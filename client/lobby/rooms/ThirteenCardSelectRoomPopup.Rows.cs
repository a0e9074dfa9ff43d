using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Which tables the list shows, and in which order.</summary>
public partial class ThirteenCardSelectRoomPopup
{
    public enum TabType
    {
        Beginner = 0,
        Nouv = 1,
        Rich = 2,

        /// <summary>For the staff.</summary>
        Admin = 3,
    }

    /// <summary>The first three put the tables of one mode before the others.</summary>
    public enum SortType
    {
        /// <summary>The card-count mode.</summary>
        WTA = 0,
        CLASSIC = 1,
        ANNIHILATION = 2,
        WAGERUP = 3,
        WAGERDOWN = 4,

        /// <summary>The most players first.</summary>
        PLAYERUP = 5,

        /// <summary>The fewest players first.</summary>
        PLAYERDOWN = 6,
    }

    /// <summary>The order of the modes for each of the first sorts.</summary>
    private static readonly ThirteenCardGameMode[][] ModeOrders =
    [
        [ThirteenCardGameMode.CardCountMode, ThirteenCardGameMode.AnnihilationMode, ThirteenCardGameMode.BasicMode],
        [ThirteenCardGameMode.BasicMode, ThirteenCardGameMode.AnnihilationMode, ThirteenCardGameMode.CardCountMode],
        [ThirteenCardGameMode.AnnihilationMode, ThirteenCardGameMode.CardCountMode, ThirteenCardGameMode.BasicMode],
    ];

    /// <param name="isCoinAsc">Where modes come first: the low stakes of each before the high ones.</param>
    /// <param name="isAdmin">Administrators see full tables everywhere, and empty ones where modes come first.</param>
    public static List<RoomBase> Choose(IEnumerable<RoomBase> rooms, TabType tab, SortType sort, bool isCoinAsc, bool isAdmin)
    {
        bool isByMode = sort <= SortType.ANNIHILATION;
        bool showsEmpty = isAdmin && isByMode && tab != TabType.Admin;
        var chosen = rooms.Where(r => r is { HasExists: true, CanShowInTableList: true } && ModeOf(r) is { } mode && (r.CurrentPlayerCount > 0 || showsEmpty) && Fits(r, mode, tab, isAdmin));
        return
        [
            .. sort switch
            {
                SortType.WAGERUP => chosen.OrderBy(static r => r.Coin),
                SortType.WAGERDOWN => chosen.OrderByDescending(static r => r.Coin),
                SortType.PLAYERUP => chosen.OrderByDescending(static r => r.CurrentPlayerCount),
                SortType.PLAYERDOWN => chosen.OrderBy(static r => r.CurrentPlayerCount),
                _ => chosen.OrderBy(r => Array.IndexOf(ModeOrders[(int)sort], ModeOf(r)!.Value)).ThenBy(r => isCoinAsc ? r.Coin : -r.Coin),
            },
        ];
    }

    /// <summary>Null when the table has no mode that this client knows.</summary>
    private static ThirteenCardGameMode? ModeOf(RoomBase room) =>
        room.CustomRoomProperties?.GetValueOrDefault(RoomProperty.GameMode) is byte mode && Enum.IsDefined((ThirteenCardGameMode)mode) ? (ThirteenCardGameMode)mode : null;

    private static bool Fits(RoomBase room, ThirteenCardGameMode mode, TabType tab, bool isAdmin)
    {
        if (tab == TabType.Admin)
        {
            return true;
        }

        var stakes = RankGoldTab.All[(int)tab];
        return room.Coin >= stakes.MinGold[(int)mode] && (tab == TabType.Rich || (room.Coin <= stakes.MaxGold[(int)mode] && (isAdmin || room.CurrentPlayerCount < room.MaxPlayer)));
    }
}
