using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The emoji in their sets, to show one at the table or to write it into a line.</summary>
public partial class EmojiPicker : View
{
    private const string CurrentEmojiTypeId = "CurrentEmojiTypeId";
    private EmojiItem[] shown = [];

    public EmojiPicker()
    {
        InitializeComponent();
        cells.Setup(() => new Cell(this), (cell, i) => cell.Show(shown[i]));
        foreach (var set in Sets)
        {
            var tab = new ChooseEmojiItemController { Item = set };
            tab.Pressed += t => ChangeEmojiType(Array.IndexOf(Sets, t.Item));
            tabs.Children.Add(tab);
        }
    }

    /// <summary>By the places of the set and of the emoji in it.</summary>
    public event Action<int, EmojiItem>? Picked;

    /// <summary>A set that is not the player's was pressed; he was told.</summary>
    public event Action? Refused;

    public int Columns { set => cells.Columns = value; }

    /// <summary>The set that was chosen last, also in earlier runs.</summary>
    public int currentEmojiTypeId
    {
        get => Preferences.Current.GetInt(CurrentEmojiTypeId);
        private set => Preferences.Current.Set(CurrentEmojiTypeId, value);
    }

    private static SetEmojiItem[] Sets => Config.setEmojiItems;

    public void ChangeEmojiType(int id)
    {
        var set = Sets[id];
        if (!set.Owned)
        {
            NotifyGUIManager.ShowNotify(LocalizationManager.GetText("popup_ingame_emoji_not_owned_txt"));
            Refused?.Invoke();
            return;
        }

        currentEmojiTypeId = id;
        foreach (var tab in tabs.Children.Cast<ChooseEmojiItemController>())
        {
            tab.Highlight(tab.Item == set);
        }

        shown = [.. set.emojiItems.Where(static e => !e.IsRepairing)];
        cells.Refresh(shown.Length, 0);
    }

    protected override void OnEnabled()
    {
        // The sets that the player could buy stand before his own.
        var all = tabs.Children.Cast<ChooseEmojiItemController>().OrderBy(static t => t.Item!.Owned).ThenBy(static t => t.Item!.Id).ToArray();
        tabs.Children.Clear();
        foreach (var tab in all)
        {
            tab.SetLock(tab.Item!.Owned);
            tabs.Children.Add(tab);
        }

        ChangeEmojiType(Sets.ElementAtOrDefault(currentEmojiTypeId)?.Owned == true ? currentEmojiTypeId : 0);
    }

    private sealed class Cell : Button
    {
        private readonly Image picture = new() { Width = 50, Height = 50 };
        private EmojiItem? emoji;

        public Cell(EmojiPicker picker)
        {
            (Padding, Content) = (new(5), picture);
            Classes.Add("lift");
            Click += (_, _) => picker.Picked?.Invoke(picker.currentEmojiTypeId, emoji!);
        }

        protected override Type StyleKeyOverride => typeof(Button);

        public void Show(EmojiItem item)
        {
            emoji = item;
            picture.Source = Runtime.Content.Picture(item.spr);
        }
    }
}
