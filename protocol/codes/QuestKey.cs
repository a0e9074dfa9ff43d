namespace Velmora.Protocol;

/// <summary>Keys within the record of the quests, behind those of the single quests: the rewards for having done all of them.</summary>
public static class QuestKey
{
    public const byte AllIsDoneNormal = 20;
    public const byte AllIsDoneX2 = 21;
}
