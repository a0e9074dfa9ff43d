using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Gives the fees back of a tournament that was cut short, because the server was off or closed. Who has won a prize keeps that instead.</summary>
internal sealed class TournamentRefunds(GameServer server, Tournaments tournaments)
{
    /// <summary>How many minutes the server may be off or closed during a tournament, for a restart.</summary>
    private const int ShortBreak = 2;

    /// <summary>People could play for another minute.</summary>
    public void CountMinute(Season season) => server.Store.Write("UPDATE tournament SET minutes=minutes+1 WHERE season=?1", season.Number);

    /// <summary>Notes who has paid for a tournament if it was cut short. Soon the players' records tell of the next one.</summary>
    public void NotePayers(Season season)
    {
        int planned = (int)((season.Times.Stop - season.Times.Start) / EventPlan.Ms(TimeSpan.FromMinutes(1)));
        server.Store.Write(
            """
            INSERT INTO tournament_refund(season, account, coins, gems, has_played)
            SELECT s.season, s.account, d.json->>'Fee', coalesce(d.json->>'Gems', 0), coalesce(d.json->>'Hands', 0)>0 FROM score s JOIN document d ON d.account=s.account AND d.kind='tournament'
            WHERE s.event=?1 AND s.season=?2 AND d.json->>'Season'=?2 AND d.json->>'Fee'>0
                AND NOT EXISTS(SELECT 1 FROM document WHERE account=s.account AND kind='computer')
                AND (SELECT minutes FROM tournament WHERE season=?2)<?3
            """,
            TimedEvent.Tournament.Name, season.Number, planned - ShortBreak);
    }

    /// <summary>Who had no hand gets the fee back by mail and leaves the board, before the prizes are paid.</summary>
    public IEnumerable<Action> PayIdle(Season season) =>
        server.Store.Read("SELECT account FROM tournament_refund WHERE season=?1 AND has_played=0", static r => r.GetString(0), season.Number).Select(id => (Action)(() =>
        {
            if (TakeFee(season.Number, id) is { } fee && server.Accounts.Find(id) is { } account)
            {
                server.Get<Timetable>().Board(TimedEvent.Tournament, season: season.Number).Remove(id);
                tournaments.AddToPools(season.Number, -fee[0].Value, 0);
                SendBack(account, season.Number, fee, "mailbox_tournament_refund_content");
            }
        }));

    /// <summary>Who has played gets the fee back where there is no prize. The house pays that: the prizes stay as the board tells them.</summary>
    public void PayBack(Account account, int season, bool hasPrize)
    {
        if (TakeFee(season, account.Id) is { } fee && !hasPrize)
        {
            SendBack(account, season, fee, "mailbox_tournament_cut_content");
        }
    }

    /// <summary>What a player would get back; none the second time.</summary>
    private Gift[]? TakeFee(int season, string player)
    {
        var fee = server.Store.First(
            "SELECT coins, gems FROM tournament_refund WHERE season=?1 AND account=?2", static r => (Gift[])[new(GiftType.Coin, r.GetInt32(0)), new(GiftType.Gem, r.GetInt32(1))], season, player);
        if (fee != null)
        {
            server.Store.Write("DELETE FROM tournament_refund WHERE season=?1 AND account=?2", season, player);
        }

        return fee;
    }

    private void SendBack(Account account, int season, Gift[] fee, string text) => server.Get<Mail>().Send(
        new("mailbox_tournament_refund_title", text, $"Tournament {season}") { Gifts = fee }, account);
}
