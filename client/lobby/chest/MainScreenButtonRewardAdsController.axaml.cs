using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The chest on the main screen that opens for a video.</summary>
public partial class MainScreenButtonRewardAdsController : View
{
    private const double GrowTime = 0.4;
    private const double OpenScale = 2.6;
    private const double OpenTime = 1;
    private const double GainTime = 0.1;
    private const double LookTime = 1.4;

    /// <summary>Seconds until the last coin has landed.</summary>
    private const double FlightTime = 0.9;

    public MainScreenButtonRewardAdsController()
    {
        InitializeComponent();
        buttonWatchAd.Click += (_, _) => PressWatchAd();
    }

    /// <summary>The chest is opening, or its video is running. It stays on the screen until that has ended.</summary>
    public bool isOpening { get; private set; }

    public void PressWatchAd()
    {
        if (isOpening)
        {
            return;
        }

        isOpening = true;
        GameManager.instance.adsManager.Watch(nameof(MainScreenButtonRewardAdsController), Claim, wasShown =>
        {
            Reset();
            IsVisible = !wasShown;
        });
    }

    protected override void OnEnabled() => Reset();

    protected override void OnDisabled() => isOpening = false;

    private void Claim() => Deal.Claim(this, static (ok, error) => Api.ReceiveRewardVideoBonusInHome(ok, error), Open, onFailure: Hide);

    internal void Open(Winnings won)
    {
        // Whoever has left the main screen has the coins already.
        if (IsLive)
        {
            Run(Show(won));
        }
    }

    private IEnumerable<Wait> Show(Winnings won)
    {
        var (gold, gem) = (won[CurrencyType.Coin], won[CurrencyType.Gem]);
        (textGold.Text, textgem.Text) = (CommonHelper.CoinToString(gold), gem.ToString(CultureInfo.CurrentCulture));

        // To the middle of the screen, where everybody looks.
        var way = new Rect(((Control)Parent!).Bounds.Size).Center - Bounds.Center;
        this.MoveTo(way.X, way.Y, GrowTime);
        this.ScaleTo(OpenScale, GrowTime).Ease(Ease.OutBack);
        nameTxt.IsVisible = false;
        chest.Play("open");
        yield return OpenTime;
        (gains.IsVisible, transformGem.IsVisible) = (true, gem > 0);
        yield return GainTime;
        MusicManager.PlaySFS(MusicType.LuckyWheelPickSpecial);
        yield return LookTime;
        won.Fly(transformGold, CurrencyType.Coin);
        won.Fly(transformGem, CurrencyType.Gem);
        gains.IsVisible = false;
        this.FadeTo(0, GrowTime);
        yield return FlightTime;
        Hide();
    }

    private void Hide()
    {
        Reset();
        IsVisible = false;
    }

    private void Reset()
    {
        isOpening = gains.IsVisible = false;
        nameTxt.IsVisible = true;
        Opacity = 1;
        Pose.Of(this).Reset();
        chest.Play("idle", loop: true);
    }
}
