/*
 * Registers four samples of the main screen, for players from a newcomer to an administrator. A
 * sample first writes the player's data with Be and, where wanted, fills both leaderboards with
 * FillBoards, and then calls Open, which shows the popup and steps the world once. Be comes before
 * FillBoards, because the player's own row copies the display name. Data and Player look up the
 * GameManager at each use, so they follow whichever instance is current.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The main screen as different players find it.</summary>
internal static class MainScreenSamples
{
    private static readonly string[] Names =
        ["Thanh Cà Phê", "Ngọc Sơn", "Bánh Mì Sốt", "Hải Yến 92", "Giang Hồ Tứ Xứ", "Phương Nam", "Út Cà Mau", "Trà Đá 3K", "Khánh An", "Đông Triều"];

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Player => Data.applicationUser;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("main-1-new", static w =>
        {
            Be("Khách 48213", "3", 0, 50_000, 100);
            Open(w);
        }),
        new Sample("main-2-rich", static w =>
        {
            Be("Nguyễn Thảo Vy", "7", 5_200, 128_450_000, 1_260);
            FillBoards();
            Player.AvatarFrame = 13;
            (Player.UserStatistic.OldMMR, Player.UserStatistic.RankBattleCount, Player.UserHunterGuild.PigSkin) = (1_900, 210, 4_000);
            (Player.UserStatistic.WinCount, Data.TsNextTimeRewardVideoInHome, GameManager.instance.adsManager.adStatus) = (2_000, 1, AdsManager.AdStatus.ReadyToShow);
            Open(w);
        })
        { Large = true },
        new("main-3-badges", static w =>
        {
            Be("Trần Hoàng Minh Khôi", "11", 900, 2_450_000, 310);
            FillBoards();
            // The registration opens at 1 and the start lies at the far end of long, so the
            // tournament stands between the two at whatever time the sample is drawn.
            Data.Tournament.IsInit = Player.FirstIAPOffer.isCanShowFirstIAPOffer = true;
            (Data.Tournament.Watch, Data.Tournament.Start, Data.Tournament.Stop) = (1, long.MaxValue - 1, long.MaxValue);
            Open(w);
            var badges = NotificationManager.instance;
            (badges.MailCount, badges.NewsNotSeeCount, badges.GiftingCount, badges.AchievementDontCount) = (3, 2, 1, 4);
        }),
        new("main-4-staff", static w =>
        {
            Be("Quản trị viên", "28", 100, 9_990_000, 5_000);
            FillBoards();
            Player.UserRole = UserRole.Administrator;
            Open(w);
            w.Step(3);
            var main = MainScreenPopup.instance!;
            main.Board.SelectLeaderboardType(LeaderboardType.MMR);
            main.More.Press();
        }));

    private static void Open(World world)
    {
        PopupManager.ShowPopup(PopupType.MainScreen);
        world.Step();
    }

    internal static void Be(string name, string portrait, int vip, long coins, int gems)
    {
        (Player.UserId, Player.DisplayName, Player.UserRole, Player.UserAvatar.Value, Player.UserVip.Exp) = ("me", name, UserRole.User, portrait, vip);
        (Player.UserEnergy.MaxEnergy, Data.HasTestIdentities) = (100, true);
        (Player.UserCurrency.Coin, Player.UserCurrency.Gem, Player.UserCurrency.PigSkin, Player.UserCurrency.Key) = (coins, gems, 86, 3);
    }

    internal static void FillBoards()
    {
        foreach (var type in (LeaderboardType[])[LeaderboardType.Coin, LeaderboardType.MMR])
        {
            var board = Data.mainLeaderboardItemDic[type] = new();
            for (int i = 0; i < Names.Length; i++)
            {
                // Shifts the list by three names for each step of the type's number and wraps
                // round at ten, so that the boards don't repeat one order: a type of value 1 has
                // Names[3] in first place.
                board.leaderboardItems.Add(Row(type, Names[(i + (3 * (int)type)) % Names.Length], i + 1));
            }

            board.mineLeaderboardItem = Row(type, "me", 128);
            // Row has written its key, me, as the name, so the player's own is put over it.
            board.mineLeaderboardItem.UserUnit!.DisplayName = Player.DisplayName;
        }
    }

    private static LeaderboardItem Row(LeaderboardType type, string name, int place)
    {
        // The portrait is worked out from the length of the name, so it is the same in each run: 8
        // characters give 40, and 15 give 75 % 70 = 5.
        var unit = GameManager.instance.gameCache.EntryOf(name).Data!;
        (unit.DisplayName, unit.UserAvatar.Value) = (name, (name.Length * 5 % 70).ToString(CultureInfo.InvariantCulture));
        // Values fall as the place grows: coins are 900,000,000 at place 1 and 300,000,000 at 3,
        // ratings 2,087 and 2,061. The player's place 128 gives 7,031,250 and 436.
        return new() { UserId = name, UserUnit = unit, RankId = place, LeaderboardType = type, Special = type == LeaderboardType.Coin ? 900_000_000 / place : 2_100 - (place * 13) };
    }
}
