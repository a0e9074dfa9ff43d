/*
 * Builds one news item from typed text, a language and an emoji chosen by two numbers.
 * PressApplyEmoji turns those numbers into emojiItem and the preview; it runs when the form is
 * shown, on a click of the apply button and again just before the call is built. The call then
 * reads the entries and emojiItem together.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Writes a line of news, with an emoji in the place of a portrait.</summary>
public sealed class AddNewsMessagePopup : AdminForm
{
    private readonly NumberEntry<int> emojiMainId = new("adtool_news_emoji_set");
    private readonly NumberEntry<int> emojiChildId = new("adtool_news_emoji");
    private readonly StripView preview = new() { Width = 72, Height = 72, Loops = -1 };
    private EmojiItem? emojiItem;

    public AddNewsMessagePopup()
        : base("adtool_add_news")
    {
        var name = Add(new TextEntry("adtool_news_name") { Begins = static () => "", IsNeeded = true });
        var message = Add(new TextEntry("adtool_news_message") { Begins = static () => "", IsNeeded = true, IsLong = true });
        var language = Add(new ChoiceEntry("adtool_news_language", "Tiếng Việt", "English"));
        Add(emojiMainId);
        Add(emojiChildId);
        var apply = new GameButton { Classes = { "small" }, VerticalAlignment = VerticalAlignment.Center, [!ContentControl.ContentProperty] = Texts.Follow("adtool_news_apply") };
        apply.Click += (_, _) => PressApplyEmoji();
        Head = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 16, Children = { preview, apply } };
        Call = () =>
        {
            // Numbers may have been typed since the last click, so they are applied once more:
            // otherwise emojiItem could be an older emoji than the set number sent beside it. The
            // set goes out as its index, the emoji as its own Id.
            PressApplyEmoji();
            return new(AdminToolCommand.AddNewsMessage)
            {
                [AdminKey.News] = new object?[] { new object?[] { name.Text, message.Text, (byte)emojiMainId.Value, (byte)emojiItem!.Id, (byte)language.Value } },
                Asks = true,
                Success = "adtool_done",
                Failure = SetEventPopup.NotDone,
            };
        };
    }

    /// <summary>Numbers without an emoji count as the first one.</summary>
    public void PressApplyEmoji()
    {
        var sets = Config.setEmojiItems;
        // Each index falls back to 0 by itself. With three sets, a typed 3 becomes set 0, and the
        // typed child is then checked against set 0, not against the set that was asked for.
        int set = emojiMainId.Value is var s && s >= 0 && s < sets.Length ? s : 0;
        int child = emojiChildId.Value is var c && c >= 0 && c < sets[set].emojiItems.Length ? c : 0;
        (emojiMainId.Text, emojiChildId.Text) = ($"{set}", $"{child}");
        emojiItem = sets[set].emojiItems[child];
        preview.Address = emojiItem.spr;
    }

    protected override void OnShown()
    {
        base.OnShown();
        PressApplyEmoji();
    }
}
