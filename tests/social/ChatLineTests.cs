/*
 * Tests the chat's word filter, the judgement on lines and names, the texts of the computer
 * players and the order of a channel's messages. The samples come from ChatLines and are judged by
 * the same MessageFilter, ChatText and SocialChatController calls throughout. Where a whole list
 * is checked, the test collects the lines that fail and expects none, so a failure shows which
 * they are. The filter, the language and the chat channels are static, and each test creates a
 * World of its own before using them.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The lines of a chat: what is hidden of them, and where they stand.</summary>
public sealed class ChatLineTests : IDisposable
{
    /// <summary>
    /// The seed is fixed so that the server's random choices can be repeated.
    /// </summary>
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Unwanted_words_are_found_in_three_ways()
    {
        var config = IngameManager.instance.configGame;
        // FilterMsg puts stars only over letters that stand together, while ValidateMessage also
        // finds "a.b C!", though not "ab case", where the word would end inside another. Spaces
        // around a listed word ask for a whole word: "abc!" is found, "xabc" isn't. Repeated
        // letters count as one. Blank entries match nothing, and of "ab" and "bc" in "abc" only
        // the first is covered. Emoji marks are left alone, and the line about a claimed gift
        // passes ValidateMessage unchanged.
        foreach (var (words, text, stars, hearts, isBad) in new[]
        {
            ("abc", "xAbCx", "x***x", "x♡♡♡x", true),
            ("abc", "a.b C!", "a.b C!", "♡.♡ ♡!", true),
            (" abc ", "abc! xabc abcx", "***! xabc abcx", "♡♡♡! xabc abcx", true),
            ("abc", "ab case abbbc", "ab case *****", "ab case ♡♡♡♡♡", true),
            ("ab,,bc, ", "abc", "**c", "♡♡c", true),
            ("me,oji", "Am{emoji:0,1} me", "Am{emoji:0,1} **", "Am{emoji:0,1} ♡♡", true),
            ("địt", "Địt nhau * ♡", "*** nhau * ♡", "♡♡♡ nhau * ♡", true),
            ("gift", "An claimed a gift and received 5", "An claimed a **** and received 5", "An claimed a gift and received 5", true),
        })
        {
            // Each case puts its own list in place of the last one, since the results must come
            // from these words alone.
            config.SetBadWordFilter(ConfigJson.Parse($$"""{"Version": 99, "Content": "{{words}}"}"""));
            Assert.Equal((stars, hearts, isBad), (MessageFilter.FilterMsg(text), MessageFilter.ValidateMessage(text), MessageFilter.HasBadLanguage(text)));
        }
    }

    [AvaloniaFact]
    public void Ordinary_lines_and_names_pass_insults_and_advertisements_do_not()
    {
        var texts = new Dictionary<string, string>();
        Assert.True(StringTable.Add(texts, Content.Text("text/Vietnamese.xml")!) && StringTable.Add(texts, Content.Text("text/English.xml")!));
        Assert.Equal([], texts.Values.Where(MessageFilter.HasBadLanguage));

        string[] ordinary = ChatLines.Of(ChatLines.Ordinary);
        // Each line is tried as written and again folded, without its accents. It must be fit for
        // the world chat, be judged valid and not bad, and come out of ValidateMessage unchanged.
        Assert.Equal([], ordinary.Concat(ordinary.Select(FoldedText.Of)).Where(static l => !ChatText.IsForWorld(l) || Verdict(l) != (true, false) || MessageFilter.ValidateMessage(l) != l));
        // Insults are refused as bad language, advertisements refused without being called bad;
        // the two values of the verdict keep these cases apart.
        Assert.Equal([], ChatLines.Of(ChatLines.Insults).Where(static l => Verdict(l) != (false, true)));
        Assert.Equal([], ChatLines.Of(ChatLines.Advertisements).Where(static l => Verdict(l) != (false, false)));

        var config = IngameManager.instance.configGame;
        string[] banned = [.. config.displayNameBan, .. config.messageBan];
        Assert.Equal([], Refused("Đĩnh, Nazir, Stafford, Essex, Phúc Khang, Phuc Khanh, PhucKhang, PhucKien, Bác Hồng, Chí Minh, Quân Trí, Đỗ Chung, Penistone, Therapist, Cúc, Dũng"));
        // Nine names are listed, so each one has to be refused, be it spelled with dots, run
        // together with other letters or written in capitals.
        Assert.Equal(9, Refused("Admin 1, VELMORA_x, sexy girl, Nazi, Staff1, con đĩ, Đ.ị.t, Bác Hồ, Quản Trị Viên").Length);

        string[] Refused(string names) => [.. names.Split(", ").Where(n => DisplayNames.FaultOf(n, banned) != NameFault.None)];

        static (bool IsValid, bool IsBad) Verdict(string line)
        {
            // This is static state that outlives a call, so it is reset before each line;
            // otherwise the verdict on one line could depend on those judged before it.
            SocialChatController.TS_NEXT_CAN_SEND_SDT = 0;
            return (SocialChatController.MessageIsValid(line, out bool isBad), isBad);
        }
    }

    [AvaloniaFact]
    public void What_computer_players_say_is_fit_for_everybody()
    {
        // Cuts the first two characters off each line and takes the first two parts between bars.
        // A line with fewer than two parts makes the range throw, so a badly formed one can't slip
        // by.
        string[] lines = [.. (TalkLines.Conversations + "\n" + TalkLines.Greetings).Split('\n').Where(static l => l.Length > 0).SelectMany(static l => l[2..].Split(" | ")[..2])];
        // Two texts from each line make 300, so there are 150 lines, and no text may appear twice.
        Assert.Equal((300, 300), (lines.Length, lines.Distinct().Count()));
        Assert.All(lines, static line =>
        {
            Assert.True(ChatText.IsForWorld(line), line);
            Assert.Equal(line, MessageFilter.ValidateMessage(line));
            Assert.True(SocialChatController.MessageIsValid(line, out _), line);
        });
        string[] words = [.. TableWords.Hello, .. TableWords.Beaten, .. TableWords.Beats, .. TableWords.InstantWin, .. TableWords.SeesInstantWin, .. TableWords.Bye];
        // Counts the different words only, so the lists may share some.
        Assert.Equal(40, words.Distinct().Count());
        Assert.All(words, static line => Assert.True(ChatText.IsForRoom(line) && !MessageFilter.HasBadLanguage(line), line));
    }

    [AvaloniaFact]
    public void Lines_stand_in_the_order_of_their_time_each_once_and_in_the_language_of_the_player()
    {
        var channel = new ChatChannel();
        foreach (long time in (long[])[5, 3, 9, 5, 7, 1, 8])
        {
            channel.Add(new() { TsSend = time }, most: 4);
        }

        // With room for four, the second 5 is dropped, 1 is older than all that are kept and
        // doesn't get in, and 8 pushes out 3. That leaves 5, 7, 8 and 9.
        Assert.Equal([5, 7, 8, 9], channel.messages.Select(static l => l.TsSend));

        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => ChatManager.worldChatChannel.messages.Count > 0, 10);
        long[] times = Times();
        Assert.Equal(ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW, times.Length);
        // Sorting and removing duplicates must change nothing, so the times rise strictly.
        Assert.Equal(times.Order().Distinct(), times);
        // The newest line is remembered to tell whether the messages are replaced when the
        // language changes.
        string vietnamese = ChatManager.worldChatChannel.messages[^1].Message;
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Pass(3);
        ChatManager.isWorldChatShown = true;
        world.Pass(1);
        // With the world chat shown in English, the Vietnamese line must be gone, and the channel
        // must be filled up to its limit again.
        Assert.DoesNotContain(ChatManager.worldChatChannel.messages, l => l.Message == vietnamese);
        Assert.Equal(ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW, Times().Length);

        static long[] Times() => [.. ChatManager.worldChatChannel.messages.Select(static l => l.TsSend)];
    }
}
