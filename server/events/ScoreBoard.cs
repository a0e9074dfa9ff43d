using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What the players have reached in a season, the best first; among equals, who was there first. All of it is read by index.</summary>
/// <param name="board">Which one, for features with several in a season.</param>
internal sealed class ScoreBoard(GameServer server, TimedEvent timed, int season, int board)
{
    private const int Portion = 500;
    private const string Here = "event=?1 AND season=?2 AND board=?3";

    public int Count => server.Store.First($"SELECT count(*) FROM score WHERE {Here}", static r => r.GetInt32(0), timed.Name, season, board);

    /// <summary>Sets how a player stands now, which may be worse than before.</summary>
    public void SetScore(Account player, long score) => Note(player, score, "score<>?5");

    /// <summary>Notes what a player has reached, if it is more than before. A time to beat is told as a negative score.</summary>
    public void Reach(Account player, long score) => Note(player, score, "score<?5");

    /// <summary>Notes how far a computer player has come by now, if it is anywhere. What was noted while the clock was ahead goes.</summary>
    public void SetComputerScore(Account player, long score)
    {
        server.Store.Write($"DELETE FROM score WHERE {Here} AND account=?4 AND ts>?5", timed.Name, season, board, player.Id, server.Clock.Now);
        if (score != 0)
        {
            Reach(player, score);
        }
    }

    /// <summary>Whether a player stands there at all.</summary>
    public bool Has(Account player) => server.Store.First($"SELECT 1 FROM score WHERE {Here} AND account=?4", static _ => true, timed.Name, season, board, player.Id);

    /// <summary>The player stands there no more.</summary>
    public bool Remove(string player) => server.Store.Write($"DELETE FROM score WHERE {Here} AND account=?4", timed.Name, season, board, player) == 1;

    /// <summary>Nobody asks for it any more.</summary>
    public void Clear() => server.Store.Write($"DELETE FROM score WHERE {Here}", timed.Name, season, board);

    /// <summary>What a player has reached; 0 without a score. Takes no time, while for the place all who stand before are counted.</summary>
    public long ScoreOf(Account player) => server.Store.First($"SELECT score FROM score WHERE {Here} AND account=?4", static r => r.GetInt64(0), timed.Name, season, board, player.Id);

    /// <summary>Where a player stands; none without a score.</summary>
    public EventPlace? Of(Account player) => server.Store.First(
        $"""
        SELECT score, (SELECT count(*) FROM score WHERE {Here} AND score>own.score)
            + (SELECT count(*) FROM score WHERE {Here} AND score=own.score AND (ts, account)<(own.ts, own.account))
        FROM score AS own WHERE {Here} AND account=?4
        """,
        r => new EventPlace(season, board, r.GetInt32(1), player.Id, r.GetInt64(0)),
        timed.Name, season, board, player.Id);

    /// <summary>The rows of the board from a place on.</summary>
    public List<EventPlace> Rows(int skip, int count)
    {
        int place = skip;
        return server.Store.Read(
            $"SELECT account, score FROM score WHERE {Here} ORDER BY score DESC, ts, account LIMIT ?4 OFFSET ?5",
            r => new EventPlace(season, board, place++, r.GetString(0), r.GetInt64(1)),
            timed.Name, season, board, count, skip);
    }

    /// <summary>The rows of the first places, read in portions while somebody goes through them.</summary>
    internal IEnumerable<EventPlace> Best(int places)
    {
        for (int skip = 0; skip < places; skip += Portion)
        {
            var rows = Rows(skip, Math.Min(Portion, places - skip));
            foreach (var row in rows)
            {
                yield return row;
            }

            if (rows.Count < Portion)
            {
                yield break;
            }
        }
    }

    /// <summary>All who stand on the first places have got what these are worth.</summary>
    internal bool IsPaid(int places) => !server.Store.First(
        $"SELECT 1 FROM (SELECT is_paid FROM score WHERE {Here} ORDER BY score DESC, ts, account LIMIT ?4) WHERE is_paid=0", static _ => true, timed.Name, season, board, places);

    /// <summary>False: the player has been paid before.</summary>
    internal bool MarkPaid(string player) =>
        server.Store.Write($"UPDATE score SET is_paid=1 WHERE {Here} AND account=?4 AND is_paid=0", timed.Name, season, board, player) == 1;

    private void Note(Account player, long score, string isNew) => server.Store.Write(
        $"""
        INSERT INTO score(event, season, board, account, score, ts) VALUES(?1, ?2, ?3, ?4, ?5, ?6)
        ON CONFLICT DO UPDATE SET score=?5, ts=?6 WHERE {isNew}
        """,
        timed.Name, season, board, player.Id, score, server.Clock.Now);
}
