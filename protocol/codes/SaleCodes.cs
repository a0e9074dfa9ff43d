namespace Velmora.Protocol;

/// <summary>How a spin of the VIP wheel went.</summary>
public enum VipWheelSpinErrorCode : short
{
    Ok = 0,
    NotEnoughLevel = 1,
    NotEnoughGem = 2,
    UserIdIsNull = 3,
    InvalidUser = 4,
    InvalidVIPData = 5,
}

/// <summary>Key 0 of most replies of the shop.</summary>
public enum ShopErrorCode : short
{
    Ok = 0,
    UserNotEnoughGem = 1,
    IdInvalid = 2,
    ReceiptInvalid = 3,
    UserNotEnoughTrophy = 4,
    UserNotEnoughVipCoin = 5,
    UserNotEnoughPigSkin = 6,
    AlreadyPossess = 7,
    CannotBuy = 8,
    TransactionIsUnderProcess = 9,
}

/// <summary>Key 0 of the replies about a player's own things: keys, loot boxes, the name, badges, pig skins.</summary>
public enum PlayerInfomationErrorCode : short
{
    Ok = 0,
    UserIsNull = 16,
    TimeInvalid = 17,
    UserNotEnoughtPigSkin = 18,
    UserHasUseReferral = 19,
    UserCannotUseHisReferral = 20,
    UserNotEnoughtGem = 21,
    UserNotEnoughtKey = 22,
    DisplayNameHasExist = 23,
    ItemInvalid = 24,
    NotEnoughPlayedHandCount = 25,
    NoneLeftToday = 26,
}

/// <summary>The result codes for a currency of which the player has too little; without a currency, for a thing that isn't sold for it.</summary>
public static class SaleCodes
{
    public static short Shop(CurrencyType? lacking) => (short)(lacking switch
    {
        CurrencyType.Gem => ShopErrorCode.UserNotEnoughGem,
        CurrencyType.PigSkin => ShopErrorCode.UserNotEnoughPigSkin,
        CurrencyType.Trophy => ShopErrorCode.UserNotEnoughTrophy,
        CurrencyType.VipCoin => ShopErrorCode.UserNotEnoughVipCoin,
        _ => ShopErrorCode.CannotBuy,
    });

    public static short Player(CurrencyType? lacking) => (short)(lacking switch
    {
        CurrencyType.Gem => PlayerInfomationErrorCode.UserNotEnoughtGem,
        CurrencyType.PigSkin => PlayerInfomationErrorCode.UserNotEnoughtPigSkin,
        CurrencyType.Key => PlayerInfomationErrorCode.UserNotEnoughtKey,
        _ => PlayerInfomationErrorCode.ItemInvalid,
    });
}
