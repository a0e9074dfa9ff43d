using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where a gift code is typed and sent.</summary>
public partial class GiftCodeView : View
{
    /// <summary>Seconds between two codes.</summary>
    private const double DELAY_OK = 7;
    private double timer;

    public GiftCodeView()
    {
        InitializeComponent();
        giftCodeField.MaxLength = Constance.MAX_LENGTH_GIFT_CODE;
        giftCodeField.TextChanged += (_, _) => buttonSendGiftCode.IsEnabled = Code.Length > 0;
        buttonSendGiftCode.Click += (_, _) => PressUseGiftCode();
        Clear();
    }

    /// <summary>A code was good.</summary>
    public event Action? Used;

    private string Code => giftCodeField.Text?.Trim() ?? "";

    public void Clear(string code = "")
    {
        giftCodeField.Text = code;
        buttonSendGiftCode.IsEnabled = code.Length > 0;
    }

    private void PressUseGiftCode()
    {
        if (Code.Length < Constance.MIN_LENGTH_GIFT_CODE)
        {
            FloatingTextController.ShowFloatingText(
                "popup_referralcode_incorrect", ("refcodeMinLength", Constance.MIN_LENGTH_GIFT_CODE), ("refcodeMaxLength", Constance.MAX_LENGTH_GIFT_CODE));
            return;
        }

        if (Loop.Current.Time < timer)
        {
            return;
        }

        timer = Loop.Current.Time + DELAY_OK;
        AWSManager.Instance.Ask("GiftCode", new() { ["giftCode"] = Code }, Answered);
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
            Clear();
            Used?.Invoke();
        }
    }
}
