/*
 * Steps a Loop by hand and checks when routines, tweens, hooks and awaited tasks get their turn.
 * The test framework makes a new instance for each test, so each has its own loop, with time
 * starting afresh. Tween.Run is not told which loop to use; the tests rely on it finding the one
 * they step. Routines are iterators that yield a Wait and are resumed by a later part of a step
 * once it is over.
 */
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class LoopTests
{
    /// <summary>
    /// No divisor of the waits used below, so they come due between two frames.
    /// </summary>
    private static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(33);
    private readonly Loop loop = new();

    [Fact]
    public void Waits_do_not_drift()
    {
        int dealt = 0;
        IEnumerable<Wait> Deal()
        {
            for (; dealt < 52; dealt++)
            {
                yield return 0.05;
            }
        }

        loop.Start(Deal());
        while (dealt < 52)
        {
            loop.Step(Frame);
        }

        // 52 waits of 0.05 make 2.6 seconds, and the last may be noticed up to one frame late.
        // Were each wait counted from the frame that noticed the previous one, each would take two
        // frames and the whole about 3.4 seconds.
        Assert.InRange(loop.Time, 2.6, 2.633);
    }

    [Fact]
    public void A_frame_runs_in_order_and_waits_take_whole_frames()
    {
        var log = new List<string>();
        IEnumerable<Wait> Steps()
        {
            yield return Wait.Frame;
            log.Add($"routine {loop.Frame}");
            yield return Wait.EndOfFrame;
            log.Add($"end {loop.Frame}");
            yield return Wait.Frame;
            log.Add($"next {loop.Frame}");
        }

        // Registered in another order than they run: posted work comes first in a step, then
        // hooks, routines, tweens, late hooks and at last the routines waiting for the end of the
        // frame.
        loop.Each(() => log.Add("hook"));
        loop.Late(() => log.Add("late"));
        loop.Post(() =>
        {
            log.Add("posted");
            loop.Start(Steps());
            Tween.Run(this, 1, _ => log.Add("tween"));
        });
        loop.Step(Frame);
        // What was started in this frame has logged nothing yet: the routine waits for the next
        // frame, and the tween takes its first step there too.
        Assert.Equal(["posted", "hook", "late"], log);
        log.Clear();
        loop.Step(Frame);
        Assert.Equal(["hook", "routine 2", "tween", "late", "end 2"], log);
        log.Clear();
        loop.Step(Frame);
        Assert.Equal(["hook", "next 3", "tween", "late"], log);
    }

    [Fact]
    public void A_routine_that_fails_is_told_once_and_ends()
    {
        var told = new List<string>();
        loop.Failed = e => told.Add(e.Message);
        IEnumerable<Wait> Fail(Wait wait)
        {
            yield return wait;
            throw new InvalidOperationException("step");
        }

        // One routine throws in its own body, the other in the condition it waits for. Both ways
        // have to end the routine and reach Failed once, though the loop is stepped three times.
        // The condition is reported first, although its routine is started second.
        Routine[] routines = [loop.Start(Fail(Wait.Frame)), loop.Start(Fail(Wait.Until(static () => throw new InvalidOperationException("condition"))))];
        Steps(3);
        Assert.Equal(["condition", "step"], told);
        Assert.All(routines, static r => Assert.True(r.Ended));
    }

    /// <summary>A rest until a time can come out as nearly nothing: rounded away, it would be over again and again within one frame.</summary>
    [Fact]
    public void No_routine_keeps_a_frame_for_itself()
    {
        var rounds = new Dictionary<(int Routine, long Frame), int>();
        IEnumerable<Wait> Again(int routine, Func<Wait> rest)
        {
            while (true)
            {
                // Counts the rounds of each routine within one frame; a routine whose rest never
                // lasts to the next frame would run up to the limit.
                int round = rounds[(routine, loop.Frame)] = rounds.GetValueOrDefault((routine, loop.Frame)) + 1;
                Assert.True(round < 100, $"Routine {routine} goes round in frame {loop.Frame}.");
                yield return rest();
            }
        }

        double next = 0;
        // Rests until a fixed moment, ten seconds on at a time. What is left of it can shrink to a
        // tiny fraction that no longer changes the clock when added.
        Wait UntilNext()
        {
            next = next <= loop.Time ? loop.Time + 10 : next;
            return next - loop.Time;
        }

        // After the first, these are rests that are over at once: zero, negative, far below a
        // frame, a condition already true and an empty list. The last asks for the end of the
        // frame that is already running.
        Func<Wait>[] rests = [UntilNext, static () => 0, static () => -1, static () => Wait.Real(1e-12), static () => Wait.Until(static () => true), static () => Wait.For([]), static () => Wait.EndOfFrame];
        for (int i = 0; i < rests.Length; i++)
        {
            loop.Start(Again(i, rests[i]));
        }

        for (int i = 0; i < 10_000; i++)
        {
            loop.Step(World.Frame);
        }

        // Holds as long as the first routine kept being resumed and set its moment anew; had it
        // stopped, the moment would lie in the past.
        Assert.True(next > loop.Time);
    }

    [Fact]
    public void Game_time_stands_still_and_real_time_goes_on()
    {
        var ended = new List<string>();
        IEnumerable<Wait> Rest(Wait wait, string name)
        {
            yield return wait;
            ended.Add(name);
        }

        loop.TimeScale = 0;
        loop.Start(Rest(0.1, "game"));
        loop.Start(Rest(Wait.Real(0.1), "real"));
        Tween.Run(this, 0.1, static _ => { }).Done(() => ended.Add("tween"));
        Tween.Run(this, 0.1, static _ => { }).Real().Done(() => ended.Add("real tween"));
        // Ten frames are 0.33 seconds, well beyond the 0.1 asked for, but at scale 0 none of it
        // counts as game time.
        Steps(10);
        Assert.Equal(["real", "real tween"], ended);
        loop.TimeScale = 1;
        Steps(10);
        Assert.Equal(["real", "real tween", "game", "tween"], ended);
    }

    [Fact]
    public async Task What_is_awaited_comes_back_through_the_loop()
    {
        // The continuation must not run inside SetResult on the other thread, or it would bypass
        // the loop.
        var source = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        bool inside = false;
        async Task Ask()
        {
            await source.Task;
            inside = loop.IsStepping;
        }

        Task? asked = null;
        // Ask is started from within a step so that its await captures the loop as the place to
        // come back to.
        loop.Post(() => asked = Ask());
        loop.Step(Frame);
        await Task.Run(source.SetResult, TestContext.Current.CancellationToken);
        // The completed task sets the loop moving, but Ask goes on only in the next Step, which is
        // why it is still unfinished here.
        Assert.True(SpinWait.SpinUntil(() => loop.IsMoving, 5000));
        Assert.False(asked!.IsCompleted);
        loop.Step(Frame);
        await asked;
        Assert.True(inside);
    }

    [Fact]
    public async Task A_loop_at_rest_knows_when_it_is_wanted()
    {
        static IEnumerable<Wait> Steps(Wait wait)
        {
            yield return wait;
        }

        loop.Step(Frame);
        Assert.Equal((false, double.PositiveInfinity), (loop.IsMoving, loop.Due));
        var source = new TaskCompletionSource();
        var task = loop.Start(Steps(Wait.For(source.Task)));
        loop.Start(Steps(Wait.Real(3)));
        using var game = loop.Start(Steps(1));
        // The earliest of the timed waits counts: one game second against three real ones. At half
        // speed the game second takes two, and at scale 0 it never comes, which leaves the real
        // wait. The awaited task has no time and does not show in Due.
        Assert.Equal(1, loop.Due, 6);
        loop.TimeScale = 0.5;
        Assert.Equal(2, loop.Due, 6);
        loop.TimeScale = 0;
        Assert.Equal(3, loop.Due, 6);

        int woken = 0;
        loop.Woken += () => woken++;
        source.SetResult();
        await Task.Yield();
        Assert.True(SpinWait.SpinUntil(() => loop.IsMoving && woken == 1, 5000));
        loop.Step(Frame);
        Assert.Equal((true, false), (task.Ended, loop.IsMoving));
    }

    [Fact]
    public void Tweens_repeat_end_and_can_be_stopped()
    {
        double value = -1;
        bool done = false;
        var there = Tween.Run(this, 0.1, t => value = t).Ease(Ease.OutBack).Delay(0.1).Done(() => done = true);
        loop.Step(Frame);
        // During the delay the callback is not called, so the value is untouched.
        Assert.Equal(-1, value);
        Steps(9);
        // OutBack overshoots its goal on the way, yet the last call has to pass exactly 1.
        Assert.Equal((1, true, true), (value, done, there.Ended));
        // Without a count the repetition has no end: 100 frames are some 33 rounds. Kill finds the
        // tween by its owner, here the test itself, and leaves the value where it stood.
        var breath = Tween.Run(this, 0.1, t => value = t).Repeat();
        Steps(100);
        Assert.False(breath.Ended);
        Tween.Kill(this);
        double stood = value;
        Steps(5);
        Assert.Equal(stood, value);
    }

    private void Steps(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            loop.Step(Frame);
        }
    }
}
