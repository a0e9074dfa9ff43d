namespace Velmora.Server;

/// <summary>All parts of the server, one line each.</summary>
internal static class Features
{
    public static readonly Func<GameServer, Feature>[] All =
    [
        static s => new Entrance(s),
        static s => new WebEntrance(s),
        static s => new Tables(s),
    ];
}
