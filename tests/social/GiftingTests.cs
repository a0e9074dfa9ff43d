/*
 * Checks gifting on a test server by sending requests as players and comparing the answers with
 * accounts and database rows. xUnit makes a new instance for each test, so each gets its own
 * server with two players logged in: `me`, who gives, and `friend`, who receives. Give and Take
 * turn a request into its error code through Ask, while server.Do runs what touches the game
 * directly, such as a change of the event's phase. The phase decides whether a card can be given
 * and when points go back to 0.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Cards from player to player, on the server.</summary>
public sealed class GiftingTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly Caller me, friend;
    private readonly Account mine, other;

    public GiftingTests()
    {
        (me, friend) = (server.Call(), server.Call());
        (mine, other) = (Enter(me), Enter(friend));
        // Adding the difference leaves exactly 2,000 gems whatever a new account starts with, so
        // the sums in the tests hold if that amount changes.
        server.Do(() => server.Game.Get<Gifts>().AddCurrency(mine, CurrencyType.Gem, 2_000 - mine[CurrencyType.Gem], "Test"));
    }

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_card_costs_gems_brings_points_and_is_opened_once()
    {
        // Both refusals come before the paid gift, and the balance below shows that they cost
        // nothing: 2,000 gems less 300 for card 8 is 1,700, and the same 300 arrive as season
        // points.
        Assert.Equal(GiftingEventErrorCode.UserIsNull, Give(mine.Id, 9));
        Assert.Equal(GiftingEventErrorCode.GiftIdInvalid, Give(other.Id, 99));
        Assert.Equal(GiftingEventErrorCode.Ok, Give(other.Id, 8));
        Assert.Equal((1_700, 300), ((int)mine[CurrencyType.Gem], mine.Read(PlayerRecords.Gifting).SeasonPoint));

        // Two rewards are reached at once, and come by mail.
        Assert.Equal(2, mine.Read(PlayerRecords.Gifting).PaidTiers);
        Assert.Equal(2, server.Store.First("SELECT count(*) FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.title='mailbox_gifting_title'", static r => r.GetInt32(0), mine.Id));

        // A gift travels as an array read by position: 0 is its id, 2 the sender's id and 3 the
        // message.
        var gift = (object?[])Ask(friend, OperationCode.GetListGifting, (PageKey.Skip, 0), (PageKey.Limit, 100)).GetObjects(GiftingKey.Gifts)![0]!;
        Assert.Equal((mine.Id, "Chúc may mắn!"), (gift[2], gift[3]));
        // The balances are read before any attempt to open the gift. The sender's try and the
        // friend's second one are refused, so the final sums prove a single payment of 800,000
        // coins and 3 keys.
        var (coins, keys) = (other[CurrencyType.Coin], other[CurrencyType.Key]);
        Assert.Equal(GiftingEventErrorCode.GiftIdInvalid, Take(me, OperationCode.ReceiveGifting, (string)gift[0]!));
        Assert.Equal(GiftingEventErrorCode.Ok, Take(friend, OperationCode.ReceiveGifting, (string)gift[0]!));
        Assert.Equal(GiftingEventErrorCode.GiftHasReceived, Take(friend, OperationCode.ReceiveGifting, (string)gift[0]!));
        Assert.Equal((coins + 800_000, keys + 3), (other[CurrencyType.Coin], other[CurrencyType.Key]));

        // OwnPlace is used as an index into the rows of the same answer, so it counts from 0
        // within the page asked for.
        var board = Ask(me, OperationCode.GetGiftingPointLeaderboard, (PageKey.Skip, 0), (PageKey.Limit, 50));
        Assert.Equal([mine.Id, 300], (object?[])board.GetObjects(GiftingKey.Gifts)![board.GetInt(GiftingKey.OwnPlace)]!);

        server.Do(() => server.Game.Get<Timetable>().Enter(TimedEvent.Gifting, EventPhase.Over));
        Assert.Equal(GiftingEventErrorCode.GiftingEventNotStart, Give(other.Id, 0));

        // The role is set before the AdminTool request is sent. Rows are indexed by card, so
        // Skip(7).Take(2) picks card 7, never given, and card 8, given once.
        server.Do(() => mine.SetRole(UserRole.Moderazor, "Test"));
        var counted = Ask(me, OperationCode.AdminTool, (AdminKey.Command, (byte)AdminToolCommand.GetGiftingStatistic), (AdminKey.Parameters, new Dictionary<byte, object?>()));
        Assert.Equal([new(7, 0), new(8, 1)], counted.GetObjects(AdminKey.Rows)!.Skip(7).Take(2).Select(static r => GiftCountRow.Read((object?[])r!)));
    }

    [Fact]
    public void The_points_of_a_season_begin_at_0_for_who_is_there_and_for_who_comes_back()
    {
        // Card 8 brings 300 points. They survive the Ended phase, in which giving is already
        // refused, and go to 0 only with Over.
        Give(other.Id, 8);
        Enter(EventPhase.Ended);
        Assert.Equal(300, mine.Read(PlayerRecords.Gifting).SeasonPoint);
        Assert.Equal(GiftingEventErrorCode.GiftingEventNotStart, Give(other.Id, 0));

        Enter(EventPhase.Over);
        // Hear comes before Events is searched, and Last picks the newest change, as earlier ones
        // may carry other points.
        me.Hear();
        Assert.Equal(0, PointsIn(me.Events.Last(static e => e.Code == (byte)EventCode.OnPlayerInfomationChange).Parameters));

        Enter(EventPhase.Running);
        Give(other.Id, 0);
        // The second season ends while the player is logged out, so the 0 has to show up in the
        // answer to the next login and not in an event.
        me.Ask(OperationCode.Logout);
        Enter(EventPhase.Over);
        Assert.Equal(0, PointsIn(me.Login().Parameters));

        // The cards of two seasons are kept.
        server.Pass(60);
        int season = server.Game.Get<Timetable>().Current(TimedEvent.Gifting)!.Number;
        // Cards were given in two successive seasons. With the current season number n, the oldest
        // row left must be of n - 1.
        Assert.Equal(season - 1, server.Store.First("SELECT min(season) FROM gift", static r => r.GetInt32(0)));

        // This local function hides the class's Enter(Caller) throughout the test, so a further
        // player can't be logged in here by that name.
        void Enter(EventPhase phase) => server.Do(() => server.Game.Get<Timetable>().Enter(TimedEvent.Gifting, phase));
        static object? PointsIn(Dictionary<byte, object?> told) => ((Dictionary<byte, object?>)told[Key.UserGifting]!)[Key.GiftingPoint];
    }

    [Fact]
    public void What_lies_in_the_chat_belongs_to_who_is_first()
    {
        Give(other.Id, 0);
        // One Give leaves two rows: the card for the friend, and one whose card is NULL, which is
        // what lies in the chat. The third player enters only afterwards and may still try for it.
        string id = server.Store.First("SELECT id FROM gift WHERE card IS NULL", static r => r.GetString(0))!;
        var third = server.Call();
        var late = Enter(third);
        long coins = other[CurrencyType.Coin];
        Assert.Equal(GiftingEventErrorCode.GiftIsMine, Take(me, OperationCode.LootGifting, id));
        Assert.Equal(GiftingEventErrorCode.Ok, Take(friend, OperationCode.LootGifting, id));
        Assert.Equal(GiftingEventErrorCode.GiftHasReceived, Take(third, OperationCode.LootGifting, id));
        Assert.Equal(GiftingEventErrorCode.GiftIdInvalid, Take(third, OperationCode.LootGifting, "nothing"));
        Assert.True(other[CurrencyType.Coin] > coins);

        // What nobody has taken is no gift to open, and a card can't be taken from the chat.
        string card = server.Store.First("SELECT id FROM gift WHERE card IS NOT NULL AND sender=?1", static r => r.GetString(0), mine.Id)!;
        Assert.Equal(GiftingEventErrorCode.GiftIdInvalid, Take(third, OperationCode.LootGifting, card));
        Assert.Equal(0, late.Read(PlayerRecords.Gifting).GiftingPoint);
    }

    /// <summary>The operator puts up other cards for the next season, while gifts of the last one still wait.</summary>
    [Fact]
    public void A_gift_holds_what_was_in_it_when_it_was_given()
    {
        Give(other.Id, 8);
        object?[] given = Waiting();
        // The new list for friends has a single card, index 0, so card 8 no longer exists for a
        // new gift. OnMinute makes the server take up what was published.
        server.Publish(ConfigGameType.GiftingEventSystemConfigVersion, """{"Content": {"GiftForMe": [{}], "GiftForMyFriend": [{"Gem": 5, "Gifts": [{"GiftType": 0, "Value": 1}]}]}}""");
        server.Do(server.Game.Get<Configuration>().OnMinute);
        Assert.Equal(GiftingEventErrorCode.GiftIdInvalid, Give(other.Id, 8));
        // The waiting gift is compared element by element with the row read before the change, and
        // then still pays the old 800,000 coins and 3 keys.
        Assert.Equal(given, Waiting());

        var (coins, keys) = (other[CurrencyType.Coin], other[CurrencyType.Key]);
        Assert.Equal(GiftingEventErrorCode.Ok, Take(friend, OperationCode.ReceiveGifting, (string)given[0]!));
        Assert.Equal((coins + 800_000, keys + 3), (other[CurrencyType.Coin], other[CurrencyType.Key]));

        object?[] Waiting() => (object?[])Ask(friend, OperationCode.GetListGifting, (PageKey.Skip, 0), (PageKey.Limit, 100)).GetObjects(GiftingKey.Gifts)![0]!;
    }

    [Fact]
    public void Whom_nobody_is_to_read_sends_cards_without_words()
    {
        Give(other.Id, 0);
        Give(other.Id, 0, "đ.ị.t mẹ");
        server.Do(() => new ServerConsole(server.Game).Run($"mute {mine.Id} ever"));
        Give(other.Id, 0, "Chào bạn");
        // All three cards arrive, but only the first keeps its words: the second message is
        // emptied for its content, the third because its sender is muted. Descending order puts
        // the one with text before the two empty ones.
        Assert.Equal(["Chúc may mắn!", "", ""], server.Store.Read("SELECT message FROM gift WHERE receiver=?1 ORDER BY message DESC", static r => r.GetString(0), other.Id));
    }

    private Account Enter(Caller caller) => server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;

    private GiftingEventErrorCode Give(string to, int card, string message = "Chúc may mắn!") =>
        (GiftingEventErrorCode)Ask(me, OperationCode.GivingGift, (GiftingKey.FriendId, to), (GiftingKey.GiftId, card), (GiftingKey.Message, message)).GetShort(Key.Result);

    private static GiftingEventErrorCode Take(Caller caller, OperationCode code, string id) => (GiftingEventErrorCode)Ask(caller, code, (GiftingKey.GiftOId, id)).GetShort(Key.Result);

    /// <summary>
    /// Parameters become a dictionary, so giving the same key twice throws before anything is sent.
    /// </summary>
    private static CustomParameter Ask(Caller caller, OperationCode code, params (byte Key, object? Value)[] parameters) =>
        new(caller.Ask(code, parameters.ToDictionary(static p => p.Key, static p => p.Value)).Parameters);
}
