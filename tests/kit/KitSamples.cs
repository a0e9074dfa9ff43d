/*
 * Registers pictures of the kit's pages as samples when the test assembly loads, through the
 * module initializer. Seven show a sheet as it is; the others put a KitPage on the world's stage,
 * find the control inside it and open or press something there.
 */
using System.Runtime.CompilerServices;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.Tests;

internal static class KitSamples
{
    [ModuleInitializer]
    internal static void Add()
    {
        var names = (string[])["buttons", "panels", "inputs", "people", "live", "texts", "rewards"];
        for (int i = 0; i < names.Length; i++)
        {
            // The lambda may run after the loop, when the shared i stands at 7; a copy made in
            // each turn keeps 0 to 6.
            int sheet = i;
            Sample.Add(Sample.Screen($"kit-{i + 1}-{names[i]}", () => Page(sheet)) with { Large = true });
        }

        Sample.Add(
            new Sample("kit-8-deals", static w => Press(w, static p => p.Claim)) { Large = true },
            new Sample("kit-9-question", static w => Press(w, static p => p.Ask)),
            new Sample("kit-9-opened", Opened) { Large = true });
    }

    private static void Opened(World world)
    {
        var page = Page(2);
        world.Game.Stage.Views.Children.Add(page);
        // Layout builds the visual tree that the search for descendants goes through.
        world.Window.UpdateLayout();
        page.GetVisualDescendants().OfType<KitPageInputs>().Single().Open();
    }

    private static void Press(World world, Func<KitPageDeals, GameButton> button)
    {
        var wallet = GameManager.instance.dataCenter.applicationUser.UserCurrency;
        (wallet.Coin, wallet.Gem) = (128_450, 860);
        var page = Page(7);
        world.Game.Stage.Views.Children.Add(page);
        world.Window.UpdateLayout();
        button(page.GetVisualDescendants().OfType<KitPageDeals>().Single()).Press();
    }

    private static KitPage Page(int sheet)
    {
        var page = new KitPage();
        page.Show(sheet);
        return page;
    }
}
