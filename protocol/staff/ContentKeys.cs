namespace Velmora.Protocol;

/// <summary>Keys of a letter that staff send, under <see cref="AdminKey.Mail"/>.</summary>
public static class StaffMailKey
{
    /// <summary>The name under the letter; an empty text stands for the game's.</summary>
    public const byte Sender = 20;

    /// <summary>The ids of the players who get it, as texts. Without this key everybody does.</summary>
    public const byte Receivers = 24;
    public const byte Content = 25;

    /// <summary>Pairs of a <see cref="GiftType"/> as a byte and an int.</summary>
    public const byte Gifts = 26;
    public const byte Title = 27;

    /// <summary>Pairs of texts: what stands in the letter, and what comes in its place.</summary>
    public const byte Replaces = 30;

    /// <summary>Title and content are keys of texts.</summary>
    public const byte IsLocalization = 31;
}

/// <summary>Keys of a gift code that staff make, under <see cref="AdminKey.GiftCode"/>.</summary>
public static class GiftCodeKey
{
    /// <summary>An empty text: the server thinks of one.</summary>
    public const byte Code = 20;
    public const byte Type = 22;
    public const byte Start = 25;
    public const byte End = 26;
    public const byte Coin = 28;
    public const byte Gem = 29;
    public const byte PigSkin = 30;

    /// <summary>How many codes are made; of one that was typed, how many players can use it.</summary>
    public const byte Count = 31;
}
