/*
 * Checks in which order a BaseView calls its hooks, and that a ScaleShowEffect can be called back
 * while it hides. Both tests put a view on the stage of a World and let its time run on between
 * the calls.
 */
using Avalonia.Headless.XUnit;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class EffectTests
{
    [AvaloniaFact]
    public void Events_are_bound_while_shown_and_set_up_once()
    {
        using var world = new World();
        var view = new Probe();
        world.Game.Stage.Views.Children.Add(view);
        world.Step(3);
        // Hiding unbinds and showing binds anew, but init must not come a second time.
        view.IsVisible = false;
        view.IsVisible = true;
        world.Step(3);
        Assert.Equal("init active bound unbound active bound", string.Join(' ', view.Said));
    }

    [AvaloniaFact]
    public void An_effect_shown_again_while_hiding_stays()
    {
        using var world = new World();
        var effect = new ScaleShowEffect();
        world.Game.Stage.Views.Children.Add(effect);
        world.Pass(1);
        Assert.Equal((true, 1), (effect.IsShow, Pose.Of(effect).Scale));
        effect.HideEffect(instantly: false);
        world.Pass(0.3);
        effect.ShowEffect();
        // Far longer than a hide takes, so one that was still running would have ended by now.
        world.Pass(2);
        Assert.Equal((true, true, 1), (effect.IsVisible, effect.IsShow, Pose.Of(effect).Scale));
        effect.HideEffect(instantly: false);
        world.Pass(0.3);
        // The effect is still visible at this point, so this sets the value it already has, and
        // must call off the hide all the same.
        effect.IsVisible = true;
        world.Pass(2);
        Assert.Equal((true, true, 1), (effect.IsVisible, effect.IsShow, Pose.Of(effect).Scale));
        effect.HideEffect(instantly: false);
        world.Pass(0.4);
        Assert.True(effect.IsVisible);
        world.Pass(0.2);
        Assert.Equal((false, false), (effect.IsVisible, effect.IsShow));
        effect.ShowEffect();
        world.Step();
        // After a finished hide the scale grows from small again, not from 1.
        Assert.InRange(Pose.Of(effect).Scale, 0, 0.3);
        effect.HideEffect(instantly: true);
        Assert.False(effect.IsVisible);
    }

    private sealed class Probe : BaseView
    {
        public List<string> Said { get; } = [];

        protected override void OnInit() => Said.Add("init");
        protected override void OnActive() => Said.Add("active");
        protected override void OnAddEvent() => Said.Add("bound");
        protected override void OnRemoveEvent() => Said.Add("unbound");
    }
}
