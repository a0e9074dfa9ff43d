/*
 * Checks which tables ThirteenCardSelectRoomPopup.Choose lets through for a tab and a viewer, and
 * in what order. The sample tables go in whole for each row of the theory, and the RoomIds that
 * come out are joined into one string, so a wrong filter and a wrong order both change it. A
 * change to one sample table can therefore alter several expected strings.
 */
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using SortType = Velmora.Client.ThirteenCardSelectRoomPopup.SortType;
using TabType = Velmora.Client.ThirteenCardSelectRoomPopup.TabType;

namespace Velmora.Tests;

/// <summary>Which tables the list shows, and in which order.</summary>
public class RoomRowTests
{
    private const ThirteenCardGameMode Basic = ThirteenCardGameMode.BasicMode;
    private const ThirteenCardGameMode Count = ThirteenCardGameMode.CardCountMode;
    private const ThirteenCardGameMode Duel = ThirteenCardGameMode.AnnihilationMode;

    /// <summary>By number: mode, stake, players, seats.</summary>
    private static readonly RoomBase[] Rooms =
    [
        Room(0, Basic, 500, 2, 4), Room(1, Count, 2_000, 3, 4), Room(2, Duel, 200, 1, 2), Room(3, Basic, 10_000, 4, 4), Room(4, Count, 500, 0, 4),
        Room(5, Basic, RankGoldTab.All[0].MaxGold[0], 1, 4), Room(6, Basic, RankGoldTab.All[1].MinGold[0], 3, 4), Room(7, Duel, 20_000_000_000, 2, 2),
        Room(8, (ThirteenCardGameMode)3, 500, 1, 4), new() { HasExists = true, CanShowInTableList = true, Coin = 500, CurrentPlayerCount = 1, MaxPlayer = 4 },
    ];

    /// <summary>
    /// PLAYERUP puts the table with the most players first and PLAYERDOWN the one with the fewest;
    /// tables 2 and 5, with one player each, stay in list order both ways. A mode sort puts its own
    /// mode first and orders tables of the same mode by falling stake, here 5 before 0. The full
    /// table 3 shows only on the Admin tab or to an admin.
    /// </summary>
    [Theory]
    [InlineData(TabType.Beginner, SortType.WAGERDOWN, false, "5102")]
    [InlineData(TabType.Beginner, SortType.WAGERUP, false, "2015")]
    [InlineData(TabType.Beginner, SortType.PLAYERUP, false, "1025")]
    [InlineData(TabType.Beginner, SortType.PLAYERDOWN, false, "2501")]
    [InlineData(TabType.Beginner, SortType.CLASSIC, false, "5021")]
    [InlineData(TabType.Beginner, SortType.WTA, false, "1250")]
    [InlineData(TabType.Beginner, SortType.ANNIHILATION, false, "2150")]
    [InlineData(TabType.Nouv, SortType.WAGERDOWN, false, "6")]
    [InlineData(TabType.Rich, SortType.WAGERDOWN, false, "7")]
    [InlineData(TabType.Admin, SortType.WAGERUP, false, "2013567")]
    [InlineData(TabType.Beginner, SortType.WAGERUP, true, "20135")]
    [InlineData(TabType.Beginner, SortType.WTA, true, "142530")]
    [InlineData(TabType.Admin, SortType.WTA, true, "1726530")]
    public void Each_tab_shows_its_tables(TabType tab, SortType sort, bool isAdmin, string expected) =>
        Assert.Equal(expected, string.Concat(ThirteenCardSelectRoomPopup.Choose(Rooms, tab, sort, isCoinAsc: false, isAdmin).Select(static r => r.RoomId)));

    /// <summary>
    /// Wish makes the properties that carry the mode. The last sample is built without this helper
    /// and has none, and table 8 has mode 3; neither turns up in an expected string.
    /// </summary>
    private static RoomBase Room(int id, ThirteenCardGameMode mode, long stake, byte players, byte seats) => new()
    {
        RoomId = id,
        HasExists = true,
        CanShowInTableList = true,
        Coin = stake,
        CurrentPlayerCount = players,
        MaxPlayer = seats,
        CustomRoomProperties = RoomBase.Wish(mode, isRank: false),
    };
}
