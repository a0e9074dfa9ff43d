/*
 * Holds a player's two bans as one document and tells them to the client as nested maps under
 * UserBan. Bans writes it; Holds weighs it against the clock when asked, so a ban that has run out
 * may still have IsBan set.
 */
using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>From what a player is shut out.</summary>
public sealed class BanRecord
{
    public Ban Normal { get; set; } = new();
    public Ban Chat { get; set; } = new();

    public sealed class Ban
    {
        public bool IsBan { get; set; }
        public long TsExpired { get; set; }
        public string Reason { get; set; } = "";

        /// <summary>
        /// The end itself is outside: with TsExpired 1000 it holds at 999, not at 1000.
        /// </summary>
        public bool Holds(long now) => IsBan && (TsExpired == SharedRules.BannedForGood || now < TsExpired);
    }
}

public static partial class PlayerRecords
{
    public static readonly Document<BanRecord> Ban = new("ban", BanJson.Default.BanRecord);

    internal static readonly OwnPart[] BanParts =
    [
        Ban.Part(Key.UserBan, static x => Map((Key.BanNormal, Told(x.Normal)), (Key.BanChat, Told(x.Chat)))),
    ];

    private static Dictionary<byte, object?> Told(BanRecord.Ban x) => Map((Key.IsBan, x.IsBan), (Key.TsExpired, x.TsExpired), (Key.Reason, x.Reason));
}

[JsonSerializable(typeof(BanRecord))]
internal sealed partial class BanJson : JsonSerializerContext;
