using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Tables of computer players, so that nobody who comes alone finds an empty list. At most of them they wait for company; at some they
/// play among themselves, as long as somebody looks at the list.
/// </summary>
internal sealed class House(Tables tables, GameServer server)
{
    /// <summary>So long after a question somebody still looks at the list: a client that has it open asks again sooner.</summary>
    private static readonly TimeSpan Look = TimeSpan.FromSeconds(30);

    /// <summary>At least five tables and all modes for each <see cref="RankGoldTab"/>; quick play finds its two stakes full but for one seat.</summary>
    private static readonly Offer[] Offers =
    [
        new(ThirteenCardGameMode.BasicMode, 10_000, 3),
        new(ThirteenCardGameMode.CardCountMode, 2_000, 3),
        new(ThirteenCardGameMode.BasicMode, 200, 2),
        new(ThirteenCardGameMode.BasicMode, 5_000, 3, IsShow: true),
        new(ThirteenCardGameMode.CardCountMode, 500, 3, IsShow: true),
        new(ThirteenCardGameMode.AnnihilationMode, 200, 1),
        new(ThirteenCardGameMode.AnnihilationMode, 2_000, 1),

        new(ThirteenCardGameMode.BasicMode, 20_000, 2),
        new(ThirteenCardGameMode.BasicMode, 50_000, 3, IsShow: true),
        new(ThirteenCardGameMode.BasicMode, 200_000, 3),
        new(ThirteenCardGameMode.CardCountMode, 10_000, 2),
        new(ThirteenCardGameMode.CardCountMode, 50_000, 3, IsShow: true),
        new(ThirteenCardGameMode.AnnihilationMode, 10_000, 1),
        new(ThirteenCardGameMode.AnnihilationMode, 100_000, 1),

        new(ThirteenCardGameMode.BasicMode, 1_000_000, 3, IsShow: true),
        new(ThirteenCardGameMode.BasicMode, 5_000_000, 2),
        new(ThirteenCardGameMode.CardCountMode, 200_000, 2),
        new(ThirteenCardGameMode.CardCountMode, 1_000_000, 3, IsShow: true),
        new(ThirteenCardGameMode.AnnihilationMode, 500_000, 1),
        new(ThirteenCardGameMode.AnnihilationMode, 2_000_000, 1),
    ];

    private readonly Room?[] rooms = new Room?[Offers.Length];
    private long? lastLook;

    private bool IsSeen => lastLook is { } since && server.Time.GetElapsedTime(since) < Look;

    public IEnumerable<Room> Waiting => rooms.OfType<Room>().Where(static r => r is { IsClosed: false, IsWaiting: true, Hand: null });

    public bool Has(Room room) => rooms.Contains(room);

    /// <summary>Computer players play here among themselves, although nobody watches this table.</summary>
    public bool IsPlaying(Room room) => IsSeen && Array.IndexOf(rooms, room) is >= 0 and int place && Offers[place].IsShow;

    /// <summary>Opens a table for each offer that has none. One where people have sat down, or that is full, no longer counts.</summary>
    public void OpenTables()
    {
        for (int i = 0; i < rooms.Length; i++)
        {
            if (rooms[i] is not { IsClosed: false, FreeSeats: > 0 } room || room.Players.Any(static p => !p.IsComputer))
            {
                var kind = Offers[i].Kind;
                room = rooms[i] = tables.Open(kind);
                room.Sit(tables.Computers.TakePlayers(Offers[i].Computers, tables.Needed(kind)));
            }
        }
    }

    /// <summary>Somebody looks at the list: from now on hands are under way at some of the tables.</summary>
    public void Show()
    {
        OpenTables();
        bool wasSeen = IsSeen;
        lastLook = server.Time.GetTimestamp();
        foreach (var room in wasSeen ? [] : rooms.OfType<Room>().Where(IsPlaying))
        {
            room.Run(room.Show);
        }
    }

    /// <summary>Sends a computer player away from a table and brings another one.</summary>
    public void Exchange()
    {
        var seats = Waiting.Where(static r => r.Players.Count() > 1).SelectMany(static r => r.Players.Select(p => (Room: r, p.Account))).ToArray();
        if (seats.Length == 0)
        {
            return;
        }

        // Players who would no longer be here at this hour go first.
        var late = seats.Where(s => !tables.Computers.HabitsOf(s.Account).IsThere).ToArray();
        var (room, player) = late.Length > 0 ? late[server.Random.Next(late.Length)] : seats[server.Random.Next(seats.Length)];
        room.Remove(player);
        room.Sit(tables.Computers.TakePlayers(1, tables.Needed(room.Kind)));
    }

    private sealed record Offer(ThirteenCardGameMode Mode, long Stake, int Computers, bool IsShow = false)
    {
        public RoomKind Kind { get; } = new("Random", Stake, Mode, MaxPlayer: Mode == ThirteenCardGameMode.AnnihilationMode ? (byte)2 : (byte)4);
    }
}
