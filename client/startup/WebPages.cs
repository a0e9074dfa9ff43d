using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The pages that the game opens in the browser: those of its server, in the player's language.</summary>
internal static class WebPages
{
    public const string SupportEmail = "support@velmora.example";

    public static void Open(string page) => Follow($"page/{page}-{(LocalizationManager.SystemLanguageShortCode == SystemLanguageShortCode.VN ? "vi" : "en")}.html");

    /// <summary>A link from the game's texts: a whole address, or a page of the server.</summary>
    public static void Follow(string link)
    {
        if (Uri.TryCreate(new Uri(GameManager.instance.serverConfig.webAddress + "/"), link, out var address))
        {
            Device.OpenUrl(address.AbsoluteUri);
        }
    }

    /// <summary>A new mail to those who help players.</summary>
    public static void Mail(string subject) => Device.OpenUrl($"mailto:{SupportEmail}?subject={Uri.EscapeDataString(subject)}");
}
