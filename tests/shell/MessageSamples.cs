/*
 * Adds samples of message boxes, the loading spinner and short notices when the assembly is
 * loaded. Over wraps an action into a sample: when it is drawn, a made-up card table goes onto the
 * stage first, and then the action shows its message above it. Ask and AskLong build the boxes,
 * and Notify shows several kinds of notices together.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>What the shell shows, over something that looks like the game.</summary>
internal static class MessageSamples
{
    /// <summary>
    /// Ask picks from these by position, so their order matters.
    /// </summary>
    private static readonly string[] Labels = ["general_accept_btn", "general_retry_btn", "general_cancel_btn"];

    [ModuleInitializer]
    internal static void Add()
    {
        Sample.Add(
            Over("message-0", static () => Ask("popup_notification_title", "popup_action_failed", 0, canClose: true)),
            Over("message-1", static () => Ask("popup_notification_title", "popup_maintenance_complete", 1)) with { Large = true },
            Over("message-2", static () => Ask("popup_error_title", "popup_error_reconnect", 2)),
            Over("message-3", static () => Ask("popup_notification_title", "popup_need_download_asset_size (file size: $size)", 3, canClose: true, ("size", "84MB"))),
            Over("message-long", AskLong),
            Over("message-stacked", static () =>
            {
                AskLong();
                // Comes second, so that it has to lie over the long box.
                Ask("popup_error_title", "popup_error_disconnect", 1);
            }),
            Over("spinner", static () => PopupManager.ShowLoading(true, Text("popup_error_timedout"))),
            Over("notices", Notify));
    }

    private static Sample Over(string name, Action show) => new(name, world =>
    {
        world.Game.Stage.Views.Children.Add(Table());
        show();
    });

    /// <summary>A game in full swing.</summary>
    private static Panel Table()
    {
        var table = new Canvas();
        string[] hand = ["3S", "4H", "5C", "6D", "7D", "8S", "9H", "10C", "JD", "QH", "KS", "AC", "2H"];
        for (int i = 0; i < hand.Length; i++)
        {
            // The cards are 132 wide but only 52 apart, so each covers part of the one before. The
            // thirteenth starts at 260 + 12 * 52 = 884.
            Put(table, new Image { Source = Content.Picture($"card/{hand[i]}.webp"), Width = 132 }, 260 + (i * 52), 540);
        }

        (double X, double Y)[] seats = [(70, 250), (590, 40), (1110, 250)];
        for (int i = 0; i < seats.Length; i++)
        {
            Put(table, new AvatarRing { Picture = Content.Picture($"portrait/0{i + 1}.webp"), Width = 92, Height = 92 }, seats[i].X, seats[i].Y);
            Put(table, new NamePlate { Title = $"Player {i + 1}", Amount = "8.100.000", Picture = Content.Picture("object/coin.webp") }, seats[i].X - 20, seats[i].Y + 98);
        }

        Put(table, new GameButton { Content = Text("kit_play_cards"), Classes = { "gold", "large" } }, 1100, 620);
        // The scene comes first among the children, because later ones are drawn over it.
        return new Panel { Children = { new Scene { Address = "scene/table.webp" }, table } };
    }

    private static void Put(Canvas canvas, Control control, double x, double y)
    {
        Canvas.SetLeft(control, x);
        Canvas.SetTop(control, y);
        canvas.Children.Add(control);
    }

    private static void Ask(string title, string content, int options, bool canClose = false, params (string Name, object Value)[] values)
    {
        // Two options are accept and cancel, without retry. Otherwise the first ones are taken: 0
        // gives no button, 3 gives all, and more than 3 would throw.
        string[] labels = options == 2 ? [Labels[0], Labels[2]] : Labels[..options];
        PopupManager.MessageBox(Text(title), LocalizationManager.GetText(content, values), canClose, [.. labels.Select(static l => new ButtonOption { ButtonName = Text(l) })]);
    }

    /// <summary>
    /// Six paragraphs of two texts each make the box far longer than an ordinary message.
    /// </summary>
    private static void AskLong() => PopupManager.MessageBox(
        Text("popup_notification_title"), string.Join("\n\n", Enumerable.Repeat(Text("popup_server_close_txt") + " " + Text("popup_error_timedout"), 6)), true,
        new ButtonOption { ButtonName = Text("general_agree_btn") });

    private static void Notify()
    {
        IngameNotifyManager.ShowNotify(Text("popup_server_close_txt"));
        // Floating texts are given by key, while the other two notices take the finished text.
        // Three in a row show how they share the screen.
        FloatingTextController.ShowFloatingText("popup_general_insufficient_gem");
        FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
        FloatingTextController.ShowFloatingText("popup_error_timedout");
        NotifyGUIManager.ShowNotify(Text("popup_feature_na"));
    }

    private static string Text(string key) => LocalizationManager.GetText(key);
}
