/*
 * Draws one field of the configured wheel by weight, gives the account its gifts and answers with
 * the field's index. A free spin and one for a video wait on separate timestamps, so taking one
 * leaves the other as it was. The refusal comes before the record is opened for editing.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The lucky wheel of the event board: a free spin a day, and another for a video.</summary>
internal sealed class LuckyWheel(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [new(OperationCode.SpinLuckyWheel, Spin)];

    public override IEnumerable<EventPlan> Events => [new(TimedEvent.LuckyWheel, TimeSpan.FromDays(5)) { Pause = TimeSpan.FromDays(1) }];

    private void Spin(Request request)
    {
        var (account, isFree) = (request.Account, request.Get<bool>(LuckyWheelKey.IsFree));
        var known = account.Read(PlayerRecords.Reward);
        if (Server.Get<Timetable>().Current(TimedEvent.LuckyWheel) is not { Phase: EventPhase.Running, IsRepairing: false } || Server.Clock.Now < (isFree ? known.TsFreeSpin : known.TsRewardSpin))
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.TimeInvalid);
        }

        var record = account.Edit(PlayerRecords.Reward);
        if (isFree)
        {
            record.TsFreeSpin = Server.Clock.Tomorrow;
        }
        else
        {
            // Without the setting the wait is a full day, and a longer one is cut to a day. It
            // runs from this spin, while the free spin comes back at midnight.
            long pause = Server.Get<Configuration>().Read(ConfigGameType.LuckyWheelSystemConfigVersion, static d => d.Int("NextTimeSpinReward") ?? Clock.Day);
            record.TsRewardSpin = Server.Clock.Now + Math.Min(Clock.Day, pause);
            Server.Get<Videos>().CountWatched(account);
        }

        var fields = Server.Get<Configuration>().Rows(ConfigGameType.LuckyWheelSystemConfigVersion, LuckyWheelItem.Keys);
        // A field under repair gets weight 0 instead of being filtered out, so the number drawn
        // stays its index in the configured list, which the answer carries.
        int drawn = Chance.Pick(Server.Random, Enumerable.Range(0, fields.Length), i => fields[i].IsRepairing ? 0 : fields[i].Weight);
        Server.Get<Gifts>().Give(account, fields[drawn].Gifts, "LuckyWheel");
        if (fields[drawn] is { IsNotify: true, Gifts: [var won, ..] })
        {
            Server.Get<Chat>().TellLuck(account, won, "Vòng quay may mắn", "the lucky wheel");
        }

        account.TellParts(Key.UserLuckyWheel);
        var answer = account.Changes.ToFly();
        (answer[LuckyWheelKey.Field], answer[LuckyWheelKey.IsSpecial]) = (drawn, fields[drawn].IsNotify);
        request.Answer(0, answer);
    }
}
