/*
 * Runs a player's own pens: a call names a method and, where a pen is to change, its index, and is
 * answered with the state of the whole row. Call passes visits on to the other half of the class,
 * and otherwise picks the action by the method and the pen's present status. The status is not
 * stored: StatusOf derives it from the flags and times in FarmRecord, which the actions change.
 * The visits work on the same record.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A row of pens where players raise pigs for their skins. Now and then a golden one grows, and now and then a pen breaks.</summary>
internal sealed partial class PigFarm(GameServer server) : Feature(server)
{
    private const double Hour = 3_600_000;
    private const short Refused = (short)PlayerInfomationErrorCode.ItemInvalid;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.PigFarmCall, Call, IsForViewers: true)];

    private PigFarmTable Table => Server.Get<Configuration>().Read(ConfigGameType.PigFarmConfigVersion, PigFarmTable.Read);
    private long Now => Server.Clock.Now;

    private void Call(Request request)
    {
        var (account, method, table) = (request.Account, request.Text(PigFarmKey.Method, 50), Table);
        // The operation as a whole is open to viewers, so this is where they are held to the two
        // methods that show farms.
        if (request.Session.Viewer != null && method is not ("GetMyFarmDetails" or "GetFriendsData"))
        {
            throw new RefusedException(ErrorCode.OperationNotAuthorized);
        }

        if (method is "GetFriendsData" or "Help" or "Hunt")
        {
            Visit(request, method, table);
            return;
        }

        if (method != "GetMyFarmDetails")
        {
            // A missing index, one that is no int, or one outside the table is malformed: with 4
            // pens in the table, 0 to 3 pass.
            int index = request.Get<Dictionary<string, object?>>(PigFarmKey.Arguments).GetValueOrDefault("pigstyIndex") is int i and >= 0 && i < table.Pigsties.Length ? i : throw Request.Malformed();
            var pens = account.Edit(FarmRecord.Document).Pens;
            // The action must get a pen that is in the list, or its changes would be lost. Index 2
            // on an empty list adds three pens, of which only the first is open.
            while (pens.Count <= index)
            {
                pens.Add(new() { IsOpen = pens.Count == 0 });
            }

            var (pen, status) = (pens[index], StatusOf(account, table, index));
            // A pair that is not listed is refused, so each action can rely on the status it
            // starts from.
            Action<Account, PigFarmTable, int, FarmRecord.Pen> act = (method, status) switch
            {
                ("Unlock", PigstyStatus.Unlockable) => Unlock,
                ("Buy", PigstyStatus.Unlocked) => Buy,
                ("Feed", PigstyStatus.Growing) => Feed,
                ("Harvest", PigstyStatus.Broken) => Repair,
                ("Harvest", PigstyStatus.ReadyToHarvest) => Harvest,
                _ => throw new RefusedException(Refused),
            };
            act(account, table, index, pen);
        }

        Reply(request, new FarmDetails { Pigsties = DescribeAll(account, table) }, PigFarmJson.Default.FarmDetails);
    }

    /// <summary>With what it has brought the player.</summary>
    private static void Reply<T>(Request request, T answer, JsonTypeInfo<T> form)
    {
        var told = request.Account.Changes.ToFly();
        told[PigFarmKey.Answer] = JsonSerializer.Serialize(answer, form);
        request.Answer(0, told);
    }

    private PigstyDetails[] DescribeAll(Account account, PigFarmTable table) => [.. Enumerable.Range(0, table.Pigsties.Length).Select(i => Describe(account, table, i))];

    private FarmRecord.Pen PenOf(Account account, PigFarmTable table, int index)
    {
        // An index past the end of the list reads as a new pen, open only at 0, which is not added
        // to the list here.
        var pen = account.Read(FarmRecord.Document).Pens.ElementAtOrDefault(index) ?? new() { IsOpen = index == 0 };
        (pen.TsGrown, pen.TsHungry) = (Clock.Awaited(pen.TsGrown, Now, (long)(table.GrowHours * Hour)), Clock.Awaited(pen.TsHungry, Now, (long)(table.FeedPauseHours * Hour)));
        return pen;
    }

    private PigstyStatus StatusOf(Account account, PigFarmTable table, int index)
    {
        var pen = PenOf(account, table, index);
        // The order matters: a pen that broke at the harvest has no pig either, and must show as
        // broken, not as free for a piglet.
        return !pen.IsOpen
            ? Server.Get<Privileges>().HunterRankOf(account).HunterRankLevel >= table.Pigsties[index].HunterRankLevel ? PigstyStatus.Unlockable : PigstyStatus.Locked
            : pen.IsBroken ? PigstyStatus.Broken
            : pen.TsGrown == 0 ? PigstyStatus.Unlocked
            : pen.TsGrown > Now ? PigstyStatus.Growing
            : PigstyStatus.ReadyToHarvest;
    }

    private PigstyDetails Describe(Account account, PigFarmTable table, int index)
    {
        var (pen, status) = (PenOf(account, table, index), StatusOf(account, table, index));
        return new()
        {
            Status = status,
            PigDetails = status is PigstyStatus.Growing or PigstyStatus.ReadyToHarvest ? new() { IsGolden = pen.IsGolden, GrowTimeRemainingHours = Until(pen.TsGrown), NextFeedAllowedAfterHours = Until(pen.TsHungry) } : null,
        };

        // Null once the time has come; 5,400,000 ms ahead gives 1.5.
        float? Until(long ts) => ts > Now ? (float)((ts - Now) / Hour) : null;
    }

    private void Pay(Account account, int coins, string reason)
    {
        // Opening a free pen costs nothing, and the till refuses a price of 0.
        if (coins > 0)
        {
            Server.Get<Till>().Sell(account, CurrencyType.Coin, coins, reason, static _ => Refused);
        }
    }

    private void Unlock(Account account, PigFarmTable table, int index, FarmRecord.Pen pen)
    {
        Pay(account, table.Pigsties[index].Coin, $"Pen {index}");
        pen.IsOpen = true;
    }

    private void Buy(Account account, PigFarmTable table, int index, FarmRecord.Pen pen)
    {
        Pay(account, table.PigletCoin, "Piglet");
        // NextDouble stays below 1, so 0 percent never gives a golden pig and 100 always does.
        pen.IsGolden = Server.Random.NextDouble() * 100 < table.GoldenPercentage;
        (pen.TsGrown, pen.TsHungry) = (Now + (long)(table.GrowHours * Hour), Now + (long)(table.FeedPauseHours * Hour));
    }

    /// <summary>
    /// Takes FeedHours off the time left: with 10 hours to go and FeedHours at 3, 7 remain, and
    /// where no more than 3 were left the pig is ready at once. Visits call this too, with the
    /// friend's pen.
    /// </summary>
    private void Feed(Account account, PigFarmTable table, int index, FarmRecord.Pen pen)
    {
        if (pen.TsHungry > Now)
        {
            throw new RefusedException(Refused);
        }

        (pen.TsGrown, pen.TsHungry) = (pen.TsGrown - (long)(table.FeedHours * Hour), Now + (long)(table.FeedPauseHours * Hour));
    }

    private void Repair(Account account, PigFarmTable table, int index, FarmRecord.Pen pen)
    {
        Pay(account, table.RepairCoin, "PenRepair");
        pen.IsBroken = false;
    }

    private void Harvest(Account account, PigFarmTable table, int index, FarmRecord.Pen pen)
    {
        // Paid before the reset, which clears the golden mark that decides the amount.
        Server.Get<Gifts>().AddCurrency(account, CurrencyType.PigSkin, pen.IsGolden ? table.GoldenPigSkin : table.PigSkin, "PigFarm");
        (pen.TsGrown, pen.TsHungry, pen.IsGolden) = (0, 0, false);
        // Pens break only here and in Raise, and in both there is no pig inside, so a repair has
        // no times to mend.
        pen.IsBroken = Server.Random.NextDouble() * 100 < table.BreakPercentage;
    }
}

internal sealed class FarmRecord
{
    public static readonly Document<FarmRecord> Document = new("farm", FarmJson.Default.FarmRecord);

    /// <summary>
    /// By index in the table, and possibly shorter than it.
    /// </summary>
    public List<Pen> Pens { get; set; } = [];

    /// <summary>Whose farms the player has looked after, until the day ends.</summary>
    public HashSet<string> Visited { get; set; } = [];
    /// <summary>
    /// Visited counts only while this lies ahead. For computer players it also tells whether Raise
    /// has filled the pens for the day.
    /// </summary>
    public long TsNextDay { get; set; }

    public sealed class Pen
    {
        public bool IsOpen { get; set; }
        public bool IsBroken { get; set; }
        public bool IsGolden { get; set; }

        /// <summary>By the server's clock; 0 while there is no pig.</summary>
        public long TsGrown { get; set; }
        public long TsHungry { get; set; }
    }
}

[JsonSerializable(typeof(FarmRecord))]
internal sealed partial class FarmJson : JsonSerializerContext;
