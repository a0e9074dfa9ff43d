/*
 * Registers scenes of the own profile, of other players' profiles and of the picture card. Own
 * profiles start from BePlaced or MainScreenSamples.Be, foreign ones from Meet, the card from
 * Card; these fill the global player data first and then call Open, which shows the popup and
 * waits half a second. Several scenes go on to press something in the popup that is then current.
 * Fill and Wear are shared, so both kinds of profile get the same statistics and the same way of
 * wearing badges.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The profiles of the player and of others, in all their states.</summary>
internal static class ProfileScreenSamples
{
    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("profile-1-new", static w =>
        {
            // Nothing is filled in beyond four ranked battles, against the 210 that Fill gives the
            // placed player.
            MainScreenSamples.Be("Khách 48213", "3", 0, 50_000, 100);
            (Me.UserStatistic.RankBattleCount, Me.ReferralCode) = (4, "VM1A07T");
            Open(w, PopupType.PlayerInfomation, false);
        }),
        new Sample("profile-1-placed", static w =>
        {
            BePlaced();
            // The role is set between BePlaced and Open, so that the popup finds it when it is
            // shown. Press(0) then opens the note on badge 17, which BePlaced puts into slot 0.
            Me.UserRole = UserRole.Moderazor;
            Open(w, PopupType.PlayerInfomation, false);
            Press(0);
        })
        { Large = true },
        new("profile-1-table", static w =>
        {
            BePlaced();
            TableSamples.Sit(w);
            // Shown directly, as Open would first put the main screen up if no popup were there.
            PopupManager.ShowPopup(PopupType.PlayerInfomation, [false]);
            w.Pass(0.5);
        }),
        new("profile-2-stranger", static w => Meet(w)),
        new("profile-2-unknown", static w => Meet(w, isKnown: false)),
        new("profile-2-friend", static w => Meet(w, FriendStatus.Ok)),
        new("profile-2-asked", static w => Meet(w, FriendStatus.NotOk)),
        new("profile-2-asking", static w => Meet(w, FriendStatus.NotAccept)),
        new("profile-2-seat", static w =>
        {
            TableSamples.Sit(w);
            Meet(w, FriendStatus.Ok, type: PopupType.OtherP2PPlayerInfomation);
        }),
        new("profile-3-report", static w =>
        {
            Meet(w);
            var profile = (OtherPlayerInfomationPopup)PopupManager.currentPopup!;
            // The report form is on tab 1. The third type is pressed to show a chosen one.
            profile.tabs.SelectedIndex = 1;
            ((Runtime.GameButton)profile.reportPlayerController.selectReportTypeBtns.Children[2]).Press();
        }),
        new("profile-4-photo", static w =>
        {
            // Nothing uses the value, so what counts is that the property is read before the photo
            // is asked for.
            _ = w.Server;
            Meet(w);
            PopupManager.ShowPopup(PopupType.ShowAvatar, ["lanterns"]);
            // Fetching the photo takes real time, which stepping does not give; the sleeps add at
            // least 200 ms.
            for (int i = 0; i < 50; i++)
            {
                w.Step();
                Thread.Sleep(4);
            }
        }),
        new("profile-5-card-empty", static w => Card(w, 0)),
        new Sample("profile-5-card-full", static w => Card(w, 6)) { Large = true },
        new("profile-5-card-choose", static w =>
        {
            // With two favourites the places 0 and 1 are taken, so the third is the first free
            // one. Raising the click event on its plus opens the choice.
            Card(w, 2).listItemEquipped.Children.OfType<ItemEquipped>().ElementAt(2).goPlus.RaiseEvent(new(Avalonia.Controls.Button.ClickEvent));
            w.Pass(0.2);
        }),
        new("profile-5-card-taken", static w =>
        {
            Card(w, 6).buttonScreenShot.Press();
            w.Pass(0.2);
        }));

    /// <summary>
    /// Prepares what the player owns and the favourites, and opens the card last. The favourites
    /// are kept for the account, so the popup finds what was added through this separate Showcase.
    /// </summary>
    private static ScreenShotPopup Card(World world, int favourites)
    {
        BePlaced();
        var tables = IngameManager.instance;
        foreach (int frame in (int[])[3, 13, 19, 24, 28, 30, 34, 35])
        {
            tables.avatarFrameConfigGame.avatarFrameItems[frame].Owned = true;
        }

        tables.avatarConfigGame.selectAvatarItems[97].Owned = true;
        var showcase = new Showcase(Me.UserId);
        for (int i = 0; i < favourites; i++)
        {
            // An added item leaves Others, so taking the first one again and again gives different
            // items. Frames come first there; the fourth favourite is picked as a portrait, so
            // that a full card of six shows both kinds.
            showcase.Add(i == 3 ? showcase.Others.First(static o => o.AvatarItem != null) : showcase.Others[0]);
        }

        Open(world, PopupType.ScreenShot);
        return (ScreenShotPopup)PopupManager.currentPopup!;
    }

    /// <summary>Tells about a badge of the own profile.</summary>
    private static void Press(int slot) =>
        ((PlayerInfomationPopup)PopupManager.currentPopup!).deeds.badges.Children.OfType<BadgeEquipItemController>().Single(b => b.equipId == slot).PressInfo();

    /// <summary>
    /// Sets up a player with many battles behind him. The two worn badges are also among the owned
    /// ones.
    /// </summary>
    private static void BePlaced()
    {
        MainScreenSamples.Be("Nguyễn Hoàng Thảo Vy", "7", 5_200, 128_450_000, 1_260);
        (Me.AvatarFrame, Me.ReferralCode, Me.UserHunterGuild.PigSkin, Me.UserAchievement.BattleCount) = (13, "VM4K82Q", 4_000, 2_311);
        Fill(Me.UserStatistic);
        Wear(Me, 17, 24);
        IngameManager.instance.badgeConfigGame.SetOwned([15, 16, 17, 24]);
    }

    private static void Fill(UserStatistic statistic)
    {
        (statistic.RankBattleCount, statistic.OldMMR, statistic.MMR, statistic.RankMMR) = (210, 1_900, 1_904, 127);
        (statistic.WinCount, statistic.VessokCount, statistic.HoldPigCount) = (1_204, 318, 47);
    }

    /// <summary>
    /// The position in the list is the slot, and the remaining slots are emptied: 17, 24 puts 17
    /// into slot 0, 24 into slot 1 and nothing into the rest. Badges beyond the number of slots are
    /// dropped.
    /// </summary>
    private static void Wear(UserUnit user, params int[] badges) =>
        user.UserBadgeEquip.SetChildId([.. Enumerable.Range(0, BadgeSlot.Count).Select(slot => new object?[] { slot, slot < badges.Length ? badges[slot] : BadgeSlot.Empty })]);

    /// <summary>
    /// Without a status no friend entry is made, which gives the stranger. With isKnown false the
    /// popup stays as it is before any numbers have come.
    /// </summary>
    private static void Meet(World world, FriendStatus? status = null, bool isKnown = true, PopupType type = PopupType.OtherPlayerInfomation)
    {
        MainScreenSamples.Be("Thảo Vy", "7", 0, 50_000, 100);
        var other = PhotonNetworkAPI.instance.GetUserUnitFromUserId("other");
        (other.DisplayName, other.UserAvatar.Value, other.AvatarFrame, other.UserVip.Exp) = ("Giang Hồ Miền Tây", "34", 30, 21_000);
        Wear(other, 19, 22, 25);
        if (status is { } held)
        {
            // Entered before Open, so that the friendship is known when the popup is shown.
            Data.FriendDic[other.UserId] = new FriendItem { UserId = other.UserId, Status = held };
        }

        Open(world, type, other.UserId);
        if (isKnown)
        {
            // The numbers are handed straight to the popup, so it has to be the current one by
            // now. The profile carries statistics and guild skins; name and looks were set on the
            // user above.
            var profile = new UserBase { UserId = other.UserId };
            Fill(profile.UserStatistic);
            profile.UserHunterGuild.PigSkin = 900;
            ((OtherPlayerInfomationPopup)PopupManager.currentPopup!).TakeProfile(profile);
        }
    }

    private static void Open(World world, PopupType type, params object?[] data)
    {
        // A main screen is put underneath just when no popup is up, so that a scene that has
        // opened one already keeps it.
        if (PopupManager.currentPopup == null)
        {
            PopupManager.ShowPopup(PopupType.MainScreen);
        }

        PopupManager.ShowPopup(type, data);
        world.Pass(0.5);
    }
}
