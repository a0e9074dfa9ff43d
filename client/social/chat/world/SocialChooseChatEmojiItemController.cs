/*
 * Shows one emoji as a button and tells the picker when it is pressed; the picker fills the cell
 * through Item, which is read only at the press.
 */
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>An emoji in the picker.</summary>
public sealed class SocialChooseChatEmojiItemController : Button
{
    private readonly Image mainImg = new() { Margin = new(7) };

    public SocialChooseChatEmojiItemController(SocialChatEmojiController picker)
    {
        Content = new Border { Classes = { "row" }, Padding = default, Child = mainImg };
        Click += (_, _) => picker.OnPressItem(Item!);
    }

    /// <summary>
    /// Without this the styles for Button would not match the derived type.
    /// </summary>
    protected override Type StyleKeyOverride => typeof(Button);

    public EmojiItem? Item
    {
        get;
        set
        {
            field = value;
            mainImg.Source = value == null ? null : Runtime.Content.Picture(value.spr);
        }
    }
}
