using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a kind of gift looks like and where it is counted.</summary>
/// <param name="Currency">Not defined for things, which are owned and not counted.</param>
/// <param name="Picture">The picture's address for a gift of this value; null for a thing that its catalogue doesn't have or draws without a picture.</param>
/// <param name="IsOwned">The player has this thing; never for amounts.</param>
public sealed record GiftKind(CurrencyType Currency, Func<int, string?> Picture, Func<int, bool> IsOwned)
{
    private static readonly Dictionary<GiftType, GiftKind> Things = new()
    {
        [GiftType.AvatarItem] = Thing(static place => Tables.avatarConfigGame.selectAvatarItems.ElementAtOrDefault(place), static p => p.PictureName, static p => p.Owned),
        [GiftType.EmojiItem] = Thing(static place => Tables.configGame.setEmojiItems.ElementAtOrDefault(place), static e => e.emojiItems.FirstOrDefault()?.spr, static e => e.Owned),
        [GiftType.AvatarFrame] = Thing(static place => Catalogue.At(Tables.avatarFrameConfigGame.avatarFrameItems, place), static f => f.Name, static f => f.Owned),
        [GiftType.Badge] = Thing(static place => Tables.badgeConfigGame.GetBadgeItem(place), static b => b.Name, static b => b.Owned),
    };

    public static readonly IReadOnlyDictionary<GiftType, GiftKind> All =
        Enum.GetValues<GiftType>().ToDictionary(static type => type, static type => type.Currency() is { } currency ? Amount(currency) : Things[type]);

    /// <summary>What only a newer game knows: nobody can see what is in it.</summary>
    private static readonly GiftKind Unknown = new(CurrencyType.NotDefined, static _ => "object/gift.webp", static _ => false);

    /// <summary>It comes in amounts; the value of anything else is its place in its catalogue.</summary>
    public bool IsAmount => Currency != CurrencyType.NotDefined;

    /// <summary>Where the bar at the top counts it, if it does.</summary>
    public Control? Counter => IngameManager.instance.topBarCurrencyController.Target(Currency);

    public static GiftKind Of(GiftType type) => All.GetValueOrDefault(type, Unknown);

    /// <summary>How much it is, in short; nothing for a thing, whose value only tells which one it is.</summary>
    /// <param name="times">What stands before an amount.</param>
    public static string AmountOf(Gift gift, string times = "") => Of(gift._GiftType).IsAmount ? $"{times}{CommonHelper.CoinToString(gift.Value)}" : "";

    private static IngameManager Tables => IngameManager.instance;

    private static GiftKind Amount(CurrencyType currency) => new(currency, _ => CurrencyEffectManager.Pictures[currency], static _ => false);

    private static GiftKind Thing<T>(Func<int, T?> find, Func<T, string?> picture, Func<T, bool> isOwned)
        where T : class => new(
            CurrencyType.NotDefined, place => find(place) is { } thing && picture(thing) is { Length: > 0 } address ? address : null, place => find(place) is { } thing && isOwned(thing));
}
