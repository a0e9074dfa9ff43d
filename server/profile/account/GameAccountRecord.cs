using System.Text.Json.Serialization;

namespace Velmora.Server;

/// <summary>What the server keeps about a player's way in, besides the user name and its password.</summary>
public sealed class GameAccountRecord
{
    public static readonly Document<GameAccountRecord> Document = new("game account", GameAccountJson.Default.GameAccountRecord);

    /// <summary>Counted until an account with a user name has been offered.</summary>
    public int Logins { get; set; }

    /// <summary>The hash of the password that went out in a letter and has not been used yet. Until then the old one holds.</summary>
    public byte[]? SentPassword
    {
        get;

        // The store writes "none" as an empty text.
        set => field = value is { Length: > 0 } ? value : null;
    }

    /// <summary>When it went out, by the server's clock.</summary>
    public long TsSent { get; set; }

    /// <summary>The letter's password, for a day.</summary>
    public byte[]? GoodPassword(long now) => now - TsSent is >= 0 and < Clock.Day ? SentPassword : null;
}

[JsonSerializable(typeof(GameAccountRecord))]
internal sealed partial class GameAccountJson : JsonSerializerContext;
