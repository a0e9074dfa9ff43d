/*
 * Each helper packs its arguments into named values and passes them through CustomEvent to the
 * FirebaseManager instance. While that has no file open, events are dropped here and not queued.
 * The order of the pairs is the order in the written line.
 */
using System.Globalization;

namespace Velmora.Client;

/// <summary>Tells the analytics service what players do. Callers never pass a password, key, token or address.</summary>
public static class FabricTrackingManager
{
    /// <summary>Values are texts or whole numbers, in the order in which they are told.</summary>
    public static void CustomEvent(string eventName, params ReadOnlySpan<(string Name, object? Value)> customAtributes)
    {
        // True only if the instance exists, which the null-forgiving access below relies on.
        if (FirebaseManager.inited)
        {
            FirebaseManager.instance!.LogEvent(eventName, customAtributes);
        }
    }

    public static void SetUserIdentifier(string? userId) => CustomEvent("user_id", ("Value", userId ?? ""));

    /// <summary>
    /// A null error is not replaced here, so LogEvent writes a JSON null instead of an empty text.
    /// </summary>
    public static void LogContentView(string? contentName, string? error) => CustomEvent("select_content", ("ContentName", contentName ?? ""), ("Error", error));

    public static void LogLogin(string? method, bool success, string? error) =>
        CustomEvent("login", ("Method", method ?? ""), ("Success", success), ("Error", error ?? ""));

    public static void LogLogout(string method, bool success, string error) => CustomEvent("EventLogout", ("Method", method), ("Success", success), ("Error", error));

    /// <summary>
    /// The price goes out as invariant text, since LogEvent writes only whole numbers as numbers:
    /// 1.5 stays "1.5" even where the culture uses a comma.
    /// </summary>
    public static void LogPurchase(
        decimal price, string? currency, bool success, string? itemName, string? itemType, string? itemId, string? userId, string? error) =>
        CustomEvent(
            "purchase", ("Price", price.ToString(CultureInfo.InvariantCulture)), ("Currency", currency ?? ""), ("Success", success), ("ItemName", itemName ?? ""),
            ("ItemType", itemType ?? ""), ("ItemId", itemId ?? ""), ("UserId", userId ?? ""), ("Error", error ?? ""));

    public static void LogShare(string method, string contentName, string error) => CustomEvent("share", ("Method", method), ("ContentName", contentName), ("Error", error));
}
