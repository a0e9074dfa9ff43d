using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public class BadgeTests
{
    private const int None = BadgeSlot.Empty;

    [AvaloniaFact]
    public void The_first_slot_that_the_server_left_empty_invites_while_there_is_a_badge_for_it()
    {
        using var world = new World();
        var (worn, badges) = (GameManager.instance.dataCenter.applicationUser.UserBadgeEquip, IngameManager.instance.badgeConfigGame);
        (int[] Worn, int[] Owned, int Invited)[] cases =
        [
            ([5, None, None, 7], [5, 7, 9], 1),
            ([-1, -1, -1, -1], [5, 7, 9], -1),
            ([5, None, None, 7], [5, 7], -1),
            ([5, 6, 8, 7], [5, 6, 7, 8, 9], -1),
        ];
        foreach (var (slots, owned, invited) in cases)
        {
            worn.SetChildId([.. slots.Select(static (badge, slot) => new object?[] { slot, badge })]);
            badges.SetOwned(owned);
            var views = slots.Select((badge, slot) => new BadgeEquipItemController { equipId = slot, IsOwn = true, Item = badges.GetBadgeItem(badge) });
            Assert.Equal(invited, views.ToList().FindIndex(static v => v.notifyImg.Count == Badge.Dot));
        }
    }

    [Fact]
    public void A_badge_is_worn_in_one_slot_and_who_sees_the_player_hears_of_it()
    {
        using var server = new TestServer();
        var (wearer, friend) = (server.Call(), server.Call());
        var account = server.Game.Accounts.Find(wearer.Login().GetString(Key.UserId)!)!;
        var other = server.Game.Accounts.Find(friend.Login().GetString(Key.UserId)!)!;
        account.Edit(FriendRecord.Document).Players[other.Id] = FriendStatus.Ok;
        account.Edit(PlayerRecords.Owned).Badges.UnionWith([15, 16]);

        // As earlier versions kept them.
        account.Edit(PlayerRecords.Profile).Badges = [-1, -1, -1, -1];

        (byte Slot, int Badge, short Result, int[] Worn)[] steps =
        [
            (0, 15, 0, [15, None, None, None]),
            (3, 15, 0, [None, None, None, 15]),
            (1, 16, 0, [None, 16, None, 15]),
            (2, 17, (short)PlayerInfomationErrorCode.ItemInvalid, [None, 16, None, 15]),
            (3, None, 0, [None, 16, None, None]),
        ];
        foreach (var (slot, badge, result, expected) in steps)
        {
            var answer = wearer.Ask(OperationCode.EquipUserBadge, new() { [Key.BadgeSlot] = slot, [Key.ChildId] = badge });
            Assert.Equal(result, answer.Parameters[Key.Result]);
            Assert.Equal(expected, Worn(OwnRecord.Parts(account, Key.UserBadgeEquip)));
        }

        friend.Hear();
        Assert.Equal(4, friend.Events.Count(static e => e.Parameters.ContainsKey(Key.UserBadgeEquip)));
        Assert.Equal(steps[^1].Worn, Worn(friend.Events.Last(static e => e.Parameters.ContainsKey(Key.UserBadgeEquip)).Parameters));
    }

    private static int[] Worn(IReadOnlyDictionary<byte, object?> told) => [.. ((object?[])told[Key.UserBadgeEquip]!).Select(static row => (int)((object?[])row!)[1]!)];

    [Fact]
    public void Badges_come_within_a_minute_or_at_the_next_login()
    {
        using var server = new TestServer();
        var caller = server.Call();
        var record = caller.Login();
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7], record.GetObjects(Key.UserSelectAvatarItemJson)!);
        Assert.Equal([0], record.GetObjects(Key.UserAvatarFrameItemJson)!);

        var account = server.Game.Accounts.Find(record.GetString(Key.UserId)!)!;
        (account.Edit(PlayerRecords.Achievement).FirstWin, account.Edit(PlayerRecords.Quest).GuildPigSkin) = (10, 150);
        for (int i = 0; i < 7; i++)
        {
            server.Pass(10);
            caller.Ask(OperationCode.GetConfigGame);
        }

        Assert.Equal([1, 2, 15, 16], caller.Events.Select(static e => e.Parameters.GetValueOrDefault(Key.OwnedBadges)).OfType<object[]>().Single());

        // Or at the next login, if the player was gone by then.
        account.Edit(PlayerRecords.Achievement).FirstWin = 100;
        Assert.Equal([1, 2, 15, 16, 17], server.Call().Login((Key.SigningKey, record.GetString(Key.SigningKey))).GetObjects(Key.OwnedBadges)!);
    }
}
