/*
 * Tests the world chat and the talk at a table: who is heard, who merely seems to be, which lines
 * are kept, and what computer players and the server say. Say sends a line and gives the result,
 * Said takes a speaker's one new line from a listener, and Read fetches the earlier lines. The
 * chat holds a player back for a while after a line, so server.Pass(7) comes before the next one
 * that should be accepted. Enter gives a guest with enough wins to be heard.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class ChatTests : IDisposable
{
    private const string Gift = "{gifting:0123456789abcdef0123456789abcdef0123}";

    private readonly TableServer server = new(new() { Seed = 2 });

    public void Dispose() => server.Dispose();

    [Fact]
    public void The_world_hears_a_player_and_who_reads_nothing_hears_that_there_is_something()
    {
        var (an, binh, chi) = (Enter(), Enter(), Enter());
        binh.Try(OperationCode.SubscriberWorldChat);
        int pings = chi.Pings;
        // The blanks at the ends and the gift token don't come through, and {emoji:3,2} arrives as
        // {emoji:0,2}.
        Assert.Equal(ChatErrorCode.Ok, Say(an, $" Chào cả nhà {{emoji:0,1}}{{emoji:3,2}}{Gift} "));
        var line = Said(binh, an);
        Assert.Equal("Chào cả nhà {emoji:0,1}{emoji:0,2}", line.GetString(ChatKey.Text));
        Assert.Equal(line.Parameters, Said(an, an).Parameters);
        // 9 is read if a number is missing, so a field that wasn't sent fails here.
        Assert.Equal(((byte)ChatType.All, an.Account.DisplayName, 0, 100), (line.GetByte(ChatKey.Type, 9), line.GetString(ChatKey.DisplayName), line.GetInt(ChatKey.AvatarType, 9), line.GetInt(ChatKey.UserRole)));
        chi.Hear();
        // chi hasn't subscribed, so she gets one ping and no line.
        Assert.Equal((pings + 1, 0), (chi.Pings, chi.Lines.Count));

        // Nobody can flood it, and nobody says what a client of ours wouldn't send.
        Assert.Equal(ChatErrorCode.SenderIsInvalid, Say(an, "again"));
        server.Pass(7);
        Assert.Equal(ChatErrorCode.InvalidChannel, Say(an, "here?", ChatType.Room));
        Assert.Equal(ChatErrorCode.InvalidChannel, Say(an, "here?", ChatType.System));
        // These are refused by the return code instead of a chat result: empty, blank, a gift
        // token alone, a line break, a foreign script, 130 letters. They don't use up the player's
        // turn, as the line after the loop is accepted without another pause.
        foreach (string text in new[] { "", "  ", Gift, "line\nline", "日本", new string('a', 130) })
        {
            Assert.Equal(ErrorCode.OperationInvalid, an.Caller.Ask(OperationCode.Chat, Typed(text)).ReturnCode);
        }

        Assert.Equal(ChatErrorCode.Ok, Say(an, "again"));
        binh.Try(OperationCode.UnsubscriberWorldChat);
        server.Pass(7);
        binh.Lines.Clear();
        Say(an, "psst");
        binh.Hear();
        Assert.Empty(binh.Lines);

        // Nor does he read on who is shut out.
        binh.Try(OperationCode.SubscriberWorldChat);
        // binh has subscribed again, so it is the ban that keeps the line from him.
        server.Type($"ban {binh.Account.Id} 10");
        binh.Lines.Clear();
        server.Pass(7);
        Say(an, "psst");
        binh.Hear();
        Assert.Empty(binh.Lines);
    }

    [Fact]
    public void Who_has_not_played_enough_is_not_heard_as_staff_have_set_it()
    {
        // Comes in by server.Enter and not by the helper below, so without the wins that it gives.
        var an = server.Enter();
        Assert.Equal(ChatErrorCode.SenderIsInvalid, Say(an, "hello"));
        server.Publish(ConfigGameType.ChatSetting, """[{"Name": "minHandsForChatWorld", "Value": 0}]""");
        // The new setting has to hold after a minute and a second.
        server.Pass(61);
        Assert.Equal(ChatErrorCode.Ok, Say(an, "hello"));
    }

    /// <summary>Neither the sender of a refused line nor a muted player notices anything: to them all looks as ever.</summary>
    [Fact]
    public void What_others_should_not_read_only_its_sender_gets()
    {
        var (an, binh) = (Enter(), Enter());
        binh.Try(OperationCode.SubscriberWorldChat);
        // Here the game itself reports a line as bad. The server still shows it to the sender as
        // if it had been said.
        Assert.Equal(0, an.Ask(OperationCode.BlockChat, [.. Typed("bad word").Select(static p => (p.Key, p.Value)), (ChatKey.IsBadLanguage, true)]).GetShort(Key.Result, -1));
        Said(an, an);

        // A game that doesn't look for itself makes no difference.
        string[] lines = ["đ ị t m ẹ", "bán xu zalo 0909123456", "số mình 0909123456", "0912345678 nha"];
        foreach (string text in lines)
        {
            server.Pass(7);
            Assert.Equal(ChatErrorCode.Ok, Say(an, text));
            Assert.Equal(text, Said(an, an).GetString(ChatKey.Text));
        }

        binh.Hear();
        // Of the four just lines[2] reaches another player, though the sender was told Ok and got
        // his own line back for each.
        Assert.Equal(lines[2], Assert.Single(binh.Lines, l => l.GetString(ChatKey.UserId) == an.Account.Id).GetString(ChatKey.Text));
        // Leaves only the bad word of his stored lines, so that the lists below can be compared in
        // full.
        server.Store.Write("DELETE FROM chat WHERE account=?1 AND message<>'bad word'", an.Account.Id);
        binh.Lines.Clear();
        server.Pass(7);
        Assert.Contains("talks to nobody", server.Type($"mute {an.Account.Id} 10 spam"), StringComparison.Ordinal);
        Assert.Equal(ChatErrorCode.Ok, Say(an, "buy this"));
        Assert.Equal("buy this", Said(an, an).GetString(ChatKey.Text));
        Assert.DoesNotContain(binh.Lines, l => l.GetString(ChatKey.UserId) == an.Account.Id);
        // The sender finds both held lines among the earlier ones, and binh finds neither.
        Assert.Equal(["bad word", "buy this"], Read(an).Where(l => (string)l[0]! == an.Account.Id).Select(static l => l[1]));
        Assert.DoesNotContain(Read(binh), l => (string)l[0]! == an.Account.Id);

        // Staff read why: there is nothing wrong with what a muted player writes.
        server.Type($"role {binh.Account.Id} Moderazor");
        var held = binh.Ask(
            OperationCode.AdminTool,
            (AdminKey.Command, (byte)AdminToolCommand.GetAllBlockMessage), (AdminKey.Parameters, new Dictionary<byte, object?> { [AdminKey.UserId] = an.Account.Id })).GetObjects(AdminKey.Rows)!;
        // Newest first. The flags keep the reasons apart: the muted line has no bad language, and
        // the bad word was written before the mute.
        Assert.Equal([("buy this", false, true), ("bad word", true, false)], held.Select(static r => BlockedLineRow.Read((object?[])r!)).Select(static r => (r.Message, r.IsBadLanguage, r.IsMuted)));

        // 600 seconds are the 10 minutes of the mute.
        server.Pass(600);
        Say(an, "sorry");
        Assert.Equal("sorry", Said(binh, an).GetString(ChatKey.Text));
    }

    [Fact]
    public void Earlier_lines_outlast_the_server_oldest_first_and_each_once()
    {
        var an = Enter();
        var before = Read(an);
        Assert.True(before.Length > 60, "Whoever comes first finds people talking.");
        Say(an, "one");
        server.Pass(7);
        Say(an, "two");
        server.Kill();
        an = server.Enter(an.Key);
        var lines = Read(an);
        Assert.Equal(["one", "two"], lines.Where(l => (string)l[0]! == an.Account.Id).Select(static l => l[1]));
        // A line in two languages makes two rows with the same time. Without the English one it
        // counts once, and equality with the sorted, distinct times shows that they rise without a
        // repeat.
        long[] times = [.. lines.Where(static l => l[3] is not ChatKey.English).Select(static l => (long)l[2]!)];
        Assert.Equal(times.Order().Distinct(), times);
        Assert.InRange(times[^1], server.Game.Clock.Utc - 60_000, server.Game.Clock.Utc);
        // Skip counts from the newest line, while a page runs oldest first: of the times 1, 2, 3,
        // skipping 1 ends the page at 2, and a limit of 2 begins it at 2.
        Assert.Equal(Read(an, skip: 1)[^1][2], Read(an, limit: 2)[0][2]);
    }

    [Fact]
    public void Computer_players_talk_to_whom_can_read_it_and_greet_back()
    {
        var an = Enter();
        an.Try(OperationCode.SubscriberWorldChat);
        an.Lines.Clear();
        long last = server.Game.Clock.Utc;
        for (int minute = 0; minute < 5; minute++)
        {
            server.Pass(60);
            Assert.NotEmpty(an.Lines);
            foreach (var line in an.Lines)
            {
                // last is kept over the rounds, so times must rise strictly and no gap between two
                // lines may exceed a minute, even across rounds.
                Assert.InRange(line.GetLong(ChatKey.TsSend), last + 1, last + 60_000);
                last = line.GetLong(ChatKey.TsSend);
                Assert.Equal([ChatKey.English, ChatKey.Vietnamese], line.GetCustomParameters(ChatKey.Texts)!.Parameters.Keys.Order());
            }

            an.Lines.Clear();
        }

        // One greeting need not be answered, so there are up to ten tries, each with 181 seconds
        // for somebody to reply by name.
        bool isAnswered = false;
        for (int i = 0; i < 10 && !isAnswered; i++)
        {
            Say(an, "Chào mọi người");
            server.Pass(181);
            // A line without Texts gives null, which the comparison with true turns into false.
            isAnswered = an.Lines.Any(l => l.GetCustomParameters(ChatKey.Texts)?.GetString(ChatKey.Vietnamese)?.Contains(an.Account.DisplayName, StringComparison.Ordinal) == true);
        }

        Assert.True(isAnswered);
    }

    [Fact]
    public void Computer_players_wish_a_good_morning_and_a_good_night_at_their_hours()
    {
        var an = Enter();
        var (mornings, nights) = (new List<long>(), new List<long>());
        server.Step = 3600;
        for (int hours = 0; hours < 48; hours++)
        {
            // What was said while nobody was there is written down for who comes.
            server.Lose(an);
            server.Pass(3600);
            an = server.Enter(an.Key);
            // Leaves out what is more than an hour old, as earlier rounds have counted it.
            string[] said = [.. Read(an).Where(l => (long)l[2]! > server.Game.Clock.Utc - 3_600_000).Select(static l => $"{l[1]}")];
            // Time into the day, times 24, over a day: 19,800,000, or half past five, gives 5. The
            // multiplication has to come first, as the division drops the remainder.
            long hour = server.Now % Clock.Day * 24 / Clock.Day;
            mornings.AddRange(said.Where(static l => l.StartsWith("Good morning", StringComparison.Ordinal)).Select(_ => hour));
            nights.AddRange(said.Where(static l => l.StartsWith("Good night", StringComparison.Ordinal)).Select(_ => hour));
        }

        Assert.True(mornings.Count > 0 && mornings.TrueForAll(static h => h is >= 5 and < 10), string.Join(' ', mornings));
        // The night runs over midnight, hence the or: 21 to 23 and 0 to 2.
        Assert.True(nights.Count > 0 && nights.TrueForAll(static h => h is >= 21 or < 3), string.Join(' ', nights));
    }

    [Fact]
    public void At_a_table_others_greet_and_only_who_sits_there_hears()
    {
        var (an, binh) = (Enter(), Enter());
        var room = an.Room(OperationCode.JoinOrCreateRoom);
        server.Pass(8);
        var greeting = an.Lines[0];
        Assert.Equal((byte)ChatType.Room, greeting.GetByte(ChatKey.Type));
        Assert.Contains(greeting.GetString(ChatKey.Text), TableWords.Hello);

        an.Ask(OperationCode.Ready);
        Assert.Equal(RoomErrorCode.Ok, binh.Join(room, isLooker: true));
        Assert.Equal(ChatErrorCode.Ok, Say(an, "gg", ChatType.Room, room));
        Assert.Equal("gg", Said(binh, an).GetString(ChatKey.Text));
        // The pause between two lines holds at a table as well.
        Assert.Equal(ChatErrorCode.SenderIsInvalid, Say(an, "gg", ChatType.Room, room));
        // binh joined as a looker: he hears the table but may not speak there.
        Assert.Equal(ChatErrorCode.SenderIsInvalid, Say(binh, "play the 2!", ChatType.Room, room));
        // Act plays the hand to its end, after which its log is read and has the talk among its
        // steps.
        server.PassUntil(() => an.Codes.Contains(EventCode.OnEndGame), 600, an.Act);
        Assert.Contains(HandLogs.Find(server.Store, 1)!["Details"]!.AsArray(), static step => (string?)step!["Message"] == "gg");
    }

    [Fact]
    public void Everybody_reads_a_notice_in_the_own_language()
    {
        var an = Enter();
        // The bar parts the Vietnamese text from the English one.
        Assert.Equal("Everybody was told.", server.Type("notice Sắp bảo trì | Closing soon"));
        an.Hear();
        // Heard live, the notice is one line with both texts; among the earlier lines it is two
        // rows, Vietnamese first.
        var notice = Assert.Single(an.Lines);
        Assert.Equal(((byte)ChatType.System, ""), (notice.GetByte(ChatKey.Type), notice.GetString(ChatKey.UserId)));
        Assert.Equal(new() { [ChatKey.Vietnamese] = "Sắp bảo trì", [ChatKey.English] = "Closing soon" }, notice.GetCustomParameters(ChatKey.Texts)!.Parameters);
        Assert.Equal(["Sắp bảo trì", "Closing soon"], Read(an).TakeLast(2).Select(static l => l[1]));

        // Also the numbers in it.
        server.Game.Get<Chat>().TellLuck(an.Account, new(GiftType.Coin, 1_000_000), "Vòng quay VIP", "the VIP wheel");
        string name = an.Account.DisplayName;
        // Thousands are parted by points in the Vietnamese text and by commas in the English one.
        Assert.Equal(
            [$"{name} vừa quay trúng 1.000.000 xu ở Vòng quay VIP!", $"{name} has just won 1,000,000 coins on the VIP wheel!"],
            Read(an).TakeLast(2).Select(static l => l[1]));
    }

    /// <summary>Somebody who has played enough to be heard.</summary>
    private Guest Enter()
    {
        var guest = server.Enter();
        // 20 wins lift the guest over the limit that keeps a new player from being heard.
        server.Do(() => guest.Account.Edit(PlayerRecords.Statistic).Win = 20);
        guest.Hear();
        return guest;
    }

    /// <summary>
    /// Without a room the channel is the world's, whatever the type; that is how the first test
    /// gets a type that doesn't fit its channel.
    /// </summary>
    private static Dictionary<byte, object?> Typed(string text, ChatType type = ChatType.All, CustomParameter? room = null) => new()
    {
        [ChatKey.Text] = text,
        [ChatKey.Type] = (byte)type,
        [ChatKey.Channel] = room == null ? ChatKey.World : ChatKey.Room(room.GetInt(RoomKey.RoomId)),
    };

    /// <summary>
    /// -1 stands for a reply without a result.
    /// </summary>
    private static ChatErrorCode Say(Guest guest, string text, ChatType type = ChatType.All, CustomParameter? room = null) =>
        (ChatErrorCode)guest.Ask(OperationCode.Chat, [.. Typed(text, type, room).Select(static p => (p.Key, p.Value))]).GetShort(Key.Result, -1);

    /// <summary>The one line of that player that somebody has heard since.</summary>
    private static CustomParameter Said(Guest listener, Guest speaker)
    {
        // The line is taken away once found, so the next call sees just later ones. Two lines of
        // the speaker at a time fail, as does none.
        listener.Hear();
        var line = Assert.Single(listener.Lines, l => l.GetString(ChatKey.UserId) == speaker.Account.Id);
        listener.Lines.Remove(line);
        return line;
    }

    /// <summary>
    /// A row holds the player's id, the text, the time and the language, in this order, and the
    /// tests read it by index.
    /// </summary>
    private static object?[][] Read(Guest guest, int skip = 0, int limit = 90) =>
        [.. guest.Ask(OperationCode.GetListChatWorld, (PageKey.Skip, skip), (PageKey.Limit, limit)).GetObjects(ChatKey.Lines)!.Cast<object?[]>()];
}
