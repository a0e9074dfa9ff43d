using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What is sold for money, as staff read it: what it is and what it costs.</summary>
internal static class ProductNames
{
    /// <summary>A product that is no longer sold has only its code.</summary>
    public static string Of(IAPProductType type) =>
        IAPManager.Sold(type) is { } product ? $"{LocalizationManager.GetText($"report_sold_{product.Class}")} {product.PriceTag}" : type.ToString();
}
