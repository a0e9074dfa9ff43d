/*
 * Shows the staff one of several top lists, chosen by the first argument it is opened with. That
 * kind is looked up in one table, which gives the title and the command to send, while the scores
 * are written according to the same kind.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the staff's top lists go by.</summary>
public enum TopItemType
{
    Coin = 0,
    Gem = 1,
    PigSkin = 2,
    MMR = 3,
    TotalPigSkin = 4,
    THG = 5,
    VipExp = 6,
    SpendGem = 7,
}

/// <summary>A top list.</summary>
public sealed class GetTopPopup : AdminList<TopRow>
{
    /// <summary>
    /// A kind without an entry here throws as soon as its button, title or query is made.
    /// </summary>
    private static readonly Dictionary<TopItemType, (string Caption, AdminToolCommand Command)> Kinds = new()
    {
        [TopItemType.Coin] = ("currency_Coin", AdminToolCommand.GetTopCoin),
        [TopItemType.Gem] = ("currency_Gem", AdminToolCommand.GetTopGem),
        [TopItemType.PigSkin] = ("currency_PigSkin", AdminToolCommand.GetTopPigSkin),
        [TopItemType.MMR] = ("adtool_top_mmr", AdminToolCommand.GetTopMMR),
        [TopItemType.TotalPigSkin] = ("adtool_top_totalpigskin", AdminToolCommand.GetTopTotalPigSkin),
        [TopItemType.THG] = ("adtool_top_thg", AdminToolCommand.GetTopTHG),
        [TopItemType.VipExp] = ("currency_VipExp", AdminToolCommand.GetTopVipExp),
        [TopItemType.SpendGem] = ("adtool_top_spendgem", AdminToolCommand.GetTopSpendGem),
    };

    public GetTopPopup()
        : base("")
    {
        NeedsArguments = true;
        // Evaluated when the list is asked for, not here: the arguments are not set yet in the
        // constructor. One request takes the first 500 rows.
        Query = () => new(Kinds[currentTopItemType].Command) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 500 };
        Read = TopRow.Read;
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1, Text(ScoreOf)) { Heading = "adtool_score" },
        ];
    }

    /// <summary>The menu calls it the same.</summary>
    internal static MenuButton Button(TopItemType type) => new(Kinds[type].Caption, PopupType.A_GetTop, type);

    protected override string Caption => Kinds[currentTopItemType].Caption;

    /// <summary>
    /// A number is accepted too, so 3 gives MMR; without a fitting argument it is Coin, the value
    /// 0.
    /// </summary>
    private TopItemType currentTopItemType => Argument<TopItemType>(0);

    /// <summary>Experience is told with the rank or level that it makes.</summary>
    private string ScoreOf(TopRow row)
    {
        var (score, tables) = (row.Score.ToString("N0", CultureInfo.CurrentCulture), IngameManager.instance);
        // The rank or level is looked up from the raw score, not from the formatted text.
        return currentTopItemType switch
        {
            TopItemType.THG => $"{tables.configGame.GetChildHunterGuildItem((int)row.Score).HunterRankLevel:N0} {score}",
            TopItemType.VipExp => $"VIP {tables.vipConfigGame.GetVipLevelItem((int)row.Score).Level:N0} {score}",
            _ => score,
        };
    }
}
