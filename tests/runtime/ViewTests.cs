/*
 * Checks when a view's hooks run and what becomes of the work it started once it can't be seen.
 * Probe writes a word to its log in each hook, and Take gives the words and empties the log, so an
 * assertion covers just what happened since the last Take. World supplies the window, the stage
 * and the time that Step and Pass let go by.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class ViewTests
{
    [AvaloniaFact]
    public void Hooks_follow_what_can_be_seen()
    {
        using var world = new World();
        var view = new Probe();
        var inner = new Panel { Children = { view } };
        var outer = new Panel { IsVisible = false, Children = { inner } };
        world.Game.Stage.Views.Children.Add(outer);
        world.Window.UpdateLayout();
        Assert.Equal("", view.Take());
        outer.IsVisible = true;
        world.Step(2);
        Assert.Equal("created enabled first frame frame", view.Take());
        // Leaving the tree and coming back under a hidden parent between two steps gives one
        // disabled, and neither created nor first again.
        world.Game.Stage.Views.Children.Remove(outer);
        inner.IsVisible = false;
        world.Game.Stage.Views.Children.Add(outer);
        world.Step();
        Assert.Equal("disabled", view.Take());
        inner.IsVisible = true;
        world.Step();
        Assert.Equal("enabled frame", view.Take());
        world.Window.Hide();
        Assert.Equal("disabled", view.Take());
        world.Window.Show();
        world.Window.WindowState = WindowState.Minimized;
        Assert.Equal("enabled", view.Take());
    }

    [AvaloniaFact]
    public void What_a_view_started_ends_with_it()
    {
        using var world = new World();
        var view = new Probe();
        world.Game.Stage.Views.Children.Add(view);
        int ticks = 0;
        IEnumerable<Wait> Tick()
        {
            // The count rises when the iterator goes on after a wait, not when it starts: in 0.35
            // seconds waits end at 0.1, 0.2 and 0.3, so 3.
            for (; ; ticks++)
            {
                yield return 0.1;
            }
        }

        Action? heard = null;
        // The three sources add 1, 100 and 1000, so the sum tells which of them ran.
        Action hear = () => ticks += 100;
        view.Run(Tick());
        view.Listen(hear, h => heard += h, h => heard -= h);
        view.MoveTo(100, 0, 10).Done(() => ticks += 1000);
        world.Pass(0.35);
        Assert.Equal(3, ticks);
        view.IsVisible = false;
        world.Pass(20);
        Assert.Equal(3, ticks);
        Assert.Null(heard);
        // The view stands at the move's end although its Done never ran, as ticks is still 3.
        Assert.Equal(100, Pose.Of(view).X);
    }

    private sealed class Probe : View
    {
        private readonly List<string> log = [];

        public string Take()
        {
            string said = string.Join(' ', log);
            log.Clear();
            return said;
        }

        protected override void OnCreated() => log.Add("created");
        protected override void OnEnabled() => log.Add("enabled");
        protected override void OnFirstFrame() => log.Add("first");
        protected override void OnFrame() => log.Add("frame");
        protected override void OnDisabled() => log.Add("disabled");
    }
}
