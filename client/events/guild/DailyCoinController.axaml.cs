/*
 * Shows the guild's daily coins as a chest to be opened, or as the time until the next one. Draw
 * chooses by comparing the time of the next bonus with the present, and runs again when the badges
 * or the pig skins change. A claim that succeeds redraws the view and plays the chest.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The coins that the guild gives each hunter a day, in a chest.</summary>
public partial class DailyCoinController : View
{
    private const double OpenTime = 1;

    public DailyCoinController()
    {
        InitializeComponent();
        dailyRequestBtn.Click += (_, _) => PressDailyRequest();
        nextTxt.Ended += LoginPopup.CheckTHGNotify;
    }

    protected override void OnEnabled()
    {
        var (badges, guild) = (NotificationManager.instance, Data.applicationUser.UserHunterGuild);
        Listen(Draw, h => badges.OnUpdateTHGCount += h, h => badges.OnUpdateTHGCount -= h);
        Listen(Draw, h => guild.OnUpdatePigSkin += h, h => guild.OnUpdatePigSkin -= h);
        Draw();
    }

    private void Draw()
    {
        long next = Data.applicationUser.TsDailyCoinBonus;
        bool isReady = next < Data.CurrentMillitime;
        // The amount follows from the rank that the pig skins give, which is why a change of them
        // also redraws.
        coinTxt.Text = CommonHelper.CoinToString(Config.GetChildHunterGuildItem(Data.applicationUser.UserHunterGuild.PigSkin).DailyGoldRefresh);
        (dailyRequestBtn.IsVisible, hasRecvPanel.IsVisible) = (isReady, !isReady);
        if (!isReady)
        {
            // The rest is worked out from the clock at each call and not counted down, so it
            // cannot drift.
            nextTxt.Start(() => TimeSpan.FromMilliseconds(next - Data.CurrentMillitime));
        }
    }

    private void PressDailyRequest()
    {
        FabricTrackingManager.CustomEvent(nameof(THGPopup), ("Method", "PressDailyRequestBtn"));
        Deal.Claim(dailyRequestBtn, static (ok, error) => Api.ReceiveDailyCoinBonus(false, ok, error), won =>
        {
            LoginPopup.CheckTHGNotify();
            Draw();
            // The answer may come when the view is no longer live; the claim still counts, only
            // the chest is not played.
            if (IsLive)
            {
                Run(Open(won));
            }
        });
    }

    private IEnumerable<Wait> Open(Winnings won)
    {
        dailyRequestSkeletonGraphic.Play("open");
        yield return OpenTime;
        // The coins fly one OpenTime after the lid starts to open, and the chest goes back to idle
        // one OpenTime later.
        won.Fly(dailyRequestSkeletonGraphic);
        yield return OpenTime;
        dailyRequestSkeletonGraphic.Play("idle", loop: true);
    }
}
