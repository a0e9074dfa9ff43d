/*
 * Adds one sample for each of the mascot's eight tutorial lines, and one of a chapter that is
 * offered over the main screen.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

internal static class TutorialSamples
{
    private const int Lines = 8;

    [ModuleInitializer]
    internal static void Add()
    {
        for (int i = 0; i < Lines; i++)
        {
            // The lambda runs later and needs its own copy: i is shared by the whole loop and
            // stands at 8 once it is done.
            int line = i;
            Sample.Add(new Sample($"tutorial-{i + 1}", world =>
            {
                PopupManager.ShowPopup(PopupType.Tutorial);
                world.Step();
                var mascot = PopupManager.currentPopup!.GetVisualDescendants().OfType<UI_Assistant>().Single();
                mascot.PrintMessageText(line);
                world.Pass(line == 1 ? 1 : 6);
            })
            { Large = i == 3 });
        }

        Sample.Add(new Sample("tutorial-over-screen", static world =>
        {
            MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
            var home = PopupManager.ShowPopup(PopupType.MainScreen)!;
            var tutorial = new TutorialPopUpController();
            ((Panel)home.Content!).Children.Add(tutorial);
            tutorial.Offer(new(TutorialMainStep.Tut_FirstTime_LootBox, new("tutorial_lootbox_key", new Rule("", Picture: "ui/chest/5-open.webp") { Title = "home_lootbox" }), new("tutorial_lootbox_rarity")));
            world.Pass(5);
        }));
    }
}
