using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Asks for a rating of the game, once a day at most and not for ever.</summary>
public partial class RatePopup : PopupBase
{
    private const int MostCancels = 4;

    public RatePopup()
    {
        InitializeComponent();
        rateBtn.Click += (_, _) => PressRate();
        cancelBtn.Click += (_, _) => PressCancel();
    }

    /// <summary>It may be shown today.</summary>
    public static bool NeedShowDailyRate { get; set; }

    /// <summary>By the device's wall clock.</summary>
    private static long NEXT_DAILY_COOLDOWN_MILLITIME
    {
        get => Preferences.Current.GetLong("Rate_NextDailyCoolDownMillitime");
        set => Preferences.Current.Set("Rate_NextDailyCoolDownMillitime", value);
    }

    private static int CANCEL_COUNT
    {
        get => Preferences.Current.GetInt("Rate_CancelCount");
        set => Preferences.Current.Set("Rate_CancelCount", value);
    }

    /// <summary>The main screen is seen again: asks if something good has happened meanwhile.</summary>
    public static void Show()
    {
        if (NeedShowDailyRate && MayAsk)
        {
            AskForRating();
        }
    }

    private static bool MayAsk => !Me.IsRate && CANCEL_COUNT <= MostCancels;

    /// <summary>A good moment has come: asks if the player was not asked today. Every road leads through here.</summary>
    /// <returns>The player is asked.</returns>
    public static bool AskForRating()
    {
        NeedShowDailyRate = false;
        if (!MayAsk || CustomDateTime.IsPutOff(NEXT_DAILY_COOLDOWN_MILLITIME))
        {
            return false;
        }

        MainScreenPopup.NeedRateApp = false;
        PopupManager.ShowPopup(PopupType.Rate);
        NEXT_DAILY_COOLDOWN_MILLITIME = CustomDateTime.Tomorrow0hMillitime();
        return true;
    }

    /// <summary>The back key says "later", too.</summary>
    public override void OnCustomForceClose() => PressCancel();

    private void PressRate()
    {
        Close();
        AWSManager.Instance.AskServer("RateApp", new() { ["IsRate"] = "true" }, static packet =>
        {
            if (packet?.Content is { } content && content.TryGetProperty("isRate", out var isRate) && bool.TryParse(isRate.ToString(), out bool value))
            {
                Me.IsRate = value;
            }
        });
        PopupManager.MessageBox(
            LocalizationManager.GetText("popup_rate_thanks_title"),
            LocalizationManager.GetText("popup_rate_thanks"),
            true,
            ButtonOption.Closing("popup_feedback_title", static () => PopupManager.ShowPopup(PopupType.Feedback)));
    }

    private void PressCancel()
    {
        Close();
        CANCEL_COUNT++;
    }
}
