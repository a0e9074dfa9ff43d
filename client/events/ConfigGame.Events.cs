/*
 * Reads the season's reward tables from configuration documents and keeps the results for the
 * client. AddEventTables ties each table to a reader, and the two Set methods hand a document to
 * SetTable under the same keys. A reader works in two steps: it parses the document first, then
 * returns an action that stores the result.
 */
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the events of the season pay.</summary>
public sealed partial class ConfigGame
{
    public const string EventItemPicture = "object/lotus.webp";

    public Action? OnUpdateKrostelSeasonFinalRewardConfig;

    /// <summary>The same list for the whole run.</summary>
    public List<RewardEventItem> rewardEventItems { get; } = [];
    /// <summary>
    /// Replaced as a whole by a new table, so read it afresh instead of keeping the array.
    /// </summary>
    public EventItemAnnouncementRewardItem[] eventItemAnnouncementRewardItems { get; private set; } = [];
    public KrostelSeasonFinalRewardItem[] krostelSeasonFinalRewardItems { get; private set; } = [];

    public void SetEventItemSeasonFinalConfig(ConfigJson document) => SetTable(ConfigGameType.EventItemSeasonFinalConfigVersion, document);
    public void SetKrostelSeasonFinalRewardConfig(ConfigJson document) => SetTable(ConfigGameType.KrostelSeasonFinalRewardConfigVersion, document);

    /// <summary>What is collected in the event of the season.</summary>
    public Task<Bitmap?> GetEventItemSprite() => Content.PictureAsync(EventItemPicture);

    private void AddEventTables()
    {
        new ConfigTable(ConfigGameType.EventItemSeasonFinalConfigVersion, ReadEventRewards) { IsBadCopyDropped = true }.OnUpdate += LoginPopup.CheckAnnouncementNotify;
        // The lambda looks the delegate up when the table changes, so listeners added after this
        // registration are called too.
        new ConfigTable(ConfigGameType.KrostelSeasonFinalRewardConfigVersion, ReadHuntRewards).OnUpdate += () => OnUpdateKrostelSeasonFinalRewardConfig?.Invoke();
    }

    /// <summary>Each season is an object; the last one counts.</summary>
    private Action ReadEventRewards(ConfigJson document)
    {
        if (document.Rows("Content") is not [.., var season])
        {
            // Without a season both lists stay as they are, while ReadHuntRewards throws for the
            // same document.
            return static () => { };
        }

        var store = RewardEventItem.Keys.Fit(rewardEventItems, season.Rows("Rewards"));
        // A season without this key keeps the present array; a key with an empty list replaces it.
        var best = season.Has("RewardVer2s") ? EventItemAnnouncementRewardItem.Keys.Build(season.Rows("RewardVer2s")) : eventItemAnnouncementRewardItems;
        return () =>
        {
            store();
            eventItemAnnouncementRewardItems = best;
        };
    }

    /// <summary>
    /// Here the first season counts, not the last as in ReadEventRewards: of three, number one is
    /// taken. An empty list throws before there is an action that could store anything.
    /// </summary>
    private Action ReadHuntRewards(ConfigJson document)
    {
        var rows = document.Rows("Content") is [var season, ..] ? KrostelSeasonFinalRewardItem.Keys.Build(season.Rows("Rewards")) : throw new InvalidDataException("There is no season.");
        return () => krostelSeasonFinalRewardItems = rows;
    }
}
