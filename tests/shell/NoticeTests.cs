/*
 * Checks how short notices come and go: toasts, the running banner, the line at the table and the
 * mail badge. A test raises messages, lets time go by with World.Pass and reads what the controls
 * then show. xUnit builds the class anew for each test, so a test starts with its own World, which
 * Dispose ends.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class NoticeTests : IDisposable
{
    private readonly World world = new();

    [AvaloniaFact]
    public void Toasts_live_six_seconds_stand_apart_and_are_used_again()
    {
        var toasts = FloatingTextController.instance!.listFloatingText;
        FloatingTextController.ShowFloatingText("$n", ("n", 7));
        Assert.EndsWith(" 7", toasts[0].text.Text, StringComparison.Ordinal);
        world.Pass(1);
        FloatingTextController.ShowFloatingText("b");
        world.Pass(1);
        Assert.True(Pose.Of(toasts[0]).Y >= toasts[1].Bounds.Height && Pose.Of(toasts[1]).Y == 0);
        world.Pass(3.9);
        Assert.True(toasts[0].IsVisible);
        // The first toast is now 1 + 1 + 3.9 + 0.2 = 6.1 seconds old and gone; the second came a
        // second later, is at 5.1 and stays.
        world.Pass(0.2);
        Assert.Equal((false, true), (toasts[0].IsVisible, toasts[1].IsVisible));
        FloatingTextController.ShowFloatingText("c");
        Assert.Equal((true, 2), (toasts[0].IsVisible, toasts.Count));
        world.Pass(5.5);
        // The same text again renews the toast that shows it. Three seconds on it would be 8.5
        // seconds old, yet it is fully opaque, and the free second toast wasn't taken.
        FloatingTextController.ShowFloatingText("c");
        world.Pass(3);
        Assert.Equal((true, 1d, false), (toasts[0].IsVisible, toasts[0].Opacity, toasts[1].IsVisible));
    }

    [AvaloniaFact]
    public void The_banner_runs_one_message_after_the_other()
    {
        var banner = IngameNotifyManager.Instance!.ingameNotifyController;
        IngameNotifyManager.ShowNotify("one");
        IngameNotifyManager.ShowNotify("two\nlines");
        world.Window.UpdateLayout();
        world.Pass(1);
        Assert.Equal("one", banner.notifyTxt.Text);
        double before = Pose.Of(banner.notifyTxt).X;
        world.Pass(1);
        Assert.Equal(90, before - Pose.Of(banner.notifyTxt).X, 2.0);
        world.StepUntil(() => banner.notifyTxt.Text == "two lines", 12);
        Assert.True(banner.IsVisible);
        world.StepUntil(() => !banner.IsVisible, 12);
    }

    [AvaloniaFact]
    public void The_line_at_the_table_takes_its_time_for_each_message()
    {
        var line = new NotifyInroomController();
        world.Game.Stage.Views.Children.Add(line);
        line.Show("a");
        line.Show("b");
        line.Show("c");
        world.Pass(2.9);
        Assert.Equal("a", line.notifyTxt.Text);
        world.Pass(0.2);
        Assert.Equal("b", line.notifyTxt.Text);
        // Dequeue cuts "b" short after about 0.1 seconds. The line is gone 3 seconds later, so one
        // message's time was left, not the rest of "b" and then "c".
        line.Dequeue();
        world.Pass(2.7);
        Assert.True(line.IsVisible);
        world.Pass(0.3);
        Assert.False(line.IsVisible);
    }

    [AvaloniaFact]
    public void Badges_tell_that_there_is_something_not_how_much()
    {
        var counts = NotificationManager.instance;
        var button = new IconButton();
        int told = 0;
        counts.OnUpdateMailCount += () =>
        {
            told++;
            button.SetNotify(counts.MailCount);
        };
        counts.MailNotSeeCount = 2;
        counts.MailCount = 3;
        counts.MailCount = 3;
        counts.NewsNotSeeCount = 9;
        // Four assignments make four calls, the repeated 3 included. MailCount reads 3 + 2 = 5,
        // and the 9 news add nothing to it.
        Assert.Equal((4, 5, Badge.Alert), (told, counts.MailCount, button.Badge));
        (counts.MailNotSeeCount, counts.MailCount) = (0, 0);
        Assert.Equal(0, button.Badge);
    }

    public void Dispose() => world.Dispose();
}
