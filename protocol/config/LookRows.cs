namespace Velmora.Protocol;

/// <summary>A portrait that players choose from, as its table tells it.</summary>
public class AvatarRow
{
    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public TitleRarity Rarity { get; set; }

    /// <summary>Everybody has it.</summary>
    public bool IsFree { get; set; }

    /// <summary>Address of the picture; for a skeleton, of the one that stands for it where nothing moves, then "@" and the skin.</summary>
    public virtual string Name { get; set; } = "";

    /// <summary>Address of the skeleton; empty for the one that most share.</summary>
    public string SpineFileName { get; set; } = "";
    public string DescriptionKey { get; set; } = "";

    public static RowMap<T> Map<T>()
        where T : AvatarRow, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
            .Kind<TitleRarity>("Rarity", static (r, v) => r.Rarity = v, absent: TitleRarity.Common)
            .Bool("IsFree", static (r, v) => r.IsFree = v)
            .Text("Name", static (r, v) => r.Name = v, absent: "", isNeeded: true)
            .Text("SpineFileName", static (r, v) => r.SpineFileName = v, absent: "")
            .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v);
}

/// <summary>What stands round a portrait.</summary>
public class AvatarFrameRow
{
    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public TitleRarity Rarity { get; set; }

    /// <summary>The title that comes with it, by its place.</summary>
    public int TitleId { get; set; }

    /// <summary>Everybody has it.</summary>
    public bool IsFree { get; set; }

    /// <summary>Address of the picture, or of a skeleton of its own; empty for the plain gold ring.</summary>
    public virtual string Name { get; set; } = "";

    /// <summary>Address of a second picture, and of the one that takes its place where nothing moves.</summary>
    public virtual string Name1 { get; set; } = "";
    public virtual string NameFrameSkin { get; set; } = "";
    public string DescriptionKey { get; set; } = "";

    /// <summary>Plays in front; empty for a still frame.</summary>
    public string SpineAnimation { get; set; } = "";
    public string SpineAnimationBack { get; set; } = "";
    public string SpineSkin { get; set; } = "";

    /// <summary>It can also cheer and sulk, at the table.</summary>
    public bool IsHaveAnimWinLose { get; set; }

    public static RowMap<T> Map<T>()
        where T : AvatarFrameRow, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
            .Kind<TitleRarity>("Rarity", static (r, v) => r.Rarity = v, absent: TitleRarity.Common)
            .Int("TitleId", static (r, v) => r.TitleId = v)
            .Bool("IsFree", static (r, v) => r.IsFree = v)
            .Text("Name", static (r, v) => r.Name = v, absent: "")
            .Text("Name1", static (r, v) => r.Name1 = v, absent: "")
            .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v)
            .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "")
            .Text("SpineAnimationBack", static (r, v) => r.SpineAnimationBack = v, absent: "")
            .Text("SpineSkin", static (r, v) => r.SpineSkin = v, absent: "")
            .Bool("IsHaveAnimWinLose", static (r, v) => r.IsHaveAnimWinLose = v, absent: false)
            .Text("NameFrameSkin", static (r, v) => r.NameFrameSkin = v, absent: "");
}

/// <summary>A title, shown on a ribbon under the frame that it belongs to.</summary>
public class UserTitleRow
{
    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the ribbon.</summary>
    public virtual string Name { get; set; } = "";

    /// <summary>What is written on it.</summary>
    public string NameKey { get; set; } = "";
    public string SpineAnimation { get; set; } = "";
    public string SpineSkin { get; set; } = "";

    public static RowMap<T> Map<T>()
        where T : UserTitleRow, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Text("Name", static (r, v) => r.Name = v, absent: "")
            .Text("NameKey", static (r, v) => r.NameKey = v, absent: "")
            .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v)
            .Text("SpineSkin", static (r, v) => r.SpineSkin = v, absent: "");
}

/// <summary>A badge that players earn and wear.</summary>
public class BadgeRow
{
    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>The kind that it belongs to, by its place.</summary>
    public int TitleId { get; set; }

    /// <summary>Address of the picture.</summary>
    public string Name { get; set; } = "";
    public string SpineAnimation { get; set; } = "";

    /// <summary>Everybody has it.</summary>
    public bool IsFree { get; set; }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public string NameKey { get; set; } = "";
    public string DescriptionKey { get; set; } = "";

    public static RowMap<T> Map<T>()
        where T : BadgeRow, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Int("TitleId", static (r, v) => r.TitleId = v, absent: 0)
            .Text("Name", static (r, v) => r.Name = v, absent: "", isNeeded: true)
            .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "")
            .Bool("IsFree", static (r, v) => r.IsFree = v)
            .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
            .Text("NameKey", static (r, v) => r.NameKey = v)
            .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v);
}

/// <summary>The ribbon under a badge, which tells its kind.</summary>
public class BadgeTitleRow
{
    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the ribbon.</summary>
    public string Name { get; set; } = "";

    /// <summary>What is written on it.</summary>
    public string NameKey { get; set; } = "";
    public string SpineAnimation { get; set; } = "";

    public static RowMap<T> Map<T>()
        where T : BadgeTitleRow, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Text("Name", static (r, v) => r.Name = v, absent: "", isNeeded: true)
            .Text("NameKey", static (r, v) => r.NameKey = v, absent: "")
            .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "");
}

/// <summary>A look for the card table: its picture, the piece in its middle and the back of the cards, each by address.</summary>
public class TableSetRow
{
    public string id { get; set; } = "";

    /// <summary>The key of its name.</summary>
    public string descriptions { get; set; } = "";
    public virtual string spriteTable { get; set; } = "";
    public virtual string spriteCardBack { get; set; } = "";

    /// <summary>The address of a picture as large as the table, to be laid over it. Empty for a set without one.</summary>
    public virtual string spriteCenter { get; set; } = "";

    /// <summary>Everybody has it.</summary>
    public virtual bool IsFree { get; set; }

    public static RowMap<T> Map<T>()
        where T : TableSetRow, new() => new RowMap<T>()
            .Text("Id", static (r, v) => r.id = v, absent: "", isNeeded: true)
            .Text("KeyDescriptions", static (r, v) => r.descriptions = v, absent: "")
            .Text("SpriteTable", static (r, v) => r.spriteTable = v, absent: "")
            .Text("SpriteCardBack", static (r, v) => r.spriteCardBack = v, absent: "")
            .Text("SpriteCenter", static (r, v) => r.spriteCenter = v, absent: "")
            .Bool("IsFree", static (r, v) => r.IsFree = v, absent: false);
}
