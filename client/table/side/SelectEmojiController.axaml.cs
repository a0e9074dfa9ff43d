using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The emoji to show at the table, in their sets. It stays open: who laughs rarely laughs once.</summary>
public partial class SelectEmojiController : View
{
    private const string CurrentEmojiTypeId = "CurrentEmojiTypeId";

    public SelectEmojiController()
    {
        InitializeComponent();
        IsVisible = false;
        closeBtn.Click += (_, _) => Hide();
        foreach (var set in Sets)
        {
            var tab = new ChooseEmojiItemController { Item = set };
            tab.Pressed += t => ChangeEmojiType(Array.IndexOf(Sets, t.Item));
            tabs.Children.Add(tab);
        }
    }

    /// <summary>The set that was chosen last, also in earlier runs.</summary>
    public int currentEmojiTypeId
    {
        get => Preferences.Current.GetInt(CurrentEmojiTypeId);
        private set => Preferences.Current.Set(CurrentEmojiTypeId, value);
    }

    private static SetEmojiItem[] Sets => IngameManager.instance.configGame.setEmojiItems;

    /// <summary>The sets of the player come first.</summary>
    public void Show()
    {
        IsVisible = true;
        var all = tabs.Children.Cast<ChooseEmojiItemController>().OrderByDescending(static t => t.Item!.Owned).ThenBy(static t => t.Item!.Id).ToArray();
        tabs.Children.Clear();
        foreach (var tab in all)
        {
            tab.SetLock(tab.Item!.Owned);
            tabs.Children.Add(tab);
        }

        if (Sets.ElementAtOrDefault(currentEmojiTypeId)?.Owned != true)
        {
            currentEmojiTypeId = 0;
        }

        ChangeEmojiType(currentEmojiTypeId);
    }

    public void Hide() => IsVisible = false;

    public void ChangeEmojiType(int id)
    {
        var set = Sets[id];
        if (!set.Owned)
        {
            Hide();
            NotifyGUIManager.ShowNotify(LocalizationManager.GetText("popup_ingame_emoji_not_owned_txt"));
            return;
        }

        currentEmojiTypeId = id;
        foreach (var tab in tabs.Children.Cast<ChooseEmojiItemController>())
        {
            tab.Highlight(tab.Item == set);
        }

        cells.Children.Clear();
        foreach (var emoji in set.emojiItems.Where(static e => !e.IsRepairing))
        {
            var cell = new Button { Padding = new(5), Content = new Image { Source = Runtime.Content.Picture(emoji.spr), Width = 50, Height = 50 } };
            cell.Classes.Add("lift");
            cell.Click += (_, _) => PressMain(set, emoji);
            cells.Children.Add(cell);
        }
    }

    private static void PressMain(SetEmojiItem set, EmojiItem emoji)
    {
        byte place = (byte)Array.IndexOf(Sets, set);
        if (IngameManager.instance.IsMuteChatInroom)
        {
            ThirteenCardRoomPopup.instance?.OnSendEmojiOffline(place, (short)emoji.Id);
            return;
        }

        PhotonNetworkAPI.instance.SendRPCForRoom(new()
        {
            [SideMessageKey.Type] = (byte)RPCType.UseEmoji,
            [SideMessageKey.Set] = place,
            [SideMessageKey.Id] = (short)emoji.Id,
        });
        FabricTrackingManager.CustomEvent("UseEmoji", ("Type", set.EmojiType.ToString()), ("Id", emoji.Id));
    }
}
