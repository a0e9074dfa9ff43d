using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Avalonia.Rendering.Composition;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>Plays one scene, prints what it cost and ends the game. Here ./bench gets its numbers.</summary>
internal sealed class Bench
{
    private const double Settle = 2;
    private const double Rest = 10;
    private const int Rounds = 4;
    private const double CardWidth = 84;
    private const double Flight = 0.35;
    private const double Stagger = 0.03;
    private const double DealTime = 4;
    private readonly Game game;
    private readonly Compositor compositor;
    private readonly ConcurrentQueue<(long Time, bool Follows)> painted = [];

    private Bench(Game game, GameWindow window)
    {
        this.game = game;
        compositor = ElementComposition.GetElementVisual(window)!.Compositor;
    }

    /// <summary>The scene was not played to its end, so its numbers are missing.</summary>
    public static bool HasFailed { get; private set; }

    /// <summary>Does nothing without a scene.</summary>
    public static void Run(string? scene, Game game, GameWindow window)
    {
        var bench = new Bench(game, window);
        switch (scene)
        {
            case "start":
                Print("painted", (Desktop.Painted - DateTime.UnixEpoch).TotalMilliseconds);
                Game.Quit();
                break;
            case "rest":
                game.Loop.Start(bench.Play(bench.Stand()));
                break;
            case "tour":
                game.Loop.Start(bench.Play(Tour()));
                break;
            case "deal":
                game.Loop.Start(bench.Play(bench.OnCloth(bench.Paint(bench.Deal()))));
                break;
            case "dialog":
                game.Loop.Start(bench.Play(bench.OnCloth(bench.Paint(OpenDialogs()))));
                break;
            case "hand":
                game.Loop.Start(bench.Play(bench.AtTable(bench.Paint(PlayHand()))));
                break;
            case "wait":
                game.Loop.Start(bench.Play(bench.AtTable(bench.WaitForOthers())));
                break;
        }
    }

    private static void Print(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.00}"));

    private IEnumerable<Wait> Play(IEnumerable<Wait> scene)
    {
        HasFailed = true;
        try
        {
            yield return Wait.Real(Settle);
            yield return Wait.For(scene);
            Print("memory", PrivateMemory());
            HasFailed = false;
        }
        finally
        {
            Game.Quit();
        }
    }

    /// <summary>Plays the scene over an empty table. Whatever a new player is asked first is closed before.</summary>
    private IEnumerable<Wait> OnCloth(IEnumerable<Wait> scene)
    {
        PopupManager.HideAllPopup();
        game.Stage.Views.Children.Clear();
        game.Stage.Views.Children.Add(new Scene { Address = "scene/table.webp" });
        yield return Wait.Real(Settle);
        yield return Wait.For(scene);
    }

    private IEnumerable<Wait> Stand()
    {
        var (before, time) = (Environment.CpuUsage.TotalTime, Stopwatch.GetTimestamp());
        yield return Wait.Real(Rest);
        Print("processor", 100 * (Environment.CpuUsage.TotalTime - before) / Stopwatch.GetElapsedTime(time));
    }

