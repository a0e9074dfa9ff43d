using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The shop, opened with what is wanted (<see cref="ShopGoods"/>) and from where.</summary>
public partial class ShopPopup : PopupBase
{
    private const double CheckTime = 1;

    public ShopPopup()
    {
        InitializeComponent();
        foreach (var offer in ShopTab.All)
        {
            tabs.Items.Add(new Tab { Picture = Runtime.Content.Picture(offer.Picture) });
            pages.Children.Add(new Decorator());
        }

        tabs.SelectionChanged += (_, _) => ShowPage();
        chartHelpBtn.Click += static (_, _) => PressChartHelp();
    }

    private static TopBarCurrencyController Bar => IngameManager.instance.topBarCurrencyController;

    private ShopPage? Page => tabs.SelectedIndex < 0 ? null : (ShopPage?)((Decorator)pages.Children[tabs.SelectedIndex]).Child;

    /// <summary>Without arguments the shop stays as it was left.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Bar.ShopPopup_onShopUpdateStatus(true);
        if (data is [int wanted, _])
        {
            // Without offers for money the shop opens on what the player's own gems buy.
            var goods = (ShopGoods)wanted == ShopGoods.Anything && !IAPManager.IsSelling ? ShopGoods.Coins : (ShopGoods)wanted;
            tabs.SelectedIndex = Find(goods);
            CheckOffers();
            Page?.Open(goods);
        }
    }

    public override void OnCustomHide()
    {
        Bar.ShopPopup_onShopUpdateStatus(false);
        base.OnCustomHide();
    }

    public override void OnCustomForceClose()
    {
        if (Page?.GoBack() != true)
        {
            PressClose();
        }
    }

    /// <summary>Back to the main screen, or to the table at which coins were missing.</summary>
    public static void PressClose()
    {
        if (PopupManager.GetPopup(PopupType.ThirteenCardRoom) is { IsVisible: true })
        {
            PopupManager.HideCurrentPopup();
        }
        else
        {
            PopupManager.Replace(PopupType.MainScreen, isAll: true);
        }
    }

    /// <summary>How to pay, and what happens when a payment takes its time.</summary>
    public static void PressChartHelp() => WebPages.Open("payment");

    public override Control? Counter(CurrencyType currency) => Page?.Counter(currency);

    protected override void OnEnabled() => RunEvery(CheckTime, CheckOffers);

    protected override void OnTexts()
    {
        foreach (var (i, offer) in ShopTab.All.Index())
        {
            ((Tab)tabs.Items[i]!).Content = LocalizationManager.GetText(offer.Title);
        }

        ShowTitle();
    }

    private int Find(ShopGoods goods) => Array.FindIndex(ShopTab.All, o => o.IsThere && o.Goods.Contains(goods));

    /// <summary>Shows the tabs of what is sold now. If the open one is no longer among them, another one opens.</summary>
    private void CheckOffers()
    {
        bool[] offered = [.. ShopTab.All.Select(static o => o.IsThere)];
        foreach (var (i, isOffered) in offered.Index())
        {
            var tab = (Tab)tabs.Items[i]!;
            (tab.IsVisible, tab.Badge) = (isOffered, ShopTab.All[i].IsWaiting() ? Badge.Dot : 0);
        }

        if (tabs.SelectedIndex >= 0 && !offered[tabs.SelectedIndex])
        {
            tabs.SelectedIndex = Find(ShopTab.All[tabs.SelectedIndex].Next);
        }

        if (tabs.SelectedIndex < 0)
        {
            tabs.SelectedIndex = Array.IndexOf(offered, true);
        }

        ShowPage();
    }

    private void ShowPage()
    {
        if (tabs.SelectedIndex >= 0)
        {
            ((Decorator)pages.Children[tabs.SelectedIndex]).Child ??= ShopTab.All[tabs.SelectedIndex].Page();
            ShowTitle();
        }
    }

    private void ShowTitle()
    {
        var shown = tabs.SelectedIndex < 0 ? null : ShopTab.All[tabs.SelectedIndex];
        titleText.Text = shown == null ? "" : LocalizationManager.GetText(shown.Title);
        chartHelpBtn.IsVisible = IAPManager.IsSelling;
        tooltipTxt.Text = shown?.Tip == null || !IAPManager.IsSelling ? "" : LocalizationManager.GetText(shown.Tip);
    }
}
