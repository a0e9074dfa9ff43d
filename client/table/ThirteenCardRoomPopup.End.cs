/*
 * Shows money moving between seats when a 2 is beaten and when a hand ends, then readies the table
 * for the next hand. Winnings go through Pay and Fly, which start a flight and write the new total
 * only when it lands. OnEndGame closes the hand, shows each seat's result and, at a live table,
 * starts two routines side by side: IEEndGame, which later leaves or resets the table, and
 * TellOwnResult, which shows the player's own win or loss.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Money that moves at the table: for beaten 2s, and at the end of a hand.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double BlockTwoFlight = 0.6;
    private const double ResultFlight = 1.5;
    private const double ShortFlight = 0.7;
    private const double LeaveAfter = 3;
    /// <summary>
    /// Counted from the end of LeaveAfter, not from the end of the hand: a table that plays on is
    /// reset after 3 + 3.5 = 6.5, while a finished one is left after 3.
    /// </summary>
    private const double ResetAfter = 3.5;

    /// <summary>The last play is seen before the result is told.</summary>
    private const double BeforeResult = 0.7;
    private const double AfterResult = 0.5;
    private const double ResultFade = 0.25;

    /// <summary>As long as the results stand.</summary>
    private const double WinNotice = LeaveAfter + ResetAfter;
    private Routine? coEndGame;
    /// <summary>
    /// Kept so that HideOwnResult can stop the routine midway.
    /// </summary>
    private Routine? coOwnResult;

    /// <summary>
    /// SetMoney and Pay choose between chips and coins by the same flag; the three must agree, or
    /// the wrong counter would be paid.
    /// </summary>
    private CurrencyType Money => IsTournament ? CurrencyType.Chip : CurrencyType.Coin;

    private void OnBlockTwo(CustomParameter data)
    {
        // Exactly two entries are expected, the loser first; anything else is ignored.
        if (data.GetObjects(RoomKey.BlockedTwo) is not [var loser, var winner])
        {
            return;
        }

        if (SeatPayment.Read(loser) is { } loss && SeatOf(loss.Seat) is { } losing)
        {
            // Nothing flies to the loser, so the new total is written at once; if the message has
            // none, the old one stays.
            if (losing.Item is { } player && loss.Total is { } total)
            {
                SetMoney(player, total);
            }

            losing.SetCoinBlockHeo(loss.Change);
            if (isRank && !IsTournament)
            {
                // The losing sound is for the player who lost; everybody else, spectators
                // included, hears the winning one.
                MusicManager.PlaySFS(!IsLooker && losing.Item == Api.LocalPlayer ? MusicType.TolvaskLoserSFX : MusicType.TolvaskWinnerSFX);
            }
        }

        if (SeatPayment.Read(winner) is { } gain && SeatOf(gain.Seat) is { } winning)
        {
            if (IsTournament && winning.Item != null)
            {
                // Chips fly without a sound of their own.
                MusicManager.PlaySFS(MusicType.CoinsBeingCollectedSFX);
            }

            Pay(winning, gain.Change, gain.Total, BlockTwoFlight);
            if (gain.PigSkins is { } skins)
            {
                Fly(winning, winning.PigSkinEndTransf, skins, BlockTwoFlight, CurrencyType.PigSkin, p => p.UserUnit.UserCurrency.PigSkin = gain.TotalPigSkins ?? p.UserUnit.UserCurrency.PigSkin);
            }

            winning.SetCoinBlockHeo(gain.Change);
        }
    }

    /// <summary>
    /// The total replaces the balance and is not added to it, so writing the same total twice
    /// changes nothing.
    /// </summary>
    private void SetMoney(PhotonPlayer player, long total)
    {
        if (IsTournament)
        {
            player.UserUnit.UserTournamentInfo.Chip = (int)total;
        }
        else
        {
            player.UserUnit.UserCurrency.Coin = total;
        }
    }

    /// <summary>
    /// The amount is only what is seen flying; the total is what gets stored. With a null total the
    /// flight is shown and the balance stays as it was.
    /// </summary>
    private void Pay(ThirteenCardPlayerController seat, long amount, long? total, double seconds) =>
        Fly(seat, IsTournament ? seat.ChipEndTransf : seat.CoinEndTransf, amount, seconds, Money, p =>
        {
            if (total is { } sum)
            {
                SetMoney(p, sum);
            }
        });

    /// <summary>What a seat wins flies to its counter and counts when it lands, if the same player still sits there.</summary>
    private static void Fly(ThirteenCardPlayerController seat, Control to, long amount, double seconds, CurrencyType type, Action<PhotonPlayer> land)
    {
        if (seat.Item is { } player)
        {
            CurrencyEffectManager.SetCurrencyEffect(seat, to, amount, seconds, type, () =>
            {
                // The player was captured at take-off. If the seat has changed hands meanwhile,
                // nothing is written, so a newcomer never receives another player's total.
                if (seat.Item == player)
                {
                    land(player);
                }
            });
        }
    }

    private void OnEndGame(CustomParameter data)
    {
        // Comes before ShowResults, which reads the results from Hand.
        Hand.End(data);
        (canStartGame, hasSendGetMyCardInRoom) = (false, false);
        // A hand the player came back to is over now, so the next deal may be animated again.
        IngameManager.instance.isCanStartAnimShuffling = true;
        dealingStage.Stop();
        dealingStage.HideDeck();
        handRow.Hide();
        HideButtons();
        YourTurn.IsVisible = false;
        Wait(isWaiting: false);
        ShowResults(data.GetBool(RoomKey.IsWhite));
        foreach (var seat in thirteenCardPlayerControllers)
        {
            seat.SetTimeBar(0);
            if (seat.Item is { } player)
            {
                (player.IsReady, player.IsStartGame) = (false, false);
            }
        }

        // Both counts fall back to their present values. This stands after ShowResults, which
        // therefore still works with the old HandCount.
        HandCount = data.GetByte(RoomKey.HandCount, HandCount);
        TotalHandCount = data.GetByte(RoomKey.TotalHandCount, TotalHandCount);
        if (IsLive)
        {
            coEndGame = Run(IEEndGame(data.GetBool(RoomKey.IsPlayOver)));
            // Without a seat of their own, or with IsWon null, the player gets no win or loss
            // message.
            if (MySeat?.IsWon is { } isWon)
            {
                coOwnResult = Run(TellOwnResult(isWon));
            }
        }
    }

    /// <summary>The hand is won or lost: a moment of its own, over the table.</summary>
    private IEnumerable<Wait> TellOwnResult(bool isWon)
    {
        yield return BeforeResult;

        // The last play may still be called out, in the same place.
        textInTableController.Hide();
        string name = isWon ? "win" : "lose";
        (OwnResult.Skeleton, OwnResult.Key) = (name, name);
        (OwnResult.Opacity, OwnResult.IsVisible) = (1, true);
        OwnResult.Play("show");
        playPiles.Dim();
        if (isWon)
        {
            var burst = Burst.Of(this);
            burst.Confetti(burst.MiddleOf(OwnResult));
        }

        // Together with the first wait and the fade, the message takes 0.7 + 0.5 + 0.25 = 1.45
        // plus the length of the show animation.
        yield return OwnResult.LengthOf("show") + AfterResult;
        // Qualified because plain Wait means the table's own method in this class.
        yield return Runtime.Wait.For(OwnResult.FadeTo(0, ResultFade));
        OwnResult.IsVisible = false;
    }

    private void HideOwnResult()
    {
        // Stopped before hiding, or the routine could make the result visible again afterwards.
        coOwnResult?.Dispose();
        OwnResult.IsVisible = false;
    }

    private void ShowResults(bool isGoWhite)
    {
        int number5 = Hand.Results.Count(static r => r?.Place == HandPlace.Locked);
        for (int i = 0; i < SeatCount; i++)
        {
            var seat = thirteenCardPlayerIdControllers[i];
            // A null entry, or a list shorter than the number of seats, means this seat has no
            // result: its cards are cleared and nothing is paid.
            if (Hand.Results.ElementAtOrDefault(i) is not { } result)
            {
                seat.SetRemainCard(null);
                seat.SetEndTurnState(EndTurnState.DANGXEM, -1, thirteenCardGameMode);
                continue;
            }

            // Places count from 0, so 0 is the winner.
            bool isFirst = result.Place == 0;
            seat.SetRemainCard(result.Cards);
            if (isGoWhite && isFirst && ThirteenCardPlayerController.InstantWinOf(result.Cards) is { } rule)
            {
                registerLeaveRoomController.SetMsg(LocalizationManager.GetText("inroom_instant_win_txt", ("hand", LocalizationManager.GetText(rule))), WinNotice);
            }

            seat.SetEndTurnState(EndTurnState.DANGDANH, -1, thirteenCardGameMode);
            if (IsAnnihilation && isFirst)
            {
                // As many stars fly as HandCount says before OnEndGame updates it; moving that
                // update above ShowResults would change the number.
                CurrencyEffectManager.SetCurrencyEffect(starTransf, seat.AvatarEndTransf, HandCount, ResultFlight, CurrencyType.Star, static () => { });
            }

            seat.SetPosition(
                result.Place, Hand.playerCountInThisGame, result.Change, isGoWhite, number5, result.Rating, IsTournament ? null : result.Energy, thirteenCardGameMode);
            Pay(seat, result.Change, result.Total, IsTournament ? ShortFlight : ResultFlight);
            if (result.PigSkins is { } skins)
            {
                Fly(seat, seat.PigSkinEndTransf, skins, ShortFlight, CurrencyType.PigSkin, static _ => { });
            }
        }
    }

    /// <summary>The results stand for a while; then the table is ready for the next hand, or the player leaves.</summary>
    private IEnumerable<Wait> IEEndGame(bool isPlayOver)
    {
        yield return LeaveAfter;
        if (isPlayOver)
        {
            // Goes through the room's answer in OnLeft, so the reset below is skipped for a
            // finished game.
            LeaveRoom(endTournament: true);
            yield break;
        }

        yield return ResetAfter;
        // Set before the room is checked, so it holds on both paths below.
        canStartGame = true;
        // True when there is no room or its next game has already started; resetting then would
        // wipe the cards and positions of a running hand.
        if (Api.Room is not { IsStartGame: false })
        {
            // The &= can only hide the star, never bring a hidden one back.
            starTransf.IsVisible &= Api.InRoom;
            UpdateLookerStatus();
            yield break;
        }

        itemFoundInroomController.Hide();
        foreach (var seat in thirteenCardPlayerControllers)
        {
            seat.SetRemainCard(null);
            seat.HideRemainCard();
            seat.HidePosition();
            seat.SetEndTurnState(EndTurnState.DANGDANH, -1, thirteenCardGameMode);
            seat.SetTimeBar(0);
            Refresh(seat);
        }

        OnUpdateCardWasFight();
        dealingStage.SetDefaultEffectShuffling();
        RefreshStartButtons();
        OnUpdateHandCount();
        UpdateLookerStatus();
    }
}
