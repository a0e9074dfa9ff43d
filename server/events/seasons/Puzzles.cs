/*
 * Runs puzzles whose time is measured here from start to end, so the client reports only its
 * layout and steps. Start uses up a play and writes the account's one PlayRecord; End checks the
 * result against it, Count pays new stars and posts the time, and Answer builds the reply from
 * what was stored. A login may hand back a play that had barely begun. Boards hold times as
 * negative scores, so the fastest ranks highest and the sign is turned again on reading. OnMinute
 * keeps computer players on the boards, and Pay mails the season's prizes.
 */
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// Puzzles against the clock: the server's, which goes on while the link is lost. Stars are paid once, by mail; the boards begin anew with
/// each season.
/// </summary>
internal sealed class Puzzles(GameServer server) : Feature(server)
{
    private const int MostRows = 100;
    /// <summary>
    /// Computer players for each board. Each puzzle skips the blocks of those before it, so the
    /// puzzle at index 2 starts after the first 60.
    /// </summary>
    private const int Participants = 30;

    /// <summary>Nobody takes a piece and lays it down in less.</summary>
    private const int FastestPiece = 300;

    /// <summary>The link was lost so soon after a start that the player may not have heard of it.</summary>
    private const int Unheard = 60_000;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.StartPuzzleMiniGame, Start),
        new(OperationCode.EndPuzzleMiniGame, End),
        new(OperationCode.GetPuzzleLeaderboard, Board, IsForViewers: true),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands => [new(AdminToolCommand.DeletePuzzleRecordLeaderboard, Delete, UserRole.Administrator)];

    /// <summary>
    /// Changed fills the boards as soon as the event changes, without waiting for the next minute.
    /// The number of places follows the last prize group, so both come from the same table.
    /// </summary>
    public override IEnumerable<EventPlan> Events =>
        [new(TimedEvent.Puzzle, TimeSpan.FromDays(12)) { Ended = TimeSpan.FromDays(1), Boards = Games.Length, Places = PrizeGroups.LastPlaces[^1], Pay = Pay, Changed = _ => OnMinute() }];

    /// <summary>
    /// The position in this array doubles as the puzzle's id: Start, End and the boards go by index
    /// while Count goes by the Id of the game, so the two must agree.
    /// </summary>
    private PuzzleMiniGame[] Games => Server.Get<Configuration>().Read(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.ReadAll);
    private Season? Season => Server.Get<Timetable>().Current(TimedEvent.Puzzle);

    /// <summary>Each player's plays begin anew at midnight.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        Refresh(account);
        GiveBack(account);
        reply[Key.UserPuzzle] = Describe(account);
    }

    public override void OnMinute()
    {
        if (Season is not { Phase: EventPhase.Running, IsRepairing: false } season)
        {
            return;
        }

        double days = (Server.Clock.Now - season.Times.Start) / (double)Clock.Day;
        foreach (var (i, game) in Games.Index())
        {
            var board = Server.Get<Timetable>().Board(TimedEvent.Puzzle, i);
            // Read once before the loop: the first score set below would otherwise make the board
            // look old and keep the other computer players off it.
            bool isNew = board.Rows(0, 1).Count == 0;
            foreach (var (place, (account, form)) in Company.Order(Server, TimedEvent.Puzzle, season.Number, Participants, skip: i * Participants).Index())
            {
                // Each plays once a day, at an hour of their own, and needs half as much in the end as at first. Whoever earns the last star comes
                // among the first ten. Whom staff have taken off the board stays away.
                double plays = Math.Floor(days + (place / (double)Participants)) + 1;
                if (isNew || board.Has(account))
                {
                    // With a last star at 100,000 ms and form 1, place 0 scores 100,000 * 0.7 * 2
                    // = 140,000 on its first play, 105,000 on its second and about 93,333 on its
                    // third, which beats the star. Place 10 has the factor 1.0 and only draws near
                    // to it.
                    board.SetComputerScore(account, -(long)(game.Stars[^1].Timer * (0.7 + (0.03 * place)) * form * (1 + (1 / plays))));
                }
            }
        }
    }

    private static object? Describe(Account account) => OwnRecord.Parts(account, Key.UserPuzzle)[Key.UserPuzzle];

    private static RefusedException Refusal(PuzzleErrorCode why) => new((short)why);

    private void Refresh(Account account)
    {
        long now = Server.Clock.Now;
        // Looks first in the record as read, so that it is opened for editing only when some
        // puzzle is due.
        if (account.Read(PlayerRecords.Puzzle).Puzzles.Exists(p => p.TsNextTimeReset <= now))
        {
            foreach (var puzzle in account.Edit(PlayerRecords.Puzzle).Puzzles.Where(p => p.TsNextTimeReset <= now))
            {
                (puzzle.PlayCount, puzzle.TsNextTimeReset) = (0, Server.Clock.Tomorrow);
            }
        }
    }

    /// <summary>A play that the player may not have seen begin is free, unless its result comes all the same. Once a day: else a puzzle could be begun without limit.</summary>
    private void GiveBack(Account account)
    {
        long today = Server.Clock.Now / Clock.Day;
        // A record that was never played has a TsStart of 0, which lies far more than a minute
        // back, so it fails the last test. A login 45 seconds after a start passes, if no other
        // play was given back today.
        if (account.Read(PlayRecord.Document) is { IsDone: false, IsGivenBack: false } known && known.LastGivenBack != today && Server.Clock.Now - known.TsStart < Unheard)
        {
            var play = account.Edit(PlayRecord.Document);
            (play.IsGivenBack, play.LastGivenBack) = (true, today);
            var mine = account.Edit(PlayerRecords.Puzzle).Puzzles.First(p => p.Id == known.Id);
            // Refresh has run just before and may have set the count to 0 at midnight, so it must
            // not sink below that.
            mine.PlayCount = Math.Max(0, mine.PlayCount - 1);
        }
    }

    private void Start(Request request)
    {
        var (account, id, games) = (request.Account, request.Get<int>(PuzzleKey.Id), Games);
        if (id < 0 || id >= games.Length)
        {
            throw Refusal(PuzzleErrorCode.IdInvalid);
        }

        if (Season is not { Phase: EventPhase.Running } season)
        {
            throw Refusal(PuzzleErrorCode.PuzzleNotStart);
        }

        if (season.IsRepairing)
        {
            throw Refusal(PuzzleErrorCode.PuzzleRepairing);
        }

        // Before the count is compared, or yesterday's plays would still use up today's.
        Refresh(account);
        var record = account.Edit(PlayerRecords.Puzzle);
        var mine = record.Puzzles.Find(p => p.Id == id);
        // A puzzle that costs something must already be in the record; a free one is added at its
        // first start.
        if (mine == null)
        {
            if (!games[id].IsFree)
            {
                throw Refusal(PuzzleErrorCode.IdNotUnlock);
            }

            mine = new() { Id = (byte)id, TsNextTimeReset = Server.Clock.Tomorrow };
            record.Puzzles.Add(mine);
        }

        if (mine.PlayCount >= games[id].MaxPlayCount)
        {
            throw Refusal(PuzzleErrorCode.NotEnoughtPlayCount);
        }

        // Counted at the start, so a play that is never finished is used up as well.
        mine.PlayCount++;
        // This replaces the play before, finished or not, so only the puzzle begun last can be
        // ended. LastGivenBack is left alone, because the limit of one a day must outlive a new
        // start.
        var play = account.Edit(PlayRecord.Document);
        (play.Id, play.Season, play.TsStart, play.IsDone, play.IsGivenBack) = (id, season.Number, Server.Clock.Now, false, false);
        request.Answer(0, new() { [Key.UserPuzzle] = Describe(account) });
    }

    /// <summary>A result that is sent again, because its answer was lost, is answered like the first time.</summary>
    private void End(Request request)
    {
        var (account, id, steps) = (request.Account, request.Get<int>(PuzzleKey.Id), request.Get<int>(PuzzleKey.Steps));
        var known = account.Read(PlayRecord.Document);
        if (known.TsStart == 0 || known.Id != id || Games.ElementAtOrDefault(id) is not { } game)
        {
            throw Refusal(PuzzleErrorCode.PuzzleNotStart);
        }

        if (!known.IsDone)
        {
            long time = Server.Clock.Now - known.TsStart;
            // A puzzle of 20 pieces needs at least 20 steps and 6,000 ms. A refused result leaves
            // the play open, so a correct one can still follow, with the clock running on.
            if (!IsSolved(game, request.Get<object?[]>(PuzzleKey.Pieces)) || steps < game.PuzzleItems.Length || time < game.PuzzleItems.Length * FastestPiece)
            {
                throw Refusal(PuzzleErrorCode.IdInvalid);
            }

            // The time is kept as an int, which milliseconds would overflow after some 24 days.
            Count(account, game, (int)Math.Min(int.MaxValue, time));
        }

        Answer(request, id);
    }

    /// <summary>
    /// The rows must be as many as the pieces, each must name a piece at its own place, and no
    /// piece may come twice. Of two pieces, the first one sent twice passes the first two tests but
    /// leaves one distinct id instead of two. The distinct count has to come last: its casts would
    /// throw on a row of the wrong shape, which the middle test turns away.
    /// </summary>
    private static bool IsSolved(PuzzleMiniGame game, object?[] pieces) =>
        pieces.Length == game.PuzzleItems.Length
        && pieces.All(row => row is object?[] { Length: 3 } r && r[0] is byte piece && r[1] is byte x && r[2] is byte y && Array.Exists(game.PuzzleItems, p => p.Id == piece && p.X == x && p.Y == y))
        && pieces.DistinctBy(static row => (byte)((object?[])row!)[0]!).Count() == pieces.Length;

    /// <summary>Adds up the gifts of each currency.</summary>
    internal static Gift[] Together(Gift[] gifts) =>
    [
        .. gifts.Where(static g => g._GiftType.Currency() != null).GroupBy(static g => g._GiftType, static g => g.Value).Select(static g => new Gift(g.Key, g.Sum())),
        .. gifts.Where(static g => g._GiftType.Currency() == null),
    ];

    /// <summary>
    /// Runs once for each play, as End calls it only while IsDone is false.
    /// </summary>
    private void Count(Account account, PuzzleMiniGame game, int time)
    {
        var play = account.Edit(PlayRecord.Document);
        var mine = account.Edit(PlayerRecords.Puzzle).Puzzles.First(p => p.Id == game.Id);
        int stars = game.StarsFor(time);
        // StarId is the highest number of stars reached so far, so it must be read before it is
        // raised below. Whoever had 1 and now reaches 3 is paid for the second and third; whoever
        // had 3 and reaches 2 gets nothing.
        Gift[] gifts = Together([.. game.Stars[..stars].Skip(mine.StarId).SelectMany(static s => s.Gifts)]);
        // The result came after all, so a play that was given back counts again.
        mine.PlayCount += play.IsGivenBack ? 1 : 0;
        (play.IsDone, play.Time, play.Gifts) = (true, time, gifts);
        // 0 means that there is no time yet; without this case the minimum would stay 0.
        mine.HighestTimer = mine.HighestTimer == 0 ? time : Math.Min(mine.HighestTimer, time);
        mine.StarId = Math.Max(mine.StarId, stars);
        if (gifts.Length > 0)
        {
            Server.Get<Mail>().Send(new("mailbox_puzzle_star_title", "mailbox_puzzle_star_content", $"Puzzle {game.Id} stars {stars}") { Replaces = [("$stars", $"{stars}")], Gifts = gifts }, account);
        }

        var board = Server.Get<Timetable>().Board(TimedEvent.Puzzle, game.Id);
        // A play that outlasts its season keeps its stars and best time but enters no board,
        // neither the old one nor that of a later season.
        if (Season is { Phase: EventPhase.Running } season && season.Number == play.Season)
        {
            board.Reach(account, -time);
        }
    }

    private void Answer(Request request, int id)
    {
        var (account, play) = (request.Account, request.Account.Read(PlayRecord.Document));
        // The board is that of the play's season, so a result sent again after a new season has
        // begun is still compared with its own rivals.
        var board = Server.Get<Timetable>().Board(TimedEvent.Puzzle, id, play.Season);
        // The sums only tell what the mail has brought and change no balance. With no row on the
        // board the best time is the player's own, and a place of -1 means not on the board.
        request.Answer(0, new()
        {
            [Key.Coin] = Sum(GiftType.Coin),
            [Key.Gem] = Sum(GiftType.Gem),
            [Key.Key] = Sum(GiftType.Key),
            [Key.UserPuzzle] = new Dictionary<byte, object?>((Dictionary<byte, object?>)Describe(account)!)
            {
                [PuzzleKey.Time] = play.Time,
                [PuzzleKey.Best] = board.Rows(0, 1) is [var best] ? (int)-best.Score : play.Time,
                [PuzzleKey.OwnBest] = account.Read(PlayerRecords.Puzzle).Puzzles.First(p => p.Id == id).HighestTimer,
                [PuzzleKey.Place] = board.Of(account)?.Place ?? -1,
            },
        });

        int Sum(GiftType type) => play.Gifts.Where(g => g._GiftType == type).Sum(static g => g.Value);
    }

    private void Board(Request request)
    {
        int id = request.Get<int>(PuzzleKey.Id);
        if (id < 0 || id >= Games.Length)
        {
            throw Refusal(PuzzleErrorCode.IdInvalid);
        }

        var board = Server.Get<Timetable>().Board(TimedEvent.Puzzle, id);
        // A negative skip begins at the top, and a limit of 500 gives 100 rows. The player's own
        // row is added apart, as it may lie outside this page.
        var rows = board.Rows(Math.Max(0, request.Get<int>(PuzzleKey.Skip)), Math.Clamp(request.Get<int>(PuzzleKey.Limit), 0, MostRows));
        var answer = new Dictionary<byte, object?> { [PuzzleKey.Rows] = rows.Select(static r => (object?)new object?[] { r.Player, (int)-r.Score }).ToArray() };
        if (board.Of(request.Account) is { } own)
        {
            answer[PuzzleKey.Own] = new object?[] { own.Place, (int)-own.Score };
        }

        request.Answer(0, answer);
    }

    private void Delete(Request request)
    {
        // A computer player removed here stays away while the board has other rows, as OnMinute
        // then renews only those still on it.
        bool isDeleted = Server.Get<Timetable>().Board(TimedEvent.Puzzle, request.Get<int>(PuzzleKey.Puzzle)).Remove(request.Get<string>(PuzzleKey.Player));
        request.Answer((short)(isDeleted ? PuzzleErrorCode.Ok : PuzzleErrorCode.IdInvalid));
    }

    private void Pay(Account account, EventPlace place)
    {
        var prizes = Server.Get<Configuration>().Read(ConfigGameType.PuzzleSeasonFinalRewardConfigVersion, PuzzlePrizes.Read);
        // Places count from 0 and each bound is exclusive. With bounds of 1, 3 and 10, place 2
        // falls into group 1 and is told as rank 3. Beyond the last bound the index is -1, which
        // finds no gifts, so no mail is sent.
        int group = Array.FindIndex(PrizeGroups.LastPlaces, last => place.Place < last);
        if (prizes.ElementAtOrDefault(place.Board)?.ElementAtOrDefault(group) is { } gifts)
        {
            Server.Get<Mail>().Send(
                new("mailbox_puzzle_title", "mailbox_puzzle_content", $"Puzzle {place.Board} season {place.Season}") { Replaces = [("$rank", $"{place.Place + 1}")], Gifts = gifts },
                account);
        }
    }
}

/// <summary>The play at hand, or the last one with its result.</summary>
internal sealed class PlayRecord
{
    public static readonly Document<PlayRecord> Document = new("puzzle_play", PlayJson.Default.PlayRecord);

    public int Id { get; set; }
    public int Season { get; set; }

    /// <summary>By the server's clock; 0 before the first.</summary>
    public long TsStart { get; set; }
    /// <summary>
    /// Cleared by Start and set by Count. Once true, End answers from Time and Gifts without
    /// judging the result again.
    /// </summary>
    public bool IsDone { get; set; }

    /// <summary>It is not among the plays of the day: the link was lost when it had only begun.</summary>
    public bool IsGivenBack { get; set; }

    /// <summary>The day on which that happened last, counted from 1970 by the server's clock.</summary>
    public long LastGivenBack { get; set; }

    /// <summary>In milliseconds.</summary>
    public int Time { get; set; }

    /// <summary>What its new stars have paid.</summary>
    public Gift[] Gifts { get; set; } = [];
}

[JsonSerializable(typeof(PlayRecord))]
internal sealed partial class PlayJson : JsonSerializerContext;
