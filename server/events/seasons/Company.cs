using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The computer players take part in the events, at a pace that people can follow.</summary>
internal static class Company
{
    private const int Participants = 60;

    /// <summary>Fewer on a board: the season has only begun.</summary>
    private const int Few = 10;

    /// <summary>The first players on a new board have at most so many times the usual gain.</summary>
    private const int Head = 4;

    /// <summary>
    /// Lets the computer players gain something, now and then one of them. A new season has some of them on its board at once. Called each minute,
    /// and when a season begins.
    /// </summary>
    /// <param name="most">The most that one of them gains at once.</param>
    public static void Collect(GameServer server, TimedEvent timed, int most)
    {
        if (server.Get<Timetable>().Current(timed) is not { Phase: EventPhase.Running, IsRepairing: false } season)
        {
            return;
        }

        var (board, random) = (server.Get<Timetable>().Board(timed), server.Random);
        Account[] all = [.. server.Get<Tables>().Computers.All.Take(Participants)];
        bool isNew = board.Rows(0, Few).Count < Few;
        if (!isNew && random.Next(3) > 0)
        {
            return;
        }

        foreach (var account in isNew ? all.Take(Participants / 2) : [all[random.Next(all.Length)]])
        {
            board.Set(account, (board.Of(account)?.Score ?? 0) + random.Next(1, (isNew ? Head * most : most) + 1));
        }
    }
}
