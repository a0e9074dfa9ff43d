/*
 * A list row that is reused for different mails through Item. Setting Item lets go of the old
 * mail, looks up the sender of the new one, draws it and follows it. Follow holds the
 * subscriptions to the mail and its sender; disabling the row drops them and enabling takes them
 * up again. SenderOf and Wear are static because MailDisplayController uses them too.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A letter in the list: from whom, about what, and whether it was read and emptied.</summary>
public partial class MailItemController : View
{
    /// <summary>Stands for the sender of what the game itself writes.</summary>
    private const string Mascot = "emoji/animal/pig.webp";

    public MailItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Pressed?.Invoke(Item!);
    }

    public event Action<MailItem>? Pressed;

    public MailItem? Item
    {
        get;
        set
        {
            // Must come before the assignment: afterwards the old mail could not be reached to
            // remove the handlers.
            Follow(field, isOn: false);
            field = value;
            if (value != null)
            {
                value.UserUnit = SenderOf(value);
                Wear(uIAvatar, value);
                // Needs the field and UserUnit to be set already: the handlers it calls read Item,
                // and the role is followed on UserUnit.
                Follow(value, isOn: true);
                OnTexts();
            }
        }
    }

    /// <summary>Null for a mail from the game itself.</summary>
    public static UserUnit? SenderOf(MailItem mail) => mail.UserId.Length == 0 ? null : Api.GetUserUnitFromUserId(mail.UserId);

    public static void Wear(UIAvatar avatar, MailItem mail)
    {
        if (mail.UserUnit != null)
        {
            avatar.Init(mail.UserUnit);
            return;
        }

        avatar.InitAvatar(Runtime.Content.Picture(Mascot));
    }

    protected override void OnTexts()
    {
        if (Item is { } mail)
        {
            (titleTxt.Text, dateTimeSendTxt.Text) = (MailTexts.Title(mail), MailTexts.Sent(mail));
        }
    }

    protected override void OnEnabled() => Follow(Item, isOn: true);

    protected override void OnDisabled() => Follow(Item, isOn: false);

    private void Follow(MailItem? mail, bool isOn)
    {
        if (mail == null)
        {
            return;
        }

        // Before it is followed anew, or it would be heard twice.
        mail.OnUpdateIsRead -= OnUpdateState;
        mail.OnUpdateIsRecv -= OnUpdateState;
        mail.OnUpdateIsReading -= OnUpdateState;
        mail.UserUnit?.OnUpdateUserRole -= OnUpdateUserRole;
        if (isOn)
        {
            mail.OnUpdateIsRead += OnUpdateState;
            mail.OnUpdateIsRecv += OnUpdateState;
            mail.OnUpdateIsReading += OnUpdateState;
            mail.UserUnit?.OnUpdateUserRole += OnUpdateUserRole;
            // Called directly to catch up on changes that happened while nobody was listening.
            OnUpdateState();
            OnUpdateUserRole();
        }
    }

    private void OnUpdateState()
    {
        var mail = Item!;
        (readImg.IsVisible, hasGiftImg.IsVisible) = (!mail.IsRead, !mail.IsRecv && mail.Gifts.Count > 0);
        mainImg.Classes.Set("own", mail.IsReading);
        mainImg.Classes.Set("read", mail.IsRead && !mail.IsReading);
    }

    /// <summary>
    /// The pattern also fails for a null UserUnit, so goBgNameAdmin shows for mail from the game
    /// itself as well as for roles other than the two named.
    /// </summary>
    private void OnUpdateUserRole() => goBgNameAdmin.IsVisible = Item!.UserUnit is not { UserRole: UserRole.User or UserRole.UserNonActivate };
}
