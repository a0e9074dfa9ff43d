using System.Text.Json;
using System.Text.Json.Nodes;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Hands that staff see again.</summary>
public class ReplayTests
{
    private const string FourTwos = "2S 2C 2D 2H 3S 4S 5S 6S 7S 8S 9S 10S JS";

    private static SimulateRoomPopup Screen => ReplaySamples.Screen;

    /// <summary>Every card, play, mark and payment is there at its time, whichever way the bar is moved.</summary>
    [AvaloniaTheory]
    [InlineData(ThirteenCardGameMode.BasicMode)]
    [InlineData(ThirteenCardGameMode.CardCountMode)]
    [InlineData(ThirteenCardGameMode.AnnihilationMode)]
    [InlineData(ThirteenCardGameMode.BasicMode, FourTwos)]
    public void Hands_are_seen_again_as_the_rules_had_them(ThirteenCardGameMode mode, string? deck = null)
    {
        using var table = new PlayedTable(mode, deck);
        var coins = new List<Dictionary<byte, long>>();
        for (int i = 0; i < 2; i++)
        {
            table.PlayHand();
            coins.Add(table.Room.Players.ToDictionary(static p => p.Seat, static p => p.Account[CurrencyType.Coin]));
        }

        var server = table.World.Server;
        var me = server.Game.Accounts.Find(GameManager.instance.dataCenter.applicationUser.UserId)!;
        server.Game.Post(() => me.SetRole(UserRole.Moderazor, "Test"));
        var ids = HandLogs.Of(server.Store, me.Id, 0, 10);
        Wait(table.World, () => SimulateRoomPopup.Open(ids[^1].Id), static () => PopupManager.currentPopup is SimulateRoomPopup);
        Compare(table.World, HandLogs.FindRecord(server.Store, 1)!, coins[0]);

        // Before the first hand of the table there is none, and neither after the last one.
        Refused(table.World, Screen.PressPrevious);
        Wait(table.World, Screen.PressNext, () => Screen.handIdTxt.Text == ids[^2].Id);
        Compare(table.World, HandLogs.FindRecord(server.Store, 2)!, coins[1]);
        Refused(table.World, Screen.PressNext);
        Wait(table.World, Screen.PressPrevious, () => Screen.handIdTxt.Text == ids[^1].Id);
        Screen.OnCustomForceClose();
        Assert.IsType<ThirteenCardSelectRoomPopup>(PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void The_table_stands_as_it_stood_also_while_the_hand_is_stopped()
    {
        using var world = new World();
        var hand = new RecordedTable(3).Play(0, "3S", 1).Come(3).Play(1, "2S", 2).Beat(1, 2, 500).Play(2, "JS JC", 0).Go(3).Say(0, "a").Say(255, "b", "p9").End(700, -300, -400);
        ReplaySamples.Show(world, hand.Build(), 5);
        var bar = Screen.simulateControlController;
        bar.PressPlay();

        // Seconds, who is there, the cards on the table, the coins of seats 1 and 2, and how much was said.
        (double At, string Table)[] moments =
        [
            (-1, "012  86200 1200000 0"), (2.9, "012  86200 1200000 0"), (3.1, "012 3S 86200 1200000 0"), (6.1, "0123 3S 86200 1200000 0"), (7.1, "0123 3S,2S 86200 1200000 0"),
            (9.9, "0123 3S,2S 85700 1200500 0"), (10.1, "0123 3S,2S,JS JC 85700 1200500 0"), (14.5, "012 3S,2S,JS JC 85700 1200500 1"), (17, "012 3S,2S,JS JC 85400 1200100 2"),
        ];
        foreach (var (at, expected) in moments.Concat(moments.Reverse()).Append(moments[4]).Append(moments[0]))
        {
            ReplaySamples.Seek(at);
            world.Pass(1);
            string seats = string.Concat(Enumerable.Range(0, 4).Where(static i => Screen.SeatOf(i)!.IsVisible));
            string plays = string.Join(',', Screen.ShownPlays.Select(static p => string.Join(' ', p.Select(static c => c.Name))));
            Assert.Equal((at, expected), (at, $"{seats} {plays} {Coins(1)} {Coins(2)} {Screen.simulateChatRoomController.rows.Count}"));
        }

        // What was won flies to a seat that shows another moment when it lands.
        ReplaySamples.Seek(17.5);
        world.Step(2);
        ReplaySamples.Seek(17);
        world.Step(2);
        Assert.Equal(SeatMark.First, Screen.SeatOf(0)!.Result);
        ReplaySamples.Seek(3.1);
        world.Pass(3);
        Assert.Equal(128_450, Coins(0));

        // Faster, and to the end.
        Enumerable.Range(0, 3).ToList().ForEach(_ => bar.PressSpeedUp());
        bar.PressPlay();
        Assert.Equal("X4", bar.speedTxt.Text);
        world.Pass(2);
        Assert.Equal("00:12 / 00:22", bar.remainTimerTxt.Text);
        world.Pass(4);
        Assert.Equal(("00:22 / 00:22", 129_150), (bar.remainTimerTxt.Text, Coins(0)));
    }

    [AvaloniaFact]
    public void Of_a_damaged_document_the_rest_is_shown()
    {
        using var world = new World();
        string[] damage =
        [
            "7", "{}", """{"EventCode":1}""", """{"EventCode":"x","TsCreate":{}}""", """{"EventCode":99}""", """{"EventCode":9,"Details":[{"UserId":"p7","PlayerId":7,"Coin":5},{"PlayerId":0},3]}""",
            """{"EventCode":5,"UserId":"p8","PlayerId":-1}""", """{"EventCode":6,"PlayerId":4}""", """{"EventCode":3,"RPCType":1,"Id":999,"PlayerId":0,"TargetUserId":"p1"}""", """{"EventCode":4,"PlayerId":70000}""",
            """{"EventCode":2,"Details":[{},{},{},{},{"UserId":"p5","RankId":-4}]}""",
            """{"EventCode":1,"CurrentCards":[{"PlayerId":9,"Content":[{"CardType":4,"CardValue":3},{"CardType":0,"CardValue":15},{"CardType":0,"CardValue":3}]}],"Details":[{"UserId":"p0","RemainCards":[{"CardType":3,"CardValue":2},{}]}]}""",
        ];
        var hand = new RecordedTable();
        Array.ForEach(damage, d => hand.Add(d));
        ReplaySamples.Show(world, hand.Build(), 2);
        world.Pass(1);
        Assert.Equal(["2H"], Screen.SeatOf(0)!.RemainCards.Select(static c => c.Name));
        Assert.Equal(13, Screen.SeatOf(1)!.RemainCards.Count());
        Assert.Equal("3S", Assert.Single(Assert.Single(Screen.ShownPlays)).Name);
        ReplaySamples.Show(world, JsonDocument.Parse("{}").RootElement, 0);
        Assert.All(Enumerable.Range(0, 4), static i => Assert.False(Screen.SeatOf(i)!.IsVisible));
    }

    [Fact]
    public void Staff_get_a_hand_when_it_is_over_and_players_get_none()
    {
        using var hall = new TableServer(new() { Seed = 1, StackedDeck = "3S 2H 2S KH \n 4S 4C 4D 4H 5S" });
        var (loser, winner, moderator) = (hall.Enter(), hall.Enter(), hall.Enter());
        hall.Do(() => moderator.Account.SetRole(UserRole.Moderazor, "Test"));
        var room = loser.Room(OperationCode.CreateRoom, isVisible: false);
        room.Parameters[RoomKey.Password] = hall.Tables.RoomOf(loser.Account)!.Kind.Password;
        winner.Join(room);
        moderator.Join(room, isLooker: true);
        hall.Do(() => moderator.Account.Edit(PlayerRecords.Statistic).Win = 1000);
        loser.Try(OperationCode.Ready);
        void Play(Guest guest, string cards) => guest.Try(
            OperationCode.ThirteenCard, (RoomKey.Act, (byte)0), (RoomKey.Cards, Deck.Stack(cards).Take(cards.Split(' ').Length).Cast<object?>().ToArray()));
        Play(loser, "3S");
        winner.Act();
        Play(loser, "2H");
        Play(winner, "4S 4C 4D 4H");
        Assert.Equal((short)ChatErrorCode.Ok, moderator.Ask(
            OperationCode.Chat, (ChatKey.Type, (byte)ChatType.Room), (ChatKey.Channel, ChatKey.Room(room.GetInt(RoomKey.RoomId))), (ChatKey.Text, "gg")).GetShort(PlayerParameterCode.Result));

        // It is kept already, together with the money.
        const string id = "260304_1";
        Assert.Equal([id], HandLogs.Of(hall.Store, loser.Account.Id, 0, 10).Select(static h => h.Id));
        Assert.Null(Read(moderator, id));
        hall.PassUntil(() => winner.Codes.Contains(EventCode.OnEndGame), 900, () =>
        {
            loser.Act();
            winner.Act();
        });
        Assert.Null(Read(loser, id));
        Assert.All((string[])["1", "_1", "260305_1", "260304_01", "260304_2"], wrong => Assert.Null(Read(moderator, wrong)));
        var hand = Read(moderator, id)!;
        Assert.Equal((id, ""), ((string?)hand["HandId"], (string?)hand["LastHandId"]));
        var line = hand["Details"]!.AsArray().Single(static step => (int)step!["EventCode"]! == (int)HandLogEventCode.OnChat)!;
        Assert.Equal((moderator.Account.Id, false), ((string?)line["UserId"], (int)line["PlayerId"]! is >= 0 and <= 3));

        JsonNode? Read(Guest guest, string hand)
        {
            var answer = hall.Game.Web.AnswerAsync("GET", $"api/admin/get_detail_hand_log/{hand}", guest.Login.GetString(PlayerParameterCode.WebCredential), "");
            hall.Game.RunPending();
            var json = JsonNode.Parse(answer.Result.Body)!;
            Assert.Equal(json["data"] != null, (int)json["statusCode"]! == 0);
            return json["data"];
        }
    }

    private static long Coins(int seat) => Screen.SeatOf(seat)!.coinTxt.Value;

    private static void Wait(World world, Action ask, Func<bool> done)
    {
        world.Game.Loop.Enter(ask);
        world.WaitUntil(done);
    }

    private static void Refused(World world, Action ask)
    {
        Wait(world, ask, static () => PopupManager.currentPopup is MessageBoxPopup);
        PopupManager.HideCurrentPopup();
        Assert.IsType<SimulateRoomPopup>(PopupManager.currentPopup);
    }

    private static void Compare(World world, HandRecord record, Dictionary<byte, long> coins)
    {
        var moments = new Dictionary<long, string>();
        record.Replay((hand, news) =>
        {
            if (news.OfType<HandUpdate>().LastOrDefault() is { } picture)
            {
                moments[hand.Actions[^1].Ts] = string.Join('\n', record.Setup.Players.Select(p => $"{p.Seat} {SeatBadge.Of(picture.States[p.Seat]!.Value)} {hand.Cards(p.Seat)}")
                    .Concat(picture.Plays.Select(static p => $"{p.Cards}")));
            }
        });
        foreach (var (ts, expected) in moments.Reverse().Concat(moments))
        {
            ReplaySamples.Seek(((ts - record.Setup.TsStart) / 1000d) + 0.01);
            world.Step(2);
            Assert.Equal(expected, string.Join('\n', record.Setup.Players.Select(static p => Screen.SeatOf(p.Seat)!).Zip(record.Setup.Players, static (seat, p) => $"{p.Seat} {seat.EndTurn} {Names(seat.RemainCards)}")
                .Concat(Screen.ShownPlays.Select(Names))));
        }

        // What was won has landed a while after the end.
        ReplaySamples.Seek((Screen.simulateControlController.customSlider.Maximum / 1000) - 2);
        world.Pass(2.5);
        Assert.All(record.Result.Seats, seat => Assert.Equal((seat.Seat, coins[seat.Seat]), (seat.Seat, Coins(seat.Seat))));
        Assert.Equal(record.Result.IsWhite ? SeatMark.InstantWin : SeatMark.First, Screen.SeatOf(record.Result.Winner)!.Result);
        Assert.False(record.Result.IsWhite && record.Result.Seats.Any(static s => Screen.SeatOf(s.Seat)!.Result == SeatMark.Locked));
    }

    private static string Names(IEnumerable<CustomCard> cards) => string.Join(' ', cards.Select(static c => c.Name));
}
