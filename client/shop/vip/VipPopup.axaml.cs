/*
 * Shows the player's VIP level and progress beside the benefits, the VIP shop and the wheel.
 * Opening draws the present experience at once; later gains count up and switch the benefits
 * whenever a higher level is reached. Draw stores what it has drawn in lastVipExp, from which both
 * the next count and a redraw of the texts start.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's VIP level, what each level brings, and where VIP coins go: the shop and the wheel.</summary>
public partial class VipPopup : PopupBase
{
    private const double CountTime = 0.5;

    private static readonly TutorialChapter Introduce_VipRoom = new(
        TutorialMainStep.Tut_FirstTime_VipRoom, new("tutorial_vip_level"), new("tutorial_vip_coins"), new("tutorial_vip_wheel"));

    private PopupType previousPopup;
    /// <summary>
    /// The experience on display, which lags behind Me.UserVip.Exp while a count is running.
    /// </summary>
    private int lastVipExp;
    private Tween? counting;

    public VipPopup()
    {
        InitializeComponent();
        vipShopController.Shop = IngameManager.instance.vipShopConfigGame;
        moreBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Gems, 0]);
    }

    private static VipConfigGame Levels => IngameManager.instance.vipConfigGame;

    public override void OnCustomShow(object?[] data)
    {
        previousPopup = PopupManager.previousPopup;
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        uIAvatar.Init();
        Draw(Me.UserVip.Exp);
        vipCoinTxt.Value = Me.UserCurrency.VipCoin;
        vipBenefitsController.Show(Levels.GetVipLevelItem(Me.UserVip.Exp));
        tutorial.Offer(Introduce_VipRoom);
    }

    public override void OnCustomForceClose()
    {
        // While the wheel is busy, a request to close does nothing.
        if (!vipWheelController.IsBusy)
        {
            PopupManager.Replace(previousPopup == PopupType.ThirteenCardPlayNow ? previousPopup : PopupType.MainScreen);
        }
    }

    public override Control? Counter(CurrencyType currency) => currency == CurrencyType.VipCoin ? vipCoinImg : null;

    protected override void OnEnabled()
    {
        Listen(OnUpdateVipExp, h => Me.UserVip.OnUpdateExp += h, h => Me.UserVip.OnUpdateExp -= h);
        Listen(OnUpateVipCoin, h => Me.UserCurrency.OnUpdateVipCoin += h, h => Me.UserCurrency.OnUpdateVipCoin -= h);
    }

    /// <summary>
    /// Redraws what is on display and not the record's value, so a running count doesn't jump
    /// ahead.
    /// </summary>
    protected override void OnTexts() => Draw(lastVipExp);

    private void OnUpateVipCoin() => vipCoinTxt.CountTo(Me.UserCurrency.VipCoin, CountTime);

    /// <summary>Counts on from what can be read now, whatever counted before.</summary>
    private void OnUpdateVipExp()
    {
        // Two counts at once would overwrite each other's lastVipExp.
        counting?.Kill();
        int from = lastVipExp, to = Me.UserVip.Exp;
        if (to <= from)
        {
            Draw(to);
            return;
        }

        counting = this.Tween(CountTime, part =>
        {
            // The cast cuts fractions off: from 100 to 300, a part of 0.25 gives 150, and a part
            // of 1 gives exactly 300.
            int exp = from + (int)((to - from) * part);
            // Must come before Draw, which overwrites lastVipExp. Compared with the previous step,
            // a new level is announced once; a step that passes two levels shows only the higher
            // one.
            if (Levels.GetVipLevelItem(exp) is var level && level.Level > Levels.GetVipLevelItem(lastVipExp).Level)
            {
                MusicManager.PlaySFS(MusicType.VipLevelUpSFX);
                vipBenefitsController.Show(level);
            }

            Draw(exp);
        });
    }

    private void Draw(int exp)
    {
        lastVipExp = exp;
        var level = Levels.GetVipLevelItem(exp);
        emblem.Skin = level.SkeletonSkinKey;
        levelTxt.Text = $"VIP {level.Level}";
        // Levels count from 0, so of 10 levels the top one is 9.
        bool isTop = level.Level + 1 >= Levels.vipLevelItems.Count;
        tooltipTxt.IsVisible = !isTop;
        if (isTop)
        {
            (expBar.Value, expBar.Text) = (1, LocalizationManager.GetText("thg_max_bar_text"));
            return;
        }

        // TotalExp is where the present level starts, and the next level's ExpRequire is the
        // distance from there. With a start of 1,000, a distance of 500 and 1,200 experience, the
        // bar stands at 0.4 and reads 200 / 500. Without the cast to double, the division would
        // give 0.
        int wanted = Levels.GetVipLevelItemByLevel(level.Level + 1).ExpRequire;
        expBar.Value = (exp - level.TotalExp) / (double)wanted;
        expBar.Text = $"{exp - level.TotalExp:N0} / {wanted:N0}";
        tooltipTxt.Text = LocalizationManager.GetText("vip_privilege_level_tooltips", ("gemRequirement", wanted.ToString("N0", CultureInfo.CurrentCulture)));
    }
}
