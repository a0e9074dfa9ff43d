using System.Text.RegularExpressions;
using System.Xml.Linq;
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class LocalizationTests : IDisposable
{
    private readonly World world = new();

    [AvaloniaTheory]
    [InlineData("vi", 0, SystemLanguage.Vietnamese)]
    [InlineData("fr", 0, SystemLanguage.English)]
    [InlineData("vi", 43, SystemLanguage.English)]
    [InlineData("fr", 39, SystemLanguage.Vietnamese)]
    public void The_first_language_is_the_stored_one_or_the_devices(string device, int stored, SystemLanguage expected)
    {
        if (stored != 0)
        {
            Preferences.Current.Set("LanguageId", stored);
        }

        string before = Device.Language;
        Device.Language = device;
        LocalizationManager.UpdateLocalizationFromAssetBundle();
        Device.Language = before;
        Assert.Equal("null popup_error_title", LocalizationManager.GetText("popup_error_title"));
        world.Step();
        Assert.Equal(expected, LocalizationManager.SystemLanguage);
    }

    [AvaloniaFact]
    public void A_switch_reaches_texts_numbers_and_code_at_once()
    {
        var label = new TextBlock { [!TextBlock.TextProperty] = new Avalonia.Markup.Xaml.MarkupExtensions.DynamicResourceExtension("text:popup_error_title") };
        string file = Path.GetTempFileName();
        File.WriteAllText(file, """{ "animations": { "VN_hi": { "length": 1 }, "EN_hi": { "length": 1 } } }""");
        Runtime.Content.Use([KeyValuePair.Create("skel/hi.json", file)]);
        var (worn, played) = (new SkeletonGraphicLocalizationComponent { Skeleton = "win", Key = "win" }, new SkeletonGraphicLocalizationComponent { Skeleton = "hi", Key = "hi" });
        world.Game.Stage.Views.Children.AddRange([label, worn, played]);
        Choose(SystemLanguage.English);
        Assert.Equal(("EN_win", null, "EN_hi"), (worn.Skin, worn.Animation, played.Playing));
        Assert.Equal(("Error", "1,234,567", "EN_idle"), (label.Text, $"{1234567:N0}", LocalizationManager.GetAnimationName("idle")));
        Assert.Equal(("English no_such_key", ""), (LocalizationManager.GetText("no_such_key"), LocalizationManager.GetText("")));
        string? heard = null;
        Action hear = () => heard = label.Text;
        LocalizationManager.OnUpdateText += hear;
        Choose(SystemLanguage.Vietnamese);
        LocalizationManager.OnUpdateText -= hear;
        Assert.Equal(("Lỗi", "1.234.567", "VN_idle"), (heard, $"{1234567:N0}", LocalizationManager.GetSkinName("idle")));
        Assert.Equal(("VN_win", "VN_hi"), (worn.Skin, played.Playing));
        Assert.False(LocalizationManager.ChooseLanguage(SystemLanguage.Unknown));
    }

    /// <summary>"Khóa", not "khoá": both are right, but a game has one spelling. The same holds for apostrophes and dots.</summary>
    [AvaloniaFact]
    public void Texts_are_spelled_in_one_way()
    {
        var other = new Regex(@"(o[àáảãạèéẻẽẹ]|(?<!q)u[ỳýỷỹỵ])(?!\p{L})|'|\.\.\.", RegexOptions.IgnoreCase);
        foreach (string language in (string[])["Vietnamese", "English"])
        {
            var texts = XDocument.Parse(Runtime.Content.Text($"text/{language}.xml")!).Descendants("string");
            Assert.Empty(texts.Where(t => other.IsMatch(t.Value)).Select(static t => $"{t.Attribute("name")!.Value}: {t.Value}"));
        }
    }

    [AvaloniaFact]
    public void A_downloaded_table_lies_over_the_shipped_one()
    {
        LocalizationManager.EnglishContent = "\uFEFF<?xml version=\"1.0\" encoding=\"utf-16\"?><t><g><s name=\"popup_error_title\">Oh\\nno</s><s name=\"new\"/></g></t>";
        Choose(SystemLanguage.English);
        Assert.Equal(("Oh\nno", "", "Cancel"), Three());
        LocalizationManager.EnglishContent = "<t><g><s name=\"popup_error_title\">Cut</s><s name=\"new\">off";
        Choose(SystemLanguage.English);
        Assert.Equal(("Cut", "English new", "Cancel"), Three());
        LocalizationManager.EnglishContent = "<!DOCTYPE t [<!ENTITY e SYSTEM \"file:///etc/passwd\">]><t><g><s name=\"new\">&e;</s></g></t>";
        Choose(SystemLanguage.English);
        Assert.Equal(("Error", "English new", "Cancel"), Three());

        static (string, string, string) Three() =>
            (LocalizationManager.GetText("popup_error_title"), LocalizationManager.GetText("new"), LocalizationManager.GetText("general_cancel_btn"));
    }

    public void Dispose()
    {
        world.Dispose();
        Runtime.Content.Reset();
    }

    private void Choose(SystemLanguage language)
    {
        Assert.True(LocalizationManager.ChooseLanguage(language));
        world.Step();
    }
}
