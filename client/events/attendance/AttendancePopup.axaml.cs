/*
 * Shows the check-in calendar and claims the gift of the day, while AttendanceManager holds the
 * progress. Opening calls Ask, which hides the content until the request has ended. Progress comes
 * in through onUpdatePlayerInfo: OnUpdatePlayerInfo passes it to the slots, sets the buttons and
 * starts the wait for the next day, after which Ask runs again. CheckIn claims the due day and
 * keeps its number for OnCustomForceClose.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The calendar of check-ins: a gift a day, better from day to day, and for a video more of it.</summary>
public partial class AttendancePopup : PopupBase
{
    private const int FirstWeek = 7;
    private const int SecondWeek = 14;
    private const double SoundDelay = 0.5;

    /// <summary>The server's day has surely begun.</summary>
    private const double AfterMidnight = 0.1;

    /// <summary>What was claimed while the screen is open.</summary>
    private int claimedDay;
    /// <summary>
    /// The wait for the next day. Each update disposes the old one first, so that waits don't pile
    /// up and ask several times.
    /// </summary>
    private Routine? nextDay;

    public AttendancePopup()
    {
        InitializeComponent();
        foreach (var day in Board.rewardSetting)
        {
            attendanceRewardSlotLst.Children.Add(new UIAttendanceDayRewardSlot { baseData = day });
        }

        buttonClaim.Click += (_, _) => CheckIn(buttonClaim, watchAds: false);
        buttonWatchAds.Click += (_, _) => GameManager.instance.adsManager.Watch($"14_day_calendar: {Info?.checkInCount + 1}", () => CheckIn(buttonWatchAds, watchAds: true));
    }

    private static AttendanceManager Manager => IngameManager.instance.attendanceManager;
    /// <summary>
    /// The main board has to be in the config: the constructor already reads its days.
    /// </summary>
    private static AttendanceBaseData Board => Array.Find(Manager.attendanceConfigData, static b => b.id == AttendanceManager.MainBoard)!;
    private static AttendanceInfo? Info => Manager.Info(AttendanceManager.MainBoard);

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Forgets the claim of an earlier showing, which would else ask for a rating again on
        // closing.
        claimedDay = 0;
        Ask();
    }

    public override void OnCustomForceClose()
    {
        base.OnCustomForceClose();
        switch (claimedDay)
        {
            case FirstWeek:
                DataRateAppController.ShowRateClaimDay7();
                break;
            case SecondWeek:
                DataRateAppController.ShowRateClaimDay14();
                break;
        }
    }

    protected override void OnEnabled()
    {
        var manager = Manager;
        ListenAndCall(OnUpdatePlayerInfo, h => manager.onUpdatePlayerInfo += h, h => manager.onUpdatePlayerInfo -= h);
    }

    protected override void OnTexts() => OnUpdatePlayerInfo();

    /// <summary>The day may have changed since the progress was told: nothing is shown before it is told anew.</summary>
    private void Ask()
    {
        rootContent.Opacity = 0;
        buttons.IsEnabled = false;
        // Show is also the failure handler, so a failed request brings back the last known
        // progress instead of leaving the popup blank.
        Results.Plain.Send((ok, error) => Api.AttendanceRequestInfo(AttendanceManager.MainBoard, ok, error), _ => Show(), Show);

        void Show() => (rootContent.Opacity, buttons.IsEnabled) = (1, true);
    }

    /// <summary>The next day brings another gift, whether today's was taken or not.</summary>
    private IEnumerable<Wait> AskTomorrow()
    {
        yield return Wait.Real(Manager.Wait.TotalSeconds + AfterMidnight);
        Ask();
    }

    private void OnUpdatePlayerInfo()
    {
        if (Info is not { } info)
        {
            (buttons.IsVisible, next.IsVisible) = (false, false);
            return;
        }

        foreach (var slot in attendanceRewardSlotLst.Children.Cast<UIAttendanceDayRewardSlot>())
        {
            slot.attendanceInfo = info;
        }

        // Null once the last day is taken: on a board that ends with day 14, a checkInCount of 14
        // looks for day 15. The claim buttons then stay hidden even if canCheckIn is true.
        var due = Array.Find(Board.rewardSetting, d => d.day == info.checkInCount + 1);
        (buttons.IsVisible, next.IsVisible) = (info.canCheckIn && due != null, !info.canCheckIn);
        // A null adsModify compares as false, so without a due day this button is hidden as well.
        buttonWatchAds.IsVisible = due?.adsModify >= 2;
        buttonWatchAds.Content = $"{LocalizationManager.GetText("mailbox_claim_txt")} x{due?.adsModify}";
        textNextCheckInTime.Start(() => Manager.Wait);
        nextDay?.Dispose();
        nextDay = IsLive && Manager.Wait > TimeSpan.Zero ? Run(AskTomorrow()) : null;
    }

    private void CheckIn(GameButton pressed, bool watchAds)
    {
        // The slot is looked up before the request, as isDayClaim follows the progress: at
        // checkInCount 6 it is day 7, but once the count is 7 it would be day 8.
        if (attendanceRewardSlotLst.Children.Cast<UIAttendanceDayRewardSlot>().FirstOrDefault(static s => s.isDayClaim) is not { } slot)
        {
            return;
        }

        // Locks both buttons for the length of the request; success and failure each have to
        // unlock them.
        buttons.IsEnabled = false;
        Deal.Claim(
            pressed,
            (ok, error) => Api.AttendanceCheckIn(AttendanceManager.MainBoard, watchAds, ok, error),
            won =>
            {
                buttons.IsEnabled = true;
                claimedDay = slot.baseData.day;
                won.Fly(slot);
                // The answer may come after the popup has closed; the claim is still noted, but no
                // sound is started.
                if (IsLive)
                {
                    Run(Sound());
                }
            },
            onFailure: () => buttons.IsEnabled = true);
    }

    private static IEnumerable<Wait> Sound()
    {
        yield return SoundDelay;
        MusicManager.PlaySFS(MusicType.Avatar_FrameClaim);
    }
}
