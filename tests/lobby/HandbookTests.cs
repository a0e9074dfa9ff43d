using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class HandbookTests
{
    [AvaloniaTheory]
    [InlineData(false, true, "joined", true)]
    [InlineData(true, true, "joined", false)]
    [InlineData(true, false, "", true)]
    public void A_warning_comes_again_until_it_is_ticked_away_and_confirmed(bool isTicked, bool isConfirmed, string told, bool comesAgain)
    {
        using var world = new World();
        Preferences.Current.Delete("WarningWTA");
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
        PopupManager.ShowPopup(PopupType.LobbyHandbook);
        PopupManager.instance.PressBack();
        Assert.Equal((1, null), (closed, PopupManager.currentPopup));

        var note = (AnnihilationInstructionPopup)PopupManager.ShowPopup(PopupType.AnnihilationInstruction)!;
        PopupManager.instance.PressBack();
        Assert.Same(note, PopupManager.currentPopup);
        note.PressOk();
        Assert.Equal((null, false), (PopupManager.currentPopup, GameManager.instance.dataCenter.applicationUser.IsShowAnnihilation));
    }
}
