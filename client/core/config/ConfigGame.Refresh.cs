using System.Text;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the tables stay current: from the cached documents at the start, then from what the server says has changed.</summary>
public sealed partial class ConfigGame
{
    /// <summary>
    /// All tables in the order in which they are applied; those that nothing in the game uses yet are passed over. The string tables
    /// come before them, and <see cref="ConfigGameType.BadWordFilterVersion"/> before the filters, which win.
    /// </summary>
    private static readonly ConfigGameType[] Order =
    [
        ConfigGameType.BadWordFilterVersion,
        ConfigGameType.AchievementConfigVersion,
        ConfigGameType.MainHunterGuildConfigVersion2,
        ConfigGameType.AvatarFrameItemConfigVersion2,
        ConfigGameType.SetEmojiItemConfigVersion,
        ConfigGameType.SelectAvatarItemConfigVersion2,
        ConfigGameType.RankItemConfigVersion,
        ConfigGameType.ShopCoinItemConfigVersion2,
        ConfigGameType.ShopGemInAppPurchaseItemConfigVersion,
        ConfigGameType.UserTitleItemConfigVersion2,
        ConfigGameType.LanguageFilterConfigVersion,
        ConfigGameType.ShopKeyItemConfigVersion,
        ConfigGameType.LootBoxConfigVersion,
        ConfigGameType.ShopEnergyItemConfigVersion2,
        ConfigGameType.RankItemSeasonFinalConfigVersion,
        ConfigGameType.TournamentSystemConfigVersion,
        ConfigGameType.BadgeItemConfigVersion2,
        ConfigGameType.BadgeTitleItemConfigVersion,
        ConfigGameType.AdsRewardedConfigVersion,
        ConfigGameType.ShopOtherConfigVersion,
        ConfigGameType.OtherConfigVersion,
        ConfigGameType.VipLevelConfigVersion,
        ConfigGameType.ShopVipExpItemConfigVersion,
        ConfigGameType.CalendarConfigVersion,
        ConfigGameType.EventItemSeasonFinalConfigVersion,
        ConfigGameType.AnnouncementConfigVersion,
        ConfigGameType.ShopSpecialBundleItemConfigVersion,
        ConfigGameType.WagerLevelConfigVersion,
        ConfigGameType.KrostelSeasonFinalRewardConfigVersion,
        ConfigGameType.GiftingEventSystemConfigVersion,
        ConfigGameType.LuckyWheelSystemConfigVersion,
        ConfigGameType.PuzzleSystemConfigVersion,
        ConfigGameType.PuzzleSeasonFinalRewardConfigVersion,
        ConfigGameType.BlockMessageConfigVersion,
        ConfigGameType.VipShopConfigVersion,
        ConfigGameType.TrophyShopConfigVersion,
        ConfigGameType.VipWheelRewardConfigVersion,
        ConfigGameType.VipWheelBonusFreeSpinConfigVersion,
        ConfigGameType.VipWheelFreeSpinDataConfigVersion,
        ConfigGameType.TableSetConfigVersion,
        ConfigGameType.EventCalendarCheckInConfigVersion,
        ConfigGameType.NewYearChallengesConfigVersion,
        ConfigGameType.MilestoneRewardsConfigVersion,
        ConfigGameType.EventSpendGemsConfigVersion,
        ConfigGameType.WeeklyGemPackConfigVersion,
        ConfigGameType.MonthlyGemPackConfigVersion,
        ConfigGameType.FirstIAPOfferConfigVersion,
        ConfigGameType.DailySpecialItemConfigVersion,
        ConfigGameType.PigFarmConfigVersion,
    ];

    /// <summary>What players wear is asked for whatever the version, and applied at every refresh.</summary>
    private static readonly ConfigGameType[] Worn =
        [ConfigGameType.AvatarFrameItemConfigVersion2, ConfigGameType.SelectAvatarItemConfigVersion2, ConfigGameType.UserTitleItemConfigVersion2];

    /// <summary>The server adds these without being asked.</summary>
    private static readonly ConfigGameType[] Unasked = [ConfigGameType.PuzzleSystemConfigVersion, ConfigGameType.PuzzleSeasonFinalRewardConfigVersion];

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
        Find(ConfigGameType.LocalizationConfigVersion).Update();
        Find(ConfigGameType.TournamentParticipantsConfigVersion).Update();
        foreach (var type in Order)
        {
            // The list of bad words would push the filters aside; it comes anew in each run.
            if (type != ConfigGameType.BadWordFilterVersion)
            {
                ConfigManager.instance.Find(type)?.Update();
            }
        }
    }

    /// <summary>Asks the server for what has changed and applies it; the callback runs in any case.</summary>
    public void GetServerConfig(Action? onCallback = null) => PhotonNetworkAPI.instance.GetConfigGame(
        Versions(),
        GameManager.instance.serverConfig.previewMode,
        true,
        reply => Loop.Current.Start(TakeReply(reply.ScriptData!, onCallback)),
        _ => onCallback?.Invoke());

    /// <summary>Asks how many hands one must have played to write: staff may have changed that since the start.</summary>
    public void GetChatSetting(Action onCallback) => PhotonNetworkAPI.instance.GetConfigGame(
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
        ConfigGameType[] others = [ConfigGameType.LocalizationConfigVersion, ConfigGameType.TournamentParticipantsConfigVersion];
        var versions = others.Concat(Order.Except(Unasked)).Select(ConfigManager.instance.Find).OfType<ConfigTable>()
            .ToDictionary(static t => (byte)t.Type, static t => Worn.Contains(t.Type) ? 0 : t.Version);
        versions[(byte)ConfigGameType.SendRateConfigVersion] = -1;
        return versions;
    }

    private IEnumerable<Wait> TakeReply(CustomParameter reply, Action? onCallback)
    {
        // Names and descriptions first: a table may speak of texts that are new.
        bool isLocalized = false;
        SetLocalizationConfig(Read(reply, ConfigGameType.LocalizationConfigVersion), () => isLocalized = true);
        if (!isLocalized)
        {
            yield return Wait.Until(() => isLocalized);
        }

        foreach (var type in Order)
        {
            Apply(type, Read(reply, type));
        }

        SetTournamentParticipantsConfig(Read(reply, ConfigGameType.TournamentParticipantsConfigVersion));
        SetSendRate(Read(reply, ConfigGameType.SendRateConfigVersion));
        SetChat(Read(reply, ConfigGameType.ChatSetting));
        onCallback?.Invoke();
    }

    private static string? Read(CustomParameter reply, ConfigGameType type) => reply.Get<byte[]?>((byte)type, null) is { } text ? Encoding.UTF8.GetString(text) : null;

    private static void Apply(ConfigGameType type, string? document)
    {
        if (ConfigManager.instance.Find(type) is not { } table)
        {
            return;
        }

        if (document != null)
        {
            table.Set(document);
        }
        else if (Worn.Contains(type))
        {
            table.Update();
        }
    }
}
