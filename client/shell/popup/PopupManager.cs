using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Opens, stacks and closes screens and dialogs. All that is static does nothing while there is no manager.</summary>
public sealed class PopupManager
{
    /// <summary>Hidden screens beyond so many are dropped, the longest unused first.</summary>
    private const int Kept = 8;

    public static PopupManager? instance;
    private readonly Stage stage;
    private readonly DialogMotion motion;

    /// <summary>The open screens, each once, the top one last.</summary>
    private readonly List<PopupBase> stackPopupBases = [];

    /// <summary>Every screen that was made, in that order.</summary>
    private readonly List<PopupBase> poolPopupItem = [];
    private PopupType lastClosed;
    private int front;
    private readonly HashSet<Key> held = [];

    public PopupManager(Stage stage, IEnumerable<PopupItem> popupItems)
    {
        this.stage = stage;
        motion = new DialogMotion(stage);
        popupDic = popupItems.ToDictionary(static i => i.popupType);
        stage.Top.Children.Add(loadingController);
        var window = TopLevel.GetTopLevel(stage)!;
        ListenToKeys(window);
        QuickTaps.Guard(window);
        window.AddHandler(InputElement.GotFocusEvent, (_, e) => KeepFocus(window, e.Source as Visual, e.NavigationMethod == NavigationMethod.Tab));
        window.AddHandler(InputElement.LostFocusEvent, (_, e) => RegainFocus(window, e.Source as Visual));
    }

    /// <summary>The screen that was closed last.</summary>
    public static PopupType previousPopup => instance?.lastClosed ?? PopupType.MessageBox;

    /// <summary>The screen on top; none when nothing is open.</summary>
    public static PopupBase? currentPopup => instance?.stackPopupBases.LastOrDefault();

    public LoadingController loadingController { get; } = new();

    public IReadOnlyDictionary<PopupType, PopupItem> popupDic { get; }

    /// <summary>Shows a screen; none when it is not part of the game yet, which the player is told.</summary>
    public static PopupBase? ShowPopup(PopupType popupType, object?[]? instantiateData = null)
    {
        if (instance == null)
        {
            return null;
        }

        if (instance.popupDic.TryGetValue(popupType, out var item))
        {
            return ShowPopup(item, instantiateData);
        }

        Log.Warn($"There is no screen {popupType}");
        FloatingTextController.ShowFloatingText("popup_feature_na");
        return null;
    }

    /// <summary>Shows a screen that is not in the tables of screens, because only its owner opens it.</summary>
    public static PopupBase? ShowPopup(PopupItem item, object?[]? instantiateData = null) => instance?.Show(item, instantiateData ?? []);

    /// <summary>Shows a screen in place of the top one, or of all. While it is not part of the game the others stay, and the player is told.</summary>
    public static PopupBase? Replace(PopupType popupType, object?[]? instantiateData = null, bool isAll = false)
    {
        if (instance?.popupDic.ContainsKey(popupType) == true)
        {
            if (isAll)
            {
                HideAllPopup();
            }
            else
            {
                HideCurrentPopup();
            }
        }

        return ShowPopup(popupType, instantiateData);
    }

    /// <summary>The screen of that type if there is one, shown or hidden.</summary>
    public static PopupBase? GetPopup(PopupType popupType) => instance?.poolPopupItem.Find(p => p.item!.popupType == popupType);

    public static void HideCurrentPopup()
    {
        if (instance?.Close(isSoft: true) is { showType: ShowType.View })
        {
            // The screen that comes to light again gets its own HUD back.
            var below = instance.stackPopupBases.FindLast(static p => p is { showType: ShowType.View, IsVisible: true });
            if (below != null)
            {
                IngameManager.instance?.Show(below);
            }
        }
    }

    public static void HideAllPopup()
    {
        for (bool isFirst = true; instance?.Close(isFirst) != null; isFirst = false)
        {
        }
    }

    /// <summary>The player is needed below: what came by itself goes, what he has opened stays.</summary>
    public static void StepAside()
    {
        while (currentPopup is { IsPassing: true } popup)
        {
            popup.OnCustomForceClose();
        }
    }

