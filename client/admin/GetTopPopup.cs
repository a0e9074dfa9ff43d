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
    private static readonly Dictionary<TopItemType, AdminToolCommand> Commands = new()
    {
        [TopItemType.Coin] = AdminToolCommand.GetTopCoin,
        [TopItemType.Gem] = AdminToolCommand.GetTopGem,
        [TopItemType.PigSkin] = AdminToolCommand.GetTopPigSkin,
        [TopItemType.MMR] = AdminToolCommand.GetTopMMR,
        [TopItemType.TotalPigSkin] = AdminToolCommand.GetTopTotalPigSkin,
        [TopItemType.THG] = AdminToolCommand.GetTopTHG,
        [TopItemType.VipExp] = AdminToolCommand.GetTopVipExp,
    };

    public GetTopPopup()
        : base("adtool_top")
    {
        NeedsArguments = true;
        Query = () => new(Commands.GetValueOrDefault(currentTopItemType, AdminToolCommand.GetTopSpendGem)) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 500 };
        Read = TopRow.Read;
        (Total, Failure) = (_ => currentTopItemType.ToString(), "LỖI");
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1, Text(ScoreOf)) { Heading = "adtool_score" },
        ];
    }

    private TopItemType currentTopItemType => Argument<TopItemType>(0);

    /// <summary>Experience is told with the rank or level that it makes.</summary>
    private string ScoreOf(TopRow row)
    {
        var (score, tables) = (row.Score.ToString("N0", CultureInfo.CurrentCulture), IngameManager.instance);
        return currentTopItemType switch
        {
            TopItemType.THG => $"{tables.configGame.GetChildHunterGuildItem((int)row.Score).HunterRankLevel:N0} {score}",
            TopItemType.VipExp => $"VIP {tables.vipConfigGame.GetVipLevelItem((int)row.Score).Level:N0} {score}",
            _ => score,
        };
    }
}
