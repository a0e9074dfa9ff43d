using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A mail to the player.</summary>
public sealed class MailItem
{
    public event Action? OnUpdateIsRead;
    public event Action? OnUpdateIsDelete;
    public event Action? OnUpdateIsRecv;
    public event Action? OnUpdateContent;
    public event Action? OnUpdateIsReading;
    public event Action? OnUpdateTitle;

    public string MailId { get; set; } = "";

    /// <summary>The sender.</summary>
    public string UserId { get; set; } = "";
    public UserUnit? UserUnit { get; set; }
    public long TsSend { get; set; }

    /// <summary>Title and content are text keys, into which <see cref="Replaces"/> go.</summary>
    public bool IsLocalization { get; set; }

    /// <summary>Each the JSON of a pair: placeholder and value.</summary>
    public string[] Replaces { get; set; } = [];
    public string Title { get; set => Observable.Set(ref field, value, OnUpdateTitle); } = "";
    public string Content { get; set => Observable.Set(ref field, value, OnUpdateContent); } = "";
    public List<Gift> Gifts { get; } = [];
    public bool IsRead { get; set => Observable.Set(ref field, value, OnUpdateIsRead); }
    public bool IsDelete { get; set => Observable.Set(ref field, value, OnUpdateIsDelete); }

    /// <summary>The gifts were taken.</summary>
    public bool IsRecv { get; set => Observable.Set(ref field, value, OnUpdateIsRecv); }

    /// <summary>It is open on the screen.</summary>
    public bool IsReading { get; set => Observable.Set(ref field, value, OnUpdateIsReading); }
}

/// <summary>A card with gifts from another player.</summary>
public sealed class GiftingItem
{
    public event Action? OnUpdateIsRecv;
    public event Action? OnUpdateIsReading;

    public string GiftOId { get; set; } = "";

    /// <summary>Which card it is.</summary>
    public int GiftId { get; set; }
    public string FriendUserId { get; set; } = "";
    public UserUnit? FriendUserUnit { get; set; }
    public string Message { get; set; } = "";
    public int Season { get; set; }
    public long TsSend { get; set; }
    public string ItemName { get; set; } = "";
    public string Name { get; set; } = "";
    public string BundleName { get; set; } = "";
    public string CardName { get; set; } = "";
    public string SmallCardName { get; set; } = "";
    public List<Gift> Gifts { get; } = [];
    public bool IsDelete { get; set; }

    /// <summary>It was opened.</summary>
    public bool IsRecv { get; set => Observable.Set(ref field, value, OnUpdateIsRecv); }

    /// <summary>It is open on the screen.</summary>
    public bool IsReading { get; set => Observable.Set(ref field, value, OnUpdateIsReading); }
}
