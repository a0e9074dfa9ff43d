using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where a screen stands.</summary>
public enum ShowType
{
    /// <summary>A full screen: it says which parts of the HUD are shown.</summary>
    View = 1,

    /// <summary>Over the screens, which are dimmed; it leaves the HUD alone.</summary>
    Dialog = 2,
}

/// <summary>What a full screen shows of the parts that screens share.</summary>
[Flags]
public enum Hud
{
    None = 0,
    Avatar = 1,
    TopBar = 2,
    Chat = 4,
    Back = 8,
    BottomBar = 16,
}

/// <summary>A screen of the game: how it is made, where it stands and what it shows of the HUD.</summary>
/// <param name="isMany">If it is shown again while it is open, it opens a second time on top, and the way back leads through both.</param>
public sealed record PopupItem(PopupType popupType, Func<PopupBase> popupBase, ShowType showType = ShowType.Dialog, Hud hud = Hud.None, bool isMany = false);

/// <summary>
/// A screen or dialog. It is made at its first show, kept, and filled again at each show: <see cref="OnCustomShow"/> sets all that it shows.
/// </summary>
public class PopupBase : View
{
    public PopupBase()
    {
        // Has the keyboard while it is on top, so that Enter and Space don't press what lies below.
        Focusable = true;
        IsTabStop = false;
    }

    static PopupBase() => TitlePanel.ClosedEvent.AddClassHandler<PopupBase>(static (popup, e) =>
    {
        e.Handled = true;
        popup.OnCustomForceClose();
    });

    /// <summary>What it was made from.</summary>
    public PopupItem? item { get; internal set; }

    /// <summary>The type under which it was last shown.</summary>
    public PopupType popupType { get; internal set; }

    public ShowType showType => item?.showType ?? ShowType.Dialog;

    /// <summary>The player can close it. A screen from which there is no way back says no.</summary>
    public virtual bool CanClose => true;

    /// <summary>It came by itself, and nothing is lost when it goes: it never covers a hand of the player.</summary>
    public virtual bool IsPassing => false;

    /// <summary>Where currencies that this screen gives fly from.</summary>
    public virtual Control currencyEffectPoint => this;

    /// <summary>What lies open over the rest of this screen.</summary>
    internal CoverView? Cover { get; set; }

    /// <summary>What keeps the keys to itself while this screen is on top, if anything does.</summary>
    internal Control? KeyHolder => Cover ?? (Control?)(showType == ShowType.Dialog ? this : null);

    /// <summary>Counts the shows, so that a late answer can tell whether the screen was closed since it asked.</summary>
    internal int Showing { get; set; }

    /// <summary>Where this screen counts a currency; none takes the bar at the top, if it counts that.</summary>
    public virtual Control? Counter(CurrencyType currency) => null;

    /// <summary>Shown, with the arguments that the screen defines for itself. Call the base first.</summary>
    public virtual void OnCustomShow(object?[] data)
    {
        if (showType == ShowType.View)
        {
            IngameManager.instance?.Show(this);
        }
        else if (popupType == PopupType.SelectLogin)
        {
            IngameManager.instance?.ShowBgDefault = true;
        }
    }

    /// <summary>Closed; it is hidden already. Call the base first.</summary>
    public virtual void OnCustomHide()
    {
        if (showType == ShowType.View)
        {
            IngameManager.instance?.Leave(this);
        }
    }

    /// <summary>The back key, the back button or the close button. A screen that asks first or leads elsewhere does that here instead.</summary>
    public virtual void OnCustomForceClose()
    {
        if (CanClose)
        {
            Close();
        }
    }

    /// <summary>Enter presses the button that goes on, also where there is nothing to fill in.</summary>
    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        Form.PressEnter(this, e);
    }

    /// <summary>The back key or button: what lies open over the rest of this screen closes first.</summary>
    internal void GoBack()
    {
        if (Cover != null)
        {
            Cover.Hide();
        }
        else
        {
            OnCustomForceClose();
        }
    }

    /// <summary>Closes this screen, if it is on top.</summary>
    public void Close()
    {
        if (PopupManager.currentPopup == this)
        {
            PopupManager.HideCurrentPopup();
        }
    }

    /// <summary>
    /// Returns an action that closes the screen when an answer comes. It does nothing once the screen was closed, even if it was opened again.
    /// </summary>
    public Action CloseLater()
    {
        var isOpen = WatchOnTop();
        return () =>
        {
            if (isOpen())
            {
                Close();
            }
        };
    }

    /// <summary>Returns what tells later whether the screen is on top and was not closed meanwhile, even if it was opened again.</summary>
    internal Func<bool> WatchOnTop()
    {
        int asked = Showing;
        return () => Showing == asked && PopupManager.currentPopup == this;
    }
}
