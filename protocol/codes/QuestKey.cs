namespace Velmora.Protocol;

/// <summary>Keys within the record of the quests, behind those of the single quests: the rewards for having done all of them.</summary>
public static class QuestKey
{
    public const byte AllIsDoneNormal = 20;
    public const byte AllIsDoneX2 = 21;

    /// <summary>The last tier of the guild whose quests are among all of them today.</summary>
    public const byte Tier = 22;
}
