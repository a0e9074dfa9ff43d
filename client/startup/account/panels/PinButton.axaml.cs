using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Asks for a PIN, once a minute; meanwhile it counts.</summary>
public partial class PinButton : View
{
    private const double DelayResend = 60;
    private double delayResendConfirmEmail;
    private int left;

    public PinButton()
    {
        InitializeComponent();
        button.Click += (_, _) => Pressed?.Invoke();
    }

    public event Action? Pressed;

    /// <summary>A PIN is on its way.</summary>
    public void Rest()
    {
        delayResendConfirmEmail = Loop.Time + DelayResend;
        Tell();
    }

    /// <summary>There was none after all: it can be asked for at once.</summary>
    public void Wake()
    {
        delayResendConfirmEmail = 0;
        Tell();
    }

    protected override void OnFrame()
    {
        if (Left() != left)
        {
            Tell();
        }
    }

    protected override void OnTexts() => Tell();

    private int Left() => (int)Math.Ceiling(Math.Max(0, delayResendConfirmEmail - Loop.Time));

    private void Tell()
    {
        left = Left();
        button.IsEnabled = left == 0;
        string text = LocalizationManager.GetText(delayResendConfirmEmail > 0 ? "popup_resend_pin_txt" : "popup_send_pin_txt");
        button.Content = left > 0 ? $"{text} ({left}s)" : text;
    }
}
