using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The lucky wheel: a free spin a day and another for a video.</summary>
public partial class LuckyWheelAnnoucementController : View
{
    private const double PrizeTime = 2.5;

    private static readonly Results Refusals = new() { [PlayerInfomationErrorCode.TimeInvalid] = EventPeriod.TellClosed(static () => Data.LuckyWheel, "lucky_wheel_late_txt") };

    public LuckyWheelAnnoucementController()
    {
        InitializeComponent();
        period.Window = Data.LuckyWheel;
        freeSpinBtn.Click += (_, _) => Spin(freeSpinBtn, isFree: true);
        rewardSpinBtn.Click += (_, _) => GameManager.instance.adsManager.Watch(nameof(LuckyWheelAnnoucementController), () => Spin(rewardSpinBtn, isFree: false));
        nextTxt.Ended += ShowButtons;
    }

    /// <summary>The wheel turns, or its prize is still shown.</summary>
    public bool IsTurning { get; private set; }

    private static UserLuckyWheel Mine => Data.applicationUser.UserLuckyWheel;

    protected override void OnEnabled() => ShowButtons();

    protected override void OnDisabled() => IsTurning = false;

    protected override void OnTexts() => wheelObj.Show([.. Config.luckyWheelItems.Select(static f => f.Gifts.FirstOrDefault() ?? new(GiftType.Coin, 0))]);

    /// <summary>If the event has ended meanwhile, the board goes on without the wheel now.</summary>
    private IEnumerable<Wait> Rest()
    {
        yield return PrizeTime;
        IsTurning = false;
        Data.OnUpdateEventProgress?.Invoke();
    }

    private void ShowButtons()
    {
        long now = Data.CurrentMillitime;
        bool isFree = Mine.TsNextTimeFreeSpin < now, hasVideo = Mine.TsNextTimeRewardSpin < now;
        (freeSpinBtn.IsVisible, rewardSpinBtn.IsVisible) = (!wheelObj.IsSpinning && isFree, !wheelObj.IsSpinning && !isFree && hasVideo);

        // Also below the spin for a video: when the free one is due it takes its place. The event may end before.
        long due = hasVideo ? Mine.TsNextTimeFreeSpin : Math.Min(Mine.TsNextTimeFreeSpin, Mine.TsNextTimeRewardSpin);
        next.IsVisible = !isFree && due < Data.LuckyWheel.Stop;
        if (next.IsVisible)
        {
            nextTxt.Start(() => TimeSpan.FromMilliseconds(due - Data.CurrentMillitime + 1));
        }
    }

    /// <summary>However late the answer comes, what was won counts; only who still looks sees the wheel turn.</summary>
    private void Spin(GameButton pressed, bool isFree)
    {
        MusicManager.PlaySFS(MusicType.LuckyWheelStartSpinSFX);
        var (field, isSpecial) = (0, false);
        Deal.Claim(
            pressed,
            (ok, error) => Api.SpinLuckyWheel(isFree, (drawn, special) => (field, isSpecial) = (drawn, special), ok, error),
            won =>
            {
                if (!IsLive)
                {
                    won.Store();
                    return;
                }

                IsTurning = true;
                wheelObj.Spin(field, isSpecial, () =>
                {
                    won.Fly(wheelObj);
                    LoginPopup.CheckAnnouncementNotify();
                    ShowButtons();
                    Run(Rest());
                });
                ShowButtons();
            },
            Refusals);
    }
}
