using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Reports a player to the staff: five reports a day at most, and each player only once.</summary>
public partial class ReportPlayerController : View
{
    private UserUnit? reported;
    private ReportType? currentType;

    public ReportPlayerController()
    {
        InitializeComponent();
        foreach (var button in Buttons)
        {
            button.Click += (_, _) => PressOption((ReportType)button.Tag!);
        }

        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The report is on its way.</summary>
    public event Action? Reported;

    private IEnumerable<GameButton> Buttons => selectReportTypeBtns.Children.Cast<GameButton>();

    public void Show(UserUnit user)
    {
        (reported, reasonField.Text) = (user, "");
        PressOption(null);
    }

    private void PressOption(ReportType? type)
    {
        currentType = type;
        foreach (var button in Buttons)
        {
            bool isChosen = (ReportType)button.Tag! == type;
            button.Classes.Set("blue", isChosen);
            button.Classes.Set("glass", !isChosen);
        }
    }

    private void PressOk()
    {
        if (currentType is not { } type)
        {
            FloatingTextController.ShowFloatingText("general_report_unsuccessful");
            return;
        }

        if (ReportLimits.Refuse(reported!.UserId) is { } reason)
        {
            FloatingTextController.ShowFloatingText(reason);
            return;
        }

        string id = reported.UserId;
        ReportLimits.Count(id);
        Api.ReportUser(false, "", id, (byte)type, reasonField.Text ?? "", "", answer => Tell(id, answer.Result == 0), _ => Tell(id, false));
        Reported?.Invoke();
    }

    /// <summary>Tells how it went; the profile is closed by then. A report that did not arrive doesn't count.</summary>
    private static void Tell(string id, bool isSent)
    {
        if (!isSent)
        {
            ReportLimits.Forget(id);
        }

        FloatingTextController.ShowFloatingText(isSent ? "general_report_successful" : "general_report_unsuccessful");
    }
}
