using System.Globalization;

namespace Velmora.Protocol;

/// <summary>The ways in which something is bought for money. The numbers are in the records that players have.</summary>
public enum PurchaseClass
{
    GemPack = 0,
    SpecialBundle = 1,
    PuzzleBundle = 2,
    FirstOffer = 3,
    WeeklyPack = 5,
    MonthlyPack = 6,
    DailyChest = 7,
}

/// <summary>Something that the store sells. One file names all of it: the store, the cards and the server go by that.</summary>
/// <param name="productId">Under which the store knows it.</param>
/// <param name="Price">In US dollars.</param>
public sealed record IAPProductItem(IAPProductType iapProductType, string productId, decimal Price)
{
    /// <summary>Below the content folder.</summary>
    public const string File = "store/products.json";

    public PurchaseClass Class => iapProductType switch
    {
        IAPProductType._firstIAP => PurchaseClass.FirstOffer,
        IAPProductType._weeklyGemPack => PurchaseClass.WeeklyPack,
        IAPProductType._monthlyGemPack => PurchaseClass.MonthlyPack,
        >= IAPProductType._dailyChest099 => PurchaseClass.DailyChest,
        >= IAPProductType._puzzleBundle099 => PurchaseClass.PuzzleBundle,
        >= IAPProductType._bundle299usd => PurchaseClass.SpecialBundle,
        _ => PurchaseClass.GemPack,
    };

    /// <summary>As people read it.</summary>
    public string PriceTag => WritePrice(Price);

    public static string WritePrice(decimal dollars) => string.Create(CultureInfo.InvariantCulture, $"${dollars:0.00}");

    /// <summary>In the order of their kinds.</summary>
    public static IAPProductItem[] ReadAll(string text) => [.. ConfigJson.Parse(text).Rows("Products").Select(Read).OrderBy(static p => p.iapProductType)];

    private static IAPProductItem Read(ConfigJson json) =>
        Enum.TryParse<IAPProductType>(json.Text("Kind"), out var kind) && json.Text("Id") is { Length: > 0 } id && json.Number("Price") is { } price
            ? new(kind, id, (decimal)price)
            : throw new InvalidDataException($"This is no product of the store: {json}");
}
