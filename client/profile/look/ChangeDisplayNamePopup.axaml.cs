/*
 * Takes a typed name through check, confirmation and request. The buttons meet in
 * ChangeDisplayName, which refuses a faulty name on the spot, and otherwise closes the popup and
 * asks the player to confirm before Send calls the server. As the popup is closed by then,
 * cancelling and the refusals in Send open it again through Return, which passes the name as the
 * argument that OnCustomShow puts back into the field.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player takes another name, for gems or pig skins; the staff for nothing.</summary>
public partial class ChangeDisplayNamePopup : PopupBase
{
    /// <summary>
    /// Has no entry for None, which IsRefused handles before it looks here. Any other fault needs
    /// one, or the lookup throws.
    /// </summary>
    private static readonly Dictionary<NameFault, string> Refusals = new()
    {
        [NameFault.Length] = "popup_displayName_incorrectLength",
        [NameFault.Characters] = "popup_displayName_invalidCharacters",
        [NameFault.BannedWords] = "popup_displayName_bannedWords",
    };

    public ChangeDisplayNamePopup()
    {
        InitializeComponent();
        buttonGem.Click += (_, _) => Pay(buttonGem, CurrencyType.Gem, Prices.gemToChangeDisplayName);
        buttonPigSkin.Click += (_, _) => Pay(buttonPigSkin, CurrencyType.PigSkin, Prices.pigSkinToChangeDisplayName);
        // The empty price makes ChangeDisplayName ask the question that mentions no payment.
        buttonFree.Click += (_, _) => ChangeDisplayName(buttonFree, CurrencyType.EventItem, "");
        TitlePanel.CloseWith(panel, Close);
    }

    private static ConfigGame Prices => Config;

    /// <summary>The first argument is a name that was typed before.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Without arguments, or when the first isn't a string, the field starts with the player's
        // present name.
        displayNameField.Text = data is [string typed, ..] ? typed : Me.DisplayName;
        TypeInto(displayNameField);
        buttonGem.IsVisible = buttonPigSkin.IsVisible = Me.UserRole == UserRole.User;
        buttonFree.IsVisible = Me.UserRole != UserRole.User;
        // Must come after the buttons are shown or hidden: the discount line appears only if the
        // pig skin button is visible, so the staff don't see it.
        OnTexts();
    }

    /// <summary>The back key does nothing here, so that what was typed isn't lost by accident.</summary>
    public override void OnCustomForceClose()
    {
    }

    protected override void OnTexts()
    {
        var hunter = Prices.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin);
        buttonGem.Content = Number(Prices.gemToChangeDisplayName);
        buttonPigSkin.Content = Number(hunter.Discounted(Prices.pigSkinToChangeDisplayName));
        discountTxt.IsVisible = buttonPigSkin.IsVisible && hunter.ShopDiscount > 0;
        discountTxt.Text = LocalizationManager.GetText("shop_hunter_discount", ("rank", LocalizationManager.GetText(hunter.TitleKey)), ("percent", hunter.ShopDiscount));
    }

    private static string Number(int amount) => amount.ToString("N0", CultureInfo.CurrentCulture);

    private void Pay(GameButton pressed, CurrencyType currency, int price)
    {
        if (Deal.CanPay(currency, price))
        {
            ChangeDisplayName(pressed, currency, Deal.Named(currency, price));
        }
    }

    /// <param name="price">In words; empty for nothing.</param>
    private void ChangeDisplayName(GameButton pressed, CurrencyType currency, string price)
    {
        string name = DisplayNames.Of(displayNameField.Text ?? "");
        // Checked before the popup closes, so that a refused name stays in the field to be
        // corrected.
        if (IsRefused(name))
        {
            return;
        }

        Close();
        // An unchanged name ends here: the popup has closed, and nothing is asked, sent or paid.
        if (name != Me.DisplayName)
        {
            string question = price.Length > 0 ? "rename_paid_confirm" : "popup_change_display_name_confirm";
            void GoBack() => Return(name);
            PopupManager.Ask(question, Deal.AtThisPrice(() => Send(pressed, name, currency), GoBack), "general_confirm_btn", onCancel: GoBack, values: [("displayName", name), ("price", price)]);
        }
    }

    /// <summary>Tells what the server would say to such a name.</summary>
    private static bool IsRefused(string name)
    {
        // Joins both ban lists, so a word barred from messages is barred from names as well.
        var fault = DisplayNames.FaultOf(name, Prices.displayNameBan.Concat(Prices.messageBan));
        if (fault == NameFault.None)
        {
            return false;
        }

        FloatingTextController.ShowFloatingText(
            Refusals[fault], ("displayNameMinLength", Constance.MIN_LENGTH_DISPLAY_NAME), ("displayNameMaxLength", Constance.MAX_LENGTH_DISPLAY_NAME));
        return true;
    }

    private static void Send(GameButton pressed, string name, CurrencyType currency) => Deal.Claim(
        pressed,
        (ok, error) => Api.ChangeDisplayNameVer2(name, currency, ok, error),
        static won => won.Store(),
        new Results
        {
            [PlayerInfomationErrorCode.UserIsNull] = Refuse(name, Results.Toast("popup_displayName_inUse")),
            [PlayerInfomationErrorCode.DisplayNameHasExist] = Refuse(name, Results.Toast("popup_displayName_inUse")),
            [PlayerInfomationErrorCode.UserNotEnoughtGem] = Refuse(name, Results.Toast("popup_general_insufficient_gem")),
            [PlayerInfomationErrorCode.UserNotEnoughtPigSkin] = Refuse(name, Results.Toast("popup_general_insufficient_pigskin")),
            Else = Refuse(name, static _ => PopupManager.TellError()),
        });

    /// <summary>
    /// Builds the callback for a refused request. When the answer comes, it opens the popup again
    /// with the refused name, and only then tells the reason.
    /// </summary>
    private static AnswerCallback Refuse(string name, AnswerCallback tell) => answer =>
    {
        Return(name);
        tell(answer);
    };

    /// <summary>The player may go on with what was typed.</summary>
    private static void Return(string name) => PopupManager.ShowPopup(PopupType.ChangeDisplayName, [name]);
}
