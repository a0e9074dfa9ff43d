using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A play of one puzzle: a look at the picture, then the pieces against the clock, then stars, times and place.</summary>
public partial class PuzzleMinigamePopup : PopupBase
{
    private static readonly Results Refusals = new()
    {
        [PuzzleErrorCode.IdInvalid] = Results.Error("popup_item_non_exist_txt"),
        [PuzzleErrorCode.IdNotUnlock] = Results.Error("popup_puzzle_not_owned_txt"),
        [PuzzleErrorCode.NotEnoughtPlayCount] = Results.Error("popup_puzzle_no_more_tries_txt"),
        [PuzzleErrorCode.PuzzleNotStart] = static _ => PopupManager.TellError(Data.Puzzle.Phase < EventPhase.Running ? "popup_puzzle_not_started_txt" : "event_has_ended"),
        [PuzzleErrorCode.PuzzleRepairing] = Results.Error("popup_currently_is_repairing_txt"),
    };

    private int id;
    private bool isStartGame;

    /// <summary>The solution, kept until the server has counted it.</summary>
    private (object?[] Pieces, int Steps)? solved;

    /// <summary>The player who plays: after a lost link somebody else may log in.</summary>
    private string player = "";

    /// <summary>The play goes on when the link is there again.</summary>
    private bool isKept;

    /// <summary>When the play began, in real time. It is only shown: what counts is the server's clock.</summary>
    private double began;

    public PuzzleMinigamePopup()
    {
        InitializeComponent();
        startGameBtn.Click += (_, _) => PressStartGame();
        closeBtn.Click += (_, _) => Close();
        board.Won += (solved, last) => OnWin(solved.Report(last), solved.Steps);
    }

    private static PuzzleConfigGame Table => IngameManager.instance.puzzleConfigGame;
    private PuzzleMiniGame Puzzle => Table.PuzzleMiniGames[id];

    /// <summary>The operator has taken it from the table, perhaps in the middle of the play.</summary>
    private bool IsGone => id >= Table.PuzzleMiniGames.Length;

    /// <summary>A lost link closes all screens, but the play goes on: the server's clock does too.</summary>
    public static void KeepPlay()
    {
        if (PopupManager.GetPopup(PopupType.PuzzleMiniGame) is PuzzleMinigamePopup { IsVisible: true } screen && (screen.isStartGame || screen.solved != null))
        {
            screen.isKept = true;
        }
    }

    /// <summary>Back to the play that the lost link has interrupted, if there is one.</summary>
    public static void ReturnToPlay()
    {
        if (PopupManager.GetPopup(PopupType.PuzzleMiniGame) is PuzzleMinigamePopup { isKept: true } screen && screen.player == Me.UserId)
        {
            PopupManager.ShowPopup(PopupType.PuzzleMiniGame);
        }
    }

    /// <param name="data">The number of the puzzle; without one the play goes on as it was left.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        isKept = false;
        if (data.Length == 0)
        {
            Send();
            return;
        }

