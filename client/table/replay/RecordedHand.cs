using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// A hand as the server's log tells it, and what of it is to be seen at a time. Anything may be missing in the document or make no sense:
/// the rest is there all the same.
/// </summary>
public sealed class RecordedHand
{
    private const int Seats = 4;

    /// <summary>How long something counts as just happening, in ms.</summary>
    private const double Passing = 500;

    /// <summary>All that changes how the table stands.</summary>
    private readonly List<SimulateDetailStepBase> simulateDetailStepLst = [];

    /// <summary>All that only passes by: emoji, things thrown, words.</summary>
    private readonly List<SimulateDetailStepBase> subSimulateDetailStepLst = [];

    public RecordedHand(JsonElement json)
    {
        (HandId, LastHandId, ShuffleId) = (json.Text("HandId"), json.Text("LastHandId"), json.Text("ShuffleId"));
        (GamePlayMode, GameMode) = ((ThirteenCardGamePlayMode)json.Byte("GamePlayMode"), (ThirteenCardGameMode)json.Byte("GameMode"));
        (IsRank, IsVisible, HandCount) = (json.Bool("IsRank"), json.Bool("IsVisible"), json.Int("HandCount"));
        Wager = json.Long(IsTournament ? "ChipWager" : "CoinWager");
        Read(json.Rows("Details"));
        long[] times = [.. simulateDetailStepLst.Concat(subSimulateDetailStepLst).Select(static s => s.TsCreate)];
        TsCreate = json.Long("TsCreate", times.DefaultIfEmpty().Min());
        TsEndGame = Math.Max(TsCreate, json.Long("TsEndGame", times.DefaultIfEmpty().Max()));
    }

    public string HandId { get; }

    /// <summary>The hand before at the same table; empty for the first one.</summary>
    public string LastHandId { get; }
    public string ShuffleId { get; }
    public ThirteenCardGamePlayMode GamePlayMode { get; }
    public ThirteenCardGameMode GameMode { get; }
    public bool IsTournament => GamePlayMode == ThirteenCardGamePlayMode.Tournament;
    public bool IsRank { get; }
    public bool IsVisible { get; }

    /// <summary>The number of the hand in a series.</summary>
    public int HandCount { get; }

    /// <summary>Coins, or chips.</summary>
    public long Wager { get; }
    public long TsCreate { get; }
    public long TsEndGame { get; }

    /// <summary>
    /// The steps that lead to the state of the table at a time: the last one that tells of the whole table, and all that followed. Before the first
    /// such step, the first one is shown already.
    /// </summary>
    public List<SimulateDetailStepBase> StepsAt(double ts)
    {
        if (simulateDetailStepLst.Count == 0)
        {
            return [];
        }

        int next = simulateDetailStepLst.FindIndex(s => s.TsCreate >= ts);
        int last = next < 0 ? simulateDetailStepLst.Count - 1 : Math.Max(0, next - 1);
        int whole = Math.Max(0, simulateDetailStepLst.FindLastIndex(last, static s => s is SimulateDetailTableStep));
        return simulateDetailStepLst[whole..(last + 1)];
    }

    /// <summary>What is just being said, shown and thrown.</summary>
    public List<SimulateDetailStepBase> PassingAt(double ts) => subSimulateDetailStepLst.FindAll(s => s.TsCreate < ts && ts < s.TsCreate + Passing);

    /// <summary>What has been said so far.</summary>
    public IEnumerable<SimulateDetailOnChatStep> ChatUntil(double ts) => subSimulateDetailStepLst.OfType<SimulateDetailOnChatStep>().Where(s => s.TsCreate < ts);

    private void Read(IEnumerable<JsonElement> steps)
    {
        // How the seats stand, and what each player is known to hold.
        var seats = new SimulateDetailSeat?[Seats];
        var purses = new ShortUserCurrency?[Seats];
        foreach (var json in steps)
        {
            switch ((HandLogEventCode)json.Byte("EventCode"))
            {
                case HandLogEventCode.OnStartGame:
                    seats = BySeat<SimulateDetailSeat>(json, static (seat, _) => new SimulateDetailOnStartGamePlayer(seat));
                    purses = [.. seats.Select(static s => s?.Balances)];
                    simulateDetailStepLst.Add(new SimulateDetailOnStartGameStep(json, seats));
                    break;
                case HandLogEventCode.OnUpdateGame:
                    var updated = BySeat<SimulateDetailSeat>(json, (seat, i) => new SimulateDetailOnUpdateGamePlayer(seat, purses[i] ?? ShortUserCurrency.None));

                    // A step tells nothing of seats that don't play: they stay as they were.
                    seats = [.. updated.Zip(seats, static (now, before) => now ?? before)];
                    simulateDetailStepLst.Add(new SimulateDetailOnUpdateGameStep(json, seats));
                    break;
                case HandLogEventCode.OnEndGame:
                    var ended = BySeat(json, static (seat, _) => new SimulateDetailOnEndGamePlayer(seat));
                    purses = [.. ended.Select(static s => s?.Balances)];
                    simulateDetailStepLst.Add(new SimulateDetailOnEndGameStep(json, ended));
                    break;
                case HandLogEventCode.OnBlockTwo:
                    var paid = new SimulateDetailOnBlockTwoStep(json);
                    Array.ForEach(paid.Details, p => Put(purses, p.PlayerId, p.Balances));
                    simulateDetailStepLst.Add(paid);
                    break;
                case HandLogEventCode.OnPlayerJoinRoom:
                    var come = new SimulateDetailOnPlayerJoinRoomStep(json);
                    seats = Put([.. seats], come.SimulateDetailPlayer.PlayerId, come.SimulateDetailPlayer);
                    simulateDetailStepLst.Add(come);
                    break;
                case HandLogEventCode.OnPlayerLeaveRoom:
                    var gone = new SimulateDetailOnPlayerLeaveRoomStep(json);
                    seats = Put([.. seats], gone.SimulateDetailPlayer.PlayerId, null);
                    simulateDetailStepLst.Add(gone);
                    break;
                case HandLogEventCode.OnSendRPCForRoom:
                    subSimulateDetailStepLst.Add(new SimulateDetailOnSendRPCForRoomStep(json));
                    break;
                case HandLogEventCode.OnChat:
                    subSimulateDetailStepLst.Add(new SimulateDetailOnChatStep(json));
                    break;
            }
        }
    }

    private static T?[] BySeat<T>(JsonElement json, Func<JsonElement, int, T> read)
        where T : SimulateDetailPlayerBase
    {
        var seats = new T?[Seats];
        foreach (var (i, seat) in json.Rows("Details").Take(Seats).Index())
        {
            seats[i] = seat.Text("UserId").Length > 0 ? read(seat, i) : null;
        }

        return seats;
    }

    /// <summary>Seats that no table has are passed over.</summary>
    private static T?[] Put<T>(T?[] seats, int seat, T? value)
    {
        if ((uint)seat < Seats)
        {
            seats[seat] = value;
        }

        return seats;
    }
}
