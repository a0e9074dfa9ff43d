using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Computer players talk in the world chat as long as somebody can read it. What they would have said before is written down when
/// the first player comes, so that nobody finds an empty chat. They speak at their own pace, however fast they play.
/// </summary>
internal sealed partial class Talk(Chat chat, ChatLog log, GameServer server)
{
    /// <summary>Milliseconds of talk that whoever comes first can read back.</summary>
    private const long Past = 40 * 60_000;
    private const int ReadBack = 60;
    private const int MostSpeakers = 3;
    private const double Answers = 0.7;

    private static readonly Words[][] Conversations = Read(TalkLines.Conversations);
    private static readonly Words[][] Greetings = Read(TalkLines.Greetings);

    // A chance of its own, so that what the server draws for its players does not depend on it.
    private readonly Random chance = new(server.Settings.Seed ?? Random.Shared.Next());
    private readonly Stack<Words[]> unsaid = new();
    private readonly Queue<Turn> next = new();
    private readonly Quota greeted = new(server.Time, TimeSpan.FromMinutes(3));
    private ITimer? timer;

    /// <summary>Held here, or it would be collected before its time.</summary>
    private ITimer? answer;

    /// <summary>Somebody is here to read.</summary>
    public void Wake()
    {
        if (timer != null || server.Online.Count == 0 || chat.IsClosed)
        {
            return;
        }

        next.Clear();
        var company = Company();
        Plan(company);
        long now = server.Clock.Utc;
        for (long time = Math.Max(log.Last, now - Past) + next.Peek().Pause; time <= now; time += next.Peek().Pause)
        {
            var turn = next.Dequeue();
            log.KeepLine(ChatKey.World, ChatLine.Of(turn.Speaker, time, turn.Words.Vietnamese, turn.Words.English));
            if (next.Count == 0)
            {
                Plan(company);
            }
        }

        Wait();
    }

    /// <summary>A player who greets everybody is often greeted back.</summary>
    public void Hear(Account account, string text)
    {
        if (Greeting().IsMatch(FoldedText.Of(text)) && chance.NextDouble() < Answers && greeted.TryUse(account.Id))
        {
            var words = Greetings[chance.Next(Greetings.Length)][0].To(account.DisplayName);
            var speaker = Company()[0];
            answer = server.After(TimeSpan.FromSeconds(3 + (chance.NextDouble() * 6)), () => chat.TellWorld(speaker, words.Vietnamese, words.English));
        }
    }

    private void Speak()
    {
        timer = null;
        if (server.Online.Count == 0 || chat.IsClosed)
        {
            return;
        }

        var turn = next.Dequeue();
        chat.TellWorld(turn.Speaker, turn.Words.Vietnamese, turn.Words.English);
        if (next.Count == 0)
        {
            Plan(Company());
        }

        Wait();
    }

    private void Wait() => timer = server.After(TimeSpan.FromMilliseconds(next.Peek().Pause), Speak);

    private void Plan(Account[] company)
    {
        Words[] conversation;
        do
        {
            if (unsaid.Count == 0)
            {
                Shuffle();
            }

            conversation = unsaid.Pop();
        }
        while (!conversation[0].IsSaidAt(server.Clock.Now % Clock.Day * 24 / Clock.Day));

        int first = chance.Next(company.Length);
        foreach (var words in conversation)
        {
            // Before an answer its speaker reads, thinks and types.
            int pause = next.Count == 0 ? chance.Next(15_000, 55_000) : chance.Next(4_000, 14_000);
            next.Enqueue(new(pause, company[(first + words.Speaker) % company.Length], words));
        }
    }

    /// <summary>What can still be read in the chat comes last.</summary>
    private void Shuffle()
    {
        var read = log.Read("", 0, ReadBack).Select(static l => l.Text).ToHashSet();
        foreach (var conversation in Conversations.OrderByDescending(c => read.Contains(c[0].Vietnamese)).ThenBy(_ => chance.Next()))
        {
            unsaid.Push(conversation);
        }
    }

    /// <summary>Those who are there now, in any order; everybody when they are too few to talk.</summary>
    private Account[] Company()
    {
        var computers = server.Get<Tables>().Computers;
        Account[] all = [.. computers.All.Where(c => computers.IsItself(c) && !server.Get<Bans>().IsMuted(c))];
        Account[] present = [.. all.Where(server.Get<Presence>().IsOnline)];
        Account[] some = present.Length > MostSpeakers ? present : all;
        chance.Shuffle(some);
        return some;
    }

    private static Words[][] Read(string text) => [.. text.Split("\n\n").Select(static c => c.Split('\n').Select(Words.Read).ToArray())];

    [GeneratedRegex(@"\b(chao|hi+|hello+|helo|hey|alo+)\b")]
    private static partial Regex Greeting();

    /// <param name="Pause">Milliseconds since the one before.</param>
    private sealed record Turn(int Pause, Account Speaker, Words Words);

    /// <param name="Speaker">Counts the speakers of a conversation from 0.</param>
    /// <param name="Hours">From when until when it is said; none for at any time.</param>
    private sealed partial record Words(int Speaker, string Vietnamese, string English, int[] Hours)
    {
        public static Words Read(string line)
        {
            string[] texts = Face().Replace(line[2..], "{emoji:0,$1}").Split(" | ");
            return new(line[0] - 'A', texts[0], texts[1], [.. texts.Skip(2).SelectMany(static t => t.Split('-')).Select(static h => int.Parse(h, CultureInfo.InvariantCulture))]);
        }

        public bool IsSaidAt(long hour) =>
            Hours is not [var from, var until] || (from < until ? hour >= from && hour < until : hour >= from || hour < until);

        public Words To(string name) => this with
        {
            Vietnamese = Vietnamese.Replace("$name", name, StringComparison.Ordinal),
            English = English.Replace("$name", name, StringComparison.Ordinal),
        };

        [GeneratedRegex(@"\{([0-9]+)\}")]
        private static partial Regex Face();
    }
}
