using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Three chests, each to be had once a day, or all of them together for less. The day is that of UTC.</summary>
public partial class ShopDailySpecialTabController : ShopPage
{
    /// <summary>When the chests were last laid out for a new day.</summary>
    private long resetTime = Data.UTCLoginTimeMiliseconds;

    public ShopDailySpecialTabController()
    {
        InitializeComponent();
        timeRemainText.Ended += BeginDay;
    }

    private static UserDailySpecialItem[] Mine => Data.applicationUser.userDailySpecialItem ?? [];

    protected override void OnEnabled()
    {
        foreach (var chest in Mine)
        {
            Listen(ShowAll, h => chest.onUserDailySpecialItemChanged += h, h => chest.onUserDailySpecialItemChanged -= h);
        }

        Count();
    }

    protected override void OnTexts() => ShowAll();

    private void Count() => timeRemainText.Start(() => TimeSpan.FromMilliseconds(CustomDateTime.Tomorrow0hMillitime(resetTime) - Data.UTCTimeMilliseconds));

    private void ShowAll()
    {
        foreach (var card in chests.Children.Cast<DailySpecialItem>())
        {
            card.UpdateUI();
        }

        // They are sold together or not at all.
        buyAllButton.Sell(0, IAPProductType._dailyChest499, "Buy All Daily Special Item", Array.TrueForAll(Mine, static c => c.isBoughtToday) ? "bought_txt" : null);
        buyAllButton.IsEnabled = !Array.Exists(Mine, static c => c.isBoughtToday);
        buyAllButton.IsVisible = chests.Children.All(static c => c.IsVisible);
    }

    /// <summary>What was bought today, before this page had noticed the new day, stays bought.</summary>
    private void BeginDay()
    {
        resetTime = Data.UTCTimeMilliseconds;
        foreach (var chest in Mine.Where(static c => c.LastTimePurchase <= 0 || !c.lastTimePurchaseIsToday))
        {
            chest.Status = "None";
            chest.onUserDailySpecialItemChanged?.Invoke();
        }

        Count();
    }
}
