using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A button that gives something for a video. Until there is another one it counts down.</summary>
public partial class FreeButtonController : View
{
    private const double Interval = 1;
    private readonly Func<ConfigGame, int> amount;
    private readonly Func<DataCenter, long> next;
    private readonly SendOperation send;

    /// <param name="amount">As the tables promise it.</param>
    /// <param name="next">When there is another one, by the server's clock.</param>
    /// <param name="send">Asks for the reward of a video that was watched.</param>
    protected FreeButtonController(CurrencyType currency, Func<ConfigGame, int> amount, Func<DataCenter, long> next, SendOperation send)
    {
        InitializeComponent();
        (this.amount, this.next, this.send) = (amount, next, send);
        watchBtn.Picture = Runtime.Content.Picture(CurrencyEffectManager.Pictures[currency]);
        watchBtn.Click += (_, _) => PressMain();
    }

    private TimeSpan Left => TimeSpan.FromMilliseconds(Math.Max(0, next(Data) - Data.CurrentMillitime));

    /// <summary>There is no other one today.</summary>
    protected virtual bool IsDayOver => false;

    public void PressMain()
    {
        if (IsDayOver)
        {
            PopupManager.Tell("popup_ads_reachlimit");
        }
        else if (Left == TimeSpan.Zero)
        {
            GameManager.instance.adsManager.Watch(GetType().Name, () => Deal.Claim(watchBtn, send, won =>
            {
                won.Fly(watchBtn);
                Draw();
            }));
        }
    }

    protected override void OnTexts() => Draw();

    protected override void OnEnabled() => RunEvery(Interval, Draw);

    private void Draw()
    {
        bool isReady = Left == TimeSpan.Zero;
        watchBtn.Classes.Set("green", isReady);
        watchBtn.Content = amount(Config).ToString("+#,0", CultureInfo.CurrentCulture);
        watchBtn.SubText = isReady ? LocalizationManager.GetText("general_watchads_txt") : TimeLook.Hours.Write((long)Math.Ceiling(Left.TotalSeconds), " : ");
    }
}
