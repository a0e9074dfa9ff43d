using Avalonia.Controls;

namespace Velmora.Client;

/// <summary>The mailbox: at the left the news and the letters, at the right what was chosen there.</summary>
public partial class MailPopup : PopupBase
{
    private const int WholeMailbox = 100;

    /// <summary>The player's role, ranks and login when the whole mailbox was last fetched. When one of them changes there may be other mail.</summary>
    private object? fetched;

    public MailPopup()
    {
        InitializeComponent();
        newsBtn.Click += (_, _) => PressNewsItem();
        giftsBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.GiftingUser);
        mailListController.Pressed += OnPressMailItem;
        mailListController.Emptied += PressNewsItem;
        mailDisplayController.DeletePressed += PressDeleteMail;
    }

    public override Control currencyEffectPoint => mailDisplayController.transSpawnEffectReward;

    private static MailManager Manager => IngameManager.instance.mailManager;

    private static object State
    {
        get
        {
            var (data, game) = (Data, IngameManager.instance);
            var me = data.applicationUser;
            return (
                data.SessionStart, me.UserRole, game.configGame.GetChildHunterGuildItem(me.UserHunterGuild.PigSkin).HunterRankLevel,
                game.vipConfigGame.GetVipLevelItem(me.UserVip.Exp).Level);
        }
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        MailManager.ShowMailPopup();
        object state = State;

        // Of a full mailbox there may be more, now that some letters were emptied.
        if (!state.Equals(fetched) || NotificationManager.instance.MailNotSeeCount > 0 || Data.MailItems.Count >= WholeMailbox)
        {
            fetched = state;
            Manager.GetPlayerMail(0, WholeMailbox, FetchAgain);
        }

        var badges = NotificationManager.instance;
        ListenAndCall(ShowNewsCount, h => badges.OnUpdateMailCount += h, h => badges.OnUpdateMailCount -= h);
        ListenAndCall(ShowGiftCount, h => badges.OnUpdateGiftingCount += h, h => badges.OnUpdateGiftingCount -= h);
        mailListController.Show();
        PressNewsItem();
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        newsContentController.Hide();
        Manager.HideMailPopup();
    }

    /// <summary>A mail may have brought good news: the main screen asks for a rating then.</summary>
    public override void OnCustomForceClose()
    {
        base.OnCustomForceClose();
        MainScreenPopup.CheckRateApp();
    }

    public void PressNewsItem()
    {
        MailListController.SetAllNoReading();
        Choose(isNews: true);
        newsContentController.Show();
    }

    public void OnPressMailItem(MailItem item)
    {
        Manager.lastMailItemReading?.IsReading = false;
        Manager.lastMailItemReading = item;
        item.IsReading = true;
        newsContentController.Hide();
        Choose(isNews: false);
        Manager.Item = item;
    }

    private void PressDeleteMail() => Manager.DeleteMail(() => OnPressMailItem(Manager.lastMailItemReading!));

    private void FetchAgain() => fetched = null;

    private void ShowNewsCount() => newsNotify.Count = NotificationManager.instance.NewsNotSeeCount;

    private void ShowGiftCount() => giftsNotify.Count = NotificationManager.instance.GiftingCount;

    private void Choose(bool isNews)
    {
        imageBGNews.Classes.Set("own", isNews);
        mailDisplayController.IsVisible = !isNews;
    }
}
