/*
 * Holds one line of news so that a view can follow it while it changes. Setters that have an event
 * pass their field, the new value and that event to Observable.Set. The id and the language have
 * no event, so a view that depends on them must be told of a change in another way.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A line of news from the staff.</summary>
public sealed class NewsMessageItem
{
    public event Action? OnUpdateName;
    public event Action? OnUpdateMessage;
    public event Action? OnUpdateEmojiAvatarItem;
    public event Action? OnUpdateTsCreate;
    public event Action? OnUpdateIsRemove;

    public string NewsId { get; set; } = "";

    /// <summary>For players of which language.</summary>
    public SystemLanguageShortCode LanguageShow { get; set; }

    /// <summary>Of the sender.</summary>
    public string Name { get; set => Observable.Set(ref field, value, OnUpdateName); } = "";
    public string Message { get; set => Observable.Set(ref field, value, OnUpdateMessage); } = "";

    /// <summary>The sender's portrait.</summary>
    public EmojiItem? EmojiAvatarItem { get; set => Observable.Set(ref field, value, OnUpdateEmojiAvatarItem); }
    public long TsCreate { get; set => Observable.Set(ref field, value, OnUpdateTsCreate); }
    public bool IsRemove { get; set => Observable.Set(ref field, value, OnUpdateIsRemove); }
}
