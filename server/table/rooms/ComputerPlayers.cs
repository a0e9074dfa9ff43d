using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The players who are always there. They have accounts like everybody else, made at the first start of a new store; nothing
/// that a client gets tells them apart.
/// </summary>
public sealed class ComputerPlayers(GameServer server)
{
    private const int Portraits = 80;
    private const long LeastCoins = 400_000;

    private static readonly string[] Names =
    [
        "Khánh An", "Tú Lém", "Hải Yến 92", "Minh Anh", "Thanh Cà Phê", "Bảo Châu", "Giang Hồ Tây", "Phương Nam", "Linh Ốc", "Dương Quá",
        "An Bình", "Hà Thành", "Ngọc Sơn", "Châu Đốc", "Khải Hoàn", "Vy Vy", "Nguyên Khang", "Bánh Mì Sốt", "Tâm An", "Lam Giang",
        "Thiên Ân", "Sáu Nhà Bè", "Trúc Lâm", "Hoài Thương", "Cam Sành", "Kim Long", "Phúc Lộc", "Xuân Mai 88", "Nhật Hạ", "Út Cà Mau",
        "Quỳnh Lưu", "Gia Bảo", "Mộc Miên", "Ba Gia 79", "Hạnh Phúc", "Trà Đá 3K", "Đông Triều", "Mai Vàng", "Bờ Hồ Gió", "Thảo Nguyên",
    ];

    private readonly List<Account> free = [];
    private readonly HashSet<Account> all = [];

    /// <summary>Everyone of them, at a table or not.</summary>
    public IReadOnlyCollection<Account> All => all;

    public bool Has(Account account) => all.Contains(account);

    /// <summary>What thinks for this one, always in the same temper; none for people.</summary>
    public CardPlayer? MindOf(Account account) => Has(account) ? new(server.Random, Temperament.All[account.Id[^1] % Temperament.All.Count]) : null;

    /// <summary>Finds them in the store, or brings them into a new one.</summary>
    public void Open()
    {
        foreach (string id in server.Store.Read("SELECT account FROM document WHERE kind=?1", static r => r.GetString(0), ComputerPlayer.Document.Kind))
        {
            all.Add(server.Accounts.Find(id)!);
        }

        if (all.Count == 0)
        {
            // A chance of their own, so that what the server draws for its players does not depend on them.
            var random = new Random(server.Settings.Seed ?? Random.Shared.Next());
            foreach (string name in Names)
            {
                all.Add(Create(name, random));
            }
        }

        free.AddRange(all);
    }

    /// <summary>One who has nothing to do, with enough coins; nobody when all are busy. The nearer the rating, the likelier.</summary>
    public Account? Take(long coins, int? rating = null)
    {
        if (free.Count == 0)
        {
            return null;
        }

        var able = free.Where(a => a[CurrencyType.Coin] >= Math.Max(coins, LeastCoins)).ToList();
        if (able.Count * 2 <= free.Count)
        {
            // Whoever has lost too much buys coins, as people do.
            var poor = free.MinBy(static a => a[CurrencyType.Coin])!;
            poor.Add(CurrencyType.Coin, Math.Max(coins, LeastCoins) * server.Random.Next(2, 6), "Refill");
            able.Add(poor);
        }

        var next = rating == null ? able[server.Random.Next(able.Count)] : able.MinBy(a => Math.Abs(a[CurrencyType.MMR] - rating.Value) + server.Random.Next(300))!;
        free.Remove(next);
        next.TsLastSeen = server.Clock.Now;
        return next;
    }

    /// <summary>So many of them, or as many as there are.</summary>
    public List<Account> Take(int count, long coins, int? rating = null) => [.. Enumerable.Range(0, count).Select(_ => Take(coins, rating)).OfType<Account>()];

    public void GiveBack(Account account)
    {
        account.TsLastSeen = server.Clock.Now;
        free.Add(account);
    }

    private Account Create(string name, Random random)
    {
        var account = server.Accounts.Create(name, UserRole.User);
        account.Edit(ComputerPlayer.Document);

        // Few are rich.
        double luck = random.NextDouble();
        int rating = 900 + (int)(luck * 700) + random.Next(300);
        account.Add(CurrencyType.Coin, (long)(500_000 * Math.Pow(100, luck * random.NextDouble())) + random.Next(99_999), nameof(Create));
        account.Add(CurrencyType.MMR, rating, nameof(Create));
        account.Add(CurrencyType.PigSkin, random.Next(5, 400), nameof(Create));
        var profile = account.Edit(PlayerRecords.Profile);
        profile.Avatar = random.Next(Portraits).ToString(CultureInfo.InvariantCulture);
        profile.AvatarFrame = random.Next(3) == 0 ? random.Next(1, 6) : 0;

        int hands = random.Next(150, 4000);
        int won = (int)(hands * (0.4 + (luck * 0.2)));
        int ranked = random.Next(20, hands / 3);
        int blocked = hands / random.Next(12, 30);
        var statistic = account.Edit(PlayerRecords.Statistic);
        (statistic.Win, statistic.Lose, statistic.OldMMR, statistic.IsPlaced) = (won, hands - won, rating, true);
        (statistic.RankBattle, statistic.RankWin, statistic.Vessok, statistic.HoldPig) = (ranked, (int)(ranked * (0.4 + (luck * 0.2))), blocked, blocked / 2);
        var achievement = account.Edit(PlayerRecords.Achievement);
        (achievement.BattleCount, achievement.FirstWin, achievement.Vessok, achievement.CatchPig) = (hands, won / 2, blocked, blocked);
        (achievement.GoWhite, achievement.GainCoin, achievement.HighestMMR) = (hands / 700, hands * 9000L, rating + random.Next(150));
        return account;
    }
}

/// <summary>Marks the account of a computer player.</summary>
public sealed class ComputerPlayer
{
    public static readonly Document<ComputerPlayer> Document = new("computer", TableJson.Default.ComputerPlayer);
}

[JsonSerializable(typeof(ComputerPlayer))]
internal sealed partial class TableJson : JsonSerializerContext;
