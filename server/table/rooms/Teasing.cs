using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Computer players at a table greet, show how they feel and throw things, rarely and only where people see it; who is thrown at often answers.
/// Its chance is its own: whether somebody laughs changes no cards.
/// </summary>
internal sealed class Teasing(Room room, GameServer server, Schedule schedule)
{
    private const double AfterHand = 0.12;
    private const double AfterBeaten = 0.35;
    private const double Answers = 0.7;
    private const double ThrowsBack = 0.6;
    private const double ThrowsFirst = 0.3;
    private const double Greets = 0.5;
    private const double Speaks = 0.4;

    // Seconds before a reaction: the usual ones, those before a leaving player is gone, and those until a new player sees the table.
    private const double Soon = 1.2;
    private const double AtOnce = 0.2;
    private const double WhenSeen = 3.2;
    private static readonly TimeSpan UntilNextThrow = TimeSpan.FromSeconds(10);

    // Places in the set of emoji that everybody has.
    private static readonly short[] Glad = [0, 1, 2, 3, 4, 6];
    private static readonly short[] Sorry = [5, 7, 8, 9, 12];
    private static readonly short[] Cross = [10, 11, 13];

    // Things by their number: those that mean well, and the others.
    private static readonly short[] Kind = [2, 3, 5, 13, 18];
    private static readonly short[] Rude = [0, 1, 4, 7, 9, 10, 11, 14, 15, 17];

    private readonly Random chance = server.Settings.Seed is { } seed ? new(seed + room.Id) : new();
    private long? lastThrow;

    private bool HasPeople => room.Everyone.Any(a => !room.Players.Any(p => p.IsComputer && p.Account == a));

    /// <summary>Somebody sits down. People are greeted by one at least.</summary>
    public void OnCome(Player player)
    {
        if (player.IsComputer)
        {
            Say(player, Greets, TableWords.Hello);
            return;
        }

        double likely = 1;
        foreach (var other in room.Players.Where(static p => p.IsComputer).OrderBy(_ => chance.Next()).ToArray())
        {
            Say(other, likely, TableWords.Hello, WhenSeen);
            likely = Greets / 2;
        }
    }

    public void OnLeave(Player player) => Say(player, Speaks * 2, TableWords.Bye, AtOnce);

    public void OnInstantWin(Player winner)
    {
        Say(winner, Speaks, TableWords.InstantWin);
        if (room.Players.FirstOrDefault(p => p.IsComputer && p != winner) is { } other)
        {
            Say(other, Speaks, TableWords.SeesInstantWin);
        }
    }

    public void OnHandOver(Player winner, IReadOnlyList<Player> dealt)
    {
        foreach (var player in dealt)
        {
            if (Happens(player, AfterHand))
            {
                Show(player, player == winner ? Glad : Sorry);
            }
        }
    }

    /// <summary>One has lost a 2 to the other.</summary>
    public void OnBeaten(Player loser, Player winner)
    {
        Say(loser, Speaks / 2, TableWords.Beaten);
        Say(winner, Speaks / 2, TableWords.Beats);
        if (Happens(loser, AfterBeaten))
        {
            if (chance.NextDouble() < ThrowsFirst)
            {
                Throw(loser, winner, Rude);
            }
            else
            {
                Show(loser, Cross);
            }
        }
        else if (Happens(winner, AfterBeaten))
        {
            Show(winner, Glad);
        }
    }

    /// <summary>A rose gets a smile or a kiss back, an egg an egg.</summary>
    public void OnThrow(Player from, Dictionary<byte, object?> message)
    {
        var target = room.Players.FirstOrDefault(p => p.Account.Id == (string)message[SideMessageKey.Target]!);
        if (target == null || !Happens(target, Answers))
        {
            return;
        }

        bool isKind = Kind.Contains((short)message[SideMessageKey.Id]!);
        if (chance.NextDouble() < ThrowsBack)
        {
            Throw(target, from, isKind ? Kind : Rude);
        }
        else
        {
            Show(target, isKind ? Glad : Cross);
        }
    }

    private bool Happens(Player player, double probability) => player.IsComputer && HasPeople && chance.NextDouble() < probability;

    private void Say(Player player, double probability, string[] words, double after = Soon)
    {
        if (!room.Kind.IsTournament && Happens(player, probability))
        {
            Later(player, () => server.Get<Chat>().TellRoom(room, player.Account, words[chance.Next(words.Length)]), after);
        }
    }

    private void Show(Player player, short[] emoji) => Later(player, () => SideMessage.TellTable(room, player, new()
    {
        [SideMessageKey.Type] = (byte)RPCType.UseEmoji,
        [SideMessageKey.Set] = (byte)0,
        [SideMessageKey.Id] = Pick(emoji),
    }));

    private void Throw(Player player, Player target, short[] things) => Later(player, () =>
    {
        if (room.Find(target.Account) != target || (lastThrow is { } last && server.Time.GetElapsedTime(last) < UntilNextThrow))
        {
            return;
        }

        lastThrow = server.Time.GetTimestamp();
        SideMessage.TellTable(room, player, new()
        {
            [SideMessageKey.Type] = (byte)RPCType.ThrowTomato,
            [SideMessageKey.Id] = Pick(things),
            [SideMessageKey.Target] = target.Account.Id,
        });
    });

    private void Later(Player player, Action act, double after = Soon) => schedule.After((after + (chance.NextDouble() * 2.5)) * server.Settings.ComputerPace, () =>
    {
        if (room.Find(player.Account) == player)
        {
            act();
        }
    });

    private short Pick(short[] some) => some[chance.Next(some.Length)];
}
