using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>Reads the source files: whatever they name in the content folder must be there.</summary>
public partial class ContentTests
{
    private static readonly string Repository = Path.GetDirectoryName(Path.GetDirectoryName(Path.GetDirectoryName(ThisFile())))!;
    private static readonly Dictionary<string, string> Vietnamese = Table("text/Vietnamese.xml");
    private static readonly Dictionary<string, string> English = Table("text/English.xml");

    [Fact]
    public void Both_languages_have_the_same_texts_with_the_same_places_to_fill()
    {
        Assert.Equal(Vietnamese.Keys.Order(), English.Keys.Order());
        Assert.All(Vietnamese, static entry =>
        {
            Assert.True(entry.Value.IsNormalized(NormalizationForm.FormC), entry.Key);
            Assert.Equal(Places(entry.Value), Places(English[entry.Key]));
        });

        static IEnumerable<string> Places(string text) => Place().Matches(text).Select(static m => m.Value).Order();
    }

    [Fact]
    public void Every_text_that_a_screen_or_a_letter_names_exists()
    {
        Assert.Equal([], Missing(TextKey(), English.ContainsKey));
        Assert.Equal([], Missing(LetterKey(), English.ContainsKey, "server"));
    }

    /// <summary>Those that no picture shows: whoever adds a role, a kind of product or a fault at the start is told that its texts are missing.</summary>
    [Fact]
    public void Every_text_whose_name_is_put_together_exists()
    {
        string[] names =
        [
            .. Enum.GetNames<UserRole>().Select(static r => $"adtool_role_{r}"),
            .. Enum.GetNames<PurchaseClass>().SelectMany(static c => (string[])[$"report_sold_{c}", $"test_store_{c}"]),
        ];
        Assert.Equal([], names.Except(English.Keys));
        Assert.Equal([], Missing(FaultKey(), static k => English.ContainsKey($"{k}_title") && English.ContainsKey($"{k}_message")));
    }

    [Fact]
    public void Every_picture_sound_and_sign_that_is_named_exists()
    {
        Assert.Equal([], Missing(Address(), Content.Exists));
        string signs = "\n" + Content.Text("sign/signs.tsv");
        Assert.Equal([], Missing(Sign(), name => signs.Contains($"\n{name}\t", StringComparison.Ordinal)));
    }

    [Fact]
    public void Every_sound_of_the_game_can_be_heard() =>
        Assert.All(Enum.GetValues<MusicType>(), static type => Assert.InRange(Clip.At($"sound/{type}.ogg").Length, 0.05, 600));

    /// <summary>What the pattern finds in the sources and what does not exist, with the file that names it.</summary>
    /// <param name="folders">All that players see if not told.</param>
    private static string[] Missing(Regex pattern, Func<string, bool> exists, params string[] folders) =>
        [.. from folder in folders.Length > 0 ? folders : ["runtime", "client", "app"]
        from file in Directory.EnumerateFiles(Path.Combine(Repository, folder), "*", SearchOption.AllDirectories)
        where Path.GetExtension(file) is ".cs" or ".axaml"
        from line in File.ReadLines(file)
        where !line.TrimStart().StartsWith("//", StringComparison.Ordinal)
        from Match match in pattern.Matches(line)
        let name = match.Groups.Values.Last(static g => g.Success).Value
        where !exists(name)
        select $"{name} in {Path.GetRelativePath(Repository, file)}"];

    private static Dictionary<string, string> Table(string address)
    {
        var table = new Dictionary<string, string>();
        string xml = Content.Text(address)!;
        Assert.True(StringTable.Add(table, xml), $"{address} can't be read to its end.");
        Assert.Equal(table.Count, xml.Split("<string ").Length - 1);
        return table;
    }

    private static string ThisFile([CallerFilePath] string path = "") => path;

    [GeneratedRegex(@"\$[a-zA-Z]\w*|\$|\\n|\n")]
    private static partial Regex Place();

    /// <summary>Also keys that code hands on, as to a message box.</summary>
    [GeneratedRegex("""\{k:Text '?([^}']+?)'?\}|\b(?:GetText|Texts\.Get)\("([^"]+)"\)|"((?:popup|general)_\w+)(?=")""")]
    private static partial Regex TextKey();

    /// <summary>Also names that are put together, which don't exist as they stand there: a letter names its texts whole.</summary>
    [GeneratedRegex("\"(mailbox_[^\"]*)\"")]
    private static partial Regex LetterKey();

    [GeneratedRegex("\"(start_[a-z]+)\"")]
    private static partial Regex FaultKey();

    [GeneratedRegex("""\{k:Picture ([^}]+)\}|(?<=["\s])([a-z]+(?:/[\w-]+)+\.(?:webp|png|jpg|ogg|xml|tsv|json))(?=["\s])""")]
    private static partial Regex Address();

    [GeneratedRegex("""\{k:Sign ([^}]+)\}|\b(?:Sign="|Sign = "|Content\.Sign\(")([^"{]+)""")]
    private static partial Regex Sign();
}