    /// <summary>Asks the player. The question closes first, then what was chosen happens; the back key chooses nothing.</summary>
    /// <param name="question">The key of its text, as are those of the buttons.</param>
    public static void Ask(
        string question,
        Action onAccept,
        string accept = "general_accept_btn",
        string cancel = "general_cancel_btn",
        Action? onCancel = null,
        params (string Name, object Value)[] values) => MessageBox(
            LocalizationManager.GetText("popup_notification_title"),
            LocalizationManager.GetText(question, values),
            false,
            ButtonOption.Closing(accept, onAccept),
            ButtonOption.Closing(cancel, onCancel));

    /// <summary>Tells the player something in a box.</summary>
    public static void Tell(string key, params (string Name, object Value)[] values) => Tell("popup_notification_title", LocalizationManager.GetText(key, values));

    /// <summary>Tells the player that something went wrong, in a box.</summary>
    public static void TellError(string? key = null)
    {
        if (key != null || !LogInAsStrip.Explain())
        {
            Tell("popup_error_title", LocalizationManager.GetText(key ?? "popup_error_occur"));
        }
    }

    /// <summary>The same in passing.</summary>
    public static void MentionError()
    {
        if (!LogInAsStrip.Explain())
        {
            FloatingTextController.ShowFloatingText("popup_error_occur");
        }
    }

    /// <summary>A question or message of any other kind. Its options don't close it: each callback decides.</summary>
    public static void MessageBox(string title, string content, bool hasCloseBtn, params ButtonOption[]? buttonOptions) =>
        ShowPopup(PopupType.MessageBox, [title, content, hasCloseBtn, buttonOptions]);

    /// <summary>The spinner over everything; it goes by itself after 13 s.</summary>
    public static void ShowLoading(bool isLoading, string loadingMsg = "") => Load(isLoading, spinner => spinner.Show(loadingMsg));

    /// <summary>The spinner until it is taken away.</summary>
    public static void ShowLoadingWithoutAutoCancel(bool isLoading, string loadingMsg = "") => Load(isLoading, spinner => spinner.ShowWithoutCancel(loadingMsg));

    /// <summary>The back key: goes to the screen that the player sees.</summary>
    public void PressBack()
    {
        if (!loadingController.IsVisible)
        {
            currentPopup?.GoBack();
        }
    }

    /// <summary>What the player is reading isn't told again.</summary>
    private static void Tell(string title, string text)
    {
        if ((currentPopup as MessageBoxPopup)?.contentTxt.Text != text)
        {
            MessageBox(LocalizationManager.GetText(title), text, true);
        }
    }

    private static void Load(bool isLoading, Action<LoadingController> show)
    {
        Log.Info($"@REWARD SHOW LOADING {isLoading}");
        if (instance?.loadingController is not { } spinner)
        {
            return;
        }

        if (isLoading)
        {
            show(spinner);
        }
        else
        {
            spinner.Hide();
        }
    }

    private PopupBase Show(PopupItem item, object?[] data)
    {
        var popup = poolPopupItem.Find(p => p.item!.popupType == item.popupType && (!item.isMany || !p.IsVisible)) ?? Make(item);
        bool isNew = !popup.IsVisible;
        stackPopupBases.Remove(popup);
        stackPopupBases.Add(popup);
        LeadKeys();
        popup.Showing++;
        popup.popupType = item.popupType;
        popup.ZIndex = front += 2;
        popup.IsVisible = true;
        popup.Focus();
        popup.OnCustomShow(data);
        if (item.showType == ShowType.Dialog && popup.IsVisible)
        {
            motion.Open(popup, isNew);
        }

        return popup;
    }

    private PopupBase Make(PopupItem item)
    {
        var popup = item.popupBase();
        popup.item = item;
        popup.IsVisible = false;
        (item.showType == ShowType.View ? stage.Views : stage.Dialogs).Children.Add(popup);
        poolPopupItem.Add(popup);
        return popup;
    }

