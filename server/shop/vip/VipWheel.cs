/*
 * Serves the VIP wheel from one VipWheelRecord per account, which holds the free spins left and
 * the counters of paid spins. Both the info request and Spin go through Today, which brings the
 * free spins up to date before they are shown or used. Spin checks the count and the VIP level,
 * takes a free spin or gems, and only then draws, hands out the gifts and updates the counters.
 * Reset clears the counters and leaves the free spins alone.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The VIP wheel: a spin or ten for gems, and some free ones a day.</summary>
internal sealed class VipWheel(GameServer server) : Feature(server)
{
    /// <summary>
    /// Even the info request can change the record, because Today renews the free spins when they
    /// are due.
    /// </summary>
    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.VipWheelRequestInfo, r => r.Answer(0, new() { [Key.VipWheel] = Describe(Today(r.Account)) }), IsForViewers: true),
        new(OperationCode.VipWheelSpin, Spin),
        new(OperationCode.ResetDataVipWheel, Reset),
    ];

    /// <summary>The field on which a spin ends.</summary>
    internal static int Draw(VipWheelRewardItemData[] fields, Random random) => Chance.Pick(random, Enumerable.Range(0, fields.Length), i => fields[i].percentage);

    private static string Describe(VipWheelRecord record) => new JsonObject { ["freeSpinAmount"] = record.FreeSpins }.ToJsonString();

    /// <summary>How often the player has paid to spin, and how long ago VIP coins came up.</summary>
    private static object?[] Counters(VipWheelRecord record) => [record.GemSpins, (byte)0, (byte)0, 0f, (byte)0, record.SpinsSinceVipCoin];

    private static void Reset(Request request)
    {
        var record = request.Account.Edit(VipWheelRecord.Document);
        (record.GemSpins, record.SpinsSinceVipCoin) = (0, 0);
        // The range drops the last of the six counters, SpinsSinceVipCoin, so this answer carries
        // five where Spin sends six.
        request.Answer(0, new() { [ShopKey.WheelCounters] = Counters(record)[..5] });
    }

    /// <summary>The free spins begin anew each day. Whoever reaches a higher level gets what it brings more on the same day.</summary>
    private VipWheelRecord Today(Account account)
    {
        int level = Server.Get<Privileges>().VipLevelOf(account).Level;
        var rows = Server.Get<Configuration>().Rows(ConfigGameType.VipWheelBonusFreeSpinConfigVersion, VipWheelBonusFreeSpinItemData.Keys);
        var (amount, record) = (VipWheelBonusFreeSpinItemData.AmountFor(rows, level), account.Read(VipWheelRecord.Document));
        if (Server.Clock.Now >= record.TsNextFree)
        {
            record = account.Edit(VipWheelRecord.Document);
            (record.FreeSpins, record.Given, record.TsNextFree) = (amount, amount, Server.Clock.Tomorrow);
        }
        else if (amount > record.Given)
        {
            // Only the difference is added, so spins already used stay used: with 3 given, 1 left
            // and a new amount of 5, the player has 1 + 5 - 3 = 3. A lower amount changes nothing
            // until the next day.
            record = account.Edit(VipWheelRecord.Document);
            (record.FreeSpins, record.Given) = (record.FreeSpins + amount - record.Given, amount);
        }

        return record;
    }

    private void Spin(Request request)
    {
        var (account, times) = (request.Account, request.Get<int>(1));
        // The price is multiplied by this number, so zero, negative or odd counts must stop here.
        if (times is not (1 or SharedRules.VipWheelTurns))
        {
            throw Request.Malformed();
        }

        if (Server.Get<Privileges>().VipLevelOf(account).Level < SharedRules.VipWheelLevel)
        {
            throw new RefusedException((short)VipWheelSpinErrorCode.NotEnoughLevel);
        }

        // Called for its effect: the day's free spins must be renewed before they are counted
        // below.
        Today(account);
        var record = account.Edit(VipWheelRecord.Document);
        const string reason = "VipWheel";
        // A free spin pays for a single turn only; the larger count costs gems for all its turns,
        // even while free spins are left.
        if (times == 1 && record.FreeSpins > 0)
        {
            record.FreeSpins--;
        }
        else
        {
            Server.Get<Till>().Sell(account, CurrencyType.Gem, SharedRules.VipWheelPrice * times, reason, static _ => (short)VipWheelSpinErrorCode.NotEnoughGem);
            record.GemSpins += times;
        }

        var fields = Server.Get<Configuration>().Rows(ConfigGameType.VipWheelRewardConfigVersion, VipWheelRewardItemData.Keys);
        // Drawn once into an array, since the gifts, the news, the counter and the answer must all
        // speak of the same fields.
        byte[] drawn = [.. Enumerable.Range(0, times).Select(_ => (byte)Draw(fields, Server.Random))];
        Server.Get<Gifts>().Give(account, drawn.Select(i => fields[i].rewardContent), reason);
        // A field that came up several times in one request is announced once.
        foreach (byte field in drawn.Where(i => fields[i].isNotify).Distinct())
        {
            Server.Get<Chat>().TellLuck(account, fields[field].rewardContent, "Vòng quay VIP", "the VIP wheel");
        }

        int last = Array.FindLastIndex(drawn, i => fields[i].rewardContent._GiftType == GiftType.VipCoin);
        // Counts the turns after the last VIP coin: with ten turns and the coin at index 6, 10 - 1
        // - 6 = 3. Without one the turns are added, so 4 becomes 14, and the sum stops at 255 to
        // fit the byte.
        record.SpinsSinceVipCoin = (byte)Math.Min(byte.MaxValue, last < 0 ? record.SpinsSinceVipCoin + times : times - 1 - last);

        var answer = account.Changes.ToFly();
        answer[ShopKey.WheelField] = drawn[0];
        answer[ShopKey.WheelCounters] = Counters(record);
        answer[Key.VipWheel] = Describe(Today(account));
        if (times > 1)
        {
            answer[ShopKey.Results] = drawn.Select(static i => (object?)i).ToArray();
        }

        request.Answer(0, answer);
    }

}

internal sealed class VipWheelRecord : IAwaiting
{
    public static readonly Document<VipWheelRecord> Document = new("vip_wheel", VipWheelJson.Default.VipWheelRecord);

    /// <summary>Left of this day's.</summary>
    public int FreeSpins { get; set; }

    /// <summary>Free spins that this day has brought.</summary>
    public int Given { get; set; }
    /// <summary>
    /// Zero in a new record, so the first call of Today fills in the free spins.
    /// </summary>
    public long TsNextFree { get; set; }
    public int GemSpins { get; set; }
    public byte SpinsSinceVipCoin { get; set; }

    void IAwaiting.Correct(Clock clock) => TsNextFree = Clock.Awaited(TsNextFree, clock.Now);
}

[JsonSerializable(typeof(VipWheelRecord))]
internal sealed partial class VipWheelJson : JsonSerializerContext;
