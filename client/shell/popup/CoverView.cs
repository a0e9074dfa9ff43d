using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A panel that covers the screen it belongs to. While it is open it has the keys, as a dialog has; its close button hides it.</summary>
public class CoverView : View
{
    public CoverView()
    {
        (IsVisible, Focusable, IsTabStop) = (false, true, false);
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);
        TitlePanel.CloseWith(this, Hide);
    }

    public virtual void Hide() => IsVisible = false;

    protected override void OnEnabled()
    {
        var screen = this.FindAncestorOfType<PopupBase>()!;
        screen.Cover = this;
        Focus();
        AtEnd(() =>
        {
            screen.Cover = null;
            PopupManager.currentPopup?.Focus();
        });
    }
}
