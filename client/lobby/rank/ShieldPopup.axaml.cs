/*
 * Plays the change from one rank to another in three variants: first rank, rise and fall.
 * OnCustomShow sorts out the variant, dresses both emblems, resets all controls and then starts
 * one routine, which runs as a series of timed steps. The two upward routines end in Celebrate,
 * which waits for isPaid before it shows rewards. That flag is set at once for the first rank, and
 * otherwise by OnCoins when the balance has grown by exactly the expected reward.
 */
using Avalonia;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player has moved to another rank: up with a celebration, down with a word of comfort. It can be left at any moment.</summary>
public partial class ShieldPopup : PopupBase
{
    /// <summary>From this rank on the names stand on gold.</summary>
    private const int FirstGoldenRank = 5;
    private const double CountTime = 0.9;

    private static readonly string spriteBgNameRankVOLONG = "ui/ribbon/green.webp";
    private static readonly string spriteBgNameRankOther = "ui/ribbon/gold.webp";

    /// <summary>
    /// Kept so that a new showing can stop the routine of the one before.
    /// </summary>
    private Routine? anim;
    private RankItem? next;
    private string title = "";
    /// <summary>
    /// The balance when the popup was shown, from which OnCoins measures the growth.
    /// </summary>
    private long coins;
    private bool isPaid;

    public ShieldPopup()
    {
        InitializeComponent();
        close.Click += (_, _) => Close();
    }

    /// <summary>The sound of the newest change.</summary>
    public MusicType musicType { get; private set; } = MusicType.RankDownSFX;

    /// <summary>The new rank after a rise.</summary>
    public RankItem? rankItem { get; private set; }
    /// <summary>
    /// Stays false for the first rank too, although that one also plays the upward sound.
    /// </summary>
    public bool isRankUp { get; private set; }

    public override bool IsPassing => true;

    /// <summary>Shown with the rank before and the rank now.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        (isRankUp, rankItem) = (false, null);
        // The old routine is stopped before the data is checked, so it ends even when the new data
        // does not hold two ranks.
        anim?.Dispose();
        if (data is not [RankItem old, RankItem now])
        {
            return;
        }

        next = now;
        // Leaving rank 0 counts as the first rank whatever the target is: 0 to 3 is first, 4 to 5
        // is a rise, 5 to 4 is a fall.
        bool isFirst = old.Id == 0;
        if (!isFirst && old.Id < now.Id)
        {
            (isRankUp, rankItem) = (true, now);
        }

