/*
 * Shows the mail that MailManager holds in Item. Claiming goes straight to the manager, while
 * deleting is raised as DeletePressed for the owner to handle. While enabled, the view refills
 * itself on each change of Item and then has the mail marked as read. It also follows the received
 * state of the shown mail, so the buttons change once a claim succeeds.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The open letter, with what is in it.</summary>
public partial class MailDisplayController : View
{
    private MailItem? shown;

    public MailDisplayController()
    {
        InitializeComponent();
        recvBtn.Click += static (_, _) => Manager.ReceiveMail();
        deleteBtn.Click += (_, _) => DeletePressed?.Invoke();
    }

    public event Action? DeletePressed;

    private static MailManager Manager => IngameManager.instance.mailManager;

    protected override void OnEnabled()
    {
        var manager = Manager;
        ListenAndCall(OnChangeValue, h => manager.OnItemChangeValue += h, h => manager.OnItemChangeValue -= h);
    }

    protected override void OnDisabled() => Follow(null);

    protected override void OnTexts()
    {
        if (shown is { } mail)
        {
            (titleTxt.Text, contentTxt.Text, dateTimeSendTxt.Text) = (MailTexts.Title(mail), MailTexts.Content(mail), MailTexts.Sent(mail));
        }
    }

    private void OnChangeValue()
    {
        Follow(Manager.Item);
        content.IsVisible = shown != null;
        if (shown is not { } mail)
        {
            return;
        }

        mail.UserUnit = MailItemController.SenderOf(mail);
        MailItemController.Wear(uIAvatar, mail);
        gameTxt.IsVisible = mail.UserUnit == null;
        GiftMailItemController.ShowAll(transSpawnEffectReward, mail.Gifts);
        OnTexts();
        OnUpdateIsRecv();
        scrollRect.ScrollTo(0);
        Manager.ReadMail();
    }

    /// <summary>
    /// Moves the subscription from the old mail to the new one, so shown is the mail that is
    /// listened to. Null only lets go.
    /// </summary>
    private void Follow(MailItem? mail)
    {
        shown?.OnUpdateIsRecv -= OnUpdateIsRecv;
        shown = mail;
        shown?.OnUpdateIsRecv += OnUpdateIsRecv;
    }

    private void OnUpdateIsRecv()
    {
        // Unclaimed gifts show recvBtn alone; claimed gifts show the other two. A mail without
        // gifts shows deleteBtn if it is received, else no button.
        bool hasGifts = shown!.Gifts.Count > 0;
        (recvBtn.IsVisible, hasRecvBtn.IsVisible, deleteBtn.IsVisible) = (hasGifts && !shown.IsRecv, hasGifts && shown.IsRecv, shown.IsRecv);
    }
}
