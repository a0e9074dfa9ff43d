namespace Velmora.Protocol;

/// <summary>A row of days, each with a reward for checking in. After a day away the player begins with the first one again.</summary>
public sealed class AttendanceBaseData
{
    /// <summary>Below the content: for both sides.</summary>
    public const string File = "attendance.json";

    public static readonly RowMap<AttendanceBaseData> Keys = new RowMap<AttendanceBaseData>()
        .Text("id", static (r, v) => r.id = v)
        .Int("maxCheckInCount", static (r, v) => r.maxCheckInCount = v)
        .Bool("resetIfAbsent", static (r, v) => r.resetIfAbsent = v)
        .Text("nextBoard", static (r, v) => r.nextBoard = v)
        .Rows("rewardSetting", AttendanceRewardSetting.Keys, static r => r.rewardSetting, static (r, v) => r.rewardSetting = v);

    public string id { get; set; } = "";
    public int maxCheckInCount { get; set; }
    public bool resetIfAbsent { get; set; }

    /// <summary>What follows after the last day.</summary>
    public string nextBoard { get; set; } = "";
    public AttendanceRewardSetting[] rewardSetting { get; set; } = [];

    public static AttendanceBaseData[] ReadAll(string text) => Keys.Build(ConfigJson.Parse(text).Rows("content"));
}

/// <summary>A day, counted from 1.</summary>
public sealed class AttendanceRewardSetting
{
    public static readonly RowMap<AttendanceRewardSetting> Keys = new RowMap<AttendanceRewardSetting>()
        .Int("day", static (r, v) => r.day = v)
        .Int("adsModify", static (r, v) => r.adsModify = v, absent: 1)
        .Value(static json => json.Rows("rewards").Select(static g => g.Gift("type", "value")).ToArray(), static (r, v) => r.rewards = v);

    public int day { get; set; }

    /// <summary>What a video multiplies the reward by; below 2 there is none.</summary>
    public int adsModify { get; set; }
    public Gift[] rewards { get; set; } = [];
}
