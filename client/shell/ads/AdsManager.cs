using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where videos that pay a reward come from.</summary>
public interface IVideoSource
{
    /// <summary>Fetches the next one; none when there is none now.</summary>
    void Load(Action<IRewardVideo?> onLoaded);
}

/// <summary>A video that can be shown once.</summary>
public interface IRewardVideo
{
    bool CanShow { get; }

    /// <param name="onEarned">The player has seen enough for the reward.</param>
    /// <param name="onClosed">The game has the screen again, whether anything was seen or not.</param>
    void Show(Action onEarned, Action onClosed);
}

/// <summary>Videos that pay a reward: one is held ready. While it plays, game time and music stand still.</summary>
public sealed class AdsManager(IVideoSource source)
{
    public enum AdStatus
    {
        Empty = 0,
        Loading = 1,
        ReadyToShow = 2,
        Showing = 3,
    }

    private const double ReloadDelay = 2;
    private IRewardVideo? rewardedAd;
    private int retryTime;

    /// <summary>Asks for a reward, as soon as this player is back: the link was lost while the film ran.</summary>
    private (Action Ask, string Player)? owed;

    /// <summary>A video is on its way.</summary>
    private bool isReloading;

    /// <summary>Raised when <see cref="adStatus"/> has changed.</summary>
    public event Action? onChangedAdStatus;

    public AdStatus adStatus { get; set => Observable.Change(ref field, value, onChangedAdStatus); }

    /// <summary>Before, there are no videos at all.</summary>
    public bool isInitialized { get; private set; }

    public void Init()
    {
        retryTime = Config.maxRetryTimeAdsFailed;
        ReloadAdReward(ReloadDelay);
        isInitialized = true;
    }

    /// <summary>Somebody has logged in.</summary>
    public void OnLogin()
    {
        var (ask, player) = owed ?? default;
        owed = null;
        if (player == Me.UserId)
        {
            ask();
        }
    }

    /// <summary>Lets the player watch a video for a reward. If there is no video, or it earns nothing, the player is told why.</summary>
    /// <param name="method">What offers the reward, for the analytics.</param>
    /// <param name="onEarned">Asks the server for it.</param>
    /// <param name="onNothing">There is no reward this time. Gets whether there was a video.</param>
    public void Watch(string method, Action onEarned, Action<bool>? onNothing = null)
    {
        if (adStatus == AdStatus.Showing)
        {
            return;
        }

        // Staff who look at the game as a player would watch it to the end for nothing.
        if (LogInAsStrip.Explain())
        {
            onNothing?.Invoke(false);
            return;
        }

        if (Data.VideoCount >= Config.maxAdsOneDay && Data.CurrentMillitime < Data.TsNextTimeResetVideoEnergy)
        {
            PopupManager.Tell("popup_ads_reachlimit");
            onNothing?.Invoke(false);
            return;
        }

        PopupManager.ShowLoading(true);
        if (adStatus == AdStatus.Loading || !ShowRewardedVideo(OnWatched))
        {
            PopupManager.ShowLoading(false);
            FloatingTextController.ShowFloatingText("popup_noti_ads_null");
            onNothing?.Invoke(false);
        }

        void OnWatched(bool isRewarded)
        {
            PopupManager.ShowLoading(false);
            FabricTrackingManager.CustomEvent(nameof(ShowRewardedVideo), ("Method", method), ("Success", isRewarded.ToString()));
            if (isRewarded)
            {
                if (NetworkingPeer.connected || Me.UserId.Length == 0)
                {
                    onEarned();
                }
                else
                {
                    owed = (onEarned, Me.UserId);
                }

                return;
            }

            PopupManager.Tell("popup_noti_ads_notcompleted");
            onNothing?.Invoke(true);
        }
    }

    /// <summary>False when there is none to show; then nothing is called back.</summary>
    /// <param name="callBack">Gets whether the reward was earned, when the game has the screen again.</param>
    public bool ShowRewardedVideo(Action<bool> callBack)
    {
        if (!isInitialized)
        {
            return false;
        }

        if (adStatus == AdStatus.Empty || rewardedAd is not { CanShow: true } video)
        {
            Log.Info("[AdsManager] No availible ads");
            if (!isReloading)
            {
                ReloadAdReward(ReloadDelay);
            }

            return false;
        }

        bool isRewarded = false;
        adStatus = AdStatus.Showing;
        Log.Info("[AdsManager] ShowRewardedVideo");
        MusicManager.SetVolumeBGM(false);
        Loop.Current.TimeScale = 0;
        video.Show(
            () =>
            {
                Loop.Current.TimeScale = 1;
                isRewarded = true;
            },
            () =>
            {
                Finish(isRewarded);
                Loop.Current.Post(() => callBack(isRewarded));
            });
        return true;
    }

    public void ReloadAdReward(double delay)
    {
        adStatus = AdStatus.Loading;
        isReloading = true;
        Loop.Current.Start(Load());

        IEnumerable<Wait> Load()
        {
            yield return delay;
            rewardedAd = null;
            source.Load(OnLoaded);
        }
    }

    private void OnLoaded(IRewardVideo? video)
    {
        (rewardedAd, isReloading) = (video, false);
        adStatus = video == null ? AdStatus.Empty : AdStatus.ReadyToShow;
        Log.Info($"[AdsManager] Reward video: {adStatus}");
        if (video == null && retryTime > 1)
        {
            retryTime--;
            ReloadAdReward(Config.timerAdsReload);
        }
    }

    private void Finish(bool isRewarded)
    {
        MusicManager.SetVolumeBGM(NewSettingPopup.IS_MUSIC_ON);
        Loop.Current.TimeScale = 1;
        adStatus = AdStatus.Empty;
        Log.Info($"[AdsManager] Closed with isRewarded={isRewarded}");
        retryTime = Config.maxRetryTimeAdsFailed;
        ReloadAdReward(ReloadDelay);
    }
}

public sealed partial class GameManager
{
    public AdsManager adsManager { get; } = new(new OwnFilms(stage));
}
