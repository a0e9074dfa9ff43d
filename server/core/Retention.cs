using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What nobody asks for any more goes, a little each minute: a store that only grows would fill any disk.</summary>
internal sealed class Retention(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "retention",
        """
        CREATE INDEX hand_time ON hand(ts);
        CREATE INDEX hand_player_hand ON hand_player(hand);
        """);

    /// <summary>The days for which the balances of computer players are kept: they play day and night, and nobody asks how they came by their coins.</summary>
    private const int ComputerDays = 7;

    /// <summary>Each minute so many players have their log looked through.</summary>
    private const int EachMinute = 100;

    /// <summary>So many old hands are looked up at once.</summary>
    private const int Portion = 100;

    /// <summary>Of a player's log no more is done at once: on a slow disk each entry takes its time. More than there are balances, so that there is always one to remove.</summary>
    private const int MostEntries = 25;

    private static readonly string Currencies = string.Join(", ", Enum.GetNames<CurrencyType>().Select(static c => $"'{c}'"));

    /// <summary>Whose log was looked through last. It begins anywhere, so that a server that is often started anew comes to everybody too.</summary>
    private string last = Random.Shared.Next(10_000_000, 100_000_000).ToString(CultureInfo.InvariantCulture);

    /// <summary>That player's log holds more that is old.</summary>
    private bool hasMore;

    /// <summary>Hands are still going since an earlier minute.</summary>
    private bool isBusy;

    public override IReadOnlyList<Operation> Operations => [];

    public override void OnMinute()
    {
        if (!Server.Clock.IsTrusted)
        {
            return;
        }

        if (!isBusy)
        {
            Server.Each(OldHands(), DropHand);
        }

        Server.Each(Players(), Fold);
    }

    private long Before(int days) => Server.Clock.Now - (days * Clock.Day);

    /// <summary>All of them, however many were played on that day. One that can't be removed now is left for the next minute.</summary>
    private IEnumerable<long> OldHands()
    {
        isBusy = true;
        try
        {
            long before = Before(Server.Settings.HandDays);
            List<(long Ts, long Id)> hands = [(0, 0)];
            do
            {
                hands = Server.Store.Read(
                    "SELECT ts, id FROM hand WHERE (ts, id)>(?1, ?2) AND ts<?3 ORDER BY ts, id LIMIT ?4", static r => (r.GetInt64(0), r.GetInt64(1)), hands[^1].Ts, hands[^1].Id, before, Portion);
                foreach (var (_, id) in hands)
                {
                    yield return id;
                }
            }
            while (hands.Count == Portion);
        }
        finally
        {
            isBusy = false;
        }
    }

    private void DropHand(long id)
    {
        Server.Store.Write("DELETE FROM hand_player WHERE hand=?1", id);
        Server.Store.Write("DELETE FROM hand WHERE id=?1", id);
    }

    /// <summary>Who comes next in the log, also players who are gone. After the last one it begins anew.</summary>
    private IEnumerable<string> Players()
    {
        for (int i = 0; i < EachMinute; i++)
        {
            if (!hasMore)
            {
                last = Server.Store.First("SELECT min(account) FROM log WHERE account>?1", static r => r.IsDBNull(0) ? "" : r.GetString(0), last)!;
            }

            hasMore = false;
            yield return last;
        }
    }

    /// <summary>The old changes of a balance become one, which opens the rest: so the log still adds up to what the player has.</summary>
    private void Fold(string account)
    {
        bool isComputer = Server.Get<Tables>().Computers.All.Any(c => c.Id == account);
        var old = Server.Store.Read(
            $"SELECT id, what, amount FROM log INDEXED BY log_time WHERE account=?1 AND ts<?2 AND what IN ({Currencies}) ORDER BY ts, id LIMIT ?3",
            static r => (Id: r.GetInt64(0), What: r.GetString(1), Amount: r.GetInt64(2)), account, Before(isComputer ? ComputerDays : Server.Settings.BalanceDays), MostEntries);
        hasMore = old.Count == MostEntries;
        foreach (var changes in old.GroupBy(static e => e.What).Where(static g => g.Count() > 1))
        {
            foreach (var (id, _, _) in changes.SkipLast(1))
            {
                Server.Store.Write("DELETE FROM log WHERE id=?1", id);
            }

            Server.Store.Write("UPDATE log SET amount=?2, reason='Opening', made_by=NULL WHERE id=?1", changes.Last().Id, changes.Sum(static e => e.Amount));
        }
    }
}
