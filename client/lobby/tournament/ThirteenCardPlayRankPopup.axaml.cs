/*
 * Shows where the tournament stands and lets one button do what the present step allows.
 * TournamentState.Now supplies that step, the title, the look and the clock; ShowState redraws
 * from it at each Interval, and Press1234 reads it afresh when pressed. The sums are drawn apart
 * from this, by OnTournamentUpdate, when Data.Tournament.Changed fires or the texts change.
 * Showing the popup subscribes to the tournament through Api and hiding it unsubscribes, so the
 * two calls belong together.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The home of the tournaments: where the one at hand stands, what it is played for, and the way into it.</summary>
public partial class ThirteenCardPlayRankPopup : PopupBase
{
    private const double Interval = 0.2;
    private const byte Seats = 4;

    /// <summary>Nobody registers or sits down so shortly before the end, in milliseconds.</summary>
    private const long LastMoment = 2000;

    internal static readonly TutorialChapter Introduce_ThirteenCard = new(
        TutorialMainStep.Tut_FirstTime_ThirteenCard,
        new("tutorial_tournament_hello", new Rule("", Picture: "object/stadium.webp") { Title = "home_tab_tournament" }),
        new("tutorial_tournament_chips", new Rule("", Picture: "ui/chip/red.webp") { Title = "tournament_help_chips_title" }),
        new("tutorial_tournament_points", new Rule("", Picture: "object/medal-gold.webp") { Title = "tournament_help_score_title" }),
        new("tutorial_tournament_prizes", new Rule("", Picture: "object/gift.webp") { Title = "tournament_reward_btn" }));

    public ThirteenCardPlayRankPopup()
    {
        InitializeComponent();
        stateBtn.Click += (_, _) => Press1234();
        // Wires the buttons that only open something; the name beside each is what Track reports.
        foreach (var (button, method, open) in ((GameButton, string, Action)[])
        [
            (rewardBtn, "PressReward", static () => PopupManager.ShowPopup(PopupType.ThirteenCardTournamentRewardInfo)),
            (helpBtn, "PressHelp", static () => PopupManager.ShowPopup(PopupType.TournamentInfo)),
            (pointBtn, "PressPoints", static () => PopupManager.ShowPopup(PopupType.TournamentInfo, [TournamentInfoPopup.ScoresPage])),
            (shopCoinBtn, "PressShopCoin", static () => PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Coins, 2])),
            (shopGemBtn, "PressShopGem", static () => PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Gems, 2])),
            (cameraBtn, "PressCamera", ShareManager.Share),
        ])
        {
            button.Click += (_, _) =>
            {
                open();
                Track(method);
            };
        }
    }

    private static UserTournamentInfo Own => Data.applicationUser.UserTournamentInfo;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        Api.SubscriberTournament();
        Api.GetTournamentInfo();
        tutorial.Offer(Introduce_ThirteenCard);
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        Api.UnsubscriberTournament();
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.MainScreen, isAll: true);

    /// <summary>Does what the player can do now.</summary>
    public void Press1234()
    {
        if (Data.Tournament.IsRepairing)
        {
            return;
        }

        Track(nameof(Press1234));
        // With Stop at 100,000, a press at 98,000 still goes through and one at 98,001 does
        // nothing. Track has already run, so the late press is reported all the same.
        if (Data.CurrentMillitime > Data.Tournament.Stop - LastMoment)
        {
            return;
        }

        // Read once, so that the matching check and the switch judge the same step.
        var step = TournamentState.Now.Step;
        // Means (Leave or Play) and IsMatching: the "or" belongs to the pattern and binds before
        // &&. Register and BuyBack go on while a match is being sought.
        if (step is TournamentStep.Leave or TournamentStep.Play && Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        // A step without a case, such as None, does nothing.
        switch (step)
        {
            case TournamentStep.Register:
                PopupManager.ShowPopup(PopupType.RegisterTournament, [RegisterType.First]);
                break;
            case TournamentStep.BuyBack:
                PopupManager.ShowPopup(PopupType.RegisterTournament, [RegisterType.Second]);
                break;
            case TournamentStep.Leave:
                PopupManager.ShowPopup(PopupType.UnRegisterTournament);
                break;
            case TournamentStep.Play:
                Api.JoinOrCreateRoom(
                    "Tournament", "1", Seats, false, true, 0, RoomBase.Wish(ThirteenCardGameMode.BasicMode, isRank: false, ThirteenCardGamePlayMode.Tournament), GameRoomType.Velmora, JoinResults.On(JoinRoad.Tournament));
                break;
        }
    }

    protected override void OnEnabled()
    {
        // Locals, so that removal reaches the very objects the handlers were added to.
        var (tournament, config) = (Data.Tournament, Config);
        Listen(OnTournamentUpdate, h => tournament.Changed += h, h => tournament.Changed -= h);
        ListenAndCall(OnUpdateEnableConfig, h => config.OnUpdateEnableConfig += h, h => config.OnUpdateEnableConfig -= h);
        // The passing of time raises no event, so the clock and the step are polled.
        RunEvery(Interval, ShowState);
    }

    protected override void OnTexts()
    {
        OnTournamentUpdate();
        ShowState();
    }

    private static void Track(string method) => FabricTrackingManager.CustomEvent(nameof(ThirteenCardPlayRankPopup), ("Method", method));

    private void OnUpdateEnableConfig() => tournamentInfoController.IsVisible = Config.TournamentInfoEnable;

    private void OnTournamentUpdate()
    {
        var sums = Data.ShownTournament;
        titleTxt.Text = LocalizationManager.GetText("tournament_title", ("season", Data.Tournament.Season));
        totalPlayerCountTxt.Text = CommonHelper.CoinToString(sums.Players);
        totalCoinTxt.Text = LeaderboardItemController.Short(sums.Coin);
        totalGemTxt.Text = LeaderboardItemController.Short(sums.Gem);
    }

    private void ShowState()
    {
        bool isRepairing = Data.Tournament.IsRepairing;
        (titleTxt.IsVisible, repairTxt.IsVisible) = (!isRepairing, isRepairing);
        if (!isRepairing)
        {
            LoginPopup.SeeTournament();
        }

        // During a repair the state is made up here: Grey disables the button, and the missing
        // clock hides the time board.
        var state = isRepairing ? new TournamentState("tournament_repairing", TournamentLook.Grey, null) : TournamentState.Now;
        stateBtn.Content = LocalizationManager.GetText(state.Title);
        // Without a Look the button stays enabled or disabled, and coloured, as it last was.
        if (state.Look is { } look)
        {
            stateBtn.IsEnabled = look != TournamentLook.Grey;
            stateBtn.Classes.Set("gold", look == TournamentLook.Yellow);
            stateBtn.Classes.Set("blue", look == TournamentLook.Blue);
        }

        timeBoard.IsVisible = state.Clock != null;
        // Held at 0 or above, so a clock past its end reads 00, 00, 00. A missing clock counts as
        // End 0 and gives 0 as well.
        var left = TimeSpan.FromMilliseconds(Math.Max(0, (state.Clock?.End ?? 0) - Data.CurrentMillitime));
        string time = TimeLook.Clock.Write((long)left.TotalSeconds);
        // The time, when the clock belongs on the button; nothing, when there is no step;
        // otherwise the player's chips.
        stateBtn.SubText = state.Clock is { IsOnButton: true } ? time : state.Step == TournamentStep.None ? null : LocalizationManager.GetText("tournament_chips", ("chip", Own.Chip.ToString("N0", CultureInfo.CurrentCulture)));
        // TotalHours isn't cut at a day: 30 hours, 5 minutes and 9 seconds show as 30, 05, 09,
        // where Hours would give 06.
        if (state.Clock is { } clock)
        {
            clockTxt.Text = LocalizationManager.GetText(clock.About);
            (hourTxt.Text, minuteTxt.Text, secondTxt.Text) = ($"{(int)left.TotalHours:00}", $"{left.Minutes:00}", $"{left.Seconds:00}");
        }
    }
}
