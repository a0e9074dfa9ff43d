/*
 * Checks that limits on chat, throws, invitations, videos, feedback, receipts and reports hold for
 * the player or the address and not just for one login. The tests repeat an action far more often
 * than is allowed, mostly without looking at the single answers, and then count what got through:
 * at the other player, in the balance or in the store. The clock stands still unless `Pass` moves
 * it, so a pause ends only where a test wants it to.
 */
using System.Text;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What can be done only so often, whatever somebody's game says and however often he comes back.</summary>
public sealed class LimitTests : IDisposable
{
    private readonly TableServer server = new(new() { Seed = 2 });

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_new_login_shortens_no_pause()
    {
        var (an, binh) = (server.Enter(), server.Enter());
        server.Do(() =>
        {
            an.Account.Edit(PlayerRecords.Statistic).Win = 100;
            // Only friends are invited below, so without this the invitation would prove nothing
            // about the pause.
            server.Game.Get<Friends>().Befriend(an.Account, binh.Account);
        });
        // Binh must listen to the world chat, or none of An's lines would arrive to be counted.
        binh.Try(OperationCode.SubscriberWorldChat);
        string key = an.Key;
        var room = binh.Room(OperationCode.CreateRoom, isVisible: false);
        for (int i = 0; i < 4; i++)
        {
            // Each round is a new login with the same key. If a pause were kept with the login,
            // all four rounds would get through.
            an = server.Enter(key);
            an.Ask(OperationCode.Chat, (ChatKey.Text, $"Chào {i}"), (ChatKey.Type, (byte)ChatType.All), (ChatKey.Channel, ChatKey.World));
            Assert.Equal(RoomErrorCode.Ok, an.Join(room));
            an.Ask(OperationCode.SendRPCForRoom, (RoomKey.CustomRoomProperties, new Dictionary<byte, object?>
            {
                [SideMessageKey.Type] = (byte)RPCType.ThrowTomato,
                [SideMessageKey.Id] = (short)1,
                [SideMessageKey.Target] = binh.Account.Id,
            }));
            an.Try(OperationCode.LeaveRoom);
            an.Room(OperationCode.CreateRoom, isVisible: false);
            an.Ask(OperationCode.InviteFriendJoinRoom, (RoomKey.FriendIds, new object?[] { binh.Account.Id }));
        }

        binh.Hear();
        // Four rounds, but one line, one tomato and one invitation arrive.
        Assert.Single(binh.Lines, l => l.GetString(ChatKey.UserId) == an.Account.Id);
        Assert.Single(binh.Codes, EventCode.OnSendRPCForRoom);
        Assert.Single(binh.Codes, EventCode.OnInviteJoinRoom);
    }

    /// <summary>Wherever a video is said to have been watched: each takes some seconds, and the day has only so many.</summary>
    [Fact]
    public void Who_only_says_to_have_watched_videos_gets_no_more_than_who_does()
    {
        var an = server.Enter();
        long before = an.Account[CurrencyType.PigSkin];
        // Five claims at the same moment: the first starts the pause and the rest fall into it,
        // even for another quest.
        Assert.Equal([true, false, false, false, false], new[] { 1, 2, 3, 1, 2 }.Select(Watch));
        Assert.Equal(before, an.Account[CurrencyType.PigSkin]);

        (int watched, server.Step) = (1, 1);
        for (int i = 0; i < 40; i++)
        {
            server.Pass(9);
            watched += Watch(1 + (i % 3)) ? 1 : 0;
        }

        // With the claim before the loop there were 41 tries, nine seconds apart, and 20 counted.
        // That is the allowance for a day, and the coin bonus below draws on the same one.
        Assert.Equal(20, watched);
        Assert.False(Succeeds(OperationCode.ReceiveRewardVideoCoinBonus, (Key.IsRewardVideo, true)));
        server.Do(() => an.Account.Edit(PlayerRecords.Reward).TsVideoEnergyReset = server.Now);
        Assert.True(Watch(1));

        bool Watch(int quest)
        {
            // The quests' own counts go back to zero each time, so that a refusal can come only
            // from the limit on videos.
            server.Do(() => Array.ForEach(an.Account.Edit(PlayerRecords.Quest).Quests, static q => q.Count = 0));
            return Succeeds(OperationCode.CompleteAndReceiveMissionDailyQuest, (Key.MainId, 0), (Key.ChildId, quest));
        }

        // An answer without a result counts as a failure, because -1 is taken in its place.
        bool Succeeds(OperationCode code, params ReadOnlySpan<(byte Key, object? Value)> parameters) => an.Ask(code, parameters).GetShort(Key.Result, -1) == 0;
    }

    [Fact]
    public void Nobody_buries_what_staff_must_read()
    {
        var (an, binh) = (server.Enter(), server.Enter());
        string own = an.Login.GetString(Key.WebCredential)!;
        for (int i = 0; i < 100; i++)
        {
            Call("SendFeedback", null, """{"FeedbackType": "1", "Message": "Mua xu đi"}""");
            Call($"SendFeedback/{an.Account.Id}", own, """{"FeedbackType": "1", "Message": "Mua xu đi"}""");
            // Every receipt has a new transaction number, so none can be dropped as a repetition.
            Call($"StoreReceipt/{an.Account.Id}", own, $$"""{"Transaction": "{{i}}", "Product": "com.dorvik.velmora.bundle299usd"}""");
            Assert.Equal((short)ShopErrorCode.ReceiptInvalid, an.Ask(OperationCode.InAppPurchase, (ShopKey.Id, 0), (ShopKey.Receipt, $"made.up{i}")).GetShort(Key.Result));
        }

        // New accounts are easily made.
        for (int i = 0; i < 5; i++)
        {
            var guest = server.Enter(address: "203.0.113.7");
            foreach (var reported in server.Tables.Computers.All.Take(5))
            {
                guest.Ask(OperationCode.ReportUser, (ReportKey.UserId, reported.Id), (ReportKey.Type, (byte)0), (ReportKey.Reason, ""), (ReportKey.Note, "Mua xu đi"));
            }
        }

        // Of 200 feedbacks 10 are kept, of 200 receipts 60, and of the 25 reports by five new
        // guests 20.
        Assert.Equal((10, 60, 20), (Count("feedback WHERE message='Mua xu đi'"), Count("receipt"), Count("report WHERE note='Mua xu đi'")));
        // Binh writes from the same address as the flood and is still heard, because the account
        // has an allowance of its own.
        Assert.DoesNotContain("TooMany", Call($"SendFeedback/{binh.Account.Id}", binh.Login.GetString(Key.WebCredential), """{"FeedbackType": "1", "Message": "Game hay quá!"}"""));
        server.Step = 60;
        server.Pass(3600);
        Assert.DoesNotContain("TooMany", Call("SendFeedback", null, """{"FeedbackType": "1", "Message": "Game hay quá!"}"""));
    }

    private int Count(string rows) => server.Store.First($"SELECT count(*) FROM {rows}", static r => r.GetInt32(0));

    private string Call(string path, string? credential, string body)
    {
        var answer = server.Game.Web.AnswerAsync("POST", $"api/1/{path}", credential, body, "203.0.113.7");
        // The answer may depend on work in the game's queue, so the queue is run before `Result`
        // is read. The other way round, this thread could wait for work that only it can run.
        server.Game.RunPending();
        return Encoding.UTF8.GetString(answer.Result.Body);
    }
}
