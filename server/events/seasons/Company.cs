using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The computer players take part in the events as people do who play much, now and then, or hardly at all. So every player finds somebody
/// just ahead, and whoever plays more comes further.
/// </summary>
internal static class Company
{
    private const int Participants = 60;

    /// <summary>How many hands a day the most eager one plays, and what share of them the next.</summary>
    private const double MostHands = 170;
    private const double Next = 0.865;

    /// <summary>So many days are counted before a season has begun: nobody likes to be the first on a board.</summary>
    private const double HeadStart = 0.4;

    /// <summary>Brings the computer players to what they have reached by now. Called each minute, and when a season begins.</summary>
    /// <param name="gain">What a hand brings on average.</param>
    public static void Collect(GameServer server, TimedEvent timed, double gain)
    {
        if (server.Get<Timetable>().Current(timed) is not { Phase: EventPhase.Running, IsRepairing: false } season)
        {
            return;
        }

        var board = server.Get<Timetable>().Board(timed);
        double days = HeadStart + ((server.Clock.Now - season.Times.Start) / (double)Clock.Day);
        foreach (var (i, (account, form)) in Order(server, timed, season.Number, Participants).Index())
        {
            board.SetComputerScore(account, Math.Max(0, (long)(days * gain * MostHands * Math.Pow(Next, i) * form)));
        }
    }

    /// <summary>Who takes part in a season, the most eager first, and how well each of them does. Each season has another order, which stays.</summary>
    /// <param name="skip">So many of them have something else to do.</param>
    public static (Account Account, double Form)[] Order(GameServer server, TimedEvent timed, int season, int count, int skip = 0)
    {
        var random = new Random((season << 8) + (byte)timed.Code + skip);
        Account[] all = [.. server.Get<Tables>().Computers.All.Skip(skip).Take(count)];
        random.Shuffle(all);
        return [.. all.Select(a => (a, 0.85 + (0.3 * random.NextDouble())))];
    }
}
