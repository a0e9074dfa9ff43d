using System.Text.Json.Serialization;

namespace Velmora.Client;

// What the pig farm answers, as JSON with these very names.

public enum PigstyStatus
{
    Locked = 0,
    Unlockable = 1,
    Unlocked = 2,
    Growing = 3,
    Broken = 4,
    ReadyToHarvest = 5,
}

public sealed record FarmDetails(PigstyDetails[] Pigsties);

public sealed record PigstyDetails(PigstyStatus Status, PigDetails? PigDetails);

/// <summary>A time that is not known is absent.</summary>
public sealed record PigDetails(bool IsGolden, float? GrowTimeRemainingHours, float? NextFeedAllowedAfterHours);

/// <summary>That something was done on the farm; what has become of it is asked for anew.</summary>
public sealed record ActionResult;

[JsonSerializable(typeof(FarmDetails))]
[JsonSerializable(typeof(ActionResult))]
public sealed partial class PigFarmJson : JsonSerializerContext;