        // The sound and title must be set before Rest and OnTexts, which read them to choose the
        // look and the wording.
        musicType = isFirst || isRankUp ? MusicType.RankUpSFX : MusicType.RankDownSFX;
        title = isFirst ? "rank_first_title" : isRankUp ? "rank_up_title" : "rank_down_title";
        Dress(old, now);
        Rest(isFirst);
        OnTexts();
        (coins, isPaid) = (Me.UserCurrency.Coin, isFirst);
        anim = Run(isFirst ? RankUpHeoCon() : isRankUp ? RankUp() : RankDown());
    }

    public void PlaySFX() => MusicManager.PlaySFS(musicType);

    public void ShowText()
    {
        oldPlate.FadeTo(0, 0.1);
        Appear(newPlate, 0.5, 0.35);
    }

    protected override void OnEnabled()
    {
        var wallet = Me.UserCurrency;
        Listen(OnCoins, h => wallet.OnUpdateCoin += h, h => wallet.OnUpdateCoin -= h);
    }

    protected override void OnTexts()
    {
        titleTxt.Text = LocalizationManager.GetText(title);
        close.Content = LocalizationManager.GetText(musicType == MusicType.RankUpSFX ? "rank_up_btn" : "rank_down_btn");
    }

    private static string Plate(RankItem rank) => rank.Id < FirstGoldenRank ? spriteBgNameRankVOLONG : spriteBgNameRankOther;

    /// <summary>Each rank is paid only once in a season, so the screen shows a reward only when coins have really come.</summary>
    private void OnCoins() => isPaid |= isRankUp && Me.UserCurrency.Coin - coins == next?.RankUpCoinReward;

    private void Dress(RankItem old, RankItem now)
    {
        oldSkeletonGraphic.Source = Runtime.Content.Picture(old.Spr);
        // This second picture shows the new rank, not the old one, because Breathe uses it as the
        // echo behind the new emblem.
        rankDownSkeletonGraphic.Source = Runtime.Content.Picture(now.Spr);
        newSkeletonGraphic.Skin = now.SkinName;
        newSkeletonGraphic.SetToSetupPose();
        (oldText.Text, newText.Text) = (LocalizationManager.GetText(old.NameKey), LocalizationManager.GetText(now.NameKey));
        (imageBgNameRankOld.Source, imageBgNameRankNew.Source) = (Runtime.Content.Picture(Plate(old)), Runtime.Content.Picture(Plate(now)));
    }

    /// <summary>How everything stands when the change begins.</summary>
    private void Rest(bool isFirst)
    {
        foreach (var (control, opacity) in ((Control, double)[])
            [(glory, 0), (rays, 0.5), (titleTxt, 0), (rankDownSkeletonGraphic, 0), (newSkeletonGraphic, 0), (newPlate, 0), (rating, 0), (rewards, 0), (comfortTxt, 0), (oldShield, 1), (oldPlate, 1), (locked, 1)])
        {
            // Running tweens are killed before the pose and opacity are set; a leftover one from
            // an earlier showing would otherwise overwrite them.
            Tween.Kill(control);
            Pose.Of(control).Reset();
            control.Opacity = opacity;
        }

        locked.IsVisible = isFirst;
        titleTxt.Classes.Set("calm", musicType == MusicType.RankDownSFX);
        // Only the starting value: CountRating reads the rating again later and counts to whatever
        // is stored by then.
        ratingTxt.Value = Math.Max(0, Me.UserStatistic.MMR);
        (coinTxt.Value, gemTxt.Value, keyTxt.Value) = (0, 0, 0);
    }

    private IEnumerable<Wait> RankUp()
    {
        yield return 0.35;
        Shake(oldShield, 0.5);
        Light(260);
        yield return 0.5;
        // Calling an iterator method runs nothing by itself, so its waits are passed on one by
        // one.
        foreach (var wait in Celebrate())
        {
            yield return wait;
        }
    }

    /// <summary>The first rank: the lock springs open.</summary>
    private IEnumerable<Wait> RankUpHeoCon()
    {
        yield return 0.35;
        Shake(locked, 0.6);
        yield return 0.6;
        locked.MoveTo(0, -120, 0.3);
        locked.FadeTo(0, 0.3);
        Light(300);
        yield return 0.25;
        foreach (var wait in Celebrate())
        {
            yield return wait;
        }
    }

    private IEnumerable<Wait> RankDown()
    {
        yield return 0.4;
        PlaySFX();
        // The old emblem tips over, sinks and fades together, and the new one appears before the
        // 0.5 seconds are over.
        oldShield.RotateTo(-14, 0.5).Ease(Ease.InQuad);
        oldShield.MoveTo(0, 110, 0.5).Ease(Ease.InQuad);
        oldShield.FadeTo(0, 0.5).Ease(Ease.InQuad);
        yield return 0.35;
        Appear(newSkeletonGraphic, 0.8, 0.4);
        ShowText();
        Appear(titleTxt, 0.8, 0.3);
        yield return 0.25;
        CountRating();
        comfortTxt.FadeTo(1, 0.3);
    }

    private IEnumerable<Wait> Celebrate()
    {
        PlaySFX();
        Light(760);
        oldShield.ScaleTo(1.5, 0.2);
        oldShield.FadeTo(0, 0.2);
        Appear(newSkeletonGraphic, 2.4, 0.45);
        glory.FadeTo(1, 0.4);

        // Long enough for everybody who looks at it, and then at rest.
        rays.RotateTo(200, 24);
        yield return 0.25;
        ShowText();
        Appear(titleTxt, 0.3, 0.4);
        var burst = Burst.Of(this);
        burst.Confetti(burst.MiddleOf(newSkeletonGraphic), 120, 1.1);
        burst.Sparkle(Around(burst, newSkeletonGraphic), 18, 2.5);
        yield return 0.3;
        CountRating();
        Breathe();
        // Without a matching payment the routine stays here, with the emblem still breathing, and
        // neither rewards nor fireworks follow.
        yield return Wait.Until(() => isPaid);
        if (next!.RankUpCoinReward > 0)
        {
            ShowRewards(next);
        }

        burst.Fireworks(4);
    }

    private void ShowRewards(RankItem rank)
    {
        Appear(rewards, 0.6, 0.35);
        foreach (var (text, amount) in ((CountUp, int)[])[(coinTxt, rank.RankUpCoinReward), (gemTxt, rank.RankUpGemReward), (keyTxt, rank.RankUpKeyReward)])
        {
            ((Control)text.Parent!).IsVisible = amount > 0;
            // Each counter starts from the 0 set in Rest, and a reward of 0 has its whole parent
            // hidden.
            text.CountTo(amount, CountTime);
        }

        MusicManager.PlaySFS(MusicType.CoinsBeingCollectedSFX);
    }

    private void CountRating()
    {
        rating.FadeTo(1, 0.2);
        ratingTxt.CountTo(Math.Max(0, Me.UserStatistic.MMR), CountTime);
    }

    private void Light(double size)
    {
        var burst = Burst.Of(this);
        burst.Glow(burst.MiddleOf(newSkeletonGraphic), size);
    }

    /// <summary>A second emblem swells behind the first, like a breath.</summary>
    private void Breathe()
    {
        // Rest left this copy invisible; each of the repeats grows it to 1.3 while it fades out,
        // then starts over.
        rankDownSkeletonGraphic.Opacity = 0.35;
        rankDownSkeletonGraphic.ScaleTo(1.3, 1.3).Repeat(8, backAndForth: false);
        rankDownSkeletonGraphic.FadeTo(0, 1.3).Repeat(8, backAndForth: false);
        newSkeletonGraphic.MoveTo(0, -8, 1.3).Ease(Ease.InOutSine).Repeat(8);
        newSkeletonGraphic.Play(next!.AnimationName);
    }

    private static void Shake(Control control, double seconds)
    {
        var pose = Pose.Of(control);
        control.Tween(seconds, t =>
        {
            // Four full swings whose width grows with t: at t = 0.5625 the sine is 1 and the angle
            // about 3.9. At t = 1 the angle is back at 0, but the scale stays at 0.88.
            pose.Rotation = Math.Sin(t * 8 * Math.PI) * 7 * t;
            pose.Scale = 1 - (0.12 * t);
        }).Ease(Ease.Linear);
    }

    private static void Appear(Control control, double from, double seconds)
    {
        // The scale jumps to its start value first, above 1 to shrink into place or below 1 to
        // grow. The fade takes a third of the time, so the control is opaque while it still
        // settles.
        Pose.Of(control).Scale = from;
        control.ScaleTo(1, seconds).Ease(Ease.OutBack);
        control.FadeTo(1, seconds / 3);
    }

    /// <summary>
    /// An empty rectangle at the middle is widened by half the width on all sides, so a control 200
    /// wide gives a square of 200 by 200, whatever its height.
    /// </summary>
    private static Rect Around(Burst burst, Visual visual) => new Rect(burst.MiddleOf(visual), default(Size)).Inflate(visual.Bounds.Width / 2);
}
