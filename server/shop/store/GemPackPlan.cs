using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// A pack that brings gems at once and then a share each day, by true UTC. The first share can be claimed at once, and the pack lasts a day longer
/// than it has shares: who buys it a minute before midnight gets all of them too.
/// </summary>
internal sealed record GemPackPlan(byte Key, int Days, Func<OfferRecord, OfferRecord.ClaimedPack> Of, ConfigGameType Table, Func<GemPackConfig, Func<ConfigJson, Action>> Reader)
{
    public static readonly GemPackPlan Weekly = new(
        PlayerParameterCode.WeeklyGemPack, 7, static offer => offer.Weekly, ConfigGameType.WeeklyGemPackConfigVersion, static t => t.ReadWeekly);

    public static readonly GemPackPlan Monthly = new(
        PlayerParameterCode.MonthlyGemPack, 30, static offer => offer.Monthly, ConfigGameType.MonthlyGemPackConfigVersion, static t => t.ReadMonthly);

    public static bool IsRunning(OfferRecord.ClaimedPack pack, long utc) => pack.Status == PackStatus.Bought && utc < pack.FinalTimeClaim;

    /// <summary>Paid again, a running pack goes on for longer.</summary>
    /// <param name="share">The gems of each day.</param>
    public void Extend(OfferRecord.ClaimedPack pack, long utc, int share)
    {
        if (!IsRunning(pack, utc))
        {
            (pack.Status, pack.Shares, pack.Share, pack.NextTimeCanClaim, pack.FinalTimeClaim) = (PackStatus.Bought, 0, 0, utc, Tomorrow(utc));
        }

        pack.Share = Math.Max(pack.Share, share);
        pack.LastTimePurchase = utc;
        pack.Shares += Days;
        pack.FinalTimeClaim += Days * Clock.Day;
    }

    /// <summary>Takes today's share; false when there is none.</summary>
    public static bool Claim(OfferRecord.ClaimedPack pack, long utc)
    {
        if (!IsRunning(pack, utc) || utc < pack.NextTimeCanClaim)
        {
            return false;
        }

        pack.NextTimeCanClaim = Tomorrow(utc);
        if (--pack.Shares <= 0)
        {
            (pack.Status, pack.FinalTimeClaim) = (PackStatus.None, utc);
        }

        return true;
    }

    private static long Tomorrow(long utc) => utc - (utc % Clock.Day) + Clock.Day;

    public GemPackConfig Read(ConfigJson document)
    {
        var table = new GemPackConfig();
        Reader(table)(document)();
        return table;
    }
}
