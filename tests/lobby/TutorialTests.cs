using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using TutorialRecord = Velmora.Server.TutorialRecord;

namespace Velmora.Tests;

/// <summary>A player who has never seen the game, and screens that explain themselves once.</summary>
public sealed class TutorialTests : IDisposable
{
    private static readonly TutorialChapter Tour = new(TutorialMainStep.Tut_FirstTime_LootBox, new("rules_aim"), new("rules_order"));
    private readonly World world = new();

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static PopupType? Top => PopupManager.currentPopup?.popupType;
    private static UI_Assistant Mascot => PopupManager.currentPopup!.GetVisualDescendants().OfType<UI_Assistant>().Single();

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Who_leaves_the_lesson_has_peace_from_it_when_the_link_is_lost_and_after_a_look_at_somebodys_game()
    {
        world.Server.Game.Get<Graduation>().IsOff = true;
        Enter();
        Assert.Equal(PopupType.Tutorial, Top);
        PopupManager.instance!.PressBack();
        world.Step();
        world.Click(((MessageBoxPopup)PopupManager.currentPopup!).Options.Children[1]);

        // The same questions again at once would count as a double tap.
        world.Pass(3);
        Enter();
        Assert.Equal(PopupType.MainScreen, Top);

        string id = Me.UserId, other = world.Server.Call().Login().GetString(Key.UserId)!;
        world.Server.Do(() => new ServerConsole(world.Server.Game).Run($"role {id} Administrator"));
        world.StepUntil(static () => Me.UserRole == UserRole.Administrator, 5);
        LoginPopup.LogInAs(other);
        world.StepUntil(() => Me.UserId == other && Top == PopupType.MainScreen, 20);
        LogInAsStrip.Return();
        world.StepUntil(() => Me.UserId == id && Top is not (null or PopupType.SelectLogin), 20);
        Assert.NotEqual(PopupType.Tutorial, Top);
    }

    [AvaloniaFact]
    public void A_new_player_learns_the_game_and_gets_the_coins_once()
    {
        world.Server.Game.Get<Graduation>().IsOff = true;
        Enter();
        long coins = Me.UserCurrency.Coin;
        Assert.Equal(PopupType.Tutorial, Top);

        // Who wants to leave it is told of the coins. Who does, and learns something else first, is still taught when the game is started anew.
        PopupManager.instance!.PressBack();
        Assert.Equal(PopupType.MessageBox, Top);
        TutorialManager.CompleteTutorialMainStep(TutorialMainStep.Tut_FirstTime_LootBox);
        world.Pass(3);
        GameManager.instance.dataCenter.LeftLesson.Clear();
        Enter();
        Assert.Equal(PopupType.Tutorial, Top);

        // A press while the mascot speaks shows the rest, the next one leads on. After a stop in the middle all begins anew.
        string first = Said;
        Assert.True(MusicManager.instance!.soundRemainTimerAudioSource.IsPlaying);
        world.Click(Mascot.ButtonUI);
        Assert.False(MusicManager.instance!.soundRemainTimerAudioSource.IsPlaying);
        Assert.Equal(first, Said);
        world.Click(Mascot.ButtonUI);
        Assert.NotEqual(first, Said);
        world.Link!.Dispose();
        world.StepUntil(() => Top == PopupType.Tutorial && Said == first, 60);

        Learn();
        world.StepUntil(() => Me.UserCurrency.Coin == coins + Tutorial.Reward, 5);

        // From the menu, the back key leads out of it.
        MainScreenPopup.PressNewTutorial();
        PopupManager.instance!.PressBack();
        Assert.Equal(PopupType.MainScreen, Top);

        // Heard again it shows all its lines and pays nothing, so nobody waits for coins. The next login leads to the main screen.
        world.Pass(2);
        MainScreenPopup.PressNewTutorial();
        world.Step();
        Assert.Equal(first, Said);
        Learn();
        world.Pass(1);
        Assert.True(PopupManager.currentPopup!.IsHitTestVisible);
        Assert.Equal(coins + Tutorial.Reward, Me.UserCurrency.Coin);
        Enter();
        Assert.Equal(PopupType.MainScreen, Top);
    }

