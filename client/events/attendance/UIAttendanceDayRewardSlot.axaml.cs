/*
 * Draws one day of the calendar from baseData, its number and gifts, and attendanceInfo, the
 * player's progress. Setting baseData rebuilds the gifts, while setting attendanceInfo only marks
 * the day as received or due. The marks are worked out from the day number at that moment, so
 * baseData has to be set first.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A day of the calendar with its gift.</summary>
public partial class UIAttendanceDayRewardSlot : View
{
    private const int Week = 7;

    public UIAttendanceDayRewardSlot() => InitializeComponent();

    public AttendanceRewardSetting baseData
    {
        get;
        set
        {
            field = value;
            UpdateContent();
        }
    } = new();

    public AttendanceInfo? attendanceInfo
    {
        get;
        set
        {
            field = value;
            // The field is stored before this because isDayClaim reads it. With checkInCount 3,
            // days 1 to 3 are received and day 4 is due if canCheckIn is true; a null value gives
            // neither mark.
            Mark(value?.checkInCount >= baseData.day, value?.canCheckIn == true && isDayClaim);
        }
    }

    /// <summary>The picture that is shown until it is known what the day brings.</summary>
    public string Cover { get; init; } = "";

    /// <summary>The next one to check in on.</summary>
    public bool isDayClaim => attendanceInfo?.checkInCount + 1 == baseData.day;

    public void Mark(bool isReceived, bool isDue)
    {
        (recvImg.IsVisible, rewards.IsVisible) = (isReceived, !isReceived);
        ground.Classes.Set("due", isDue);
    }

    protected override void OnTexts() => UpdateContent();

    private void UpdateContent()
    {
        dayValueTxt.Text = LocalizationManager.GetText("popup_day_txt", ("day", baseData.day));
        // Each seventh day stands out, such as 7 and 14.
        ground.Classes.Set("special", baseData.day % Week == 0);
        rewards.Classes.Set("two", baseData.rewards.Length > 1);
        // Runs again whenever the texts or the day change, so the old gifts have to go first.
        rewards.Children.Clear();
        // Setting Cover redraws nothing by itself; it shows from the next UpdateContent on.
        if (baseData.rewards.Length == 0 && Cover.Length > 0)
        {
            rewards.Children.Add(new StackPanel { Classes = { "gift" }, Children = { new Image { Source = Runtime.Content.Picture(Cover) } } });
        }

        // A gift type that GiftKind doesn't list is left out of the slot.
        foreach (var gift in baseData.rewards.Where(static g => GiftKind.All.ContainsKey(g._GiftType)))
        {
            var kind = GiftKind.Of(gift._GiftType);
            rewards.Children.Add(new StackPanel
            {
                Classes = { "gift" },
                Children =
                {
                    new Image { Source = kind.Picture(gift.Value) is { } address ? Runtime.Content.Picture(address) : null },
                    new TextBlock { Classes = { "number" }, IsVisible = kind.IsAmount, Text = gift._GiftType == GiftType.Coin ? CommonHelper.CoinToString(gift.Value) : $"{gift.Value:N0}" },
                },
            });
        }
    }
}
