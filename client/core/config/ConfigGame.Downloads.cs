using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Tables that only tell the version of a file, and settings that are never cached.</summary>
public sealed partial class ConfigGame
{
    private const int Tries = 3;

    /// <summary>Fetches both string tables when they are newer; the version counts once both are here. The callback runs in any case.</summary>
    public void SetLocalizationConfig(string? document, Action? onCallback)
    {
        var table = Find(ConfigGameType.LocalizationConfigVersion);
        if (document == null || !IsNewer(table, document))
        {
            onCallback?.Invoke();
            return;
        }

        int awaited = 2;
        bool isWhole = true;
        Fetch(LocalizationManager.VIETNAMESE_KEY, static text => LocalizationManager.VietnameseContent = text);
        Fetch(LocalizationManager.ENGLISH_KEY, static text => LocalizationManager.EnglishContent = text);

        void Fetch(string file, Action<string> keep) => Api.DownloadLocalizationXml(
            file,
            text =>
            {
                keep(text);
                End(true);
            },
            () => End(false),
            Tries);

        void End(bool hasCome)
        {
            isWhole &= hasCome;
            if (--awaited > 0)
            {
                return;
            }

            if (isWhole)
            {
                table.Set(document);
                LocalizationManager.UpdateLocalizationFromAssetBundle();
            }

            onCallback?.Invoke();
        }
    }

    /// <summary>Fetches how tournaments share their prizes when it is newer.</summary>
    public void SetTournamentParticipantsConfig(string? document)
    {
        var table = Find(ConfigGameType.TournamentParticipantsConfigVersion);
        if (document != null && IsNewer(table, document))
        {
            Api.DownloadCSVFile(
                "TournamentParticipantsCSV.csv",
                text =>
                {
                    ConfigManager.SaveCSVConfigGameCacheServer(table.Type, text);
                    table.Set(document);
                },
                null,
                Tries);
        }
    }

    private static bool IsNewer(ConfigTable table, string document)
    {
        bool isNewer = false;
        Guard(table.Type, () => isNewer = ConfigJson.Parse(document).Int("Version") > table.Version);
        return isNewer;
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
