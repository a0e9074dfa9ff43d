using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The place of a player's words at the table.</summary>
public sealed class ChatTextController : View
{
    public void Show(string chatMsg, bool isPlaySound) { }
}

/// <summary>The place of a player's emoji.</summary>
public sealed class EmojiShowController : View
{
    public void SetEmoji(byte emojiType, short id) { }
}

/// <summary>The place of what a player throws.</summary>
public sealed class TomatoShowController : View
{
    public void Show(short id, Point endPos) { }
}
