namespace Velmora.Client;

/// <summary>Languages by the number that preferences, the player record and the wire know them by.</summary>
public enum SystemLanguage
{
    English = 10,
    Vietnamese = 39,
    Unknown = 43,
}

/// <summary>Place of the language in lists of pictures, and the prefix of its animations and skins.</summary>
public enum SystemLanguageShortCode
{
    VN = 0,
    EN = 1,
}
