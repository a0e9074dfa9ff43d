/*
 * Plays the dealings between players through the server's own operations: friendship, blocking,
 * search, presence, public records and ranks. Each test logs in one or more Persons, who send
 * requests over a Caller of their own and collect the events that reach them. What an operation
 * decides comes back as a number in parameter 0, apart from the return code, which Person.Ask
 * expects to be Ok. Where a test needs a state that no request gives quickly, it edits the
 * accounts' records on the server directly. Computer players are accounts like the others, and
 * several tests use them as the other side.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class SocialTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no test sees the players or
    /// friendships of another.
    /// </summary>
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public void Two_players_become_friends_only_when_both_want_it()
    {
        var (an, binh) = (Enter(), Enter());
        // There is no request yet, so neither way of accepting one may create a friendship. Asking
        // oneself is answered as if the player did not exist.
        Assert.Equal(FriendErrorCode.RequestNotExists, an.Try(OperationCode.AcceptFriend, binh));
        Assert.Equal(FriendErrorCode.RequestNotExists, an.Try(OperationCode.AddAndAcceptFriend, binh));
        Assert.Equal(FriendErrorCode.UserDoesNotExists, an.Try(OperationCode.AddFriend, an));

        Assert.Equal(FriendErrorCode.Ok, an.Try(OperationCode.AddFriend, binh));
        // One request looks different from each side: NotOk for the one who asked and waits,
        // NotAccept for the one who has to answer. Only the second gets news of it.
        Assert.Equal([(binh.Id, FriendStatus.NotOk)], an.Friends());
        Assert.Equal([(an.Id, FriendStatus.NotAccept)], binh.Friends());
        Assert.Equal([(an.Id, FriendStatus.NotAccept)], binh.News());
        // The request has to be in the store by now, because the acceptance below comes after the
        // restart. The links do not outlive it, so both players log in again with their keys.
        server.Kill();
        (an, binh) = (an.Return(), binh.Return());

        Assert.Equal(FriendErrorCode.Ok, binh.Try(OperationCode.AcceptFriend, an));
        Assert.Equal([(binh.Id, FriendStatus.Ok)], an.Friends());
        Assert.Equal([(binh.Id, FriendStatus.Ok)], an.News());
        binh.Ask(OperationCode.Logout);
        an.Caller.Hear();
        // The default of true makes the check fail as well when the event does not carry IsOnline
        // at all.
        Assert.False(new CustomParameter(Assert.Single(an.Caller.Events, static e => e.Code == (byte)EventCode.OnOtherPlayerInfomationChange).Parameters).GetBool(Key.IsOnline, true));

        Assert.Equal(FriendErrorCode.Ok, an.Try(OperationCode.UnFriend, binh));
        Assert.Empty(an.Friends());
        // Binh has logged out above and needs a new login before he can ask for his list.
        Assert.Empty(binh.Return().Friends());
    }

    [Fact]
    public void Who_is_blocked_bothers_nobody_and_does_not_learn_it()
    {
        var (an, binh) = (Enter(), Enter());
        Assert.Equal(FriendErrorCode.Ok, binh.Try(OperationCode.AddBlock, an));
        Assert.Equal(an.Id, ((object?[])binh.Ask(OperationCode.GetPlayerBlock).GetObjects(FriendKey.Blocked)![0]!)[0]);
        // The one who is blocked gets the same Ok and the same NotOk entry as for an ordinary
        // request. Only the other side shows the difference: no entry and no news.
        Assert.Equal(FriendErrorCode.Ok, an.Try(OperationCode.AddFriend, binh));
        Assert.Equal([(binh.Id, FriendStatus.NotOk)], an.Friends());
        Assert.Empty(binh.Friends());
        Assert.Empty(binh.News());

        Assert.Equal(FriendErrorCode.Ok, binh.Try(OperationCode.UnBlock, an));
        Assert.Equal(FriendErrorCode.Ok, binh.Try(OperationCode.AddFriend, an));
        // This is Ok at once, without an acceptance: the request made during the block still
        // counts as the wish of the first player, and now both want it.
        Assert.Equal([(an.Id, FriendStatus.Ok)], binh.Friends());
    }

    [Fact]
    public void Nobody_can_ask_everybody()
    {
        var an = Enter();
        // Each request goes to a new player, so none fails for being repeated. The first 100 pass
        // and the last one, number 101, meets the limit.
        var results = Enumerable.Range(0, 101).Select(_ => an.Try(OperationCode.AddFriend, Enter())).ToArray();
        Assert.Equal(100, results.Count(static r => r == FriendErrorCode.Ok));
        Assert.Equal(FriendErrorCode.TooManyRequests, results[^1]);
    }

    [Fact]
    public void A_name_is_found_without_accents_and_a_player_by_id()
    {
        var (an, binh) = (Enter(), Enter());
        // Case, accents and outer spaces do not matter, and a part of the name is enough, even
        // from the middle of a word: "anh An" is found in "Khanh An".
        foreach (string keyword in new[] { "khánh an", "KHANH", " anh An " })
        {
            Assert.Equal("Khánh An", Name(Assert.Single(an.Find(keyword))));
        }

        Assert.Equal([binh.Id], an.Find(binh.Id));
        // A character that Unicode reserves and half of a surrogate pair stand in the keyword;
        // they must neither break the search nor hide the name.
        Assert.Equal("Khánh An", Name(Assert.Single(an.Find("khanh\uFFFF \uD800an"))));
        // In an SQL pattern the percent sign matches everything, so here it must count as plain
        // text. A blank keyword finds nobody either, and nobody finds himself.
        Assert.Empty(an.Find("%"));
        Assert.Empty(an.Find(" "));
        Assert.Empty(an.Find(an.Id));
    }

    /// <summary>A player alone finds company: computer players accept requests, though not at four in the morning.</summary>
    [Fact]
    public void Computer_players_have_their_hours_and_take_up_requests_then()
    {
        var an = Enter();
        // A hundred requests are just what the limit lets through, as the test of 101 requests
        // shows.
        string[] all = [.. server.Game.Get<Tables>().Computers.All.Select(static a => a.Id).Take(100)];
        foreach (string id in all)
        {
            Assert.Equal(FriendErrorCode.Ok, (FriendErrorCode)an.Ask(OperationCode.AddFriend, (FriendKey.OtherId, id)).GetShort(0));
        }

        // How many of the hundred are online, by hour of the day. The loop below runs through one
        // whole day and fills each hour once.
        var online = new int[24];
        for (int minute = 0; minute < 24 * 60; minute++)
        {
            server.Pass(60);
            if (minute % 60 == 0)
            {
                // The link dies of silence; the player is back at once.
                an = an.Return();
                var rows = an.Ask(OperationCode.GetUserOnlineStatus, (Key.UserIds, all)).GetObjects(Key.OnlineStatuses)!;
                // The clock counts milliseconds: the rest of the day divided by 3,600,000 is the
                // hour, so 75,600,000 goes to index 21. The first value of each row is the status,
                // and whatever is not Offline counts as online.
                online[server.Game.Clock.Now % Clock.Day / 3_600_000] = rows.Count(static r => ((object?[])r!)[0] is not (byte)OnlineStatus.Offline);
            }
        }

        // At nine in the evening at least six more must be there than at four in the morning. When
        // this fails, the message shows all 24 counts.
        Assert.True(online[21] > online[4] + 5, string.Join(' ', online));
        // Between 75 and 100 of those who were asked must have accepted. Friends among the
        // computer players who were not asked are left out of the count.
        Assert.InRange(an.Return().Friends(isCompany: true).Count(f => f.Status == FriendStatus.Ok && all.Contains(f.Id)), all.Length * 3 / 4, all.Length);
    }

    /// <summary>There are far more players than computer players.</summary>
    [Fact]
    public void A_computer_player_has_friends_without_end()
    {
        // Ids from "0" to "199" that only fill the lists; what matters is their number.
        var friends = Enumerable.Range(0, 200).ToDictionary(static i => $"{i}", static _ => FriendStatus.Ok);
        server.Do(() =>
        {
            foreach (var computer in server.Game.Get<Tables>().Computers.All)
            {
                computer.Edit(FriendRecord.Document).Players = new(friends);
            }
        });
        // A new player has five computer players as friends from the start, even though each of
        // them already has 200.
        Assert.Equal(5, Enter().Friends(isCompany: true).Length);
    }

    /// <summary>Nobody is flooded with requests, and friends are not asked again.</summary>
    [Fact]
    public void After_shared_hands_some_of_the_others_ask_to_be_friends()
    {
        var me = server.Game.Accounts.Find(Enter().Id)!;
        int friends = me.Read(FriendRecord.Document).CountPlayers(FriendStatus.Ok);
        Account[] company = [.. server.Game.Get<Tables>().Computers.All.Take(40)];
        int asked = 0;
        for (int hand = 0; hand < 400; hand++)
        {
            // Three neighbours out of 40 share each hand. The offset runs from 0 to 37, and 37 + 3
            // = 40, so there are always three of them.
            server.Game.Post(() => server.Game.Get<Friends>().AfterHand([me, .. company.Skip(hand % 38).Take(3)]));
            server.Game.RunPending();
            // Taken once, after the fourth hand, to show that requests do not all come at the
            // beginning.
            asked = hand == 3 ? me.Read(FriendRecord.Document).CountPlayers(FriendStatus.NotAccept) : asked;
        }

        Assert.InRange(asked, 0, 2);
        // Even 400 hands leave no more than three open requests, and those who were friends before
        // still are.
        Assert.Equal((3, friends), (me.Read(FriendRecord.Document).CountPlayers(FriendStatus.NotAccept), me.Read(FriendRecord.Document).CountPlayers(FriendStatus.Ok)));
    }

    [Fact]
    public void Friends_hear_when_a_computer_player_comes_and_goes()
    {
        var (an, presence) = (Enter(), server.Game.Get<Presence>());
        // Starts with a computer player who sits in no room.
        var friend = server.Game.Get<Tables>().Computers.All.First(a => server.Game.Get<Tables>().RoomOf(a) == null);
        server.Game.Post(() =>
        {
            friend.Edit(FriendRecord.Document).Players[an.Id] = FriendStatus.Ok;
            // This replaces the whole list, so that only this friend can cause news; the check
            // below allows no other id.
            server.Game.Accounts.Find(an.Id)!.Edit(FriendRecord.Document).Players = new() { [friend.Id] = FriendStatus.Ok };
        });

        bool isThere = presence.IsOnline(friend);
        // Waits for four changes, which are two arrivals and two departures, but for three days of
        // the server's clock at most.
        for (int changes = 0, passed = 0; changes < 4; passed += 20)
        {
            Assert.InRange(passed, 0, 3 * 24 * 3600);
            server.Pass(20);
            // The question keeps the link from ending in silence, and the events sent up to then
            // are there once it is answered.
            an.Caller.AskAll(Message.KeepAlive(0));
            foreach (var news in an.Caller.Events.Where(static e => e.Code == (byte)EventCode.OnOtherPlayerInfomationChange))
            {
                // Each event must turn the last known state around, so a repeated or a missed one
                // fails. The next check holds it against what the server says now.
                Assert.Equal((friend.Id, !isThere), (news.Parameters[Key.UserId], news.Parameters[Key.IsOnline]));
                isThere = presence.IsOnline(friend);
                Assert.Equal(isThere, news.Parameters[Key.IsOnline]);
                changes++;
            }

            // Without this the next round would read the same events again and take them for
            // repeated news.
            an.Caller.Events.Clear();
        }
    }

    [Fact]
    public void Others_see_the_public_record_and_only_what_is_owned_can_be_worn()
    {
        var (an, binh) = (Enter(), Enter());
        var card = an.Ask(OperationCode.GetUserUnitByUserId, (Key.UserId, binh.Id));
        Assert.IsType<byte>(card.Parameters[Key.AvatarFrame]);
        Assert.True(card.GetBool(Key.IsOnline));
        // Of another player's balances only the coins are shown.
        Assert.Equal([Key.Coin], card.GetCustomParameters(Key.UserCurrency)!.Parameters.Keys);
        Assert.Equal(1, an.Ask(OperationCode.GetUserUnitByUserId, (Key.UserId, "1")).GetShort(0));
        string best = server.Game.Get<Tables>().Computers.All.MaxBy(static a => a[CurrencyType.MMR])!.Id;
        var profile = an.Ask(OperationCode.GetUserBaseByUserId, (Key.UserId, best), (Key.RankMMR, true));
        // Ranks begin at 0 for the highest rating. The default of -1 keeps a missing rank from
        // passing as the first.
        Assert.Equal(0, profile.GetCustomParameters(Key.UserStatistic)!.GetInt(Key.RankMMR, -1));

        Assert.Equal(0, an.Ask(OperationCode.ChangeUserAvatar, (Key.AvatarType, (byte)0), (Key.Value, "5")).GetShort(0));
        // A number that is not on offer, a text that is no number, an empty value and an address
        // of the player's own choice are all refused.
        foreach (var (type, value) in new[] { (UserAvatarType.Basic, "70"), (UserAvatarType.Basic, "x"), (UserAvatarType.Facebook, ""), (UserAvatarType.Custom, "https://example.org/1.png") })
        {
            Assert.NotEqual(0, an.Ask(OperationCode.ChangeUserAvatar, (Key.AvatarType, (byte)type), (Key.Value, value)).GetShort(0));
        }

        Assert.NotEqual(0, an.Ask(OperationCode.ChangeAvatarFrame, (Key.AvatarFrame, 3)).GetShort(0));
        // The other player still sees "5", so the refused changes have left the avatar as it was.
        Assert.Equal("5", binh.Ask(OperationCode.GetUserUnitByUserId, (Key.UserId, an.Id)).GetCustomParameters(Key.UserAvatar)!.GetString(Key.Value));
    }

    /// <summary>The client tells which rank it shows; what it has not reached, nobody believes.</summary>
    [Fact]
    public void A_rank_counts_only_when_the_rating_has_reached_it()
    {
        var an = Enter();
        server.Game.Post(() =>
        {
            var account = server.Game.Accounts.Find(an.Id)!;
            account.ChangeBalance(CurrencyType.MMR, 850, "Test");
            account.Edit(PlayerRecords.Statistic).IsPlaced = true;
        });
        // With 850 more rating, 920 is out of reach and 601 is no rank although it is lower. 600
        // and then 800 are taken, and going back to 600 is refused.
        foreach (var (shown, result) in new[] { (920, 1), (601, 1), (600, 0), (800, 0), (600, 1) })
        {
            Assert.Equal(result, an.Ask(OperationCode.SetMMR, (Key.OldMMR, shown)).GetShort(0));
        }

        Assert.Equal(800, an.Return().Ask(OperationCode.GetUserBaseByUserId, (Key.UserId, an.Id)).GetCustomParameters(Key.UserStatistic)!.GetInt(Key.OldMMR));
    }

    private string Name(string id) => server.Game.Accounts.Find(id)!.DisplayName;

    private Person Enter() => new(server);

    /// <summary>Somebody who is logged in.</summary>
    private sealed class Person
    {
        private readonly TestServer server;
        private readonly string key;

        /// <summary>
        /// Without a key this makes a new account; with one it comes back to the account that the
        /// key belongs to.
        /// </summary>
        public Person(TestServer server, string? key = null)
        {
            (this.server, Caller) = (server, server.Call());
            var record = key == null ? Caller.Login() : Caller.Login((Key.SigningKey, key));
            (Id, this.key) = (record.GetString(Key.UserId)!, key ?? record.GetString(Key.SigningKey)!);
        }

        public Caller Caller { get; }
        public string Id { get; }

        public Person Return() => new(server, key);

        /// <summary>
        /// Expects the request itself to succeed, so a refusal by the rules of the game has to be
        /// read from the answer's parameters. If a key is given twice, the later value counts.
        /// </summary>
        public CustomParameter Ask(OperationCode code, params ReadOnlySpan<(byte Key, object? Value)> parameters)
        {
            var map = new Dictionary<byte, object?>();
            foreach (var (name, value) in parameters)
            {
                map[name] = value;
            }

            var answer = Caller.Ask(code, map);
            Assert.Equal(ErrorCode.Ok, answer.ReturnCode);
            return new(answer.Parameters);
        }

        public FriendErrorCode Try(OperationCode code, Person other) => (FriendErrorCode)Ask(code, (FriendKey.OtherId, other.Id)).GetShort(0);

        /// <summary>The friends who are computer players, or those who are people.</summary>
        public (string Id, FriendStatus Status)[] Friends(bool isCompany = false) =>
            [.. Ask(OperationCode.GetPlayerFriend).GetObjects(FriendKey.Players)!.Select(static r => (object?[])r!).Select(static r => ((string)r[0]!, (FriendStatus)(byte)r[1]!))
                .Where(r => server.Game.Get<Tables>().Computers.Has(server.Game.Accounts.Find(r.Item1)!) == isCompany)];

        /// <summary>
        /// Gives the ids of the first 50 at most, so a test that expects a single one also notices
        /// any further match.
        /// </summary>
        public string[] Find(string keyword) =>
            [.. Ask(OperationCode.FindFriend, (FriendKey.Keyword, keyword), (FriendKey.Skip, 0), (FriendKey.Limit, 50)).GetObjects(FriendKey.Players)!.Cast<string>()];

        /// <summary>How others have changed their relation to this player while he was here.</summary>
        public (string Id, FriendStatus Status)[] News()
        {
            Caller.Hear();
            return [.. Caller.Events.Where(static e => e.Code == (byte)EventCode.OnFriendUpdate)
                .Select(static e => ((string)e.Parameters[FriendKey.OtherId]!, (FriendStatus)(byte)e.Parameters[FriendKey.Status]!))];
        }
    }
}
