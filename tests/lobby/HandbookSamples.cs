/*
 * Registers samples of the popups that explain the rules when the assembly loads. A sample opens
 * its popup by type when it is drawn, and some then choose a tab in it.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>How the game explains itself.</summary>
internal static class HandbookSamples
{
    [ModuleInitializer]
    internal static void Add()
    {
        for (int i = 0; i < 5; i++)
        {
            // A copy for the lambda; sharing i, a sample drawn after the loop would press tab 5.
            int tab = i;
            Sample.Add(new Sample($"rules-{i + 1}", _ => ((LobbyHandbookPopup)PopupManager.ShowPopup(PopupType.LobbyHandbook)!).PressTab(tab)));
        }

        Sample.Add(
            new Sample("rules-at-table", static _ => PopupManager.ShowPopup(PopupType.IngameHandbook)),
            new Sample("rules-at-table-2", static _ => ((InRoomHandbookPopup)PopupManager.ShowPopup(PopupType.IngameHandbook)!).tabs.SelectedIndex = 1),
            new Sample("rules-note-classic", static _ => PopupManager.ShowPopup(PopupType.Warning1234)),
            new Sample("rules-note-count", static _ => PopupManager.ShowPopup(PopupType.WarningWTA)),
            new Sample("rules-note-duel", static _ => PopupManager.ShowPopup(PopupType.AnnihilationInstruction)));
    }
}
