using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a kind of gift looks like and where it is counted. The only way from the numbers of gifts to those of currencies.</summary>
/// <param name="Currency">Not defined for things, which are owned and not counted.</param>
/// <param name="Picture">The picture's address for a gift of this value; null for a thing that its catalogue doesn't have or draws without a picture.</param>
public sealed record GiftKind(CurrencyType Currency, Func<int, string?> Picture)
{
    public static readonly IReadOnlyDictionary<GiftType, GiftKind> All = new Dictionary<GiftType, GiftKind>
    {
        [GiftType.Coin] = Amount(CurrencyType.Coin),
        [GiftType.Gem] = Amount(CurrencyType.Gem),
        [GiftType.PigSkin] = Amount(CurrencyType.PigSkin),
        [GiftType.AvatarItem] = Thing(static place => Tables.avatarConfigGame.selectAvatarItems.ElementAtOrDefault(place)?.PictureName),
        [GiftType.EmojiItem] = Thing(static place => Tables.configGame.setEmojiItems.ElementAtOrDefault(place)?.emojiItems.FirstOrDefault()?.spr),
        [GiftType.AvatarFrame] = Thing(static place => Catalogue.At(Tables.avatarFrameConfigGame.avatarFrameItems, place).Name),
        [GiftType.Key] = Amount(CurrencyType.Key),
        [GiftType.Trophies] = Amount(CurrencyType.Trophy),
        [GiftType.Badge] = Thing(static place => Tables.badgeConfigGame.GetBadgeItem(place)?.Name),
        [GiftType.VipExp] = Amount(CurrencyType.VipExp),
        [GiftType.EventItem] = Amount(CurrencyType.EventItem),
        [GiftType.VipCoin] = Amount(CurrencyType.VipCoin),
    };

    /// <summary>It comes in amounts; the value of anything else is its place in its catalogue.</summary>
    public bool IsAmount => Currency != CurrencyType.NotDefined;

    /// <summary>Where it flies to.</summary>
    public Control Counter => IngameManager.instance.topBarCurrencyController.Target(Currency);

    private static IngameManager Tables => IngameManager.instance;

    private static GiftKind Amount(CurrencyType currency) => new(currency, _ => CurrencyEffectManager.Pictures[currency]);

    private static GiftKind Thing(Func<int, string?> picture) => new(CurrencyType.NotDefined, place => picture(place) is { Length: > 0 } address ? address : null);
}
