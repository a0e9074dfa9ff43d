using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class EventWindowTests
{
    /// <summary>Announced for 2 s, running for 90 s, its results shown for 5 s.</summary>
    [Fact]
    public void A_screen_hears_of_each_phase_and_of_new_times()
    {
        var loop = new Loop { Failed = static _ => { } };
        var data = new DataCenter();
        data.SetCurrentMillitime(1_000_000);
        var season = data.EventItem;
        (season.IsInit, season.Watch, season.Start, season.Stop, season.Final) = (true, 1_000_001, 1_002_000, 1_092_000, 1_097_000);
        var heard = new List<(EventPhase, long)>();
        season.Changed += Hear;
        Pass(100);
        Assert.Equal([(EventPhase.Announced, 0), (EventPhase.Running, 2), (EventPhase.Ended, 92), (EventPhase.Over, 97)], heard);

        // The next season comes, and the clock was a little ahead.
        (season.Watch, season.Start, season.Stop) = (1_110_000, 1_120_000, 1_130_000);
        season.TellChange();
        data.SetCurrentMillitime(1_095_000);
        Pass(16);
        Assert.Equal([(EventPhase.Coming, 100), (EventPhase.Announced, 110)], heard[4..]);
        Assert.Equal(9, (int)season.Left.TotalSeconds);
        season.Changed -= Hear;
        Pass(60);
        Assert.Equal(6, heard.Count);

        void Hear()
        {
            heard.Add((season.Phase, (data.CurrentMillitime - 1_000_000) / 1000));
            if (heard.Count == 2)
            {
                throw new InvalidOperationException("A screen that fails once hears of the next phase all the same.");
            }
        }

        void Pass(int seconds)
        {
            for (int i = 0; i < seconds * 4; i++)
            {
                loop.Step(TimeSpan.FromSeconds(0.25));
            }
        }
    }
}
