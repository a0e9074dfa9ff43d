/*
 * Shows one news message with its name, text, date and avatar, and lets an administrator take it
 * away. Setting Item fills the whole view through OnChangeItem, while HeightOf only writes and
 * measures the words of a given message. The delete button follows the player's role, and a press
 * asks for confirmation before the command is sent.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Layout;
using Avalonia.VisualTree;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A line of the news. Whoever runs the game can take it away.</summary>
public partial class NewsMessageItemController : View
{
    public NewsMessageItemController()
    {
        InitializeComponent();
        deleteBtn.Click += (_, _) => PressDelete();
    }

    public NewsMessageItem? Item
    {
        get;
        set
        {
            field = value;
            OnChangeItem();
        }
    }

    private static ApplicationUser Player => Me;

    /// <summary>How high the line is in a list of this width.</summary>
    public double HeightOf(NewsMessageItem item, double width)
    {
        // This replaces the visible name and text but leaves Item, date and avatar alone, and does
        // not mark the message as seen.
        Write(item);

        // New words only mark themselves: what they lie in would keep the height of the line before.
        foreach (var part in msgTxt.GetVisualAncestors().OfType<Layoutable>().TakeWhile(p => p != Parent))
        {
            part.InvalidateMeasure();
        }

        // Unlimited height lets the text take all it needs at this width; a result of 41.2 is
        // rounded up to 42.
        Measure(new Size(width, double.PositiveInfinity));
        return Math.Ceiling(DesiredSize.Height);
    }

    protected override void OnEnabled()
    {
        // Both lambdas share this one object, so the handler leaves the same player it was added
        // to, even if Me has changed since.
        var player = Player;
        ListenAndCall(OnUpdateUserRole, h => player.OnUpdateUserRole += h, h => player.OnUpdateUserRole -= h);
    }

    protected override void OnTexts()
    {
        if (Item != null)
        {
            sendDateTxt.Text = CustomDateTime.ToPlayer(CustomDateTime.HereAt(Item.TsCreate));
        }
    }

    private void OnChangeItem()
    {
        // Null leaves the previous content standing.
        if (Item is not { } item)
        {
            return;
        }

        Write(item);
        skeletonGraphic.Address = item.EmojiAvatarItem?.spr;
        OnTexts();
        string key = $"NEWS_{item.NewsId}";
        // Only the first showing of a NewsId on this device stores the key and has the unseen
        // count checked again.
        if (!Preferences.Current.Has(key))
        {
            Preferences.Current.Set(key, 1);
            LoginPopup.CheckNewsNotSeeCountNotify();
        }
    }

    private void Write(NewsMessageItem item) => (nameTxt.Text, msgTxt.Pieces) = (item.Name, AnimationText.Pieces(item.Message));

    private void OnUpdateUserRole() => deleteBtn.IsVisible = Player.UserRole == UserRole.Administrator;

    /// <summary>The server tells all players, this one too, that the line is gone.</summary>
    private void PressDelete()
    {
        var item = Item!;
        var sets = Config.setEmojiItems;
        // FindIndex gives -1 when no set holds the avatar; Max turns that into set 0.
        int set = Math.Max(0, Array.FindIndex(sets, s => s.emojiItems.Contains(item.EmojiAvatarItem)));
        // Built before the question is asked, so a later change of Item does not alter what is
        // sent.
        object?[] row = [item.Name, item.Message, (byte)set, (byte)(item.EmojiAvatarItem?.Id ?? 0), (byte)item.LanguageShow, true, item.NewsId];
        PopupManager.Ask("popup_adtool_confirm_txt", () => Api.AdminTool(
            AdminToolCommand.EditNewsMessage,
            new() { [AdminKey.News] = new object?[] { row } },
            static answer => PopupManager.Tell(answer.Result == 0 ? "popup_adtool_changecurr_success" : "popup_adtool_changecurr_fail"),
            static _ => PopupManager.Tell("popup_adtool_changecurr_fail")));
    }
}
