/*
 * Keeps two independent bans, each a nested record with its own key map, and lets Ban.Holds decide
 * by the server's time whether one is in force.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>From what the player is shut out.</summary>
public sealed class UserBan
{
    /// <summary>
    /// A whole record needs both bans complete. A merge is lenient inside them too: a BanChat map
    /// with just IsBan keeps the old time and reason.
    /// </summary>
    public static readonly RecordMap<UserBan> Keys = new RecordMap<UserBan>()
        .Record(Code.BanNormal, static r => r.BanNormal, Ban.Keys)
        .Record(Code.BanChat, static r => r.BanChat, Ban.Keys);

    public Ban BanNormal { get; } = new();
    public Ban BanChat { get; } = new();

    public sealed class Ban
    {
        /// <summary>
        /// The time decides first: a TsExpired of 5000 holds at 4999 even without the flag. IsBan
        /// matters where the time equals BannedForGood.
        /// </summary>
        public static readonly RecordMap<Ban> Keys = new RecordMap<Ban>()
            .Bool(Code.IsBan, static r => r.IsBan, static (r, v) => r.IsBan = v)
            .Long(Code.TsExpired, static r => r.TsExpired, static (r, v) => r.TsExpired = v)
            .Text(Code.Reason, static r => r.Reason, static (r, v) => r.Reason = v);

        public bool IsBan { get; set; }

        /// <summary>By the server's clock.</summary>
        public long TsExpired { get; set; }
        public string Reason { get; set; } = "";

        /// <summary>Now, by the server's clock.</summary>
        public bool Holds(long now) => TsExpired > now || (IsBan && TsExpired == SharedRules.BannedForGood);
    }
}
