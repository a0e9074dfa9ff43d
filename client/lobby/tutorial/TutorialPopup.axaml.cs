using Velmora.Protocol;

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

    public TutorialPopup()
    {
        InitializeComponent();
        Overlay.Ended += OpenMain;
        Overlay.Noted += Claim;
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Overlay.Begin(FirstSteps);
    }

    /// <summary>A player who leaves before the end gets the tutorial again at the next login.</summary>
    public override void OnCustomForceClose() => OpenMain();

    private static Rule Titled(string rule, string cards, string beaten = "") => new("", cards, beaten) { Title = rule + "_title" };

    private static void OpenMain()
    {
        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        SessionStart.Greet();
        MainScreenPopup.CheckActionInNotification();
    }

    /// <summary>The coins are given once, however often the chapter is heard.</summary>
    private static void Claim()
    {
        if (PopupManager.currentPopup is { } screen)
        {
            Deal.Claim(screen, static (ok, error) => Api.DoneTutorial(ok, error), won =>
            {
                if (won[CurrencyType.Coin] > 0)
                {
                    FloatingTextController.ShowFloatingText("tutorial_new_reward");
                }

                won.Fly(screen);
            });
        }
    }
}

internal static class TutorialScreens
{
    public static readonly PopupItem[] All = [new(PopupType.Tutorial, static () => new TutorialPopup(), ShowType.View)];
}
