/*
 * Registers sample screens of the friends' lists, in FriendPopup and in the friends' tab of
 * SocialPopup. Open and OpenSocial first call Fill, which writes the player and twelve people into
 * the static DataCenter and the game cache, and then show the popup. Samples that need another
 * state change that data after the popup has been shown.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The friends, in their own screen and in the social one.</summary>
internal static class FriendSamples
{
    /// <summary>
    /// Holds each status that the tabs tell apart, one very long name, and several spellings around
    /// "Khánh" for the search. The index decides id, portrait and time last seen, so a new order
    /// changes those too.
    /// </summary>
    private static readonly (string Name, FriendStatus Status, OnlineStatus Online)[] People =
    [
        ("Khánh An", FriendStatus.Ok, OnlineStatus.OnlineInRoomAsPlayer), ("Hoàng Hữu Thủy", FriendStatus.Ok, OnlineStatus.OnlineNotInRoom),
        ("Bánh Mì Sốt", FriendStatus.Ok, OnlineStatus.OnlineInRoomAsLooker), ("Phương Nam", FriendStatus.Ok, OnlineStatus.Offline),
        ("Út Cà Mau", FriendStatus.Ok, OnlineStatus.OnlineInRoomAsPlayer), ("Trà Đá 3K", FriendStatus.Ok, OnlineStatus.Offline),
        ("Ngọc Sơn", FriendStatus.Ok, OnlineStatus.Offline), ("Giang Hồ Tứ Xứ", FriendStatus.NotAccept, OnlineStatus.OnlineNotInRoom),
        ("Nguyễn Hoàng Phương Thảo Vy", FriendStatus.NotAccept, OnlineStatus.Offline), ("Khánh Linh", FriendStatus.NotOk, OnlineStatus.Offline),
        ("Lê Khánh", FriendStatus.Who, OnlineStatus.Offline), ("Khanhhhh", FriendStatus.Who, OnlineStatus.Offline),
    ];

    private static DataCenter Data => GameManager.instance.dataCenter;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("friends-1-list", static _ => Open(0)) { Large = true },
        new("friends-2-found", static w =>
        {
            var screen = Open(1);
            w.Step();
            screen.findFriendTabController.keywordField.Text = "khánh";
            // The comparison heeds case, so "Kh" finds four of the people: Khánh An, Khánh Linh,
            // Lê Khánh and Khanhhhh, with three different statuses between them. The results are
            // put in directly, so the update is raised by hand.
            Data.FriendsFind.AddRange(Data.FriendDic.Values.Where(static f => f.UserUnit!.DisplayName.Contains("Kh")));
            Data.OnUpdateFriendsFind!();
        }),
        new("friends-3-find", static _ => Open(1)),
        new("friends-4-requests", static _ => Open(2)),
        new("friends-5-referral", static _ => Open(3)),
        new("friends-6-none", static _ =>
        {
            Open(0);
            // Cleared after Open, because Fill would put the people back.
            Data.FriendDic.Clear();
        }),
        new("friends-7-social", static _ => OpenSocial()),
        new("friends-8-social-requests", static _ =>
        {
            OpenSocial().tabs.SelectedIndex = 2;
            // Turns friends into requests by changing the items and not the dictionary, which is
            // why it can be done while looping over its values.
            foreach (var friend in Data.FriendDic.Values)
            {
                friend.Status = FriendStatus.NotAccept;
            }
        }));

    /// <summary>
    /// The tab is 0 for the list, 1 for finding, 2 for requests and 3 for the referral.
    /// </summary>
    private static FriendPopup Open(int tab)
    {
        Fill();
        return (FriendPopup)PopupManager.ShowPopup(PopupType.Friend, [tab])!;
    }

    private static SocialFriendController OpenSocial()
    {
        Fill();
        return ((SocialPopup)PopupManager.ShowPopup(PopupType.Social, [SocialPopup.FriendsTab])!).socialFriendController;
    }

    private static void Fill()
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        Data.applicationUser.ReferralCode = "48210573";
        foreach (var (i, (name, status, online)) in People.Index())
        {
            // Spreads the ids so that they look like real ones yet stay the same from run to run:
            // index 2 gives 30,519,038.
            var entry = GameManager.instance.gameCache.EntryOf($"{30_517_204 + (i * 917)}");
            entry.SetTimeOut(1000);
            (entry.Data!.DisplayName, entry.Data.UserAvatar.Value) = (name, $"{(i * 5) + 2}");
            // The friend and the cache share one UserUnit, so a name changed in one place shows in
            // the other.
            var friend = Data.FriendDic[entry.Data.UserId] = new FriendItem { UserId = entry.Data.UserId, UserUnit = entry.Data, Status = status };
            (friend.UserOnlineStatus.OnlineStatus, friend.UserOnlineStatus.GameMode) = (online, i == 4 ? ThirteenCardGameMode.CardCountMode : ThirteenCardGameMode.BasicMode);
            // The square spreads the times from now to days ago: index 1 is 28 minutes back, index
            // 3 over 4 hours, index 11 about 57 hours.
            friend.UserOnlineStatus.TsLastSeen = Data.CurrentMillitime - (i * i * 1_700_000);
        }
    }
}
