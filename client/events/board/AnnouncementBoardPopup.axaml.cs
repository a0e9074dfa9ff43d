using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The event board: a tab for each event that is on, or soon, and the notice that is always there. Who has opened it has seen them.</summary>
public partial class AnnouncementBoardPopup : PopupBase
{
    public AnnouncementBoardPopup()
    {
        InitializeComponent();
        foreach (var tab in BoardTab.All)
        {
            tabs.Items.Add(new Tab { Picture = Runtime.Content.Picture(tab.Picture) });
            pages.Children.Add(new Decorator());
        }

        tabs.SelectionChanged += (_, _) => ShowPage();
    }

    /// <summary>The board covers the bar at the top.</summary>
    public override Control? Counter(CurrencyType currency) => counters.Target(currency);

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Preferences.Current.Set("AnnouncementVersion", Config.AnnouncementConfigVersion);
        BoardTab.See();
        LoginPopup.CheckAnnouncementNotify();
        NotificationManager.instance.OnUpdateAnnouncementCount?.Invoke();
        tabs.SelectedIndex = BoardTab.Best();
        ShowPage();
    }

    protected override void OnEnabled()
    {
        foreach (var window in BoardTab.All.Select(static t => t.Event?.Invoke()).OfType<EventWindow>())
        {
            Listen(ShowTabs, h => window.Changed += h, h => window.Changed -= h);
        }

        var (badges, data) = (NotificationManager.instance, Data);
        Listen(ShowTabs, h => badges.OnUpdateAnnouncementCount += h, h => badges.OnUpdateAnnouncementCount -= h);
        Listen(ShowTabs, h => badges.OnUpdateGiftingCount += h, h => badges.OnUpdateGiftingCount -= h);
        ListenAndCall(ShowTabs, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
    }

    protected override void OnTexts() => ShowTabs();

    /// <summary>Which events are on, and where there is something to take. One that ends while its tab is open leaves the player at the first one.</summary>
    private void ShowTabs()
    {
        foreach (var (i, one) in BoardTab.All.Index())
        {
            var tab = (Tab)tabs.Items[i]!;
            bool isBusy = ((Decorator)pages.Children[i]).Child is View page && one.IsBusy(page);
            (tab.Content, tab.IsVisible, tab.Badge) = (one.Name, one.IsShown || isBusy, one.IsShown ? one.Waiting : 0);
        }

        if (tabs.SelectedIndex >= 0 && !((Tab)tabs.Items[tabs.SelectedIndex]!).IsVisible)
        {
            tabs.SelectedIndex = 0;
        }
    }

    private void ShowPage() => ((Decorator)pages.Children[tabs.SelectedIndex]).Child ??= BoardTab.All[tabs.SelectedIndex].Page();
}