    private PopupBase? Close(bool isSoft)
    {
        if (currentPopup is not { } popup)
        {
            return null;
        }

        stackPopupBases.Remove(popup);
        LeadKeys();
        lastClosed = popup.popupType;
        if (popup.showType == ShowType.Dialog)
        {
            motion.Close(popup, isSoft);
        }

        popup.IsVisible = false;

        // The pointer did not leave the controls, so their hints would stay open.
        foreach (var hinted in popup.GetSelfAndVisualDescendants().OfType<Control>().Where(ToolTip.GetIsOpen))
        {
            ToolTip.SetIsOpen(hinted, false);
        }

        popup.OnCustomHide();
        currentPopup?.Focus();
        DropUnused();
        return popup;
    }

    private void DropUnused()
    {
        if (poolPopupItem.Count > Kept && poolPopupItem.Where(p => !p.IsVisible && !stackPopupBases.Contains(p)).MinBy(static p => p.ZIndex) is { } oldest)
        {
            poolPopupItem.Remove(oldest);
            ((Panel)oldest.Parent!).Children.Remove(oldest);
        }
    }

    /// <summary>Tab leads round in a dialog; else through the full screen that is seen and what the screens share, not into those that it covers.</summary>
    private void LeadKeys()
    {
        var seen = stackPopupBases.FindLast(static p => p.showType == ShowType.View);
        foreach (var popup in stackPopupBases)
        {
            KeyboardNavigation.SetTabNavigation(
                popup,
                popup.showType == ShowType.Dialog ? KeyboardNavigationMode.Cycle : popup == seen ? KeyboardNavigationMode.Continue : KeyboardNavigationMode.None);
        }
    }

    /// <summary>A key that stays down presses once: what its first press has opened must not be pressed too.</summary>
    private void ListenToKeys(TopLevel top)
    {
        top.AddHandler(
            InputElement.KeyDownEvent,
            (_, e) => e.Handled = e.Key is Key.Escape or Key.Enter && !held.Add(e.Key) && e.Source is not TextBox { AcceptsReturn: true },
            RoutingStrategies.Tunnel);
        top.KeyDown += (_, e) =>
        {
            if (e.Key == Key.Escape)
            {
                e.Handled = true;
                Loop.Current.Post(PressBack);
            }
        };
        top.AddHandler(InputElement.KeyUpEvent, (_, e) => held.Remove(e.Key), RoutingStrategies.Tunnel, handledEventsToo: true);

        // A key that is let go in another window is not heard of.
        if (top is Window window)
        {
            window.Deactivated += (_, _) => held.Clear();
        }
    }

    /// <summary>When what had the keys is hidden, as a panel beside the table, the screen on top has them again.</summary>
    private static void RegainFocus(TopLevel top, Visual? loser)
    {
        if (loser?.IsEffectivelyVisible == false)
        {
            Loop.Current.Post(() =>
            {
                if (top.FocusManager?.GetFocusedElement() == null)
                {
                    currentPopup?.Focus();
                }
            });
        }
    }

    /// <summary>What lies below a dialog, a film or the store takes no focus, whichever way it comes: the next Enter would press a button there.</summary>
    private void KeepFocus(TopLevel top, Visual? taker, bool isTab)
    {
        var dialog = stage.Top.Children.LastOrDefault(static c => c is { Focusable: true, IsVisible: true }) ?? currentPopup?.KeyHolder;
        if (dialog != null && taker != null && taker != dialog && !dialog.IsVisualAncestorOf(taker)
            && (taker == top || (stage.IsVisualAncestorOf(taker) && !stage.Top.IsVisualAncestorOf(taker))))
        {
            // Tab has left it because nothing in it had the focus: it begins there.
            var first = isTab ? dialog.GetVisualDescendants().OfType<InputElement>().FirstOrDefault(static c => c is { Focusable: true, IsTabStop: true, IsEffectivelyVisible: true, IsEffectivelyEnabled: true }) : null;
            (first ?? dialog).Focus(isTab ? NavigationMethod.Tab : NavigationMethod.Unspecified);
        }
    }
}
