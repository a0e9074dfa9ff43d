/*
 * Gives a player one random gift for each UTC day on which they check in, up to a configured
 * number in a season. CheckIn draws the gift by weight, adds it to the account's EnvelopeRecord,
 * sets the next permitted time and hands the gift out. The info request, the event's Tell and the
 * check-in answer send the same JSON, built by Describe. They all get the record through RecordOf
 * first, because it empties a record left over from another season.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The event of red envelopes: one a day, and nobody knows what is in it.</summary>
internal sealed class CalendarEvent(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.EventCalendarCheckInRequestInfo, r => r.Answer(0, new() { [Key.EventCalendarCheckIn] = Describe(RecordOf(r.Account)) }), IsForViewers: true),
        new(OperationCode.EventCalendarCheckIn, CheckIn),
    ];

    public override IEnumerable<EventPlan> Events =>
    [
        new(TimedEvent.CalendarCheckIn, TimeSpan.FromDays(9))
        {
            Pause = TimeSpan.FromDays(1),
            Tell = (account, info) => info[Key.EventCalendarCheckIn] = Describe(RecordOf(account)),
        },
    ];

    private Season? Season => Server.Get<Timetable>().Current(TimedEvent.CalendarCheckIn);

    /// <summary>
    /// The day is the position in the list, not a calendar date: who checks in on Monday and
    /// Thursday sees days 1 and 2.
    /// </summary>
    private static string Describe(EnvelopeRecord record) => new JsonObject
    {
        ["nextTimeCheckIn"] = record.TsNext,
        ["checkInInfo"] = new JsonArray([.. record.Opened.Select(static (gift, i) => (JsonNode?)new JsonObject { ["day"] = i + 1, ["type"] = (int)gift._GiftType, ["value"] = gift.Value })]),
    }.ToJsonString();

    private EnvelopeRecord RecordOf(Account account)
    {
        // Without a current season the number is 0, so a record of season 5 is emptied then as
        // well.
        int season = Season?.Number ?? 0;
        if (account.Read(EnvelopeRecord.Document).Season != season)
        {
            var record = account.Edit(EnvelopeRecord.Document);
            (record.Season, record.Opened, record.TsNext) = (season, [], 0);
        }

        return account.Read(EnvelopeRecord.Document);
    }

    private void CheckIn(Request request)
    {
        var (account, known, utc) = (request.Account, RecordOf(request.Account), Server.Clock.Utc);
        // A table without MaxDay gives 0, and then nobody gets past the MaxDay check below, as
        // even an empty list has 0 >= 0.
        var (days, envelopes) = Server.Get<Configuration>().Read(ConfigGameType.EventCalendarCheckInConfigVersion, static d => (d.Int("MaxDay") ?? 0, EventGoal.ReadEnvelopes(d)));
        // The first reason that fits is the one reported: who has opened all envelopes hears
        // MaxDay even before the next midnight.
        var why = Season is not { Phase: EventPhase.Running, IsRepairing: false } ? EventCalendarCheckInReturnCode.Expired
            : known.Opened.Count >= days ? EventCalendarCheckInReturnCode.MaxDay
            : utc < known.TsNext ? EventCalendarCheckInReturnCode.InvalidTime
            : EventCalendarCheckInReturnCode.Ok;
        if (why != EventCalendarCheckInReturnCode.Ok)
        {
            throw new RefusedException((short)why);
        }

        var gift = Chance.Pick(Server.Random, envelopes, static e => e.Weight).Gift;
        var record = account.Edit(EnvelopeRecord.Document);
        record.Opened.Add(gift);
        // Rounds down to the UTC midnight just past and adds a day. A check-in at 23:50 thus
        // permits the next one ten minutes later, and one at 00:10 almost a day later.
        record.TsNext = utc - (utc % Clock.Day) + Clock.Day;
        Server.Get<Gifts>().Give(account, [gift], "Envelope");
        var answer = account.Changes.ToFly();
        answer[Key.EventCalendarCheckIn] = Describe(record);
        request.Answer(0, answer);
    }
}

/// <summary>
/// A fresh or emptied record has TsNext 0, which lies in the past, so the first check-in need not
/// wait.
/// </summary>
internal sealed class EnvelopeRecord : IAwaiting
{
    public static readonly Document<EnvelopeRecord> Document = new("envelopes", EnvelopeJson.Default.EnvelopeRecord);

    public int Season { get; set; }

    /// <summary>What was in them, in the order of the days.</summary>
    public List<Gift> Opened { get; set; } = [];

    /// <summary>By true UTC.</summary>
    public long TsNext { get; set; }

    void IAwaiting.Correct(Clock clock) => TsNext = Clock.Awaited(TsNext, clock.Utc);
}

[JsonSerializable(typeof(EnvelopeRecord))]
internal sealed partial class EnvelopeJson : JsonSerializerContext;
