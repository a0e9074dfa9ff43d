using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The players who are always there, each with habits, temper and means of their own. They have accounts like everybody else, made
/// at the first start; nothing that a client gets tells them apart. What features give them is an <see cref="Outfit"/>.
/// </summary>
public sealed class ComputerPlayers(GameServer server)
{
    private const int Portraits = 80;

    /// <summary>With fewer coins a computer player goes to the shop, as people do.</summary>
    private const long LeastCoins = 100_000;

    /// <summary>Nobody sits down with coins for one lost hand only.</summary>
    private const int HandsToLose = 4;

    /// <summary>So many who fit best are looked at. The first who would be awake at this hour comes; if none would, the best one comes all the same.</summary>
    private const int Asked = 5;

    private readonly List<Account> free = [];
    private readonly Dictionary<Account, int> numbers = [];

    // Random numbers of their own, so that what the server draws for its players does not depend on them.
    private readonly int seed = server.Settings.Seed ?? Random.Shared.Next();
    private readonly Random random = new(server.Settings.Seed ?? Random.Shared.Next());

    /// <summary>Everyone of them, at a table or not, in an order that stays.</summary>
    public IReadOnlyCollection<Account> All => numbers.Keys;

    public bool Has(Account account) => numbers.ContainsKey(account);

    /// <summary>What thinks for this one, always in the same temper; none for people.</summary>
    public CardPlayer? MindOf(Account account) =>
        numbers.TryGetValue(account, out int number) ? new(server.Random, Temperament.All[number % Temperament.All.Count]) : null;

    /// <summary>Not shut out.</summary>
    public bool IsItself(Account account) => !account.Read(PlayerRecords.Ban).Normal.Holds(server.Clock.Now);

    /// <summary>Whether this one is there without sitting at a table, and was last.</summary>
    public (bool IsThere, long LastSeen) HabitsOf(Account account) => IsItself(account) ? Habits.At(numbers[account], server.Clock.Now) : (false, account.TsLastSeen);

    /// <summary>Finds them in the store, and brings in who is missing there.</summary>
    public void Open()
    {
        var held = new Dictionary<int, Account>();
        foreach (string id in server.Store.Read("SELECT account FROM document INDEXED BY document_computer WHERE kind='computer'", static r => r.GetString(0)))
        {
            var account = server.Accounts.Find(id)!;
            held[NumberOf(account)] = account;
        }

        for (int number = 1; number <= CompanyNames.All.Length; number++)
        {
            numbers.Add(held.GetValueOrDefault(number) ?? Create(number), number);
        }

        free.AddRange(All);
        server.Each(server.Outfits, Give);
    }

    /// <summary>One who has nothing to do, with enough coins; nobody when all are busy. The nearer the rating, the likelier.</summary>
    public Account? TakePlayer(long coins, int? rating = null)
    {
        var welcome = free.Where(IsItself).ToArray();
        if (welcome.Length == 0)
        {
            return null;
        }

        var able = welcome.Where(a => a[CurrencyType.Coin] >= coins * HandsToLose).ToList();
        if (able.Count == 0)
        {
            var richest = welcome.MaxBy(static a => a[CurrencyType.Coin])!;
            richest.ChangeBalance(CurrencyType.Coin, coins * HandsToLose, "Refill");
            able.Add(richest);
        }

        var fitting = able.OrderBy(a => Distance(a, rating)).Take(Asked).ToArray();
        var next = Array.Find(fitting, a => HabitsOf(a).IsThere) ?? fitting[0];
        free.Remove(next);
        next.TsLastSeen = server.Clock.Now;
        return next;
    }

    /// <summary>This one, if there and with nothing to do.</summary>
    public bool TakePlayer(Account account, long coins)
    {
        if (!HabitsOf(account).IsThere || !free.Remove(account))
        {
            return false;
        }

        account.ChangeBalance(CurrencyType.Coin, Math.Max(0, (coins * HandsToLose) - account[CurrencyType.Coin]), "Refill");
        account.TsLastSeen = server.Clock.Now;
        return true;
    }

    /// <summary>Takes this one at whatever hour: a player who has registered for something comes to it.</summary>
    public bool TakeAwaited(Account account)
    {
        if (!free.Remove(account))
        {
            return false;
        }

        account.TsLastSeen = server.Clock.Now;
        return true;
    }

    /// <summary>Takes so many of them, or as many as there are.</summary>
    public List<Account> TakePlayers(int count, long coins, int? rating = null) => [.. Enumerable.Range(0, count).Select(_ => TakePlayer(coins, rating)).OfType<Account>()];

