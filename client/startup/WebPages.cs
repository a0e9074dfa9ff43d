using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where links lead: pages of the game's server are read inside the window, all else opens in the browser.</summary>
internal static class WebPages
{
    /// <summary>A page of the server, in the player's language.</summary>
    public static void Open(string page) => FollowLink($"page/{page}-{(LocalizationManager.SystemLanguageShortCode == SystemLanguageShortCode.VN ? "vi" : "en")}.html");

    /// <summary>A link from the game's texts: a whole address, or a page of the server.</summary>
    public static void FollowLink(string link)
    {
        string address = Whole(link);
        if (address.Length > 0 && IsOwn(new Uri(address)))
        {
            PopupManager.ShowPopup(PopupType.WebView, [address]);
            return;
        }

        Device.OpenUrl(address);
    }

    public static bool IsOwn(Uri address) => address.AbsoluteUri.StartsWith($"{GameManager.instance.serverConfig.webAddress}/page/", StringComparison.Ordinal);

    /// <summary>The whole address of a link that may lead to the game's own server.</summary>
    public static string Whole(string link) =>
        Uri.TryCreate(new Uri(GameManager.instance.serverConfig.webAddress + "/"), link, out var address) ? address.AbsoluteUri : "";

    /// <summary>For a machine that opens no such address: the player can take it elsewhere. Of a mail it is only who gets it.</summary>
    public static void Copy(Uri address)
    {
        string text = address.Scheme == Uri.UriSchemeMailto ? $"{address.UserInfo}@{address.Host}" : address.Scheme == "tel" ? address.AbsolutePath : address.AbsoluteUri;
        Device.Copy(IngameManager.instance.hud, text);
        FloatingTextController.ShowFloatingText("general_address_copied_txt", ("address", text));
    }

    /// <summary>A new mail to those who help players.</summary>
    public static void Mail(string subject) => Device.OpenUrl($"mailto:{Game.Support}?subject={Uri.EscapeDataString(subject)}");
}
