using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a kind of gift looks like and where it is counted.</summary>
/// <param name="Currency">Not defined for things, which are owned and not counted.</param>
/// <param name="Picture">The picture's address for a gift of this value; null for a thing that its catalogue doesn't have or draws without a picture.</param>
public sealed record GiftKind(CurrencyType Currency, Func<int, string?> Picture)
{
    private static readonly Dictionary<GiftType, Func<int, string?>> Things = new()
    {
        [GiftType.AvatarItem] = static place => Tables.avatarConfigGame.selectAvatarItems.ElementAtOrDefault(place)?.PictureName,
        [GiftType.EmojiItem] = static place => Tables.configGame.setEmojiItems.ElementAtOrDefault(place)?.emojiItems.FirstOrDefault()?.spr,
        [GiftType.AvatarFrame] = static place => Catalogue.At(Tables.avatarFrameConfigGame.avatarFrameItems, place).Name,
        [GiftType.Badge] = static place => Tables.badgeConfigGame.GetBadgeItem(place)?.Name,
    };

    public static readonly IReadOnlyDictionary<GiftType, GiftKind> All =
        Enum.GetValues<GiftType>().ToDictionary(static type => type, static type => type.Currency() is { } currency ? Amount(currency) : Thing(Things[type]));

    /// <summary>What only a newer game knows: nobody can see what is in it.</summary>
    private static readonly GiftKind Unknown = Thing(static _ => "object/gift.webp");

    /// <summary>It comes in amounts; the value of anything else is its place in its catalogue.</summary>
    public bool IsAmount => Currency != CurrencyType.NotDefined;

    /// <summary>Where the bar at the top counts it, if it does.</summary>
    public Control? Counter => IngameManager.instance.topBarCurrencyController.Target(Currency);

    public static GiftKind Of(GiftType type) => All.GetValueOrDefault(type, Unknown);

    private static IngameManager Tables => IngameManager.instance;

    private static GiftKind Amount(CurrencyType currency) => new(currency, _ => CurrencyEffectManager.Pictures[currency]);

    private static GiftKind Thing(Func<int, string?> picture) => new(CurrencyType.NotDefined, place => picture(place) is { Length: > 0 } address ? address : null);
}
