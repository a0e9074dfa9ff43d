/*
 * Ties the parts of the guild window together: turning in, the ranks, the daily gold of each rank
 * and the player's totals. OnCustomShow goes to the first tab and asks for the totals; OnEnabled
 * listens for later changes of badge, pig skins and coins. The daily row is drawn from Config at
 * once, while the totals come from the server and are filled in when its answer arrives.
 */
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The hunter guild: pig skins are turned in for a rank, and each rank pays more a day.</summary>
public partial class THGPopup : PopupBase
{
    private const int RanksTab = 2;

    public THGPopup()
    {
        InitializeComponent();
        pigFarmBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.PigFarm);
        shopBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Coins, 1]);
        rankUpBtn.Click += (_, _) => tabs.SelectedIndex = RanksTab;
        // The rank page keeps the rank it last showed, so it has to be told to turn to the new
        // one.
        rank.RankedUp += thgAllRankInfoController.ShowOwn;
        // The turn-in view does not know the rank icon; it gets it here as the end of the pig
        // skins' flight.
        turnIn.endTransf = rank.iconImg;
    }

    private static UserHunterGuild Guild => Me.UserHunterGuild;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        AskForTotals();
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.MainScreen);

    protected override void OnEnabled()
    {
        // Held in locals so that each handler is removed from the same object that it was added
        // to, even if Me hands out another by then.
        var (badges, guild, balances) = (NotificationManager.instance, Guild, Me.UserCurrency);
        ListenAndCall(ShowBadge, h => badges.OnUpdateTHGCount += h, h => badges.OnUpdateTHGCount -= h);
        Listen(ShowDays, h => guild.OnUpdatePigSkin += h, h => guild.OnUpdatePigSkin -= h);
        Listen(AskForTotals, h => guild.OnUpdatePigSkin += h, h => guild.OnUpdatePigSkin -= h);
        // Coins count as well as pig skins, because the totals include the gold earned.
        Listen(AskForTotals, h => balances.OnUpdateCoin += h, h => balances.OnUpdateCoin -= h);
    }

    protected override void OnTexts() => ShowDays();

    private void ShowBadge() => missionTab.Badge = NotificationManager.instance.THGMissionCount;

    /// <summary>What each rank gets a day; the player's own is lit.</summary>
    private void ShowDays()
    {
        // The row is built anew each time, so the light moves on as soon as the pig skins turned
        // in reach another rank.
        int own = Config.GetChildHunterGuildItem(Guild.PigSkin).HunterRankLevel;
        coinReceive.Children.Clear();
        foreach (var item in Config.mainHunterGuildItems.SelectMany(static t => t.ChildHunterGuildItems))
        {
            var day = new Border { Classes = { "day" }, Child = new TextBlock { Classes = { "number" }, Text = CommonHelper.CoinToString(item.DailyGoldRefresh), HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center } };
            day.Classes.Set("own", item.HunterRankLevel == own);
            coinReceive.Children.Add(day);
        }
    }

    private void AskForTotals() => Api.GetStats(answer =>
    {
        // An answer with another result, or without data, leaves the texts as they were.
        if (answer is { Result: 0, ScriptData: { } totals })
        {
            TotalEarnedPigSkinTxt.Text = CommonHelper.CoinToString(totals.GetInt(PlayerParameterCode.TotalPigSkin));
            TotalEarnedGoldTxt.Text = CommonHelper.CoinToString(totals.GetLong(PlayerParameterCode.GainCoin));
        }
    });
}