    public void GiveBack(Account account)
    {
        if (free.Contains(account))
        {
            return;
        }

        if (account[CurrencyType.Coin] < LeastCoins)
        {
            account.ChangeBalance(CurrencyType.Coin, LeastCoins * random.Next(3, 12), "Refill");
        }

        account.TsLastSeen = server.Clock.Now;
        free.Add(account);
    }

    /// <summary>How far somebody is from fitting, by chance too. Without a rating to fit, the rich are rather kept for the high tables.</summary>
    private double Distance(Account account, int? rating) =>
        rating == null ? random.NextDouble() * Math.Pow(account[CurrencyType.Coin], 0.2) : Math.Abs(account[CurrencyType.MMR] - rating.Value) + random.Next(300);

    /// <summary>The first ones were stored without a number.</summary>
    private static int NumberOf(Account account) => account.Read(ComputerPlayer.Document).Number is > 0 and int number
        ? number
        : account.Edit(ComputerPlayer.Document).Number = 1 + Array.IndexOf(CompanyNames.All, account.DisplayName);

    private void Give(Outfit outfit)
    {
        foreach (var (account, number) in numbers)
        {
            if (!account.Read(ComputerPlayer.Document).Outfits.Contains(outfit.Name))
            {
                account.Edit(ComputerPlayer.Document).Outfits.Add(outfit.Name);
                outfit.Give(account, ChanceOf(number, outfit.Name));
            }
        }
    }

    /// <summary>Does not depend on who else is there, and what else is drawn.</summary>
    private Random ChanceOf(int number, string purpose) => new(purpose.Aggregate(unchecked(seed + (number * 7919)), static (hash, letter) => unchecked((hash * 31) + letter)));

    private Account Create(int number)
    {
        var account = server.Accounts.Create(CompanyNames.All[number - 1], UserRole.User);
        account.Edit(ComputerPlayer.Document).Number = number;
        var chance = ChanceOf(number, nameof(Create));

        // Few are rich, and good players have more.
        double luck = chance.NextDouble();
        int rating = 800 + (int)(Math.Pow(luck, 1.5) * 1100) + chance.Next(300);
        account.ChangeBalance(CurrencyType.Coin, (long)(LeastCoins * Math.Pow(10_000, Math.Pow((luck + chance.NextDouble()) / 2, 1.5))) + chance.Next(99_999), nameof(Create));
        account.ChangeBalance(CurrencyType.MMR, rating, nameof(Create));
        account.ChangeBalance(CurrencyType.PigSkin, chance.Next(5, 400), nameof(Create));
        var profile = account.Edit(PlayerRecords.Profile);
        profile.Avatar = chance.Next(Portraits).ToString(CultureInfo.InvariantCulture);
        profile.AvatarFrame = chance.Next(3) == 0 ? chance.Next(1, 6) : 0;

        int hands = chance.Next(150, 4000);
        int won = (int)(hands * (0.4 + (luck * 0.2)));
        int ranked = chance.Next(20, hands / 3);
        int blocked = hands / chance.Next(12, 30);
        var statistic = account.Edit(PlayerRecords.Statistic);
        (statistic.Win, statistic.Lose, statistic.OldMMR, statistic.IsPlaced) = (won, hands - won, rating, true);
        (statistic.RankBattle, statistic.RankWin, statistic.Vessok, statistic.HoldPig) = (ranked, (int)(ranked * (0.4 + (luck * 0.2))), blocked, blocked / 2);
        var achievement = account.Edit(PlayerRecords.Achievement);
        (achievement.BattleCount, achievement.FirstWin, achievement.Vessok, achievement.CatchPig) = (hands, won / 2, blocked, blocked);
        (achievement.GoWhite, achievement.GainCoin, achievement.HighestMMR) = (hands / 700, hands * 9000L, rating + chance.Next(150));
        return account;
    }
}

/// <summary>Marks the account of a computer player.</summary>
public sealed class ComputerPlayer
{
    public static readonly Document<ComputerPlayer> Document = new("computer", TableJson.Default.ComputerPlayer);

    /// <summary>The place of the first name among the <see cref="CompanyNames"/>, from 1.</summary>
    public int Number { get; set; }

    /// <summary>What features have given already.</summary>
    public SortedSet<string> Outfits { get; set; } = [];
}

[JsonSerializable(typeof(ComputerPlayer))]
internal sealed partial class TableJson : JsonSerializerContext;
