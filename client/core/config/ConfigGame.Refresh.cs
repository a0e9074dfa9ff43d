using System.Text;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the tables stay current: from the cached documents at the start, then from what the server says has changed.</summary>
public sealed partial class ConfigGame
{
    /// <summary>These only tell the version of files for download.</summary>
    private static readonly ConfigGameType[] Files = [ConfigGameType.LocalizationConfigVersion, ConfigGameType.TournamentParticipantsConfigVersion];

    /// <summary>The tables of what players wear are asked for even when they are up to date, and applied at every refresh.</summary>
    private static readonly ConfigGameType[] Worn =
        [ConfigGameType.AvatarFrameItemConfigVersion2, ConfigGameType.SelectAvatarItemConfigVersion2, ConfigGameType.UserTitleItemConfigVersion2];

    /// <summary>The server adds these without being asked.</summary>
    private static readonly ConfigGameType[] Unasked = [ConfigGameType.PuzzleSystemConfigVersion, ConfigGameType.PuzzleSeasonFinalRewardConfigVersion];

    private const double TextSeconds = 1;

    private static IEnumerable<ConfigTable> Documents => ConfigManager.instance.Tables.Where(static t => !Files.Contains(t.Type));

    /// <summary>At the start of the game, and when a repair of the server has ended.</summary>
    public void OnStart()
    {
        UpdateSound();
        UpdateConfig();
    }

    /// <summary>Applies the player's switches again.</summary>
    public void UpdateSound()
    {
        MusicManager.SetVolumeSFS(NewSettingPopup.IS_SOUND_ON);
        MusicManager.SetVolumeBGM(NewSettingPopup.IS_MUSIC_ON);
    }

    /// <summary>Takes in all cached documents again, also after the stage was switched. Starts no download.</summary>
    public void UpdateConfig()
    {
        foreach (var type in Files)
        {
            Find(type).Update();
        }

        // The list of bad words would replace that of the filters. It is fetched anew in each run anyway.
        foreach (var table in Documents.Where(static t => t.Type != ConfigGameType.BadWordFilterVersion))
        {
            table.Update();
        }

        LocalizationManager.FollowServer();
    }

    /// <summary>Asks the server for what has changed and applies it; the callback runs in any case.</summary>
    public void GetServerConfig(Action? onCallback = null) => Api.GetConfigGame(
        Versions(),
        GameManager.instance.serverConfig.previewMode,
        true,
        reply => Loop.Current.Start(TakeReply(reply.ScriptData!, onCallback)),
        _ => onCallback?.Invoke());

    /// <summary>Asks how many hands one must have played to write: staff may have changed that since the start.</summary>
    public void GetChatSetting(Action onCallback) => Api.GetConfigGame(
        [],
        GameManager.instance.serverConfig.previewMode,
        true,
        reply =>
        {
            SetChat(Read(reply.ScriptData!, ConfigGameType.ChatSetting));
            onCallback();
        },
        _ => onCallback());

    private static Dictionary<byte, int> Versions()
    {
        var versions = ConfigManager.instance.Tables.Where(static t => !Unasked.Contains(t.Type)).ToDictionary(static t => (byte)t.Type, static t => Worn.Contains(t.Type) ? 0 : t.Version);
        versions[(byte)ConfigGameType.SendRateConfigVersion] = -1;
        return versions;
    }

    private IEnumerable<Wait> TakeReply(CustomParameter reply, Action? onCallback)
    {
        // Names and descriptions first: a table may speak of texts that are new. But the server goes by the new prices already.
        bool isLocalized = false;
        SetLocalizationConfig(Read(reply, ConfigGameType.LocalizationConfigVersion), () => isLocalized = true);
        if (!isLocalized)
        {
            double end = Loop.Current.RealTime + TextSeconds;
            yield return Wait.Until(() => isLocalized || Loop.Current.RealTime > end);
        }

        foreach (var table in Documents)
        {
            Apply(table, Read(reply, table.Type));
        }

        SetTournamentParticipantsConfig(Read(reply, ConfigGameType.TournamentParticipantsConfigVersion));
        SetSendRate(Read(reply, ConfigGameType.SendRateConfigVersion));
        SetChat(Read(reply, ConfigGameType.ChatSetting));
        onCallback?.Invoke();
    }

    private static string? Read(CustomParameter reply, ConfigGameType type) => reply.Get<byte[]?>((byte)type, null) is { } text ? Encoding.UTF8.GetString(text) : null;

    private static void Apply(ConfigTable table, string? document)
    {
        if (document != null)
        {
            table.SetDocument(document);
        }
        else if (Worn.Contains(table.Type))
        {
            table.Update();
        }
    }
}