        (id, isStartGame, solved) = ((int)data[0]!, false, null);
        board.Show(null);
        (picture.IsVisible, start.IsVisible, clock.IsVisible, end.IsVisible) = (true, true, false, false);
        OnUpdateMainSpr();
    }

    /// <summary>A player who leaves loses the play. The server need not be told: the play was used up when it began.</summary>
    public override void OnCustomForceClose()
    {
        if (isStartGame)
        {
            PopupManager.Ask("popup_exit_puzzle_txt", Close);
        }
        else
        {
            Close();
        }
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        if (!isKept)
        {
            (isStartGame, solved) = (false, null);
        }

        Table.TellPuzzles();
    }

    protected override void OnEnabled()
    {
        var config = Table;
        Listen(OnUpdateMainSpr, h => config.OnPuzzleConfigGameUpdate += h, h => config.OnPuzzleConfigGameUpdate -= h);
        Run(config.FollowDay());
    }

    protected override void OnTexts() => OnUpdateMainSpr();

    protected override void OnFrame()
    {
        if (IsGone && PopupManager.currentPopup == this)
        {
            // Not sooner: the player may have been asked something meanwhile, such as whether to leave.
            Close();
            PopupManager.Tell("popup_puzzle_gone_txt");
            return;
        }

        if (isStartGame)
        {
            timerTxt.Text = TimeLook.Minutes.Write((long)(Loop.RealTime - began));
        }
    }

    internal void Begin(Random? random = null)
    {
        (isStartGame, began, player) = (true, Loop.RealTime, Me.UserId);
        (picture.IsVisible, start.IsVisible, clock.IsVisible) = (false, false, true);
        board.Show(Puzzle, random);
    }

    private void OnUpdateMainSpr()
    {
        if (IsGone)
        {
            return;
        }

        mainImg.Source = Runtime.Content.Picture(Puzzle.MainSpr);
        starImgs.Show(PuzzleConfigGame.MineOf(Puzzle)?.StarId ?? 0);
        remainPlayCountTxt.Text = $"{LocalizationManager.GetText("puzzle_challenges_remaining_txt")} {PuzzleConfigGame.PlaysLeft(Puzzle):N0}/{Puzzle.MaxPlayCount:N0}";
        startGameBtn.IsEnabled = PuzzleConfigGame.PlaysLeft(Puzzle) > 0;
    }

    private void PressStartGame()
    {
        if (Data.IsMatching)
        {
            // The table would open in the middle of the play.
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        int showing = Showing;
        startGameBtn.IsBusy = true;
        Refusals.Send(
            (ok, error) => Api.StartPuzzleMiniGame(id, ok, error),
            answer =>
            {
                startGameBtn.IsBusy = false;
                Api.TakeRecord(answer.ScriptData!.Parameters);
                if (Showing == showing && IsLive)
                {
                    MusicManager.PlaySFS(MusicType.PuzzleStartSFX);
                    Begin();
                }
            },
            () => startGameBtn.IsBusy = false);
    }

    private void OnWin(object?[] pieces, int steps)
    {
        if (!isStartGame)
        {
            return;
        }

        (isStartGame, solved) = (false, (pieces, steps));
        picture.IsVisible = true;
        board.Show(null);
        Send();
    }

    /// <summary>The same result may be sent as often as it takes: the server counts it once.</summary>
    private void Send()
    {
        if (solved is not { } result)
        {
            return;
        }

        int showing = Showing;
        Api.EndPuzzleMiniGame(
            id,
            result.Pieces,
            result.Steps,
            answer =>
            {
                MusicManager.PlaySFS(MusicType.PuzzleEndSFX);
                solved = Showing == showing ? null : solved;
                if (answer.Result != 0)
                {
                    PopupManager.TellError();
                    return;
                }

                Api.TakeRecord(new() { [PlayerParameterCode.UserPuzzle] = answer.ScriptData!.Parameters[PlayerParameterCode.UserPuzzle] });
                if (Showing == showing)
                {
                    ShowData(answer.ScriptData);
                }
            },
            _ =>
            {
                if (Showing == showing && IsLive)
                {
                    PopupManager.MessageBox(
                        LocalizationManager.GetText("popup_error_title"),
                        LocalizationManager.GetText("popup_error_occur"),
                        true,
                        ButtonOption.Closing("general_retry_btn", Send));
                }
            });
    }

    internal void ShowData(CustomParameter told)
    {
        var result = told.GetCustomParameters(PlayerParameterCode.UserPuzzle)!;
        int time = result.GetInt(PuzzleKey.Time);
        (end.IsVisible, clock.IsVisible, start.IsVisible) = (true, false, false);
        endStars.Show(Puzzle.StarsFor(time));
        endTimerTxt.Text = PuzzleConfigGame.Write(time);
        topTimerTxt.Text = PuzzleConfigGame.Write(result.GetInt(PuzzleKey.Best));
        personalBestTxt.Text = PuzzleConfigGame.Write(result.GetInt(PuzzleKey.OwnBest));
        currentRankTxt.Text = result.GetInt(PuzzleKey.Place) is >= 0 and var place ? $"{place + 1:N0}" : "--";
        Gift[] won =
        [
            .. new Gift[] { new(GiftType.Coin, told.GetInt(PlayerParameterCode.Coin)), new(GiftType.Gem, told.GetInt(PlayerParameterCode.Gem)), new(GiftType.Key, told.GetInt(PlayerParameterCode.Key)) }
                .Where(static g => g.Value > 0),
        ];
        gifts.Show(won);
        mailTxt.Text = LocalizationManager.GetText(won.Length > 0 ? "puzzle_reward_sent_txt" : "puzzle_reward_claimed_txt");
        mailTxt.IsVisible = Puzzle.StarsFor(time) > 0;
    }
}