    /// <summary>Notes when each picture reached the screen, not when it was asked for; pauses between two movements don't count.</summary>
    private IEnumerable<Wait> Paint(IEnumerable<Wait> scene)
    {
        bool moves = false;
        using var frames = game.Loop.Late(() =>
        {
            // Only frames that follow a movement are measured: the first one after a rest is not late, there was nothing to show before it.
            bool follows = moves;
            moves = game.Loop.IsMoving;
            compositor.RequestCompositionBatchCommitAsync().Rendered.ContinueWith(
                _ => painted.Enqueue((Stopwatch.GetTimestamp(), follows)), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        });
        var before = Environment.CpuUsage.TotalTime;
        yield return Wait.For(scene);
        var seen = painted.ToArray();
        double[] times = [.. seen.Zip(seen.Skip(1)).Where(static p => p.Second.Follows)
            .Select(static p => Stopwatch.GetElapsedTime(p.First.Time, p.Second.Time).TotalMilliseconds).Where(static t => t > 0.1).Order()];
        Print("frames", times.Length * 1000 / times.Sum());
        Print("p50", times[times.Length / 2]);
        Print("p95", times[times.Length * 95 / 100]);
        Print("p99", times[times.Length * 99 / 100]);
        Print("worst", times[^1]);
        Print("busy", 100 * (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / times.Sum());
    }

    private IEnumerable<Wait> Deal()
    {
        string[] deck = [.. "CDHS".SelectMany(static suit => "3 4 5 6 7 8 9 10 J Q K A 2".Split(' ').Select(rank => $"card/half/{rank}{suit}.webp"))];
        yield return Wait.For(Art.Load(deck));
        var table = new SpriteLayer();
        game.Stage.Views.Children.Add(table);
        for (int round = 0; round < Rounds; round++)
        {
            for (int i = 0; i < deck.Length; i++)
            {
                var card = table.Add(deck[i]);
                (card.Width, card.X, card.Y) = (CardWidth, Stage.StageWidth / 2, Stage.StageHeight / 2);
                var (x, y) = Seat(i % 4, i / 4);
                card.MoveTo(x, y, Flight).Delay(i * Stagger);
                card.RotateTo(360, Flight).Delay(i * Stagger);
            }

            yield return (deck.Length * Stagger) + Flight;
            table.Clear();
        }
    }

    private static (double X, double Y) Seat(int seat, int card) => seat switch
    {
        0 => (340 + (card * 50), 620),
        1 => (100, 180 + (card * 26)),
        2 => (400 + (card * 40), 100),
        _ => (1180, 180 + (card * 26)),
    };

    /// <summary>As the game does with its dialogs: made once and shown again and again.</summary>
    private static IEnumerable<Wait> OpenDialogs()
    {
        var dialog = new PopupItem(PopupType.Mail, static () => new PopupBase { Content = new KitPagePanels() });
        for (int round = 0; round < Rounds * 2; round++)
        {
            PopupManager.ShowPopup(dialog);
            yield return 0.5;
            PopupManager.HideCurrentPopup();
            yield return 0.4;
        }
    }

    /// <summary>The player is known, and what opens after a login is open.</summary>
    private static IEnumerable<Wait> LogIn()
    {
        Preferences.Current.Set(LoadingPopup.TermsKey, 1);

        // The question about the terms goes; any other one is about a fault, and nobody is there to answer.
        yield return Wait.Real(Settle);
        yield return Wait.Until(static () => GameManager.instance.dataCenter.applicationUser.UserId.Length > 0 || LoadingPopup.instance is { IsAsking: true });
        if (GameManager.instance.dataCenter.applicationUser.UserId.Length == 0)
        {
            throw new IOException("The game found no server to log in to.");
        }

        yield return Wait.Real(Settle);
    }

    /// <summary>Opens every screen for a moment, as a long evening does, and rests on the main one.</summary>
    private static IEnumerable<Wait> Tour()
    {
        yield return Wait.For(LogIn());
        foreach (var type in PopupManager.instance!.popupDic.Keys.Except([PopupType.SelectLogin, PopupType.Login]).Append(PopupType.MainScreen))
        {
            PopupManager.HideAllPopup();
            PopupManager.ShowPopup(PopupType.MainScreen);

            // A screen that needs to be told more may fail; the tour goes on.
            Loop.Current.Post(() => PopupManager.ShowPopup(type));
            yield return 0.4;
        }

        yield return Wait.Real(Rest);
    }

    /// <summary>Sits down with three computer players, as quick play does, and leads on when the hand begins.</summary>
    private IEnumerable<Wait> AtTable(IEnumerable<Wait> scene)
    {
        yield return Wait.For(LogIn());
        bool isSeated = false;
        PhotonNetworkAPI.instance.JoinOrCreateRoom("Random", "", 4, true, true, 2000, new() { [0] = (byte)0, [1] = (byte)0, [2] = false }, GameRoomType.Velmora, r => isSeated = r.Result == 0);
        yield return Wait.Until(() => isSeated);
        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(PopupType.ThirteenCardRoom, ["", true, true]);
        yield return Wait.Until(static () => PhotonNetworkAPI.instance.Room is { IsStartGame: true });
        yield return Wait.For(scene);
    }

    /// <summary>The deal, the hand and its results.</summary>
    private static IEnumerable<Wait> PlayHand()
    {
        var table = ThirteenCardRoomPopup.instance!;
        while (PhotonNetworkAPI.instance.Room is { IsStartGame: true })
        {
            Act(table);
            yield return 0.5;
        }

        yield return 3;
    }

    private IEnumerable<Wait> WaitForOthers()
    {
        var table = ThirteenCardRoomPopup.instance!;
        yield return DealTime;
        while (table.HasTurn)
        {
            Act(table);
            yield return 1;
        }

        yield return Wait.For(Stand());
    }

    /// <summary>Passes; where that can't be, leads with the lowest card.</summary>
    private static void Act(ThirteenCardRoomPopup table)
    {
        if (table.HasTurn)
        {
            table.PressEndTurn();
            table.PressCard(table.Hand.MyCards[0]);
            table.PressFight();
        }
    }

    /// <summary>The megabytes that this program shares with no other, its own mapped file included.</summary>
    private static double PrivateMemory() => File.ReadLines("/proc/self/smaps_rollup")
        .Where(static l => l.StartsWith("Private_", StringComparison.Ordinal))
        .Sum(static l => double.Parse(l.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1], CultureInfo.InvariantCulture)) / 1024;
}
