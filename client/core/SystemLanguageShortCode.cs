namespace Velmora.Client;

/// <summary>Place of the language in lists of pictures, and the prefix of its animations and skins.</summary>
public enum SystemLanguageShortCode
{
    VN = 0,
    EN = 1,
}
