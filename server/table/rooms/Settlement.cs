/*
 * Books the outcome of hands in the players' records, quests and ratings, and in the server's
 * tally. It holds no state of its own: it edits the records of the accounts it is given. TableHand
 * calls CountBlockedTwos while the hand still runs, whenever 2s are beaten. At the end it calls
 * Rate, where the rules give a rating change, and CountResult for each seat, then TallyHand once
 * for the whole hand.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What a hand leaves in the records of those who played it.</summary>
internal static class Settlement
{
    /// <summary>Counts a finished hand for one player.</summary>
    /// <param name="change">The coins or chips won, or lost.</param>
    public static void CountResult(Account account, RoomKind kind, int place, long change, bool isWhite, bool holdsTwo)
    {
        var statistic = account.Edit(PlayerRecords.Statistic);
        var achievement = account.Edit(PlayerRecords.Achievement);
        // A hand with a change of 0 counts as a battle, but as neither won nor lost.
        achievement.BattleCount++;
        if (change > 0)
        {
            statistic.Win++;
            // In a tournament the change is in chips, which must not go into the coins gained.
            achievement.GainCoin += kind.IsTournament ? 0 : change;
        }
        else if (change < 0)
        {
            statistic.Lose++;
        }

        if (holdsTwo)
        {
            // Goes up by one for the hand, however many 2s were left.
            statistic.HoldPig++;
        }

        Quest(account, kind.Mode == ThirteenCardGameMode.CardCountMode ? QuestType.CardCountD0 : QuestType.BasicD0);
        if (place == 0)
        {
            achievement.FirstWin++;
            Quest(account, QuestType.FirstWinW0);
        }

        // isWhite describes the whole hand, so the place must be checked too: the losers get the
        // same flag.
        if (place == 0 && isWhite)
        {
            achievement.GoWhite++;
            Quest(account, QuestType.GoWhiteW1);
        }

        if (kind.IsRank)
        {
            statistic.RankBattle++;
            // A ranked win goes by the change, not by first place: a player in second place with a
            // gain counts too.
            if (change > 0)
            {
                statistic.RankWin++;
                Quest(account, QuestType.WinRankD1);
            }
        }

        if (kind.IsTournament)
        {
            var tournament = account.Edit(PlayerRecords.Tournament);
            tournament.BattleCount++;
            if (place == 0)
            {
                tournament.WinCount++;
                achievement.TournamentWin++;
                Quest(account, QuestType.WinTournamentW2);
            }
        }
    }

    /// <summary>Counts how a hand has ended, for staff.</summary>
    public static void TallyHand(GameServer server, RoomKind kind, HandResult result, IReadOnlyList<Player> players, bool hasBeatenTwo)
    {
        var tally = server.Get<Tally>();
        // Each hand falls under one heading; a white win goes before a beaten 2 when both are
        // true.
        tally.Count(Tally.Hands, result.IsWhite ? Tally.White : hasBeatenTwo ? Tally.Beaten : Tally.Plain);
        tally.Count(Tally.Hands, Tally.Locked, result.Seats.Count(static s => s.Place == HandPlace.Locked));
        if (!kind.IsRank)
        {
            return;
        }

        // Players who are locked, or lose at once, share the last place.
        foreach (var seat in result.Seats)
        {
            var statistic = players.First(p => p.Seat == seat.Seat).Account.Edit(PlayerRecords.Statistic);
            // Places count from 0 and are cut to the last one: with four players, whatever lies
            // above 3 becomes 3. The index found in RankPlaces is also the index in Places, so
            // RankPlaces needs a pair for each table size and place that can occur.
            int place = Array.FindIndex(StatisticRecord.RankPlaces, p => p.Players == players.Count && p.Place == Math.Min(seat.Place, players.Count - 1));
            statistic.Places[place]++;
            statistic.RankWhite += result.IsWhite && seat.Place == 0 ? 1 : 0;
        }
    }

    /// <summary>A player has beaten 2s with a special combination.</summary>
    public static void CountBlockedTwos(Account winner, int twos)
    {
        // Vessok counts the event and CatchPig the cards: two 2s beaten at once add 1 and 2.
        winner.Edit(PlayerRecords.Statistic).Vessok++;
        var achievement = winner.Edit(PlayerRecords.Achievement);
        achievement.Vessok++;
        achievement.CatchPig += twos;
        Quest(winner, QuestType.VessokD2);
        Quest(winner, QuestType.CatchPigD2, twos);
    }

    /// <summary>Changes the rating after a ranked hand; gives the change.</summary>
    public static int Rate(Account account, int change, string reason)
    {
        int old = Ranking.Of(account);
        // The rating stops at 0, and the caller gets the change that really happened: from 10 with
        // a change of -25 it goes to 0, and -10 is returned.
        int rating = Math.Max(0, old + change);
        // Measured from the raw balance, which may differ from what Ranking.Of gives. If Of gave
        // 1000 for a balance of 0, a change of 20 would book 1020, so the balance ends at the new
        // rating.
        account.ChangeBalance(CurrencyType.MMR, rating - account[CurrencyType.MMR], reason);
        var achievement = account.Edit(PlayerRecords.Achievement);
        achievement.HighestMMR = Math.Max(achievement.HighestMMR, rating);
        return rating - old;
    }

    private static void Quest(Account account, QuestType quest, int count = 1) => account.Edit(PlayerRecords.Quest).CountQuest(quest, count);
}
