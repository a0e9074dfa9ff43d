using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public class BadgeTests
{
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
