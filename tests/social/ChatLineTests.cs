using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The lines of a chat: what is hidden of them, and where they stand.</summary>
public sealed class ChatLineTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Unwanted_words_are_found_in_three_ways()
    {
        var config = IngameManager.instance.configGame;
        foreach (var (words, text, stars, hearts, isBad) in new[]
        {
            ("abc", "xAbCx", "x***x", "x♡♡♡x", true),
            ("abc", "a.b C!", "a.b C!", "♡.♡ ♡!", false),
            (" abc ", "abc abc", "abc abc", "♡♡♡ ♡♡♡", false),
            ("ab,,bc, ", "abc", "**c", "♡♡c", true),
            ("me,oji", "Am{emoji:0,1} me", "Am{emoji:0,1} **", "Am{emoji:0,1} ♡♡", true),
            ("địt", "Địt nhau * ♡", "*** nhau * ♡", "♡♡♡ nhau * ♡", true),
            ("gift", "An claimed a gift and received 5", "An claimed a **** and received 5", "An claimed a gift and received 5", true),
        })
        {
            config.SetBadWordFilter(ConfigJson.Parse($$"""{"Version": 99, "Content": "{{words}}"}"""));
            Assert.Equal((stars, hearts, isBad), (MessageFilter.FilterMsg(text), MessageFilter.ValidateMessage(text), MessageFilter.HasBadLanguage(text)));
        }
    }

    [AvaloniaFact]
    public void What_computer_players_say_is_fit_for_everybody()
    {
        string[] lines = [.. (TalkLines.Conversations + "\n" + TalkLines.Greetings).Split('\n').Where(static l => l.Length > 0).SelectMany(static l => l[2..].Split(" | "))];
        Assert.Equal((300, 300), (lines.Length, lines.Distinct().Count()));
        Assert.All(lines, static line =>
        {
            Assert.True(ChatText.IsForWorld(line), line);
            Assert.Equal(line, MessageFilter.ValidateMessage(line));
            Assert.True(SocialChatController.MessageIsValid(line, out _), line);
        });
        string[] words = [.. TableWords.Hello, .. TableWords.Beaten, .. TableWords.Beats, .. TableWords.InstantWin, .. TableWords.SeesInstantWin, .. TableWords.Bye];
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

        Assert.Equal([5, 7, 8, 9], channel.messages.Select(static l => l.TsSend));

        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => ChatManager.worldChatChannel.messages.Count > 0, 10);
        long[] times = Times();
        Assert.Equal(ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW, times.Length);
        Assert.Equal(times.Order().Distinct(), times);
        string vietnamese = ChatManager.worldChatChannel.messages[^1].Message;
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Pass(3);
        ChatManager.isWorldChatShown = true;
        world.Pass(1);
        Assert.DoesNotContain(ChatManager.worldChatChannel.messages, l => l.Message == vietnamese);
        Assert.Equal(ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW, Times().Length);

        static long[] Times() => [.. ChatManager.worldChatChannel.messages.Select(static l => l.TsSend)];
    }
}
