/*
 * Runs the loop that shows or hides the reward chest: it appears once enough hands are played, its
 * time has come and a video is ready. A change of ad status starts the loop, and a ready video
 * restarts it, so the chest need not wait out a long pause.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When the chest with its video is offered.</summary>
public partial class MainScreenPopup
{
    private const int MoreSeconds = 10;
    private Routine? adRoutine;

    private void OnChageAdStatus()
    {
        if (adRoutine is not { Ended: false } || GameManager.instance.adsManager.adStatus == AdsManager.AdStatus.ReadyToShow)
        {
            adRoutine?.Dispose();
            adRoutine = Run(ShowButtonRewardAdIfNeeded());
        }
    }

    private IEnumerable<Wait> ShowButtonRewardAdIfNeeded()
    {
        for (; ; )
        {
            var (now, next) = (Data.UTCTimeMilliseconds, Data.TsNextTimeRewardVideoInHome);
            int played = Player.UserStatistic.WinCount + Player.UserStatistic.LoseCount;
            bool isDue = played >= Config.minTotalPlayedToShowButtonRewardAdInHome && next >= 1 && now >= next
                && GameManager.instance.adsManager.adStatus == AdsManager.AdStatus.ReadyToShow;
            buttonRewardAds.IsVisible = isDue || (buttonRewardAds.IsVisible && buttonRewardAds.isOpening);
            // With next 65,000 ms ahead, the next look comes after 65 + 10 = 75 seconds.
            yield return ((next > now ? next - now : Config.timeCoolDownRewardVideoInHome) / 1000) + MoreSeconds;
        }
    }
}
