namespace Velmora.Protocol;

/// <summary>Key 0 of the answer to a staff command that changes something.</summary>
public enum AdminErrorCode : short
{
    Ok = 0,

    /// <summary>It makes no sense, and nothing was changed.</summary>
    Invalid = 1,
}
