using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Tables that only tell the version of a file, and settings that are never cached.</summary>
public sealed partial class ConfigGame
{
    private const int Tries = 3;

    /// <summary>Fetches both string tables when the server has others; the version counts once both are here. The callback runs in any case.</summary>
    public void SetLocalizationConfig(string? document, Action? onCallback)
    {
        var table = Find(ConfigGameType.LocalizationConfigVersion);
        if (document == null || !IsOther(table, document, out bool isShipped))
        {
            onCallback?.Invoke();
            return;
        }

        int awaited = 2;
        bool isWhole = true;
        Fetch(LocalizationManager.VIETNAMESE_KEY, static text => LocalizationManager.VietnameseContent = text);
        Fetch(LocalizationManager.ENGLISH_KEY, static text => LocalizationManager.EnglishContent = text);

        void Fetch(string file, Action<string> keep)
        {
            if (isShipped)
            {
                Keep("");
            }
            else
            {
                Api.DownloadLocalizationXml(file, Keep, () => End(false), Tries);
            }

            void Keep(string text)
            {
                keep(text);
                End(true);
            }
        }

        void End(bool hasCome)
        {
            isWhole &= hasCome;
            if (--awaited > 0)
            {
                return;
            }

            if (isWhole)
            {
                table.SetDocument(document);
                LocalizationManager.FollowServer();
            }

            onCallback?.Invoke();
        }
    }

    /// <summary>Fetches how tournaments share their prizes when the server has another table.</summary>
    public void SetTournamentParticipantsConfig(string? document)
    {
        var table = Find(ConfigGameType.TournamentParticipantsConfigVersion);
        if (document == null || !IsOther(table, document, out bool isShipped))
        {
            return;
        }

        if (isShipped)
        {
            Keep("");
        }
        else
        {
            Api.DownloadCSVFile("TournamentParticipantsCSV.csv", Keep, null, Tries);
        }

        void Keep(string text)
        {
            ConfigManager.SaveCSVConfigGameCacheServer(table.Type, text);
            table.SetDocument(document);
        }
    }

    /// <summary>The document tells of another version than the one held, be it a later one or an earlier one that holds again.</summary>
    /// <param name="isShipped">The one that the game brings along, or texts of an older game: there is nothing to fetch.</param>
    private static bool IsOther(ConfigTable table, string document, out bool isShipped)
    {
        int? told = null;
        Guard(table.Type, () => told = ConfigJson.Parse(document).Int("Version"));
        int? own = ConfigJson.Parse(ConfigManager.GetBuiltIn(table.Type)).Int("Version");
        isShipped = told == own || (table.Type == ConfigGameType.LocalizationConfigVersion && told < own);
        return told != null && told != table.Version;
    }

    /// <summary>How fast the link sends: told anew at every refresh.</summary>
    private static void SetSendRate(string? document)
    {
        if (document != null)
        {
            Guard(ConfigGameType.SendRateConfigVersion, () =>
            {
                var (json, config) = (ConfigJson.Parse(document), GameManager.instance.serverConfig);
                config.SetSendRate(
                    json.Int("SendRate") ?? config.sendRate,
                    json.Int("QuickResendAttempts") ?? config.quickResendAttempts,
                    json.Int("SentCountAllowance") ?? config.sentCountAllowance);
                NetworkingPeer.InitAgain();
            });
        }
    }

    private static void SetChat(string? document)
    {
        if (document != null)
        {
            Guard(ConfigGameType.ChatSetting, () => IngameManager.instance.configBanChat.Set(
                [.. ConfigJson.ParseRows(document).Select(static r => new IngameManager.BanChatSettingData(r.Text("Name") ?? "", r.Int("Value") ?? 0))]));
        }
    }

    private static void Guard(ConfigGameType type, Action read)
    {
        try
        {
            read();
        }
        catch (InvalidDataException e)
        {
            Log.Warn($"{type} makes no sense: {e.Message}");
        }
    }
}
