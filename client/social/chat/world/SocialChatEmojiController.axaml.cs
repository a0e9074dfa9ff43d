using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Picks an emoji for a line, from the sets that the player owns.</summary>
public partial class SocialChatEmojiController : View
{
    private EmojiItem[] tempEmojiItems = [];
    private int currentEmojiTypeId;

    public SocialChatEmojiController()
    {
        InitializeComponent();
        list.Setup(() => new SocialChooseChatEmojiItemController(this), (cell, i) => cell.Item = tempEmojiItems[i]);
    }

    /// <summary>The sign that stands for the emoji until the line is sent.</summary>
    public event Action<char>? Picked;

    private static SetEmojiItem[] Sets => IngameManager.instance.configGame.setEmojiItems;
    private IEnumerable<ChooseEmojiItemController> Tabs => chooseEmojiItemControllers.Children.Cast<ChooseEmojiItemController>();

    /// <summary>The sets that are not the player's stand first, so that he sees what he could have.</summary>
    public void Show()
    {
        IsVisible = true;
        chooseEmojiItemControllers.Children.Clear();
        foreach (var set in Sets.Where(static s => !s.Owned).Reverse().Concat(Sets.Where(static s => s.Owned)))
        {
            var tab = new ChooseEmojiItemController { Item = set };
            tab.Pressed += _ => ChangeEmojiType(Array.IndexOf(Sets, set));
            chooseEmojiItemControllers.Children.Add(tab);
        }

        ChangeEmojiType(currentEmojiTypeId);
    }

    public void Hide() => IsVisible = false;

    public void ChangeEmojiType(int id)
    {
        if (!Sets[id].Owned)
        {
            return;
        }

        currentEmojiTypeId = id;
        foreach (var tab in Tabs)
        {
            tab.Highlight(tab.Item == Sets[id]);
        }

        tempEmojiItems = [.. Sets[id].emojiItems.Where(static e => !e.IsRepairing)];
        list.Refresh(tempEmojiItems.Length, 0);
    }

    public void OnPressItem(EmojiItem item)
    {
        Hide();
        Picked?.Invoke(AnimationText.SignOf(currentEmojiTypeId, Array.IndexOf(Sets[currentEmojiTypeId].emojiItems, item)));
    }
}
