using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class RoomsTests : IDisposable
{
    private readonly TableServer server = new();

    public void Dispose() => server.Dispose();

    /// <summary>A player alone with three computer players: what comes when.</summary>
    [Fact]
    public void A_whole_round_of_quick_play()
    {
        var me = server.Enter();
        long coins = me.Account[CurrencyType.Coin];
        var room = me.Room(OperationCode.JoinOrCreateRoom);
        Assert.Equal(me.Account.Id, room.GetString(RoomKey.MasterClient));
        Assert.Equal(4, room.GetObjects(RoomKey.Seats)!.Length);
        Assert.False(room.GetBool(RoomKey.IsStartGame, true));

        server.Pass(5);
        Assert.Empty(me.Events);
        Assert.True(me.Ask(OperationCode.Ready).GetBool(RoomKey.IsReady));
        long start = server.Now;
        var deal = me.Take(EventCode.OnStartGame);
        Assert.Equal(13, deal.GetObjects(RoomKey.Cards)!.Distinct().Count());
        Assert.Equal(start + 19_000, deal.GetLong(RoomKey.TurnEnd));
        Assert.Equal(4, deal.GetByte(RoomKey.DealtPlayers));
        Assert.False(deal.ContainsKey(RoomKey.CardCounts));
        Assert.Equal(RoomErrorCode.RoomStart, me.Try(OperationCode.Ready));
        server.Pass(4);
        Assert.Empty(me.Events);

        server.PassUntil(() => me.Codes.Contains(EventCode.OnEndGame), 600, me.Act);
        var end = me.Events[^1];
        Assert.Equal(EventCode.OnEndGame, end.Code);
        Assert.Equal(Hand.NoSeat, me.Last(EventCode.OnUpdateGame).GetByte(RoomKey.Turn));
        object?[] own = (object?[])end.Data.GetObjects(RoomKey.Results)![room.GetByte(RoomKey.Seat)]!;
        Assert.Equal(me.Account[CurrencyType.Coin], Assert.IsType<long>(own[2]));
        Assert.InRange(me.Account[CurrencyType.Coin], 0, coins + 200_000);
        long ended = end.Ts;
        me.Events.Clear();

        server.Pass(6.4);
        Assert.Equal(RoomErrorCode.RoomStart, me.Try(OperationCode.Ready));
        var record = me.Events.First(static e => e.Code == EventCode.OnPlayerInfomationChange);
        Assert.InRange(record.Ts, ended + 2000, ended + 2100);
        var statistic = record.Data.GetCustomParameters(PlayerParameterCode.UserStatistic)!;
        Assert.False(statistic.ContainsKey(PlayerParameterCode.OldMMR));
        Assert.Equal(me.Account[CurrencyType.Coin], record.Data.GetCustomParameters(PlayerParameterCode.UserCurrency)!.GetLong(PlayerParameterCode.Coin));
        Assert.Equal(1, record.Data.GetCustomParameters(PlayerParameterCode.UserAchievement)!.GetInt(PlayerParameterCode.BattleCount));
        server.Pass(0.2);
        Assert.Equal(RoomErrorCode.Ok, me.Try(OperationCode.Ready));
    }
}
