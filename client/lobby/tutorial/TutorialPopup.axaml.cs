using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A new player learns the game before anything else; from the main screen it can be heard again.</summary>
public partial class TutorialPopup : PopupBase
{
    private static readonly TutorialChapter FirstSteps = new(
        TutorialMainStep.Tut_New_User,
        new("tutorial_new_hello", new Rule("", Picture: "ui/cards.webp") { Title = "tutorial_new_title" }),
        new("tutorial_new_order", Titled("rules_order", "3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S")),
        new("tutorial_new_suits", Titled("rules_suits", "9S 9C 9D 9H")),
        new("tutorial_new_combinations", Titled("rules_pair", "8C 8H"), Titled("rules_triple", "QS QD QH"), Titled("rules_straight", "5C 6H 7D 8S")),
        new("tutorial_new_beat", Titled("rules_pair", "9S 9H", "9C 9D"), Titled("rules_straight", "6S 7D 8H", "3C 4S 5C")),
        new("tutorial_new_twos", Titled("rules_three_pairs", "5S 5H 6C 6D 7S 7D", "2H"), Titled("rules_four", "JS JC JD JH", "2D 2H")),
        new("tutorial_new_tap", Titled("rules_turn", "7H 7S", "4C 4D")),
        new("tutorial_new_done", new Rule("", Picture: "object/trophy.webp") { Title = "tutorial_new_done_title" }));

    /// <summary>How long the main screen waits for the coins, and then lets them fly before it offers anything else.</summary>
    private const double Patience = 3;
    private const double FlightTime = 1.8;
    private const double Settling = 0.4;

    /// <summary>When the coins have landed, or are no longer waited for.</summary>
    private double landing;

    public TutorialPopup()
    {
        InitializeComponent();
        Overlay.Ended += () => Loop.Start(Finish());
        Overlay.Noted += Claim;
        Overlay.Left = OnCustomForceClose;
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Overlay.Begin(FirstSteps);
    }

    /// <summary>A player who leaves before the end gets the tutorial again when the game is started anew. Who would miss the coins is told of them.</summary>
    public override void OnCustomForceClose()
    {
        if (TutorialManager.IsNewPlayer)
        {
            PopupManager.Ask("tutorial_leave_txt", static () => { }, "tutorial_stay_btn", "tutorial_leave_btn", Leave);
        }
        else
        {
            Leave();
        }
    }

    private static Rule Titled(string rule, string cards, string beaten = "") => new("", cards, beaten) { Title = rule + "_title" };

    private static void Leave()
    {
        Data.LeftLesson.Add(Me.UserId);
        OpenMain();
    }

    private static void OpenMain()
    {
        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        Greet();
    }

    private static void Greet()
    {
        SessionStart.Greet();
        MainScreenPopup.CheckActionInNotification();
    }

    /// <summary>The coins come before anything else is offered. Meanwhile a press that was still meant for the mascot opens nothing.</summary>
    private IEnumerable<Wait> Finish()
    {
        landing = Loop.Time + Patience;
        if (PopupManager.Replace(PopupType.MainScreen, isAll: true) is not { } main)
        {
            yield break;
        }

        main.IsHitTestVisible = false;
        yield return Wait.Until(() => Loop.Time >= landing);
        if (PopupManager.currentPopup == main)
        {
            FloatingTextController.Hide("tutorial_new_reward");
            Greet();
        }

        yield return Settling;
        main.IsHitTestVisible = true;
    }

    /// <summary>The coins are given once, however often the chapter is heard.</summary>
    private void Claim()
    {
        if (PopupManager.currentPopup is { } screen)
        {
            Deal.Claim(screen, static (ok, error) => Api.DoneTutorial(ok, error), won =>
            {
                landing = Loop.Time;
                if (won[CurrencyType.Coin] > 0)
                {
                    FloatingTextController.ShowFloatingText("tutorial_new_reward");
                    landing += FlightTime;
                }

                won.Fly(screen);
            }, onFailure: () => landing = Loop.Time);
        }
    }
}

internal static class TutorialScreens
{
    public static readonly PopupItem[] All = [new(PopupType.Tutorial, static () => new TutorialPopup(), ShowType.View)];
}
