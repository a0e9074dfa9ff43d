using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The pools of the tournaments, into which the fees go, and those who watch them grow.</summary>
internal sealed class TournamentPools(GameServer server)
{
    /// <summary>The shortest time between two messages about the pools: after each one, every open lobby asks for the board.</summary>
    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(5);

    private readonly HashSet<Account> followers = [];
    private ITimer? telling;
    private bool hasNews;

    public Pools? Of(int season) => server.Store.First(
        "SELECT ts_register, coin, gem, pig_skin FROM tournament WHERE season=?1",
        r => new Pools(r.GetInt64(0), server.Get<Timetable>().Board(TimedEvent.Tournament, season: season).Count, r.GetInt64(1), r.GetInt32(2), r.GetInt32(3)),
        season);

    public void Open(Season season, int coins, int gems, int pigSkins) => server.Store.Write(
        "INSERT INTO tournament(season, ts_register, coin, gem, pig_skin) VALUES(?1, ?2, ?3, ?4, ?5)", season.Number, season.Times.Watch, coins, gems, pigSkins);

    public void Add(int season, long coins, int gems)
    {
        server.Store.Write("UPDATE tournament SET coin=coin+?2, gem=gem+?3 WHERE season=?1", season, coins, gems);
        TellSoon();
    }

    public void AddFollower(Account account) => followers.Add(account);
    public void RemoveFollower(Account account) => followers.Remove(account);

    /// <summary>Adds the pools to what is told of a tournament, and those of the one before.</summary>
    public void TellPools(int season, Dictionary<byte, object?> info)
    {
        if (Of(season) is { } pools && Of(season - 1) is { } last)
        {
            (info[SeasonKey.TotalPlayerCount], info[SeasonKey.TotalCoin]) = (pools.Players, pools.Coin);
            (info[SeasonKey.TotalGem], info[SeasonKey.TotalPigSkin]) = (pools.Gem, pools.PigSkin);
            (info[SeasonKey.OldTotalPlayerCount], info[SeasonKey.OldTotalCoin]) = (last.Players, last.Coin);
            (info[SeasonKey.OldTotalGem], info[SeasonKey.OldTotalPigSkin]) = (last.Gem, last.PigSkin);
            info[SeasonKey.LastStartRegister] = last.TsRegister;
        }
    }

    /// <summary>At once, but no sooner than the pace allows after the last time.</summary>
    public void TellSoon()
    {
        hasNews = true;
        telling ??= server.After(TimeSpan.Zero, TellFollowers);
    }

    /// <summary>Comes again after a while if there is something new by then.</summary>
    private void TellFollowers()
    {
        telling = hasNews ? server.After(Pace, TellFollowers) : null;
        if (hasNews)
        {
            hasNews = false;
            server.Each(followers.ToArray(), account => server.Get<Timetable>().TellEvent(TimedEvent.Tournament, account));
        }
    }

    /// <param name="TsRegister">When the registration opened.</param>
    internal sealed record Pools(long TsRegister, int Players, long Coin, int Gem, int PigSkin);
}
