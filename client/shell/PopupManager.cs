using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Opens, stacks and closes screens and dialogs. All that is static does nothing while there is no manager.</summary>
public sealed class PopupManager
{
    public static PopupManager? instance;

    /// <summary>The screen that was closed last.</summary>
    public static PopupType previousPopup { get; private set; }

    /// <summary>The screen that the player sees; none when nothing is open.</summary>
    public static PopupBase? currentPopup => null;

    /// <summary>Shows a screen; none when it can't be shown.</summary>
    public static PopupBase? ShowPopup(PopupType popupType, object?[]? instantiateData = null) => null;

    /// <summary>The screen of that type if it was ever shown, hidden or not.</summary>
    public static PopupBase? GetPopup(PopupType popupType) => null;

    public static void HideCurrentPopup() { }

    public static void HideAllPopup() { }

    /// <summary>A question or message. Its options don't close it: each callback decides.</summary>
    public static void MessageBox(string title, string content, bool hasCloseBtn, ButtonOption[]? buttonOptions = null) { }

    /// <summary>The spinner over everything; it goes by itself after 13 s.</summary>
    public static void ShowLoading(bool isLoading, string loadingMsg = "") { }

    /// <summary>The spinner until it is taken away.</summary>
    public static void ShowLoadingWithoutAutoCancel(bool isLoading, string loadingMsg = "") { }
}
