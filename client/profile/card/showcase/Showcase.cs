using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A frame or a portrait that the player has.</summary>
/// <param name="DataIndex">Its place in the whole list, from 1.</param>
public sealed record SpecialItem(int DataIndex, AvatarFrameItem? FrameItem, SelectAvatarItem? AvatarItem)
{
    internal ShownItem Note => FrameItem != null ? new(FrameItem.Id, SpecialItemType.Frame) : new(AvatarItem!.Id, SpecialItemType.Avatar);
}

internal enum SpecialItemType
{
    Frame = 0,
    Avatar = 1,
}

/// <summary>The favourite frames and portraits that a player shows on the own card, and those that could join them. What is shown is remembered on this machine.</summary>
public sealed class Showcase
{
    public const int Most = 6;
    private const string Key = "DataScreenShot";
    private readonly string userId;
    private readonly List<SpecialItem> others = [];
    private readonly List<SpecialItem> shown = [];

    public Showcase(string userId)
    {
        this.userId = userId;
        var tables = IngameManager.instance;
        var frames = tables.avatarFrameConfigGame.avatarFrameItems.Where(static r => r is { Owned: true, IsRepairing: false })
            .OrderByDescending(static r => r.Rarity).ThenByDescending(static r => r.Id).Select(static r => (Frame: (AvatarFrameItem?)r, Avatar: (SelectAvatarItem?)null));
        var avatars = tables.avatarConfigGame.selectAvatarItems.Where(static r => r is { Owned: true, IsRepairing: false })
            .OrderByDescending(static r => r.Rarity).ThenByDescending(static r => r.Id).Select(static r => (Frame: (AvatarFrameItem?)null, Avatar: (SelectAvatarItem?)r));
        others.AddRange(frames.Concat(avatars).Select(static (r, i) => new SpecialItem(i + 1, r.Frame, r.Avatar)));

        // What the player no longer has is left out.
        foreach (var note in Read())
        {
            if (shown.Count < Most && others.Find(item => item.Note == note) is { } item)
            {
                others.Remove(item);
                shown.Add(item);
            }
        }
    }

    /// <summary>In the order in which they were chosen.</summary>
    public IReadOnlyList<SpecialItem> Shown => shown;

    /// <summary>Frames first, the rare ones before the others.</summary>
    public IReadOnlyList<SpecialItem> Others => others;

    public void Add(SpecialItem item)
    {
        if (shown.Count < Most && others.Remove(item))
        {
            shown.Add(item);
            Save();
        }
    }

    /// <summary>It goes back to its place.</summary>
    public void Remove(SpecialItem item)
    {
        if (shown.Remove(item))
        {
            others.Insert(others.FindIndex(o => o.DataIndex > item.DataIndex) is >= 0 and int place ? place : others.Count, item);
            Save();
        }
    }

    /// <summary>Reads what was stored, and ignores what belongs to another account or can't be read.</summary>
    private ShownItem[] Read()
    {
        try
        {
            string text = Preferences.Current.GetText(Key);
            return text.Length > 0 && JsonSerializer.Deserialize(text, ShowcaseJson.Default.ShownItems) is { ListItemLocal: { } items } stored && stored.UserId == userId ? items : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private void Save() => Preferences.Current.Set(Key, JsonSerializer.Serialize(new ShownItems(userId, [.. shown.Select(static s => s.Note)]), ShowcaseJson.Default.ShownItems));
}

/// <summary>As it is stored.</summary>
internal sealed record ShownItems(string UserId, ShownItem[] ListItemLocal);

internal sealed record ShownItem(int Id, SpecialItemType ItemType);

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase)]
[JsonSerializable(typeof(ShownItems))]
internal sealed partial class ShowcaseJson : JsonSerializerContext;
