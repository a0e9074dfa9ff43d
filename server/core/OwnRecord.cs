using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>A part of a player's own record: its key, and its value in the exact kind that the client reads; none is left out.</summary>
public sealed record OwnPart(byte Key, Func<Account, object?> Write);

/// <summary>
/// A player's own record as it travels, joined from the parts that the features bring. The login reply holds all of it; later,
/// <see cref="Account.TellParts"/> sends the parts that changed.
/// </summary>
public static class OwnRecord
{
    private static readonly Dictionary<byte, OwnPart> Known = ((OwnPart[])
    [
        new(Key.UserId, static a => a.Id),
        new(Key.ReferralCode, static a => a.Id),
        new(Key.Username, static a => a.Username ?? ""),
        new(Key.DisplayName, static a => a.DisplayName),
        new(Key.UserRole, static a => a.Role.ToString()),
        new(Key.UserCurrency, Currency),
        .. PlayerRecords.ProfileParts,
        .. PlayerRecords.OwnedParts,
        .. PlayerRecords.AchievementParts,
        .. PlayerRecords.StatisticParts,
        .. PlayerRecords.EnergyParts,
        .. PlayerRecords.QuestParts,
        .. PlayerRecords.EventItemParts,
        .. PlayerRecords.GiftingParts,
        .. PlayerRecords.PuzzleParts,
        .. PlayerRecords.TournamentParts,
        .. PlayerRecords.RewardParts,
        .. PlayerRecords.OfferParts,
        .. PlayerRecords.BanParts,
    ]).ToDictionary(static p => p.Key);

    /// <summary>Each balance has a key below that of all.</summary>
    internal static readonly Dictionary<CurrencyType, byte> Balances = new()
    {
        [CurrencyType.Coin] = Key.Coin,
        [CurrencyType.Gem] = Key.Gem,
        [CurrencyType.Trophy] = Key.Trophy,
        [CurrencyType.VipCoin] = Key.VipCoin,
        [CurrencyType.PigSkin] = Key.PigSkin,
        [CurrencyType.Key] = Key.Key,
    };

    /// <summary>The part that tells of this currency alone.</summary>
    public static byte PartOf(CurrencyType currency) => currency switch
    {
        CurrencyType.VipExp => Key.UserVip,
        CurrencyType.EventItem => Key.UserEventItem,
        CurrencyType.MMR => Key.UserStatistic,
        _ => Balances[currency],
    };

    public static Dictionary<byte, object?> All(Account a)
    {
        var map = Parts(a, [.. Known.Keys]);

        // Only here: when it comes later, the client takes it for a change of rank, which it finds out by itself.
        ((Dictionary<byte, object?>)map[Key.UserStatistic]!)[Key.OldMMR] = a.Read(PlayerRecords.Statistic).OldMMR;
        return map;
    }

    /// <summary>Single balances come in the place of all.</summary>
    public static Dictionary<byte, object?> Parts(Account a, params ReadOnlySpan<byte> keys)
    {
        var map = new Dictionary<byte, object?>();
        var balances = Currency(a);
        foreach (byte key in keys)
        {
            if (balances.TryGetValue(key, out object? balance))
            {
                map.TryAdd(Key.UserCurrency, new Dictionary<byte, object?>());
                ((Dictionary<byte, object?>)map[Key.UserCurrency]!)[key] = balance;
            }
            else if (Known[key].Write(a) is { } value)
            {
                map[key] = value;
            }
        }

        return map;
    }

    internal static object?[] List(IEnumerable<int> numbers) => [.. numbers];

    internal static Dictionary<byte, object?> Map(params ReadOnlySpan<(byte Key, object? Value)> entries)
    {
        var map = new Dictionary<byte, object?>(entries.Length);
        foreach (var (key, value) in entries)
        {
            map[key] = value;
        }

        return map;
    }

    private static Dictionary<byte, object?> Currency(Account a) =>
        Balances.ToDictionary(static b => b.Value, b => b.Key == CurrencyType.Coin ? a[b.Key] : (object?)(int)a[b.Key]);
}
