using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>A part of a player's own record: its key, and its value in the exact kind that the client reads; none is left out.</summary>
public sealed record OwnPart(byte Key, Func<Account, object?> Write);

/// <summary>
/// A player's own record as it travels, joined from the parts that the features bring. The login reply holds all of it; later,
/// <see cref="Account.Tell"/> sends the parts that changed.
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

    public static Dictionary<byte, object?> All(Account a)
    {
        var map = Parts(a, [.. Known.Keys]);

        // Only here: when it comes later, the client takes it for a change of rank, which it finds out by itself.
        ((Dictionary<byte, object?>)map[Key.UserStatistic]!)[Key.OldMMR] = a.Read(PlayerRecords.Statistic).OldMMR;
        return map;
    }

    public static Dictionary<byte, object?> Parts(Account a, params ReadOnlySpan<byte> keys)
    {
        var map = new Dictionary<byte, object?>();
        foreach (byte key in keys)
        {
            if (Known[key].Write(a) is { } value)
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

    private static Dictionary<byte, object?> Currency(Account a) => Map(
        (Key.Coin, a[CurrencyType.Coin]),
        (Key.Gem, (int)a[CurrencyType.Gem]),
        (Key.Trophy, (int)a[CurrencyType.Trophy]),
        (Key.VipCoin, (int)a[CurrencyType.VipCoin]),
        (Key.PigSkin, (int)a[CurrencyType.PigSkin]),
        (Key.Key, (int)a[CurrencyType.Key]));
}
