namespace Velmora.Protocol;

/// <summary>Where a season of a timed feature stands.</summary>
public enum EventPhase
{
    /// <summary>Known, but not announced yet.</summary>
    Coming,
    Announced,
    Running,

    /// <summary>Nothing counts any more, and the results can be seen.</summary>
    Ended,

    /// <summary>The places are paid; the next season comes.</summary>
    Over,
}

/// <summary>One season of a timed feature, by the clock of that feature. Each time begins a phase.</summary>
/// <param name="LastEntry">Until when one can still join.</param>
public readonly record struct EventTimes(long Watch, long Start, long LastEntry, long Stop, long Final)
{
    public EventPhase At(long now) =>
        now >= Final ? EventPhase.Over
        : now >= Stop ? EventPhase.Ended
        : now >= Start ? EventPhase.Running
        : now >= Watch ? EventPhase.Announced
        : EventPhase.Coming;

    public bool IsInOrder => Watch <= Start && Start <= Stop && Stop <= Final && Watch <= LastEntry && LastEntry <= Stop;

    /// <summary>When a phase ends; the last one never does.</summary>
    public long EndOf(EventPhase phase) => phase switch
    {
        EventPhase.Coming => Watch,
        EventPhase.Announced => Start,
        EventPhase.Running => Stop,
        EventPhase.Ended => Final,
        _ => long.MaxValue,
    };
}
