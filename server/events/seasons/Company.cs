using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The computer players take part in the events, at a pace that people can follow.</summary>
internal static class Company
{
    private const int Participants = 60;

    /// <summary>Fewer on a board: the season has only begun.</summary>
    private const int Few = 10;

    /// <summary>So many gains have those who stand there first, at most.</summary>
    private const int Head = 4;

    /// <summary>Called each minute, and when a season begins: one of them has reached something more. A new season has some of them on its board at once.</summary>
    /// <param name="most">At once, at most.</param>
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
