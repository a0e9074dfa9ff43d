namespace Velmora.Protocol;

/// <summary>The sets of emoji as the wire numbers them. In the table the fourth and the last have changed places.</summary>
public enum EmojiType : byte
{
    Basic = 0,
    Gai = 1,
    Heo = 2,
    Ong_gia = 3,
    Tho_san = 4,
    Soi = 5,
}

/// <summary>How rare a thing is.</summary>
public enum TitleRarity : int
{
    Common = 0,
    Rare = 1,
    Mythical = 2,
    Legendary = 3,
    Unique = 4,
}

/// <summary>A set of emoji.</summary>
public sealed class SetEmojiItem : ISoldItem
{
    public static readonly RowMap<SetEmojiItem> Keys = new RowMap<SetEmojiItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Kind<EmojiType>("EmojiType", static (r, v) => r.EmojiType = v)
        .Text("NameKey", static (r, v) => r.NameKey = v)
        .Text("IconSpr", static (r, v) => r.IconSpr = v)
        .Text("SelectSpr", static (r, v) => r.SelectSpr = v)
        .Text("UnSelectSpr", static (r, v) => r.UnSelectSpr = v)
        .Text("Color", static (r, v) => r.Color = v)
        .Text("ColorNhat", static (r, v) => r.ColorNhat = v)
        .Text("LineColor", static (r, v) => r.LineColor = v)
        .Text("SquareColor", static (r, v) => r.SquareColor = v)
        .Text("PaperColor", static (r, v) => r.PaperColor = v)
        .Int("PigSkin", static (r, v) => r.PigSkin = v)
        .Int("Gem", static (r, v) => r.Gem = v)
        .Kind<TitleRarity>("Rarity", static (r, v) => r.Rarity = v, absent: TitleRarity.Common)
        .Rows("EmojiItems", EmojiItem.Keys, static r => r.emojiItems, static (r, v) => r.emojiItems = v);

    public int Id { get; set; }
    public bool IsRepairing { get; set; }
    public EmojiType EmojiType { get; set; }
    public string NameKey { get; set; } = "";

    /// <summary>Address of its best known emoji.</summary>
    public string IconSpr { get; set; } = "";

    // Addresses of its mark in a picker: chosen, and not.
    public string SelectSpr { get; set; } = "";
    public string UnSelectSpr { get; set; } = "";

    // Its colours as #RRGGBB: its own, a pale one, and those of headings, of the fields behind its emoji and of the ground.
    public string Color { get; set; } = "";
    public string ColorNhat { get; set; } = "";
    public string LineColor { get; set; } = "";
    public string SquareColor { get; set; } = "";
    public string PaperColor { get; set; } = "";
    public int PigSkin { get; set; }
    public int Gem { get; set; }
    public TitleRarity Rarity { get; set; }
    public EmojiItem[] emojiItems { get; set; } = [];

    /// <summary>The player has it.</summary>
    public bool Owned { get; set; } = true;
}

/// <summary>An emoji of a set. It stands in the order of its set.</summary>
public sealed class EmojiItem
{
    public static readonly RowMap<EmojiItem> Keys = new RowMap<EmojiItem>()
        .Int("Id", static (r, v) => r.Id = v, absent: 0)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v, absent: false)
        .Text("AnimationName", static (r, v) => r.AnimationName = v, absent: "");

    public int Id { get; set; }

    /// <summary>Its set and its name: "face/laugh".</summary>
    public string AnimationName { get; set; } = "";

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }

    /// <summary>Address of the still picture.</summary>
    public string spr => $"emoji/{AnimationName}.webp";

    /// <summary>Address of the moving picture, which not every emoji has.</summary>
    public string strip => $"emoji/{AnimationName}.strip.webp";
}
