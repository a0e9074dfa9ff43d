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
