/*
 * Checks the popups that explain the rules, and that the hands they show agree with the server's
 * own rules. The popup tests open one through PopupManager, close it by its button or by going
 * back, and read the callback and the flags that are left. The last test logs in to a server to
 * follow a flag into the account kept there.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class HandbookTests
{
    [Fact]
    public void What_the_handbook_shows_is_what_the_server_plays()
    {
        // The kinds are compared in the order of the handbook's list, so moving an entry there
        // means moving it here.
        Assert.Equal(
            [ThirteenType.Single, ThirteenType.Pair, ThirteenType.ComboThree, ThirteenType.Straight, ThirteenType.ComboFour, ThirteenType.ThreePipePairs, ThirteenType.FourPipePairs],
            GameRules.Combinations.Select(static r => Play(r.Cards).Type));
        Assert.All(GameRules.InstantWins, static r => Assert.True(InstantWin.Is(CardSet.Parse(r.Cards)), r.Text));
        var contests = GameRules.Start.Concat(GameRules.Twos).Where(static r => r.Beaten.Length > 0).ToArray();
        Assert.NotEmpty(contests);
        // Tried both ways round: the shown hand must beat the other and must not be beaten by it,
        // so a comparison that says yes to both would fail.
        Assert.All(contests, static r => Assert.Equal((true, false), (Play(r.Cards).Beats(Play(r.Beaten)), Play(r.Beaten).Beats(Play(r.Cards)))));

        static Combination Play(string cards) => Combination.Of(CardSet.Parse(cards));
    }

    /// <summary>
    /// The tick counts with the button alone: ticked but left by going back, the warning stays on
    /// and the callback isn't called.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false, true, "joined", true)]
    [InlineData(true, true, "joined", false)]
    [InlineData(true, false, "", true)]
    public void A_warning_comes_again_until_it_is_ticked_away_and_confirmed(bool isTicked, bool isConfirmed, string told, bool comesAgain)
    {
        using var world = new World();
        string log = "";
        var warning = (WarningWTAPopup)PopupManager.ShowPopup(PopupType.WarningWTA, [(Action)(() => log += "joined")])!;
        warning.IsTicked = isTicked;
        if (isConfirmed)
        {
            warning.PressOk();
        }
        else
        {
            PopupManager.instance!.PressBack();
        }

        Assert.Equal((told, comesAgain, null), (log, IngameManager.instance.IsWarningWTA, PopupManager.currentPopup));
    }

    [AvaloniaFact]
    public void The_handbook_tells_once_that_it_was_closed_and_the_note_at_the_table_waits_for_its_button()
    {
        using var world = new World();
        int closed = 0;
        PopupManager.ShowPopup(PopupType.LobbyHandbook, [(Action)(() => closed++)]);
        PopupManager.instance!.PressBack();
        // Opened again without a callback; closed staying at 1 shows that the first one isn't
        // kept.
        PopupManager.ShowPopup(PopupType.LobbyHandbook);
        PopupManager.instance.PressBack();
        Assert.Equal((1, null), (closed, PopupManager.currentPopup));

        var note = (AnnihilationInstructionPopup)PopupManager.ShowPopup(PopupType.AnnihilationInstruction)!;
        PopupManager.instance.PressBack();
        // Going back leaves this note open. PressOk without a tick closes it and leaves the flag
        // false.
        Assert.Same(note, PopupManager.currentPopup);
        note.PressOk();
        Assert.Equal((null, false), (PopupManager.currentPopup, GameManager.instance.dataCenter.applicationUser.IsShowAnnihilation));
    }

    [AvaloniaFact]
    public void The_note_at_the_table_is_ticked_away_on_every_device()
    {
        using var world = new World { ServerSettings = new() { Seed = 3 } };
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => GameManager.instance.dataCenter.Rank.IsInit, 20);
        var note = (AnnihilationInstructionPopup)PopupManager.ShowPopup(PopupType.AnnihilationInstruction)!;
        note.IsTicked = true;
        note.PressOk();

        string me = GameManager.instance.dataCenter.applicationUser.UserId;
        // The change has to travel to the server, so the test steps until the record there has it.
        world.StepUntil(() => world.Server.Game.Accounts.Find(me)!.Read(PlayerRecords.Profile).IsShowAnnihilation, 2);
    }
}
