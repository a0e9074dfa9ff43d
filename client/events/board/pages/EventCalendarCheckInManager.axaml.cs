using System.Text.Json;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A red envelope a day. What is in it flies to the bar when the player takes it, or leaves.</summary>
public partial class EventCalendarCheckInManager : View
{
    /// <summary>So many days stand in rows of four. More of them stand closer, by weeks, and scroll if they must.</summary>
    private const int FewDays = 8;
    private const int Week = 7;

    private static readonly Results Refusals = new()
    {
        [EventCalendarCheckInReturnCode.Expired] = EventPeriod.TellClosed(static () => Data.CalendarCheckIn),
        [EventCalendarCheckInReturnCode.InvalidTime] = Results.Notice("event_envelope_early_txt"),
    };

    private Winnings? won;

    public EventCalendarCheckInManager()
    {
        InitializeComponent();
        period.Window = Data.CalendarCheckIn;
        period.Explain(rest, goInfo);
        buttonOpen.Click += (_, _) => OnClickCheckIn();
        claimBtn.Click += (_, _) => OnClickClaim();
        nextTxt.Ended += UpdateInfoItem;
    }

    private static int MaxDay => IngameManager.instance.eventGoals.MaxDay;
    private static PlayerEventCalendarCheckInData? Mine => Data.playerEventCalendarCheckInData;

    /// <summary>Today's envelope waits.</summary>
    internal static bool IsCanOpen => Mine is { } mine && mine.nextTimeCheckIn < Data.UTCTimeMilliseconds && mine.checkInInfo.Count < MaxDay;

    /// <summary>An envelope is open, and the player has not taken yet what is in it.</summary>
    public bool IsOpening => goDetailReward.IsVisible;

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(UpdateInfoItem, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
        Api.EventCalendarCheckIn(OperationCode.EventCalendarCheckInRequestInfo);
    }

    /// <summary>The balances are stored by now.</summary>
    protected override void OnDisabled()
    {
        won = null;
        goDetailReward.IsVisible = false;
    }

    protected override void OnTexts() => UpdateInfoItem();

    private void UpdateInfoItem()
    {
        // While an envelope is being opened its day must not give away what is in it.
        if (goDetailReward.IsVisible)
        {
            return;
        }

        while (listItemEvent.Children.Count < MaxDay)
        {
            listItemEvent.Children.Add(new UIAttendanceDayRewardSlot { Cover = "object/red-envelope.webp" });
        }

        var opened = Mine?.checkInInfo ?? [];
        listItemEvent.Columns = MaxDay <= FewDays ? FewDays / 2 : Week;
        foreach (var (i, slot) in listItemEvent.Children.Cast<UIAttendanceDayRewardSlot>().Index())
        {
            (slot.IsVisible, slot.Height) = (i < MaxDay, MaxDay <= 2 * Week ? 158 : 128);
            slot.baseData = new() { day = i + 1, rewards = i < opened.Count ? [new((GiftType)opened[i].type, opened[i].value)] : [] };
            slot.Mark(isReceived: false, isDue: i == opened.Count && IsCanOpen);
        }

        // The event may end before its next day.
        (buttonOpen.IsVisible, next.IsVisible) = (IsCanOpen, !IsCanOpen && opened.Count < MaxDay && Mine?.nextTimeCheckIn < Data.CalendarCheckIn.Stop);
        doneTxt.IsVisible = MaxDay > 0 && opened.Count >= MaxDay;
        if (next.IsVisible)
        {
            nextTxt.Start(static () => TimeSpan.FromMilliseconds(Mine!.nextTimeCheckIn - Data.UTCTimeMilliseconds + 1));
        }
    }

    private void OnClickCheckIn()
    {
        Deal.Claim(
            buttonOpen,
            static (ok, error) => Api.EventCalendarCheckIn(OperationCode.EventCalendarCheckIn, ok, error),
            winnings =>
            {
                // The player's own state still says what was before this answer.
                var told = JsonSerializer.Deserialize(winnings.Answer.ScriptData!.GetString(PlayerParameterCode.EventCalendarCheckIn)!, EventProgressJson.Default.PlayerEventCalendarCheckInData);
                if (!IsLive || told?.checkInInfo is not [.., var last])
                {
                    winnings.Store();
                    return;
                }

                won = winnings;
                Run(ShowAnim(new((GiftType)last.type, last.value)));
            },
            Refusals);
    }

    internal IEnumerable<Wait> ShowAnim(Gift gift)
    {
        (goDetailReward.IsVisible, envelope.IsVisible, reward.IsVisible, claimBtn.IsVisible, textValueDetaileReward.Text) = (true, true, false, false, "");
        yield return envelope.FullTime;
        (envelope.IsVisible, reward.IsVisible, claimBtn.IsVisible) = (false, true, true);
        imageIconDetailReward.Source = GiftKind.Of(gift._GiftType).Picture(gift.Value) is { } address ? Runtime.Content.Picture(address) : null;
        textValueDetaileReward.Text = GiftKind.AmountOf(gift, "x");
        MusicManager.PlaySFS(MusicType.LuckyWheelPickSpecial);
    }

    private void OnClickClaim()
    {
        won?.Fly(imageIconDetailReward);
        won = null;
        goDetailReward.IsVisible = false;

        // If the event has ended meanwhile, the board goes on without it now.
        Data.OnUpdateEventProgress?.Invoke();
    }
}
