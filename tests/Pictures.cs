using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>One picture of a screen: what to call it, and how to show it, filled, in a fresh world.</summary>
public sealed record Sample(string Name, Action<World> Show)
{
    private static readonly SortedDictionary<string, Sample> Known = new(StringComparer.Ordinal);

    /// <summary>Also at 1920 x 1080.</summary>
    public bool Large { get; init; }

    /// <summary>Tenths of a second from when it is shown to the picture: few for what passes quickly.</summary>
    public int Wait { get; init; } = 10;

    public static IReadOnlyCollection<Sample> All => Known.Values;

    /// <summary>
    /// A subsystem adds its table of samples in a file of its own, in a method with [ModuleInitializer]:
    /// <c>Sample.Add(new("shop", w => w.Game.Stage.Views.Children.Add(...)), ...)</c>.
    /// </summary>
    public static void Add(params ReadOnlySpan<Sample> samples)
    {
        foreach (var sample in samples)
        {
            Known.Add(sample.Name, sample);
        }
    }

    /// <summary>A sample of a full screen.</summary>
    public static Sample Screen(string name, Func<Control> make) => new(name, world => world.Game.Stage.Views.Children.Add(make()));
}

/// <summary>
/// Renders every sample in both languages to artifacts/screens. Nothing compares the pictures: they are there to be looked at.
/// With the environment variable SCREENS only those whose name begins with it. SHARE, as "2/4", leaves the others to other processes.
/// </summary>
public class PictureTests
{
    private static readonly string Folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "../../../screens")).FullName;

    public static TheoryData<string> Names
    {
        get
        {
            string begin = Environment.GetEnvironmentVariable("SCREENS") ?? "";
            int[] share = [.. (Environment.GetEnvironmentVariable("SHARE") ?? "1/1").Split('/').Select(int.Parse)];
            return [.. Sample.All.Select(static s => s.Name).Where(n => n.StartsWith(begin, StringComparison.Ordinal)).Where((_, i) => i % share[1] == share[0] - 1)];
        }
    }

    [AvaloniaTheory]
    [MemberData(nameof(Names))]
    public void A_screen_shows(string name)
    {
        var sample = Sample.All.First(s => s.Name == name);
        foreach (var language in (SystemLanguage[])[SystemLanguage.Vietnamese, SystemLanguage.English])
        {
            Render(sample, language, 1, "");
            if (sample.Large)
            {
                Render(sample, language, 1.5, "-1080");
            }
        }
    }

    private static void Render(Sample sample, SystemLanguage language, double scale, string ending)
    {
        string file = $"{sample.Name}-{(language == SystemLanguage.Vietnamese ? "vi" : "en")}{ending}";
        using var world = new World(scale);
        LocalizationManager.ChooseLanguage(language);
        world.Step(2);
        sample.Show(world);
        for (int i = 0; i < sample.Wait; i++)
        {
            world.Pass(0.1);

            // Pictures are read beside the game, in real time.
            Thread.Sleep(5);
        }

        using var frame = world.Window.CaptureRenderedFrame()!;
        frame.Save(Path.Combine(Folder, file + ".png"), PngBitmapEncoderOptions.Default);
        Assert.True(Colours(frame) > 20, $"{file} is blank.");
    }

    private static unsafe int Colours(WriteableBitmap picture)
    {
        using var pixels = picture.Lock();
        var seen = new HashSet<int>();
        for (int y = 0; y < pixels.Size.Height; y += 4)
        {
            var line = new ReadOnlySpan<int>((void*)(pixels.Address + (y * pixels.RowBytes)), pixels.Size.Width);
            for (int x = 0; x < line.Length; x += 4)
            {
                seen.Add(line[x]);
            }
        }

        return seen.Count;
    }
}

internal static class ShellSamples
{
    [ModuleInitializer]
    internal static void Add()
    {
        var names = (string[])["buttons", "panels", "inputs", "people", "live", "texts", "rewards"];
        for (int i = 0; i < names.Length; i++)
        {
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
