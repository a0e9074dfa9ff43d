using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>When the timed features run. The answers to the questions after a login bring the same keys.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Gifts can be opened for 15 minutes after the end.</summary>
    private const long GiftingAfterglow = 900_000;

    private static readonly RecordMap<DataCenter> TournamentSeason = Season(TimedEvent.Tournament, static d => d.Tournament)
        .Long(SeasonKey.LastStartRegister, static d => d.LastStartRegisterMillisecond, static (d, v) => d.LastStartRegisterMillisecond = v)
        .Int(SeasonKey.OldTotalPlayerCount, static d => d.OldTotalPlayerCount, static (d, v) => d.OldTotalPlayerCount = v)
        .Long(SeasonKey.SmallOldTotalCoin, static d => d.OldTotalCoin, static (d, v) => d.OldTotalCoin = v)
        .Long(SeasonKey.OldTotalCoin, static d => d.OldTotalCoin, static (d, v) => d.OldTotalCoin = v)
        .Int(SeasonKey.OldTotalGem, static d => d.OldTotalGem, static (d, v) => d.OldTotalGem = v)
        .Int(SeasonKey.OldTotalPigSkin, static d => d.OldTotalPigSkin, static (d, v) => d.OldTotalPigSkin = v)
        .Int(SeasonKey.TotalPlayerCount, static d => d.TotalPlayerCount, static (d, v) => d.TotalPlayerCount = v)
        .Long(SeasonKey.SmallTotalCoin, static d => d.TotalCoin, static (d, v) => d.TotalCoin = v)
        .Long(SeasonKey.TotalCoin, static d => d.TotalCoin, static (d, v) => d.TotalCoin = v)
        .Int(SeasonKey.TotalGem, static d => d.TotalGem, static (d, v) => d.TotalGem = v)
        .Int(SeasonKey.TotalPigSkin, static d => d.TotalPigSkin, static (d, v) => d.TotalPigSkin = v);

    private static readonly RecordMap<DataCenter> RankSeason = Season(TimedEvent.Rank, static d => d.Rank)
        .Int(SeasonKey.TimerForOneEnergy, static d => d.TimerForOneEnergy, static (d, v) => d.TimerForOneEnergy = v);

    private static readonly RecordMap<DataCenter> EventItemSeason = Season(TimedEvent.EventItem, static d => d.EventItem)
        .Text(SeasonKey.EventNameKey, static d => d.EventNameKey, static (d, v) => d.EventNameKey = v)
        .Text(SeasonKey.EventItemNameKey, static d => d.EventItemNameKey, static (d, v) => d.EventItemNameKey = v);

    private static readonly RecordMap<DataCenter> GiftingSeason = Season(TimedEvent.Gifting, static d => d.GiftingEvent)
        .Then(static d => d.GiftingEvent.Final = d.GiftingEvent.Stop + GiftingAfterglow);

    private static readonly RecordMap<DataCenter> KrostelSeason = Season(TimedEvent.Krostel, static d => d.Krostel);
    private static readonly RecordMap<DataCenter> SpecialBundleSeason = Season(TimedEvent.SpecialBundle, static d => d.SpecialBundle);
    private static readonly RecordMap<DataCenter> LuckyWheelSeason = Season(TimedEvent.LuckyWheel, static d => d.LuckyWheel);
    private static readonly RecordMap<DataCenter> PuzzleSeason = Season(TimedEvent.Puzzle, static d => d.Puzzle);
    private static readonly RecordMap<DataCenter> CalendarSeason = Season(TimedEvent.CalendarCheckIn, static d => d.CalendarCheckIn);

    /// <summary>For the whole run: hears of an event that tells with its times how far the player is in it. Answers bring that too.</summary>
    /// <param name="key">Under it stands the player's progress, as JSON.</param>
    /// <param name="take">Stores it. None: the server has told none, or another player has come.</param>
    /// <param name="told">The event has told something, and all of it is stored.</param>
    public void AddEvent<T>(TimedEvent timed, Func<DataCenter, EventWindow> window, byte key, JsonTypeInfo<T> form, Action<T?> take, Action<CustomParameter> told)
        where T : class
    {
        var season = Season(timed, window);
        Handlers.Add(timed.Code, e =>
        {
            var progress = ReadProgress(e, key, form);
            season.Merge(Data, e.Parameters);
            take(progress);
            told(e);
            window(Data).TellChange();
        });
        AddProgressListener(key, form, take);
        Data.OnOtherPlayer += () => take(null);
    }

    /// <summary>Hears how far the player is in an event, as answers tell it. At the table a gain is told under the same key, as numbers; that is no matter here.</summary>
    public void AddProgressListener<T>(byte key, JsonTypeInfo<T> form, Action<T> take)
        where T : class => AddPlayerParameterListener(key, value =>
    {
        if (value is string text && JsonSerializer.Deserialize(text, form) is { } told)
        {
            take(told);
            LoginPopup.CheckAnnouncementNotify();
        }
    });

    /// <summary>The keys that every timed feature has. The end comes last.</summary>
    private static RecordMap<DataCenter> Season(TimedEvent timed, Func<DataCenter, EventWindow> window)
    {
        var keys = new RecordMap<DataCenter>()
            .Bool(SeasonKey.IsInit, d => window(d).IsInit, (d, v) => window(d).IsInit = v)
            .Bool(SeasonKey.IsRepairing, d => window(d).IsRepairing, (d, v) => window(d).IsRepairing = v)
            .Int(SeasonKey.Season, d => window(d).Season, (d, v) => window(d).Season = v);
        Add(timed.Watch, static w => w.Watch, static (w, v) => w.Watch = v);
        Add(timed.LastEntry, static w => w.LastEntry, static (w, v) => w.LastEntry = v);
        Add(timed.Final, static w => w.Final, static (w, v) => w.Final = v);
        Add(timed.Start, static w => w.Start, static (w, v) => w.Start = v);
        Add(timed.Stop, static w => w.Stop, static (w, v) => w.Stop = v);
        return keys;

        void Add(byte? key, Func<EventWindow, long> get, Action<EventWindow, long> set)
        {
            if (key != null)
            {
                keys.Long(key.Value, d => get(window(d)), (d, v) => set(window(d), v));
            }
        }
    }

    private void ChangeKrostel(CustomParameter e)
    {
        var rewards = ReadProgress(e, PlayerParameterCode.MilestoneRewards, EventProgressJson.Default.MilestionRewardsData);
        KrostelSeason.Merge(Data, e.Parameters);
        if (rewards != null)
        {
            Data.milestionRewardsData = rewards;
            OnMilestoneRewardsUpdate?.Invoke(e);
        }

        OnKrostelUpdate?.Invoke();
        Data.Krostel.TellChange();
    }

    private void ChangeCalendar(CustomParameter e)
    {
        var progress = ReadProgress(e, PlayerParameterCode.EventCalendarCheckIn, EventProgressJson.Default.PlayerEventCalendarCheckInData);
        CalendarSeason.Merge(Data, e.Parameters);
        Data.playerEventCalendarCheckInData = progress ?? Data.playerEventCalendarCheckInData;
        OnEventCalendarCheckInUpdate?.Invoke();
        Data.CalendarCheckIn.TellChange();
    }

    /// <summary>The player's own progress travels as JSON; none when the key is absent.</summary>
    private static T? ReadProgress<T>(CustomParameter e, byte key, JsonTypeInfo<T> form)
        where T : class => e.ContainsKey(key) ? JsonSerializer.Deserialize(e.Need<string>(key), form) : null;
}
