using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Tables where computer players wait for company, so that nobody who comes alone finds an empty hall.</summary>
internal sealed class House(Tables tables, GameServer server)
{
    private static readonly (RoomKind Kind, int Computers)[] Offers =
    [
        (new("Random", 10_000, ThirteenCardGameMode.BasicMode), 3),
        (new("Random", 2_000, ThirteenCardGameMode.CardCountMode), 3),
        (new("Random", 50_000, ThirteenCardGameMode.BasicMode), 2),
        (new("Random", 200_000, ThirteenCardGameMode.BasicMode), 3),
        (new("Random", 1_000_000, ThirteenCardGameMode.BasicMode), 2),
        (new("Random", 10_000, ThirteenCardGameMode.CardCountMode), 2),
        (new("Random", 50_000, ThirteenCardGameMode.CardCountMode), 1),
        (new("Random", 10_000, ThirteenCardGameMode.AnnihilationMode, MaxPlayer: 2), 1),
        (new("Random", 100_000, ThirteenCardGameMode.AnnihilationMode, MaxPlayer: 2), 1),
    ];

    private readonly Dictionary<RoomKind, Room> waiting = [];

    public bool Has(Room room) => waiting.GetValueOrDefault(room.Kind) == room;

    /// <summary>Opens what is missing.</summary>
    public void Keep()
    {
        foreach (var (kind, computers) in Offers)
        {
            if (waiting.GetValueOrDefault(kind) is not { IsClosed: false, IsWaiting: true })
            {
                var room = waiting[kind] = tables.Open(kind);
                room.Sit(tables.Computers.Take(computers, tables.Needed(kind)));
            }
        }
    }

    /// <summary>Somebody goes, somebody else comes.</summary>
    public void Exchange()
    {
        var rooms = waiting.Values.Where(static r => r is { IsWaiting: true, Hand: null } && r.Players.Count() > 1).ToArray();
        if (rooms.Length > 0)
        {
            var room = rooms[server.Random.Next(rooms.Length)];
            room.Remove(room.Players.First().Account);
            room.Sit(tables.Computers.Take(1, tables.Needed(room.Kind)));
        }
    }
}
