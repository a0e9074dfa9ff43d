/*
 * Keeps a player's achievement counters and the rewards already taken as one stored document, and
 * sends them to that player as the single part Key.UserAchievement. Badges reads the same counters
 * against its thresholds, so whatever changes a counter can also earn a badge.
 */
using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What counts for the achievements.</summary>
public sealed class AchievementRecord
{
    public int Vessok { get; set; }
    public int BattleCount { get; set; }
    public int CatchPig { get; set; }
    public int FirstWin { get; set; }
    public int GoWhite { get; set; }
    /// <summary>
    /// A long, because one badge asks for 1,000,000,000 coins and an int would overflow at little
    /// more than twice that.
    /// </summary>
    public long GainCoin { get; set; }
    public int SpendGem { get; set; }
    public int TournamentWin { get; set; }
    public int HighestMMR { get; set; }

    /// <summary>The achievements whose reward was taken: group and place in it.</summary>
    public List<int[]> Done { get; set; } = [];
}

public static partial class PlayerRecords
{
    public static readonly Document<AchievementRecord> Achievement = new("achievement", AchievementJson.Default.AchievementRecord);

    /// <summary>
    /// A new counter reaches the client only if it is added to this map as well. Each pair in Done
    /// becomes a list of its own inside one array.
    /// </summary>
    internal static readonly OwnPart[] AchievementParts =
    [
        Achievement.Part(Key.UserAchievement, static x => Map(
            (Key.Vessok, x.Vessok),
            (Key.BattleCount, x.BattleCount),
            (Key.CatchPig, x.CatchPig),
            (Key.FirstWin, x.FirstWin),
            (Key.GoWhite, x.GoWhite),
            (Key.GainCoin, x.GainCoin),
            (Key.SpendGem, x.SpendGem),
            (Key.TournamentWin, x.TournamentWin),
            (Key.HighestMMR, x.HighestMMR),
            (Key.AchievementProgress, x.Done.Select(static pair => (object?)List(pair)).ToArray()))),
    ];
}

[JsonSerializable(typeof(AchievementRecord))]
internal sealed partial class AchievementJson : JsonSerializerContext;
