/*
 * Takes an email address and then the PIN mailed to it, in two steps on one panel. SendPin
 * requests the letter and reveals the PIN field when the server accepts; PressOk turns address and
 * PIN into an AccountProof. IsLink decides whether that proof is linked to the current account or
 * restores another one.
 */
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>An address and the PIN that went there: they open another account or, with <see cref="IsLink"/>, are linked to this one.</summary>
public partial class EmailPanel : View
{
    public static readonly StyledProperty<string?> HeaderProperty = AvaloniaProperty.Register<EmailPanel, string?>(nameof(Header));
    private readonly Results sent;

    public EmailPanel()
    {
        InitializeComponent();
        // Built per panel, not static, because the handler for a used address calls Leave on this
        // instance. The other results are handled as in AccountLinks.Letters.
        sent = new Results(AccountLinks.Letters) { [VerifyEmailErrorCode.EmailIsUsed] = _ => Leave("popup_email_own") };
        ifEmail.Rule = static text => AccountRules.IsEmail(text.Trim()) ? null : LocalizationManager.GetText("popup_reg_email_incorrect");
        // The length is measured on what AccountRules.Pin returns, the same form that PressOk
        // sends.
        ifPinCode.Rule = static text => AccountRules.Pin(text).Length == 6 ? null : LocalizationManager.GetText("popup_reg_pin_incorrect");
        head.Back += () => Left?.Invoke();
        sendBtn.Pressed += SendPin;
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The player is done here, or goes back.</summary>
    public event Action? Left;

    public bool IsLink { get; set; }
    public string? Header { get => GetValue(HeaderProperty); set => SetValue(HeaderProperty, value); }

    private string Email => ifEmail.Text?.Trim() ?? "";

    protected override void OnEnabled()
    {
        ifEmail.Text = ifPinCode.Text = "";
        AskPin(false);
    }

    protected override void OnTexts() => okBtn.Content = LocalizationManager.GetText(IsLink ? "account_link_btn" : "account_open_btn");

    /// <summary>Until there is a PIN to type, Enter asks for one.</summary>
    private void AskPin(bool isSent)
    {
        goEnterPin.IsVisible = isSent;
        sendBtn.button.IsEnter = !isSent;
    }

    private void SendPin()
    {
        // Without the PIN of an earlier letter, which no longer counts.
        AskPin(false);
        if (!form.Check())
        {
            return;
        }

        // Read once at the press, so later edits to the field don't alter the request.
        string email = Email;
        // The countdown starts before the answer, which blocks a second press meanwhile. Wake,
        // handed to Send below, lifts it if no letter went out.
        sendBtn.Rest();
        sent.Send((ok, error) => Api.VerifyEmail(email, UserForgotType.GetPinCode, ok, error), _ =>
        {
            ifPinCode.Text = "";
            AskPin(true);
            TypeInto(ifPinCode);
            FloatingTextController.ShowFloatingText("popup_send_pin_success");
        }, sendBtn.Wake);
    }

    private void PressOk()
    {
        if (!form.Check())
        {
            return;
        }

        var proof = new AccountProof { Email = Email.ToLowerInvariant(), PinCode = AccountRules.Pin(ifPinCode.Text!) };
        if (IsLink)
        {
            // Left is raised through the callback, not straight after the call, so the panel stays
            // until linking is done.
            AccountLinks.Connect(proof, () => Left?.Invoke());
            return;
        }

        AccountLinks.Restore(proof);
    }

    private void Leave(string toast)
    {
        FloatingTextController.ShowFloatingText(toast);
        Left?.Invoke();
    }
}
