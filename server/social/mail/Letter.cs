using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Something to be sent by <see cref="Mail"/>.</summary>
/// <param name="Title">The key of a text, so that everybody reads it in the own language.</param>
/// <param name="Content">The same.</param>
/// <param name="Reason">Why the gifts are paid, for the log: as "RankSeason 7".</param>
public sealed record Letter(string Title, string Content, string Reason)
{
    /// <summary>Amounts of 0 or less are left out.</summary>
    public IEnumerable<Gift> Gifts { get; init; } = [];

    /// <summary>
    /// What goes into the texts: each name as it stands there, as "$count", and its value. The value behind a name that begins with "&amp;" is
    /// the key of a text itself.
    /// </summary>
    public (string Name, string Value)[] Replaces { get; init; } = [];

    /// <summary>Title and content are no keys, but what somebody has written.</summary>
    public bool IsPlain { get; init; }

    /// <summary>The sender; null for the game itself.</summary>
    public Account? By { get; init; }

    /// <summary>The staff member who has written it, whatever name stands under it.</summary>
    public Account? MadeBy { get; init; }
}

/// <summary>A letter in the mailbox of one player.</summary>
/// <param name="Sender">Empty: the game itself.</param>
internal sealed record MailRow(
    long Id, long Ts, string Sender, string Title, string Content, bool IsPlain, string Replaces, string Gifts, string Reason, bool IsRead, bool IsReceived)
{
    public string[] ReplaceList => [.. JsonNode.Parse(Replaces)!.AsArray().Select(static r => r!.GetValue<string>())];

    public (string Name, string Value)[] ReplacePairs => [.. ReplaceList.Select(static r => JsonNode.Parse(r)!.AsArray()).Select(static r => (r[0]!.GetValue<string>(), r[1]!.GetValue<string>()))];

    public Gift[] GiftList => [.. JsonNode.Parse(Gifts)!.AsArray().Select(static g => new Gift((GiftType)g![0]!.GetValue<int>(), g[1]!.GetValue<int>()))];

    public static string Write((string Name, string Value)[] replaces) =>
        new JsonArray([.. replaces.Select(static r => (JsonNode?)new JsonArray(r.Name, r.Value).ToJsonString())]).ToJsonString();

    public static string Write(IEnumerable<Gift> gifts) => new JsonArray([.. gifts.Select(static g => (JsonNode?)new JsonArray((int)g._GiftType, g.Value))]).ToJsonString();
}
