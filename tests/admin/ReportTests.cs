/*
 * Tests the staff's commands on a server that runs inside the test: the logs of money and hands,
 * the closing of a table and the removal of a stuck one. The constructor enters two guests and
 * makes one an administrator, who asks, while the other has the coins to play. Play brings the
 * player through finished hands, Command sends a staff command, and Rows and Read turn its answer
 * into typed rows. Time moves only when a test lets it pass, so the order of playing, waiting and
 * asking matters.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What staff read of the players, on the server.</summary>
public sealed class ReportTests : IDisposable
{
    private readonly TableServer hall = new(new() { Seed = 3, ComputerPace = 0 });
    private readonly Guest staff;
    private readonly Guest player;

    public ReportTests()
    {
        (staff, player) = (hall.Enter(), hall.Enter());
        hall.Type($"role {staff.Account.Id} Administrator");
        hall.Type($"balance {player.Account.Id} coin 5000000");
    }

    public void Dispose() => hall.Dispose();

    [Fact]
    public void The_money_log_adds_up_and_names_the_hands()
    {
        hall.Type($"balance {player.Account.Id} gem 1000");
        Assert.Equal(0, player.Ask(OperationCode.BuyCoinByCurrencyType, (ShopKey.Id, 0), (ShopKey.Currency, (byte)CurrencyType.Gem)).GetShort(0));
        Play(10);
        var log = Rows(AdminToolCommand.GetCurrencyLogUser, CurrencyLogRow.Read, (AdminKey.UserId, player.Account.Id), (AdminKey.Month, "2603"));
        // Grouping keeps the order of the log, newest first, and the checks rest on that. The
        // first row must end at the present balance. Each Before must equal the After of the next
        // row, and the oldest starts from 0: Afters of 30, 50, 20 need Befores of 50, 20, 0.
        foreach (var rows in log.GroupBy(static r => r.CurrencyType).Select(static g => g.ToArray()))
        {
            Assert.Equal(player.Account[rows[0].CurrencyType], rows[0].After);
            Assert.Equal([.. rows.Skip(1).Select(static r => r.After), 0], rows.Select(static r => r.Before));
            Assert.All(rows, static r => Assert.Equal(r.After, r.Before + r.Amount));
        }

        // The hands are the subset here: each listed hand needs its line in the money log, while
        // the log may hold further lines that begin with the same word.
        var hands = Rows(AdminToolCommand.GetUserHandLog, PlayedHandRow.Read, (AdminKey.UserId, player.Account.Id));
        Assert.Superset(hands.Select(static h => $"Ván {h.HandId} (1 2 3 4)").ToHashSet(), log.Where(static r => r.Log.StartsWith("Ván", StringComparison.Ordinal)).Select(static r => r.Log).ToHashSet());
        Assert.Empty(Rows(AdminToolCommand.GetCurrencyLogUser, CurrencyLogRow.Read, (AdminKey.UserId, player.Account.Id), (AdminKey.Month, "2602")));
        // The single purchase above had shop id 0, and that number ends the text.
        Assert.Equal("Mua gói xu 0", Assert.Single(Rows(AdminToolCommand.GetShopCurrencyLogUser, CurrencyLogRow.Read, (AdminKey.UserId, player.Account.Id))).Log);
    }

    [Fact]
    public void A_table_that_is_closed_pays_nobody_and_sends_all_to_the_lobby()
    {
        Play(1);
        var room = hall.Tables.RoomOf(player.Account)!;
        hall.PassUntil(() => room.Hand != null, 60);
        string running = room.Hand!.Id;
        long coins = player.Account[CurrencyType.Coin];

        // A beaten 2 is paid, and kept, while the hand still runs. It takes no other hand's place in the list.
        hall.Do(() => room.Hand.Log!.Save(room.Hand.Rules));
        Assert.NotEqual(running, Assert.Single(Rows(AdminToolCommand.GetUserHandLog, PlayedHandRow.Read, (AdminKey.UserId, player.Account.Id), (AdminKey.Limit, 1))).HandId);
        // This table still runs, so nothing is removed. The default of -1 keeps a missing count
        // from passing for 0.
        Assert.Equal(0, Command(AdminToolCommand.RemoveStuckedRoom, (AdminKey.RoomId, room.Id)).GetInt(AdminKey.RemovedRooms, -1));
        Assert.NotEqual(0, Command(AdminToolCommand.DestroyRoom, (AdminKey.RoomId, 1)).GetShort(0));

        // Cleared so that the event found below can only come from the closing.
        player.Events.Clear();
        Assert.Equal(0, Command(AdminToolCommand.DestroyRoom, (AdminKey.RoomId, room.Id)).GetShort(0));
        player.Hear();
        Assert.Contains(EventCode.OnRoomDestroy, player.Codes);
        hall.Pass(60);
        Assert.Equal((null, coins), (hall.Tables.RoomOf(player.Account), player.Account[CurrencyType.Coin]));
    }

    [Fact]
    public void A_table_whose_clock_stands_can_be_removed()
    {
        Play(1);
        var room = hall.Tables.RoomOf(player.Account)!;
        hall.PassUntil(() => room.Hand != null, 60);
        Assert.Empty(Stuck());
        hall.Type($"stall {player.Account.Id}");
        hall.Pass(100);
        // Stuck asks the server anew on each call, so this line sends two requests.
        Assert.Equal((room.Id, 4), (Assert.Single(Stuck()).RoomId, Stuck()[0].PlayerCount));
        Assert.Equal(1, Command(AdminToolCommand.RemoveStuckedRoom, (AdminKey.RoomId, room.Id)).GetInt(AdminKey.RemovedRooms));
        Assert.Null(hall.Tables.RoomOf(player.Account));

        StuckRoomRow[] Stuck() => Read(Command(AdminToolCommand.GetStuckedRoom).GetCustomParameters(AdminKey.StuckRooms)!.GetObjects(0)!, StuckRoomRow.Read);
    }

    /// <summary>
    /// Each row comes as an array of values. An answer without rows throws here and fails the test,
    /// while an empty list gives an empty array.
    /// </summary>
    private static T[] Read<T>(object?[] rows, Func<object?[], T> read) => [.. rows.Select(r => read((object?[])r!))];

    /// <summary>
    /// Sits the player at a table and acts for him until enough hands have a result. The step
    /// function gathers the hand that is at the table at that moment; the set counts it once,
    /// however many steps it lasts, and still holds it when the next one has begun.
    /// </summary>
    private void Play(int hands)
    {
        player.Room(OperationCode.JoinOrCreateRoom);
        var played = new HashSet<TableHand>();
        hall.PassUntil(() => played.Count(static h => h.Rules.Result != null) >= hands, 3000, () =>
        {
            player.Act();
            if (hall.Tables.RoomOf(player.Account)?.Hand is { } hand)
            {
                played.Add(hand);
            }
        });
    }

    /// <summary>
    /// Packs the values into a map of their own below the command's number. If a key is given
    /// twice, the later value stands.
    /// </summary>
    private CustomParameter Command(AdminToolCommand command, params ReadOnlySpan<(byte Key, object? Value)> values)
    {
        var map = new Map();
        foreach (var (key, value) in values)
        {
            map[key] = value;
        }

        return staff.Ask(OperationCode.AdminTool, (AdminKey.Command, (byte)command), (AdminKey.Parameters, map));
    }

    private T[] Rows<T>(AdminToolCommand command, Func<object?[], T> read, params ReadOnlySpan<(byte Key, object? Value)> values) => Read(Command(command, values).GetObjects(AdminKey.Rows)!, read);
}
