/*
 * Gathers what the game's tables and rules hand out, then checks that the catalogue rows on show
 * are among it. Find walks the config tables and attendance.json and puts (kind, id) pairs into
 * given; the VIP extras and rank badges are added from code, so given must be complete before the
 * catalogues are compared with it. Both halves of a pair are text, so a number in one table
 * matches a string in another.
 */
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Whatever the catalogues show to players can be had somewhere.</summary>
public class SourceTests
{
    /// <summary>The catalogues themselves give nothing.</summary>
    private static readonly (string File, string Kind)[] Catalogues =
        [("SelectAvatarItemConfigVersion2", "3"), ("AvatarFrameItemConfigVersion2", "5"), ("BadgeItemConfigVersion2", "8"), ("TableSetConfigVersion", "TableSet")];

    /// <summary>How the tables call a list of things, or a thing for sale.</summary>
    private static readonly Dictionary<string, string> Kinds = new()
    {
        ["SelectAvatarItemsReward"] = "3",
        ["AvatarFrameItemsReward"] = "5",
        ["BadgeItemsReward"] = "8",
        ["Avatar"] = "3",
        ["AvatarFrame"] = "5",
        ["TableSet"] = "TableSet",
    };

    /// <summary>
    /// xUnit makes a new instance for a test, so the set starts empty.
    /// </summary>
    private readonly HashSet<(string Kind, string Id)> given = [];

    [Fact]
    public void Each_portrait_frame_badge_and_table_set_has_a_source()
    {
        var content = new DirectoryInfo(Path.Combine(AppContext.BaseDirectory, "content"));
        foreach (var file in content.GetFiles("config/*.json").Append(new(Path.Combine(content.FullName, "attendance.json"))).Where(static f => !Array.Exists(Catalogues, c => f.Name == $"{c.File}.json")))
        {
            Find(Read(file.FullName));
        }

        // What no table names: the extras of VIP levels, and badges for deeds and ranks. The first rank is everybody's, and worth no badge.
        given.UnionWith(VipLevelItem.Keys.Build(ConfigJson.Parse(File.ReadAllText(Path.Combine(content.FullName, "config/VipLevelConfigVersion.json"))).Rows("Content")).SelectMany(static l => l.Extras).Select(static g => ($"{(int)g._GiftType}", $"{g.Value}")));
        // The range yields badges 0 to 14, under the same kind "8" that BadgeItemsReward stands
        // for.
        given.UnionWith(Badges.ForDeeds.Concat(Enumerable.Range(0, 15)).Select(static b => ("8", $"{b}")));

        // What is free or under repair needs no source. A row without an Id throws here, so a
        // renamed column can't pass unnoticed.
        var missing = Catalogues.SelectMany(c => Read(Path.Combine(content.FullName, $"config/{c.File}.json")).GetProperty("Content").EnumerateArray()
            .Where(static r => !Is(r, "IsFree") && !Is(r, "IsRepairing"))
            .Select(r => (c.Kind, Id: r.GetProperty("Id").ToString()))
            .Where(r => !given.Contains(r)));
        Assert.Empty(missing);
    }

    /// <summary>
    /// The element reads from its document's memory, so disposing the document here would break
    /// later reads.
    /// </summary>
    private static JsonElement Read(string path) => JsonDocument.Parse(File.ReadAllText(path)).RootElement;

    /// <summary>
    /// Only a JSON true counts: a missing property, a 1 or the text "true" gives false.
    /// </summary>
    private static bool Is(JsonElement row, string name) => row.TryGetProperty(name, out var value) && value.ValueKind == JsonValueKind.True;

    /// <summary>
    /// The order of names is the order of preference: a row with both Value and Id yields its
    /// Value.
    /// </summary>
    private static string? First(JsonElement row, params string[] names) => names.Select(n => row.TryGetProperty(n, out var value) ? value.ToString() : null).FirstOrDefault(static v => v != null);

    /// <summary>Gifts are written in several ways, but always as a kind with a number.</summary>
    private void Find(JsonElement element)
    {
        if (element.ValueKind == JsonValueKind.Array)
        {
            foreach (var row in element.EnumerateArray())
            {
                Find(row);
            }
        }
        else if (element.ValueKind == JsonValueKind.Object)
        {
            // A row { "GiftType": 3, "Value": 12 } gives ("3", "12").
            if (First(element, "GiftType", "Type", "type") is { } kind && First(element, "Value", "Amount", "amount", "Id") is { } id)
            {
                given.Add((kind, id));
            }

            // Goods of a type not in Kinds are passed over.
            if (First(element, "ItemType") is { } sold && Kinds.TryGetValue(sold, out string? soldKind))
            {
                given.Add((soldKind, element.GetProperty("ItemId").ToString()));
            }

            foreach (var property in element.EnumerateObject())
            {
                if (Kinds.TryGetValue(property.Name, out string? listed) && property.Value.ValueKind == JsonValueKind.Array)
                {
                    given.UnionWith(property.Value.EnumerateArray().Select(r => (listed, r.GetProperty("Id").ToString())));
                }

                // Lists just read are walked again for gifts nested in them; the set drops
                // repeats.
                Find(property.Value);
            }
        }
    }
}
