using Avalonia;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Shows what it holds with a tween whenever it becomes visible, and hides it with the way back.</summary>
public abstract class BaseEffect : BaseView
{
    private Tween? running;
    private Routine? hiding;
    private bool prepared;

    // While it hides, IsVisible is still true. Setting it to true again raises no change, but the value passes here all the same.
    static BaseEffect() => IsVisibleProperty.OverrideMetadata<BaseEffect>(new StyledPropertyMetadata<bool>(coerce: static (effect, isVisible) =>
    {
        if (isVisible && effect is BaseEffect { hiding.Ended: false } self)
        {
            self.ShowEffect();
        }

        return isVisible;
    }));

    public Func<double, double> ShowEase { get; set; } = Ease.OutBack;
    public Func<double, double> HideEase { get; set; } = Ease.InBack;
    public double Delay { get; set; }
    public bool RandomDelay { get; set; }
    public double Time { get; set; } = 0.5;
    public double FullTime => Delay + Time;
    public bool IsShow { get; set; }

    /// <summary>Shows it; a hide that is under way is called off.</summary>
    public void ShowEffect()
    {
        hiding?.Dispose();
        if (!prepared)
        {
            prepared = true;
            OnInitEffect();
        }

        IsShow = true;
        if (!IsVisible)
        {
            // Becoming visible brings it back here.
            IsVisible = true;
            if (running is { Ended: false })
            {
                return;
            }
        }

        Play(OnShowEffect())?.Ease(ShowEase).Delay(Delay + (RandomDelay ? 0.1 + (0.4 * Random.Shared.NextDouble()) : 0));
    }

    public void HideEffect(bool instantly)
    {
        IsShow = false;
        if (instantly)
        {
            IsVisible = false;
            return;
        }

        Play(OnHideEffect())?.Ease(HideEase);
        hiding?.Dispose();
        if (IsLive)
        {
            hiding = Run(HideLater());
        }
    }

    protected virtual void OnInitEffect() { }
    protected abstract Tween? OnShowEffect();
    protected abstract Tween? OnHideEffect();

    protected override void OnActive() => ShowEffect();

    protected override void OnDisabled()
    {
        IsShow = false;
        Rest();
        base.OnDisabled();
    }

    private Tween? Play(Tween? tween)
    {
        running?.Kill();
        running = tween?.Done(Rest);
        CacheMode = tween == null ? null : new BitmapCache { RenderAtScale = this.FindStage()?.Scale ?? 1 };
        return tween;
    }

    /// <summary>While it moves, a picture of it is copied; at rest it is drawn itself, so that texts are sharp.</summary>
    private void Rest() => CacheMode = null;

    private IEnumerable<Wait> HideLater()
    {
        yield return FullTime;
        IsVisible = false;
    }
}

/// <summary>Turns into place.</summary>
public class RotateEffect : BaseEffect
{
    private double rotateTo;

    public double Offset { get; set; } = 50;

    protected override void OnInitEffect() => rotateTo = Pose.Of(this).Rotation;

    protected override Tween OnShowEffect()
    {
        Pose.Of(this).Rotation = rotateTo - Offset;
        return this.RotateTo(rotateTo, Time);
    }

    protected override Tween OnHideEffect() => this.RotateTo(rotateTo - Offset, Time);
}

/// <summary>Fades in to an opacity and out again.</summary>
public class FadeShowEffect : BaseEffect
{
    public double ToAlpha { get; set; } = 1;

    protected override Tween OnShowEffect()
    {
        Opacity = 0;
        return this.FadeTo(ToAlpha, Time);
    }

    protected override Tween OnHideEffect() => this.FadeTo(0, Time);
}

/// <summary>Slides between a hidden and a shown place, in real time.</summary>
public class MoveShowEffect : BaseEffect
{
    public Avalonia.Point HidePosition { get; set; }
    public Avalonia.Point ShowPosition { get; set; }
    public event Action? CompleteShowEvent;
    public event Action? CompleteHideEvent;

    protected override Tween OnShowEffect()
    {
        (Pose.Of(this).X, Pose.Of(this).Y) = (HidePosition.X, HidePosition.Y);
        return this.MoveTo(ShowPosition.X, ShowPosition.Y, Time).Real().Done(() => CompleteShowEvent?.Invoke());
    }

    protected override Tween OnHideEffect() =>
        this.MoveTo(HidePosition.X, HidePosition.Y, Time).Real().Done(() => CompleteHideEvent?.Invoke());
}

/// <summary>Grows out of nothing and shrinks back, in real time.</summary>
public class ScaleShowEffect : BaseEffect
{
    public double ToValue { get; set; } = 1;

    protected override Tween OnShowEffect()
    {
        Pose.Of(this).Scale = 0;
        return this.ScaleTo(ToValue, Time).Real();
    }

    protected override Tween OnHideEffect() => this.ScaleTo(0, Time).Real();
}
