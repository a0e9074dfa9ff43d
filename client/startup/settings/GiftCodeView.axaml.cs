/*
 * Sends a typed gift code to the server and holds the button back for DELAY_OK seconds after each
 * code sent. Text changes, the running wait and Clear all lead to Offer, which alone decides
 * whether the button is enabled. A good answer empties the field and raises Used, so that a host
 * such as EnterGiftcodePopup can close.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where a gift code is typed and sent.</summary>
public partial class GiftCodeView : View
{
    /// <summary>Seconds between two codes.</summary>
    private const double DELAY_OK = 7;
    /// <summary>
    /// Zero when no wait is pending, otherwise the Loop.Time at which it ends.
    /// </summary>
    private double timer;

    public GiftCodeView()
    {
        InitializeComponent();
        giftCodeField.MaxLength = Constance.MAX_LENGTH_GIFT_CODE;
        giftCodeField.TextChanged += (_, _) => Offer();
        buttonSendGiftCode.Click += (_, _) => PressUseGiftCode();
        Clear();
    }

    /// <summary>A code was good.</summary>
    public event Action? Used;

    private string Code => giftCodeField.Text?.Trim() ?? "";

    public void Clear(string code = "")
    {
        giftCodeField.Text = code;
        Offer();
    }

    protected override void OnEnabled()
    {
        // Takes up a pending wait again. As the end is stored, time spent away counts: sent at
        // 100, the wait ends at 107, so a return at 105 waits 2 more seconds and one at 110 none.
        if (timer > 0)
        {
            Run(Rest());
        }
    }

    private void Offer() => buttonSendGiftCode.IsEnabled = Code.Length > 0 && timer == 0;

    /// <summary>The button shows that the next code has to wait: a press that does nothing reads as another wrong code.</summary>
    private IEnumerable<Wait> Rest()
    {
        Offer();
        yield return Math.Max(0, timer - Loop.Time);
        timer = 0;
        Offer();
    }

    private void PressUseGiftCode()
    {
        if (Code.Length < Constance.MIN_LENGTH_GIFT_CODE)
        {
            FloatingTextController.ShowFloatingText(
                "popup_referralcode_incorrect", ("refcodeMinLength", Constance.MIN_LENGTH_GIFT_CODE), ("refcodeMaxLength", Constance.MAX_LENGTH_GIFT_CODE));
            return;
        }

        // Set before Rest runs, because Rest first calls Offer, which disables the button only if
        // timer is no longer zero.
        timer = Loop.Time + DELAY_OK;
        Run(Rest());
        AWSManager.Instance.AskServer("GiftCode", new() { ["giftCode"] = Code }, Answered);
        FabricTrackingManager.CustomEvent("GiftcodePopup");
    }

    private void Answered(AWSManager.Packet? packet)
    {
        if (packet == null)
        {
            PopupManager.TellError();
            return;
        }

        FloatingTextController.ShowFloatingText(packet.Error switch
        {
            null => "popup_referralcode_success",
            { ErrorMessage: WebError.GiftCodeHasUsed } => "popup_giftcode_used",
            _ => "popup_ganeral_invalid_giftcode",
        });
        if (packet.Error == null)
        {
            // An emptied field keeps the button disabled even after the wait is over, until
            // something is typed.
            Clear();
            Used?.Invoke();
        }
    }
}
