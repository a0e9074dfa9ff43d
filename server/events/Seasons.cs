/*
 * Works out the ranked season from the server's clock and the configured length, so no season is
 * stored. Clients get it on request through GetRankInfo, and OnMinute raises the same data as an
 * event once the number changes. The other timed features here get fixed answers.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>When the timed features run. Ranked play has one season after the other; whatever is not set up says so.</summary>
internal sealed class Seasons : Feature
{
    /// <summary>Monday, 5 January 2026, by the server's clock.</summary>
    private const long FirstSeason = 20_458 * Clock.Day;

    /// <summary>
    /// Starts with the season at hand, so a server start alone raises no event.
    /// </summary>
    private int told;

    public Seasons(GameServer server)
        : base(server) => told = RankSeason;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.GetRankInfo, r => r.Answer(0, Rank())),
        new(OperationCode.GetTournamentInfo, AnswerNone),
        new(OperationCode.GetKrostelInfo, AnswerNone),
        new(OperationCode.GetEventItemInfo, AnswerNone),
        new(OperationCode.GetSpecialBundleInfo, AnswerNone),
        new(OperationCode.GetGiftingEventInfo, AnswerNone),
        new(OperationCode.GetLuckyWheelEventInfo, AnswerNone),
        new(OperationCode.GetPuzzleEventInfo, AnswerNone),
        new(OperationCode.GetListGifting, static r => r.Answer(0, new() { [GiftingKey.Gifts] = Array.Empty<object?>() })),
    ];

    /// <summary>
    /// Zero or less turns ranked play off: RankSeason is then 0 and Rank answers only IsInit false.
    /// </summary>
    private long Length => Server.Settings.RankSeasonDays * Clock.Day;

    /// <summary>Counted from the first one; 0 is none.</summary>
    public int RankSeason => Length > 0 ? (int)((Server.Clock.Now - FirstSeason) / Length) + 1 : 0;

    public override void OnMinute()
    {
        if (RankSeason == told)
        {
            return;
        }

        told = RankSeason;
        Server.Raise(EventCode.OnRankUpdate, Rank());
    }

    private static void AnswerNone(Request request) => request.Answer(0, new() { [SeasonKey.IsInit] = false });

    private Dictionary<byte, object?> Rank()
    {
        // With 30 days a season, day 45 after FirstSeason gives 45 / 30 + 1 = 2, which starts at
        // day 30 and stops at day 60, where season 3 starts.
        long start = FirstSeason + ((RankSeason - 1) * Length);
        return Length <= 0 ? new() { [SeasonKey.IsInit] = false } : new()
        {
            [SeasonKey.IsInit] = true,
            [SeasonKey.IsRepairing] = false,
            [SeasonKey.Season] = RankSeason,
            [SeasonKey.StartRank] = start,
            [SeasonKey.StopRank] = start + Length,
            [SeasonKey.TimerForOneEnergy] = Energy.Period,
        };
    }
}
