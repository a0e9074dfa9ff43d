namespace Velmora.Protocol;

/// <summary>Keys of what the server tells about mail, news and gifts.</summary>
public static class SocialKey
{
    /// <summary>One gift from another player, as a row.</summary>
    public const byte Gift = 20;

    /// <summary>One mail, as a row.</summary>
    public const byte Mail = 22;

    public const byte News = 28;
}

/// <summary>Keys of a voice message at the table.</summary>
public static class VoiceKey
{
    /// <summary>1: the samples are to be heard.</summary>
    public const byte Flag = 20;
    public const byte Samples = 21;
    public const byte Speaker = 22;
}
