/*
 * Opens the emoji picker and takes each choice to PressMain, which hands it to the room popup or
 * sends it to the room; a refusal by the picker closes the view.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The emoji to show at the table. It stays open after a choice, for the next one.</summary>
public partial class SelectEmojiController : View
{
    public SelectEmojiController()
    {
        InitializeComponent();
        IsVisible = false;
        closeBtn.Click += (_, _) => Hide();
        picker.Picked += PressMain;
        picker.Refused += Hide;
    }

    public void Show() => IsVisible = true;

    public void Hide() => IsVisible = false;

    private static void PressMain(int set, EmojiItem emoji)
    {
        // With the table's talk muted, the choice is neither sent to the room nor tracked, and
        // without a room popup it is dropped.
        if (IngameManager.instance.IsMuteChatInroom)
        {
            ThirteenCardRoomPopup.instance?.OnSendEmojiOffline((byte)set, (short)emoji.Id);
            return;
        }

        Api.SendRPCForRoom(new()
        {
            [SideMessageKey.Type] = (byte)RPCType.UseEmoji,
            [SideMessageKey.Set] = (byte)set,
            [SideMessageKey.Id] = (short)emoji.Id,
        });
        FabricTrackingManager.CustomEvent("UseEmoji", ("Type", Config.setEmojiItems[set].EmojiType.ToString()), ("Id", emoji.Id));
    }
}
