/*
 * Moves a test server through months of its own clock and counts rows in its store, to show which
 * go with age and which stay. Later changes the date and lets the server work, then Count reads
 * the result, so each check belongs to the date reached by the steps before it. The first test
 * also holds the player's balances against the log and his statistics against the answer given
 * after the last hand. The others cover a clock that was wrong for a while and a server without
 * players.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What a server keeps over the years.</summary>
public sealed class RetentionTests : IDisposable
{
    /// <summary>
    /// Pairs a column of account with the name that the log has for it in what; "pig_skin=PigSkin"
    /// is split at the equals sign.
    /// </summary>
    private static readonly string[] Balances = ["coin=Coin", "gem=Gem", "pig_skin=PigSkin", "key=Key", "trophy=Trophy", "vip_coin=VipCoin", "vip_exp=VipExp", "mmr=MMR"];

    private readonly TestServer server = new(settings: new() { Seed = 1, Tournament = TournamentMinutes.Usual });

    public void Dispose() => server.Dispose();

    [Fact]
    public void Old_hands_and_changes_go_and_what_a_player_has_and_has_won_stays()
    {
        var login = server.Call().Login();
        var account = server.Game.Accounts.Find(login.GetString(Key.UserId)!)!;
        server.Do(() => account.SetRole(UserRole.GameMaster, "Test"));
        string won = "";
        Play(1);
        Later(80);
        Play(2);
        Later(20);
        // Day 100: hand 1 is 100 days old and gone. Hand 2 is 20 days old and whole: 250 rows, the
        // one numbered 2000 and its row in hand_player.
        Assert.Equal((251, 1, 0), (Count("hand"), Count("hand_player"), Count("hand WHERE id<2000")));

        Later(250);
        // Day 350: each hand wrote 250 × 2 = 500 lines, and these outlive the hand itself. On day
        // 380 those of hand 1 are gone, while those of hand 2, 300 days old, are still there.
        Assert.Equal((500, 500), (Count("log WHERE reason='Hand 1'"), Count("log WHERE reason='Hand 2'")));
        Later(30);
        Assert.Equal((0, 500), (Count("log WHERE reason='Hand 1'"), Count("log WHERE reason='Hand 2'")));
        Later(365);
        Assert.Equal((0, 1), (Count("log WHERE reason='Hand 2'"), Count("log WHERE what='Role'")));
        foreach (string[] balance in Balances.Select(static b => b.Split('=')))
        {
            // Counts the accounts whose balance is not the sum of their log. The two hands gave
            // 1,500 PigSkin and 15,000 coins and their lines are gone by now, so the log must
            // still hold these sums under another reason.
            Assert.Equal(0, Count($"account a WHERE {balance[0]}<>(SELECT coalesce(sum(amount), 0) FROM log WHERE account=a.id AND what='{balance[1]}')"));
        }

        Assert.Equal(won, Won());

        void Play(int hand)
        {
            server.Do(() =>
            {
                for (int i = 0; i < 250; i++)
                {
                    account.ChangeBalance(CurrencyType.PigSkin, 3, $"Hand {hand}");
                    account.ChangeBalance(CurrencyType.Coin, i % 2 == 0 ? 100 : -40, $"Hand {hand}");
                    // The ids run from 1001 to 1250 for hand 1 and from 2001 to 2250 for hand 2,
                    // so id<2000 picks out the first hand alone.
                    server.Store.Write("INSERT INTO hand VALUES(?1, 0, ?2, x'00')", (1000 * hand) + i + 1, server.Game.Clock.Now);
                }

                server.Store.Write("INSERT INTO hand VALUES(?1, 0, ?2, x'00')", 1000 * hand, server.Game.Clock.Now);
                server.Store.Write("INSERT INTO hand_player VALUES(?1, ?2)", account.Id, 1000 * hand);
            });
            won = Won();
        }

        string Won()
        {
            var caller = server.Call();
            caller.Login((Key.SigningKey, login.GetString(Key.SigningKey)));
            return ParameterText.Of(caller.Ask(OperationCode.GetStats).Parameters);
        }
    }

    /// <summary>Somebody has mistyped the date, and puts it right again.</summary>
    [Fact]
    public void A_clock_that_was_ahead_removes_nothing()
    {
        using var machine = new TableServer();
        machine.Step = 1;
        var (stays, goes) = (machine.Enter(), machine.Enter());
        machine.Do(() =>
        {
            stays.Account.ChangeBalance(CurrencyType.Coin, 3, "Test");
            stays.Account.ChangeBalance(CurrencyType.Coin, 4, "Test");
            machine.Store.Write("INSERT INTO hand VALUES(1, 0, ?1, x'00')", machine.Now);
        });
        machine.Type("notice Before");
        goes.Ask(OperationCode.DeleteAccount);
        // In the test above hands are gone after 100 days and log lines after 380, so a server
        // that acted on this date at once would remove both.
        machine.SetClock(TimeSpan.FromDays(400));
        machine.Pass(180);
        machine.Type("notice Meanwhile");
        machine.SetClock(TimeSpan.FromDays(-400));
        machine.Pass(130);
        Assert.Equal((1, 2), (machine.Store.First("SELECT count(*) FROM hand", static r => r.GetInt32(0)), machine.Store.First("SELECT count(*) FROM log WHERE reason='Test'", static r => r.GetInt32(0))));
        Assert.Equal(["Before", "Meanwhile"], machine.Store.Read("SELECT message FROM chat WHERE message IN ('Before', 'Meanwhile') ORDER BY ts_send", static r => r.GetString(0)));
        Assert.NotNull(machine.Game.Accounts.Find(goes.Account.Id));
    }

    [Fact]
    public void A_server_on_which_nobody_plays_writes_next_to_nothing()
    {
        server.Pass(60);
        int entries = Count("log");
        for (int i = 0; i < 180; i++)
        {
            server.Pass(60);
        }

        // Three hours have passed: tournaments come into being, but without players they leave no
        // chips, points or mail behind.
        Assert.True(Count("tournament") > 6);
        Assert.Equal((0, 0), (Count("log WHERE what IN ('Chip', 'Point')"), Count("mail")));
        Assert.InRange(Count("gift"), 1, 30);
        Assert.InRange(Count("log") - entries, 0, 1000);
    }

    private void Later(int days)
    {
        // The date jumps in one step; the two minutes after it give the server time to work at the
        // new date before anything is counted.
        server.Time.AdjustTime(server.Time.GetUtcNow() + TimeSpan.FromDays(days));
        server.Pass(60);
        server.Pass(60);
    }

    private int Count(string rows) => server.Store.First($"SELECT count(*) FROM {rows}", static r => r.GetInt32(0));
}
