namespace Velmora.Protocol;

/// <summary>What a reward is of. Not the numbers of <see cref="CurrencyType"/>.</summary>
public enum GiftType : int
{
    Coin = 0,
    Gem = 1,
    PigSkin = 2,
    AvatarItem = 3,
    EmojiItem = 4,
    AvatarFrame = 5,
    Key = 6,
    Trophies = 7,
    Badge = 8,
    VipExp = 9,
    EventItem = 10,
    VipCoin = 11,
}

public static class GiftTypes
{
    /// <summary>The balance that such gifts add to; none for things, which are owned or not. The only way from one numbering to the other.</summary>
    public static CurrencyType? Currency(this GiftType type) => type switch
    {
        GiftType.Coin => CurrencyType.Coin,
        GiftType.Gem => CurrencyType.Gem,
        GiftType.PigSkin => CurrencyType.PigSkin,
        GiftType.Key => CurrencyType.Key,
        GiftType.Trophies => CurrencyType.Trophy,
        GiftType.VipExp => CurrencyType.VipExp,
        GiftType.EventItem => CurrencyType.EventItem,
        GiftType.VipCoin => CurrencyType.VipCoin,
        _ => null,
    };
}
