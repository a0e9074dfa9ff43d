using System.Diagnostics;
using System.Globalization;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.Rendering.Composition;
using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>Plays one scene, prints what it cost and ends the game. Here ./bench gets its numbers.</summary>
internal sealed class Bench
{
    private const double Settle = 2;
    private const double Rest = 10;
    private const int Rounds = 4;
    private readonly Game game;
    private readonly Compositor compositor;
    private readonly List<long> painted = [];

    private Bench(Game game, GameWindow window)
    {
        this.game = game;
        compositor = ElementComposition.GetElementVisual(window)!.Compositor;
    }

    /// <summary>Does nothing without a scene.</summary>
    public static void Run(string? scene, Game game, GameWindow window)
    {
        var bench = new Bench(game, window);
        switch (scene)
        {
            case "start":
                Print("painted", (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds);
                Desktop.End();
                break;
            case "rest":
                game.Loop.Start(bench.Play(bench.Stand()));
                break;
            case "deal":
                game.Loop.Start(bench.Play(bench.Paint(bench.Deal())));
                break;
            case "dialog":
                game.Loop.Start(bench.Play(bench.Paint(bench.OpenDialogs())));
                break;
        }
    }

    private static void Print(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.00}"));

    private IEnumerable<Wait> Play(IEnumerable<Wait> scene)
    {
        yield return Wait.Real(Settle);
        yield return Wait.For(scene);
        Print("memory", PrivateMemory());
        Desktop.End();
    }

    private IEnumerable<Wait> Stand()
    {
        var (before, time) = (Environment.CpuUsage.TotalTime, Stopwatch.GetTimestamp());
        yield return Wait.Real(Rest);
        Print("processor", 100 * (Environment.CpuUsage.TotalTime - before) / Stopwatch.GetElapsedTime(time));
    }

    /// <summary>Notes when each picture reached the screen, not when it was asked for.</summary>
    private IEnumerable<Wait> Paint(IEnumerable<Wait> scene)
    {
        using var frames = game.Loop.Late(() => compositor.RequestCompositionBatchCommitAsync().Rendered.ContinueWith(
            _ => painted.Add(Stopwatch.GetTimestamp()), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default));
        var before = Environment.CpuUsage.TotalTime;
        yield return Wait.For(scene);
        double[] times = [.. painted.Skip(1).Zip(painted, static (next, last) => Stopwatch.GetElapsedTime(last, next).TotalMilliseconds).Where(static t => t > 0.1).Order()];
        Print("frames", times.Length * 1000 / times.Sum());
        Print("p50", times[times.Length / 2]);
        Print("p95", times[times.Length * 95 / 100]);
        Print("p99", times[times.Length * 99 / 100]);
        Print("worst", times[^1]);
        Print("busy", 100 * (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / times.Sum());
    }

    private IEnumerable<Wait> Deal()
    {
        string[] faces = [.. "CDHS".SelectMany(static suit => "3 4 5 6 7 8 9 10 J Q K A 2".Split(' ').Select(rank => $"card/half/{rank}{suit}.webp"))];
        for (int round = 0; round < Rounds; round++)
        {
            var table = new Canvas();
            game.Stage.Views.Children.Add(table);
            for (int i = 0; i < faces.Length; i++)
            {
                var card = new Image { Source = Content.Picture(faces[i]), Width = 84 };
                RenderOptions.SetBitmapInterpolationMode(card, BitmapInterpolationMode.LowQuality);
                table.Children.Add(card);
                var pose = Pose.Of(card);
                (pose.X, pose.Y) = (600, 300);
                var (x, y) = (i % 4) switch
                {
                    0 => (300 + (i * 12), 560),
                    1 => (60, 120 + (i * 6)),
                    2 => (300 + (i * 12), 40),
                    _ => (1130, 120 + (i * 6)),
                };
                card.MoveTo(x, y, 0.35).Delay(i * 0.03);
                card.RotateTo(360, 0.35).Delay(i * 0.03);
            }

            yield return 2.2;
            game.Stage.Views.Children.Remove(table);
        }
    }

    private IEnumerable<Wait> OpenDialogs()
    {
        for (int round = 0; round < Rounds * 2; round++)
        {
            var dialog = new ScaleShowEffect { Time = 0.3, Content = new KitPagePanels() };
            game.Stage.Dialogs.Children.Add(dialog);
            yield return 0.5;
            dialog.HideEffect(instantly: false);
            yield return 0.4;
            game.Stage.Dialogs.Children.Remove(dialog);
        }
    }

    /// <summary>In megabytes: what no other program shares, the mapped program itself included.</summary>
    private static double PrivateMemory() => File.ReadLines("/proc/self/smaps_rollup")
        .Where(static l => l.StartsWith("Private_", StringComparison.Ordinal))
        .Sum(static l => double.Parse(l.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1], CultureInfo.InvariantCulture)) / 1024;
}
