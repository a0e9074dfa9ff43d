using System.Text.RegularExpressions;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Renders every sample in both languages to artifacts/screens. Nothing compares the pictures: they are there to be looked at. Only a text that is missing is found by itself.
/// The environment variable SCREENS limits them to names that begin with it. SHARE, as "2/4", leaves the other parts to other processes.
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

        // In place of a text that doesn't exist stands its name.
        Assert.DoesNotContain(world.Window.GetVisualDescendants().OfType<TextBlock>().Select(static t => t.Text ?? ""), t => Regex.IsMatch(t, $@"\b{language} \w+_\w"));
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
