using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The homes between which the bottom bar leads.</summary>
public enum HomeSharingButton
{
    Home = 0,
    PlayNow = 1,
    Ranking = 2,
    Tournament = 3,
}

/// <summary>The bar at the bottom of the four homes. Its highlight follows the shown home, however that was opened.</summary>
public partial class UIHomeSharingLayout : View
{
    private const double EntranceTime = 0.3;
    private const double ButtonDelay = 0.04;
    private static readonly PopupType[] Homes = [PopupType.MainScreen, PopupType.ThirteenCardPlayNow, PopupType.UIPlayRanking, PopupType.ThirteenCardPlayRank];

    /// <summary>Seconds until the screen that a chapter explains is in its place.</summary>
    private const double TutorialDelay = 0.2;

    /// <summary>The home on the screen; not always the highlighted one.</summary>
    private PopupType shown;

    /// <summary>The screen shows the bar.</summary>
    private bool isWanted;
    private Routine? hiding;
    private bool hideBottomBarWhenShowTutorial;

    public UIHomeSharingLayout()
    {
        InitializeComponent();
        sharingButtonList.SelectedIndex = 0;
        sharingButtonList.SelectionChanged += (_, _) => Choose((HomeSharingButton)sharingButtonList.SelectedIndex);
        sharingButtonList.AddHandler(TappedEvent, OnTap);
    }

    /// <summary>The highlighted tab.</summary>
    public HomeSharingButton currentLayout { get; private set; }

    protected override void OnEnabled()
    {
        var (game, badges) = (IngameManager.instance, NotificationManager.instance);
        Listen(OnBottomLayoutStatusChanged, h => game.onActiveBottomBar += h, h => game.onActiveBottomBar -= h);
        ListenAndCall(OnUpdateTournamentNotify, h => badges.OnUpdateTournamentNotify += h, h => badges.OnUpdateTournamentNotify -= h);
        Listen(OnTutorialStarted, h => TutorialPopUpController.onTutorialStarted += h, h => TutorialPopUpController.onTutorialStarted -= h);
        Listen(OnTutorialCompleted, h => TutorialPopUpController.onTutorialCompleted += h, h => TutorialPopUpController.onTutorialCompleted -= h);
    }

    private void OnTutorialStarted() => hiding = Run(HideForTutorial());

    private IEnumerable<Wait> HideForTutorial()
    {
        yield return TutorialDelay;
        hideBottomBarWhenShowTutorial = true;
        Show();
    }

    private void OnTutorialCompleted()
    {
        hiding?.Dispose();
        hideBottomBarWhenShowTutorial = false;
        Show();
    }

    /// <summary>The player wants to another home.</summary>
    private void Choose(HomeSharingButton tab)
    {
        if (tab == currentLayout)
        {
            return;
        }

        if (Open(tab))
        {
            Highlight(tab);
        }
        else
        {
            // Later, because the strip is still raising the event of its new choice.
            Loop.Post(() => Highlight(currentLayout));
        }
    }

    /// <summary>A tap on the highlighted tab leads home from a screen that has no tab.</summary>
    private void OnTap(object? sender, TappedEventArgs e)
    {
        var tab = (e.Source as Visual)?.FindAncestorOfType<Tab>(includeSelf: true);
        if (tab != null && sharingButtonList.IndexFromContainer(tab) == (int)currentLayout && shown != Homes[(int)currentLayout])
        {
            Open(currentLayout);
        }
    }

    private static bool Open(HomeSharingButton tab)
    {
        FabricTrackingManager.CustomEvent("UIHomeSharingLayout", ("Method", tab.ToString()));
        return PopupManager.Replace(Homes[(int)tab]) != null;
    }

    private void OnBottomLayoutStatusChanged(bool active, PopupType popupType)
    {
        (isWanted, shown) = (active, popupType);
        Show();
        int home = popupType == PopupType.TrophyRoom ? 0 : Array.IndexOf(Homes, popupType);
        if (home >= 0)
        {
            Highlight((HomeSharingButton)home);
        }
    }

    private void Show()
    {
        bool isShown = isWanted && !hideBottomBarWhenShowTutorial;
        bool isNew = isShown && !botLayout.IsVisible;
        botLayout.IsVisible = isShown;
        if (isNew)
        {
            Enter();
        }
    }

    private void Highlight(HomeSharingButton tab)
    {
        currentLayout = tab;
        sharingButtonList.SelectedIndex = (int)tab;
    }

    /// <summary>The bar comes from below, its buttons from the left, one after the other.</summary>
    private void Enter()
    {
        botLayout.MoveIn(0, botLayout.Height, EntranceTime);
        foreach (var (i, button) in sharingButtonList.Items.Cast<Control>().Index())
        {
            button.MoveIn(-botLayout.Height, 0, EntranceTime).Ease(Ease.OutBack).Delay(i * ButtonDelay);
        }
    }

    private void OnUpdateTournamentNotify() => tournamentNotify.SetNotify(NotificationManager.instance.TournamentCount);
}
