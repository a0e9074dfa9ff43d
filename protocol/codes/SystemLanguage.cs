namespace Velmora.Protocol;

/// <summary>Languages by the number that preferences, the player record and the wire know them by.</summary>
public enum SystemLanguage
{
    English = 10,
    Vietnamese = 39,
    Unknown = 43,
}
