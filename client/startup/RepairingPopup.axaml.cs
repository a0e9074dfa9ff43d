/*
 * Shows the time left until the server is back and then offers a new login. OnEnabled starts
 * CountDown, which refreshes the text until IsAhead turns false and then calls OfferPlay, whose
 * button runs Play. The end time lives in the data center, where SelectLoginPopup also consults it
 * before logging in.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Counts down to the end of a repair, and then leads back into the game.</summary>
public partial class RepairingPopup : PopupBase
{
    private const long Minute = 60_000;
    private const double Interval = 0.5;

    public RepairingPopup()
    {
        InitializeComponent();
        KhaoSat.Click += static (_, _) => PressKhaoSat();
        PhanHoi.Click += static (_, _) => PressPhanHoi();
        Fanpage.Click += static (_, _) => PressFanpage();
        Discord.Click += static (_, _) => PressDiscord();
        Email.Click += static (_, _) => PressEmail();
    }

    /// <summary>When the server is back, by its clock.</summary>
    public static long TsRepairing
    {
        get => GameManager.instance.dataCenter.TsRepairing;
        set => GameManager.instance.dataCenter.TsRepairing = value;
    }

    /// <summary>Nobody can log in yet.</summary>
    internal static bool IsAhead => TsRepairing > GameManager.instance.dataCenter.CurrentMillitime;

    public static void PressKhaoSat() => WebPages.Open("survey");

    public static void PressPhanHoi() => PopupManager.ShowPopup(PopupType.Feedback, [0]);

    public static void PressFanpage() => WebPages.Follow(LocalizationManager.GetText("popup_help_fanpagelink"));

    public static void PressDiscord() => WebPages.Open("community");

    public static void PressEmail() => WebPages.Mail(LocalizationManager.GetText("email_support_title_txt"));

    /// <summary>Hours and minutes, of which the last one counts as whole.</summary>
    internal static string TimeLeft(long milliseconds)
    {
        // The added one counts a begun minute as whole: 59,999 ms gives 0 + 1, "00 : 01", and
        // 3,599,999 ms gives 60, "01 : 00".
        long minutes = (milliseconds / Minute) + 1;
        return string.Create(CultureInfo.InvariantCulture, $"{minutes / 60:00} : {minutes % 60:00}");
    }

    protected override void OnEnabled() => Run(CountDown());

    private static void OfferPlay()
    {
        PopupManager.HideAllPopup();
        // With false the login screen only shows itself, so that the login waits for the button
        // below.
        PopupManager.ShowPopup(PopupType.SelectLogin, [false]);
        PopupManager.MessageBox(
            LocalizationManager.GetText("popup_notification_title"),
            LocalizationManager.GetText("popup_maintenance_complete"),
            false,
            new ButtonOption { ButtonName = LocalizationManager.GetText("popup_maintenance_pressplay"), ButtonOnClick = Play });
    }

    private static void Play()
    {
        IngameManager.instance.configGame.OnStart();
        // Shows the login screen without false, which logs in at once unless a repair is ahead
        // again.
        SelectLoginPopup.Begin();
    }

    private IEnumerable<Wait> CountDown()
    {
        // The end time is read anew on each pass, so a changed one counts without a restart; one
        // already past leads straight to the offer.
        while (IsAhead)
        {
            remainTimeTxt.Text = TimeLeft(TsRepairing - GameManager.instance.dataCenter.CurrentMillitime);
            yield return Interval;
        }

        OfferPlay();
    }
}
