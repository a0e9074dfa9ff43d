using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Counts down to the end of a repair, and then leads back into the game.</summary>
public partial class RepairingPopup : PopupBase
{
    private const double CheckTime = 30;

    public RepairingPopup()
    {
        InitializeComponent();
        remainTimeTxt.Ended += OfferPlay;
        KhaoSat.Click += static (_, _) => PressKhaoSat();
        PhanHoi.Click += static (_, _) => PressPhanHoi();
        Fanpage.Click += static (_, _) => PressFanpage();
        Discord.Click += static (_, _) => PressDiscord();
        Email.Click += static (_, _) => PressEmail();
    }

    public override bool CanClose => false;

    /// <summary>When the server is back, by its clock.</summary>
    public static long TsRepairing
    {
        get => Data.TsRepairing;
        set => Data.TsRepairing = value;
    }

    /// <summary>Nobody can log in yet.</summary>
    internal static bool IsAhead => TsRepairing > Data.CurrentMillitime;

    /// <summary>Nobody can log in before this time, by the server's clock.</summary>
    public static void Wait(long end)
    {
        if (end == long.MaxValue)
        {
            PopupManager.ShowPopup(PopupType.MaintenancePopup, [false, true]);
            return;
        }

        TsRepairing = end;
        if (PopupManager.GetPopup(PopupType.Repairing) is not { IsVisible: true })
        {
            PopupManager.ShowPopup(PopupType.Repairing);
        }
    }

    public static void PressKhaoSat() => WebPages.Open("survey");

    public static void PressPhanHoi() => PopupManager.ShowPopup(PopupType.Feedback, [0]);

    public static void PressFanpage() => WebPages.FollowLink(LocalizationManager.GetText("popup_help_fanpagelink"));

    public static void PressDiscord() => WebPages.Open("community");

    public static void PressEmail() => WebPages.Mail(LocalizationManager.GetText("email_support_title_txt"));

    protected override void OnEnabled()
    {
        remainTimeTxt.Start(static () => TimeSpan.FromMilliseconds(TsRepairing - Data.CurrentMillitime));
        Run(AskAgain(Check));
    }

    /// <summary>Asks now and then whether the server is back. Thousands were sent away at once: each asks at another moment.</summary>
    internal static IEnumerable<Wait> AskAgain(Action ask)
    {
        yield return Random.Shared.NextDouble() * CheckTime;
        while (true)
        {
            ask();
            yield return CheckTime;
        }
    }

    /// <summary>A repair may be done sooner than thought, or take longer.</summary>
    private void Check() => Api.CheckRepairing(
        answer =>
        {
            if (IsVisible && !answer.ScriptData!.GetBool(RepairKey.IsRepairing))
            {
                OfferPlay();
            }
        },
        static _ => { });

    private static void OfferPlay()
    {
        TsRepairing = 0;
        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(PopupType.SelectLogin, [false]);
        PopupManager.MessageBox(
            LocalizationManager.GetText("popup_notification_title"),
            LocalizationManager.GetText("popup_maintenance_complete"),
            false,
            new ButtonOption { ButtonName = LocalizationManager.GetText("popup_maintenance_pressplay"), ButtonOnClick = Play });
    }

    private static void Play()
    {
        Config.OnStart();
        SelectLoginPopup.Begin();
    }
}
