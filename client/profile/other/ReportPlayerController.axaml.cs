using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Reports a player to the staff: five reports a day at most, and each player only once.</summary>
public partial class ReportPlayerController : View
{
    private UserUnit? reported;
    private ReportType? currentType;

    /// <summary>Who has typed what stands there, and about whom.</summary>
    private (string By, string About) draft;

    public ReportPlayerController()
    {
        InitializeComponent();
        foreach (var button in Buttons)
        {
            button.Click += (_, _) => PressOption((ReportType)button.Tag!);
        }

        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The report has arrived.</summary>
    public event Action? Reported;

    private IEnumerable<GameButton> Buttons => selectReportTypeBtns.Children.Cast<GameButton>();

    /// <summary>What was not sent, as the link was lost, is still there when the same profile is opened again.</summary>
    public void Show(UserUnit user)
    {
        (reported, okBtn.IsBusy) = (user, false);
        if (draft != (Me.UserId, user.UserId))
        {
            draft = (Me.UserId, user.UserId);
            Clear();
        }
    }

    private void Clear()
    {
        reasonField.Text = "";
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
        okBtn.IsBusy = true;
        Api.ReportUser(false, "", id, (byte)type, reasonField.Text ?? "", "", answer => Tell(id, (PlayerInfomationErrorCode)answer.Result), _ => Tell(id, null));
    }

    /// <summary>Only what has arrived counts and closes the profile; otherwise what was typed stays.</summary>
    private void Tell(string id, PlayerInfomationErrorCode? result)
    {
        FloatingTextController.ShowFloatingText(result switch
        {
            PlayerInfomationErrorCode.Ok => "general_report_successful",
            PlayerInfomationErrorCode.TimeInvalid => "general_report_alreadydid",
            PlayerInfomationErrorCode.NoneLeftToday => "general_report_reachlimit",
            _ => "general_report_notsent",
        });
        if (result == PlayerInfomationErrorCode.Ok)
        {
            ReportLimits.CountReport(id);
        }

        // The profile may show somebody else by now.
        if (reported?.UserId == id)
        {
            okBtn.IsBusy = false;
            if (result == PlayerInfomationErrorCode.Ok)
            {
                Clear();
                Reported?.Invoke();
            }
        }
    }
}