    [AvaloniaFact]
    public void A_screen_explains_itself_until_the_server_has_noted_it()
    {
        Enter();
        var tutorial = new TutorialPopUpController();
        var screen = new PopupItem(PopupType.LootBox, () => new PopupBase { Content = tutorial }, ShowType.View, Hud.Back | Hud.BottomBar);
        var (hud, bar) = (IngameManager.instance.hud, IngameManager.instance.hud.BottomBar.botLayout);

        // If the server's note of a finished chapter is lost, the player still gets out of the tutorial; a chapter that was noted is not told again.
        Visit(isLost: true);
        world.Pass(3);
        Enter();
        Visit(isLost: false);
        tutorial.Offer(Tour);
        Assert.False(tutorial.IsVisible);

        // The back key ends the talk for good, and the screen stays.
        var other = Tour with { Step = TutorialMainStep.Tut_FirstTime_VipRoom };
        tutorial.Offer(other);
        world.Pass(0.5);
        Assert.True(tutorial.IsVisible);
        PopupManager.instance!.PressBack();
        world.Pass(0.5);
        Assert.Equal((false, PopupType.LootBox), (tutorial.IsVisible, Top));
        tutorial.Offer(other);
        Assert.False(tutorial.IsVisible);

        void Visit(bool isLost)
        {
            PopupManager.ShowPopup(screen);
            tutorial.Offer(Tour);
            world.Pass(0.5);
            Assert.Equal((true, false, false), (tutorial.IsVisible, hud.Back.IsVisible, bar.IsVisible));
            Assert.True(tutorial.Assistant.ButtonUI.IsFocused);
            for (int i = 2 * Tour.Lines.Length; i > 0; i--)
            {
                if (i == 1 && isLost)
                {
                    world.Link!.Dispose();
                }

                world.Click(tutorial.Dimmer);
            }

            world.Pass(0.5);
            Assert.Equal((false, true, true), (tutorial.IsVisible, hud.Back.IsVisible, bar.IsVisible));
        }
    }

    [AvaloniaFact]
    public void The_server_keeps_the_chapters_and_pays_for_the_first_whatever_stops_it()
    {
        using var server = new TestServer();
        server.Game.Get<Graduation>().IsOff = true;
        var caller = server.Call();
        var record = caller.Login();
        Assert.Null(Ask(OperationCode.RequestTutorialInfo).Parameters[Key.Value]);
        Assert.Equal(50_000, Coins());
        Assert.Equal(ErrorCode.OperationInvalid, Ask(OperationCode.UpdateTutorialInfo, "Tut_Nothing").ReturnCode);
        Assert.Equal(ErrorCode.OperationInvalid, Ask(OperationCode.UpdateTutorialInfo, "1").ReturnCode);
        foreach (string name in Enum.GetNames<TutorialMainStep>().Reverse())
        {
            Assert.Contains($"\"{name}\"", (string)Ask(OperationCode.UpdateTutorialInfo, name).Parameters[Key.Value]!, StringComparison.Ordinal);
        }

        // The power fails before the client could ask for its coins.
        server.Kill();
        caller = server.Call();
        caller.Login((Key.SigningKey, record.GetString(Key.SigningKey)));
        Assert.Equal([50_000 + Tutorial.Reward, 50_000 + Tutorial.Reward], [Coins(), Coins()]);

        Message Ask(OperationCode code, string name = "") => caller.Ask(code, new() { [ClaimKey.Id] = name });
        long Coins() => new CustomParameter(Ask(OperationCode.DoneTutorial).Parameters).GetCustomParameters(Key.UserCurrency)!.GetLong(Key.Coin);
    }

    private static string Said => Mascot.messageText.PlainText;

    private void Enter()
    {
        if (!NetworkingPeer.connected)
        {
            world.Connect();
        }

        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => Top is PopupType.MainScreen or PopupType.Tutorial or PopupType.CreateDorvikAccount, 20);
        RefuseAccount();

        world.Pass(0.5);
    }

    /// <summary>A player who comes back is offered an account over the main screen: says no to it.</summary>
    private static void RefuseAccount()
    {
        if (Top == PopupType.CreateDorvikAccount)
        {
            PopupManager.HideCurrentPopup();
        }
    }

    /// <summary>To the last line and out.</summary>
    private void Learn()
    {
        for (int i = 0; Top == PopupType.Tutorial; i++)
        {
            Assert.InRange(i, 0, 60);
            Mascot.ButtonUI.Press();
            world.Pass(0.02);
        }

        RefuseAccount();
        Assert.Equal(PopupType.MainScreen, Top);
    }
}
