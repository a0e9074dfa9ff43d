namespace Velmora.Protocol;

/// <summary>Why a player was reported.</summary>
public enum ReportType : byte
{
    Cheating = 0,
    Buying = 1,
    Profanity = 2,
    Other = 255,
}
