using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the tables of portraits, frames, titles and badges have in common.</summary>
internal static class Catalogue
{
    /// <summary>A table whose rows begin as the game ships them. A document tells how many there are; rows that stay are the same objects, so that views may hold them.</summary>
    public static ConfigTable Table<T>(ConfigGameType type, List<T> rows, RowMap<T> keys, Action? applied = null)
        where T : class, new()
    {
        Read(ConfigJson.Parse(ConfigManager.GetBuiltIn(type)))();
        var table = new ConfigTable(type, Read) { IsAwaited = true };
        table.OnUpdate += applied;
        return table;

        Action Read(ConfigJson document) => keys.Fit(rows, document.Rows("Content"));
    }

    /// <summary>Players name rows by their place. Outside the table the first row counts, and an empty table has a row of nothing.</summary>
    public static T At<T>(IReadOnlyList<T> rows, int index)
        where T : class, new() => index >= 0 && index < rows.Count ? rows[index] : rows.Count > 0 ? rows[0] : new T();

    /// <summary>The operator has taken the thing back for now: who paid for it could not choose it.</summary>
    public static bool IsWithdrawn(Gift gift) => gift._GiftType switch
    {
        GiftType.AvatarItem => IngameManager.instance.avatarConfigGame.GetAvatarItem(gift.Value).IsRepairing,
        GiftType.AvatarFrame => At(IngameManager.instance.avatarFrameConfigGame.avatarFrameItems, gift.Value).IsRepairing,
        GiftType.Badge => At(IngameManager.instance.badgeConfigGame.badgeItems, gift.Value).IsRepairing,
        GiftType.EmojiItem => At(IngameManager.instance.configGame.setEmojiItems, gift.Value).IsRepairing,
        _ => false,
    };

    /// <summary>The numbers that a player owns, as the server tells them: a list, or a text that holds one. Nothing for anything else.</summary>
    public static HashSet<string>? ReadOwned(object? value)
    {
        try
        {
            return value switch
            {
                object?[] list => [.. list.Select(static id => Convert.ToString(id, CultureInfo.InvariantCulture) ?? "")],
                string text => [.. ConfigJson.Parse($$"""{"Ids":{{text}}}""").Texts("Ids")],
                _ => null,
            };
        }
        catch (InvalidDataException e)
        {
            Log.Warn($"What the player owns can't be read: {e.Message}");
            return null;
        }
    }
}
