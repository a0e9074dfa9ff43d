/*
 * Brings the table of a recorded hand to the time of the control bar on each frame.
 * OnUpdateDetailRoom asks the hand for the steps behind that time, applies those that come after
 * lastSimulateDetailStep, then shows the passing ones, the chat and the time bar of the turn.
 * OnUpdateSimulateDetail hands each step to the method for its kind, and these fill the seats and
 * the piles. Moving back needs no undoing, because the list of steps begins with a whole table
 * where one is recorded. ShowAnew has to clear the remembered state before another hand is
 * followed.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The table follows the time of the bar, whatever has moved it: the record tells which steps belong to a time, and those that are not seen yet
/// are shown.
/// </summary>
public partial class SimulateRoomPopup
{
    private const double TurnTime = SharedRules.TurnTime;
    private const double FlyTime = 0.3;
    private const double CallTime = 1.75;
    private const double ResultFlight = 1.5;

    /// <summary>How large a play begins that comes from a seat.</summary>
    private const double SmallPlay = 0.85;

    /// <summary>It is nobody's turn.</summary>
    private const int Nobody = -1;

    /// <summary>A step of time that is longer, in ms, or goes back, is a leap.</summary>
    private const double Leap = 1000;
    /// <summary>
    /// The step applied last, compared by reference; null makes the next update apply its whole
    /// list.
    /// </summary>
    private SimulateDetailStepBase? lastSimulateDetailStep;
    private List<SimulateDetailStepBase> lastSimulateSubDetailSteps = [];
    private List<SimulateDetailOnChatStep> simulateChatItemLst = [];
    private int currentPlayerIdTurn;
    private long currentPlayerTimerTurn;
    /// <summary>
    /// The time of the last update, against which a leap is measured.
    /// </summary>
    private double shownTs;

    /// <summary>The plays on the table, the oldest first.</summary>
    public IEnumerable<IReadOnlyList<CustomCard>> ShownPlays => playPiles.Shown;

    /// <summary>A seat by its number; none for numbers that no seat has.</summary>
    public SimulatePlayerController? SeatOf(int playerId) => (uint)playerId < simulatePlayerControllers.Length ? simulatePlayerControllers[playerId] : null;

    protected override void OnFrame() => OnUpdateDetailRoom(simulateControlController.CurrentTs);

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        // The next update then starts again from a whole table, and winnings that land before it
        // no longer match their step in Pay.
        lastSimulateDetailStep = null;
    }

    /// <summary>Another hand: nothing of the last one stays.</summary>
    private void ShowAnew()
    {
        (lastSimulateDetailStep, lastSimulateSubDetailSteps, currentPlayerIdTurn, shownTs) = (null, [], Nobody, double.MaxValue);
        Array.ForEach(simulatePlayerControllers, static s => s.Item = null);
        OnUpdateCardWasFight([]);
        ShowChat([]);
        // shownTs now stands above any real time, so this update counts as a leap back and clears
        // what was just said or paid.
        OnUpdateDetailRoom(simulateControlController.CurrentTs);
    }

    private void OnUpdateDetailRoom(double ts)
    {
        if (hand == null)
        {
            return;
        }

        // Normal play stays below the limit: at X4 a frame of 0.016 s moves 64 ms, and only one
        // longer than 250 ms would count as a leap.
        if (ts < shownTs || ts > shownTs + Leap)
        {
            Array.ForEach(simulatePlayerControllers, static s => s.HideMoment());
            lookerChatTextController.IsVisible = false;
        }

        shownTs = ts;
        var steps = hand.StepsAt(ts);
        // With steps A, B, C and B applied last, seen is 1 and only C follows. If the last step
        // isn't in the list, after moving back or past a newer whole table, IndexOf gives -1 and
        // everything is applied from the start of the list.
        int seen = lastSimulateDetailStep == null ? -1 : steps.IndexOf(lastSimulateDetailStep);
        steps.Skip(seen + 1).ToList().ForEach(OnUpdateSimulateDetail);

        // Comes after the seats are up to date, since passing steps look up who sits where. A step
        // stays in this list for 500 ms of the record, so the ones already there a frame ago are
        // left out and each is shown as it enters.
        var passing = hand.PassingAt(ts);
        passing.Except(lastSimulateSubDetailSteps).ToList().ForEach(OnUpdateSimulateSubDetail);
        lastSimulateSubDetailSteps = passing;

        var chat = hand.ChatUntil(ts).ToList();
        // Comparing counts is enough: within a hand, the lines before an earlier time are all
        // among those before a later one, so equal counts mean the same lines.
        if (chat.Count != simulateChatItemLst.Count)
        {
            ShowChat(chat);
        }

        // Half of TurnTime before the turn ends, the bar stands at 0.5. Nobody finds no seat, so
        // no bar moves.
        SeatOf(currentPlayerIdTurn)?.SetTimeBar((currentPlayerTimerTurn - ts) / TurnTime);
    }

    private void ShowChat(List<SimulateDetailOnChatStep> lines) => simulateChatRoomController.OnUpdateChat(simulateChatItemLst = lines);

    private void OnUpdateSimulateDetail(SimulateDetailStepBase step)
    {
        // Set before the step is shown, because Pay compares against it when winnings land.
        lastSimulateDetailStep = step;
        switch (step)
        {
            case SimulateDetailTableStep table:
                OnTable(table);
                break;
            case SimulateDetailOnBlockTwoStep paid:
                OnBlockTwo(paid);
                break;
            case SimulateDetailOnEndGameStep end:
                OnEndGame(end);
                break;
            case SimulateDetailOnPlayerJoinRoomStep { SimulateDetailPlayer: var player }:
                Sit(SeatOf(player.PlayerId), player);
                break;
            case SimulateDetailOnPlayerLeaveRoomStep { SimulateDetailPlayer: var player }:
                Sit(SeatOf(player.PlayerId), null);
                break;
        }
    }

    private void OnTable(SimulateDetailTableStep step)
    {
        (currentPlayerIdTurn, currentPlayerTimerTurn) = (step.IdTurn, step.TimerTurn);
        foreach (var (seat, record) in simulatePlayerControllers.Zip(step.Details))
        {
            // A whole table shows a hand under way, so the result of an end shown earlier has to
            // go.
            seat.HidePosition();
            Sit(seat, record);
        }

        // Must be checked before the piles are replaced below, or the counts would no longer
        // differ.
        if (step.CurrentCards.Length != playPiles.Shown.Count())
        {
            textInTableController.Hide();
        }

        OnUpdateCardWasFight(step.CurrentCards);
    }

    private static void Sit(SimulatePlayerController? seat, SimulateDetailSeat? record)
    {
        // Runs for null as well, which empties and hides the seat.
        Give(seat, record);
        if (record != null)
        {
            seat?.SetEndTurnState(record.EndTurnState);
            seat?.SetRemainCard(record.RemainCards);
            // The seat whose turn it is gets its bar back at the end of the same update.
            seat?.SetTimeBar(0);
        }
    }

    /// <summary>The seat counts to what the record tells.</summary>
    private static void Give(SimulatePlayerController? seat, SimulateDetailPlayerBase? record) =>
        seat?.Item = record == null ? null : new(Api.GetUserUnitFromUserId(record.UserId), record);

    private void OnBlockTwo(SimulateDetailOnBlockTwoStep step)
    {
        MusicManager.PlaySFS(MusicType.TolvaskWinnerSFX);
        foreach (var record in step.Details)
        {
            var seat = SeatOf(record.PlayerId);
            // Brings new balances only; the cards and the turn state stay as they were.
            Give(seat, record);
            seat?.SetCoinBlockHeo(hand!.IsTournament ? record.Chip : record.Coin);
        }
    }

    private void OnEndGame(SimulateDetailOnEndGameStep step)
    {
        // The bar is emptied while the seat can still be found; forgetting the turn then keeps
        // later frames from filling it again.
        SeatOf(currentPlayerIdTurn)?.SetTimeBar(0);
        currentPlayerIdTurn = Nobody;
        // Only seats that took part count: with one of four null, the place is judged among 3.
        int numberInGame = step.Details.Count(static r => r != null);
        foreach (var (seat, record) in simulatePlayerControllers.Zip(step.Details))
        {
            if (record == null)
            {
                continue;
            }

            var result = record.EndResult;
            seat.SetEndTurnState(EndTurnState.DANGDANH);
            // Null leaves a gain out: no coins in a tournament, and a rating only in ranked hands
            // outside tournaments.
            seat.SetPosition(
                record.RankId, numberInGame, hand!.IsTournament ? null : result.Coin, step.IsGoWhite, hand is { IsTournament: false, IsRank: true } ? result.MMR : null);
            // The stars for first place are as many as HandCount. The record holds no balance for
            // them, so nothing is counted when they land.
            if (hand.GameMode == ThirteenCardGameMode.AnnihilationMode && record.RankId == 0)
            {
                CurrencyEffectManager.SetCurrencyEffect(starTransf, seat.CoinEndTransf, hand.HandCount, ResultFlight, CurrencyType.Star, static () => { });
            }

            Pay(step, seat, record);
        }
    }

    /// <summary>What was won flies, and counts when it lands; what was lost is gone at once.</summary>
    private void Pay(SimulateDetailOnEndGameStep step, SimulatePlayerController seat, SimulateDetailOnEndGamePlayer record)
    {
        var result = record.EndResult;
        (Control To, long Amount, CurrencyType Type)[] won =
        [
            (seat.CoinEndTransf, result.Coin, CurrencyType.Coin), (seat.PigSkinEndTransf, result.PigSkin, CurrencyType.PigSkin), (seat.ChipEndTransf, result.Chip, CurrencyType.Chip),
        ];
        // With nothing to fly, the new balances show at once.
        if (won.All(static w => w.Amount <= 0))
        {
            Give(seat, record);
            return;
        }

        // One win delays the whole record: with Coin -300 and PigSkin 2, both balances change when
        // the pig skins land. Where several kinds fly, each landing gives the same record again.
        foreach (var (to, amount, type) in won.Where(static w => w.Amount > 0))
        {
            CurrencyEffectManager.SetCurrencyEffect(seat, to, amount, ResultFlight, type, () =>
            {
                // Meanwhile the table may show another moment, or another hand.
                if (lastSimulateDetailStep == step)
                {
                    Give(seat, record);
                }
            });
        }
    }

    /// <summary>
    /// Flights shorten with the speed, 0.3 at X1 and 0.075 at X4, to keep up with the record. A
    /// play whose seat number no seat has starts from the middle.
    /// </summary>
    private void OnUpdateCardWasFight(ShortSimulateCard[] cardWasFights) => playPiles.Show(
        [.. cardWasFights.Select(play => (play.Content, SeatOf(play.PlayerId)?.GetRemainCardPos(Cards) ?? TablePlaces.Middle, SmallPlay))],
        FlyTime / simulateControlController.Speed, CallTime);

    private void OnUpdateSimulateSubDetail(SimulateDetailStepBase step)
    {
        switch (step)
        {
            // Words from somebody seated appear at the seat; the next case takes the rest, such as
            // those of spectators.
            case SimulateDetailOnChatStep chat when SeatOfUser(chat.SimulateDetailPlayer.UserId) is { } seat:
                seat.SetChatContent(chat.Message);
                break;
            case SimulateDetailOnChatStep chat:
                lookerChatTextController.Show(chat.Message, false);
                break;
            // Emoji and throws need an occupied seat to come from, and a throw also needs its
            // target seated; otherwise nothing is shown.
            case SimulateDetailOnSendRPCForRoomStep sent when SeatOf(sent.SimulateDetailPlayer.PlayerId) is { Item: not null } sender:
                if (sent.RPCType == RPCType.UseEmoji)
                {
                    sender.SetEmoji(sent.Type, sent.Id);
                }
                else if (sent.RPCType == RPCType.ThrowTomato && SeatOfUser(sent.TargetUserId) is { } target)
                {
                    sender.SetThrow(sent.Id, Thrown.MiddleOf(target.AvatarTransf));
                }

                break;
        }
    }

    /// <summary>
    /// An empty seat has an empty UserId, so without the length check an empty id would match the
    /// first empty seat.
    /// </summary>
    private SimulatePlayerController? SeatOfUser(string userId) => userId.Length == 0 ? null : Array.Find(simulatePlayerControllers, s => s.UserId == userId);
}
