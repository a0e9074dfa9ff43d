namespace Velmora.Client;

/// <summary>Tells the analytics service what players do. Never a password, key, token or address.</summary>
public static class FabricTrackingManager
{
    /// <summary>Values are texts or whole numbers, in the order in which they are told.</summary>
    public static void CustomEvent(string eventName, params ReadOnlySpan<(string Name, object? Value)> customAtributes) { }

    public static void SetUserIdentifier(string? userId) { }

    public static void LogContentView(string? contentName, string? error) { }

    public static void LogLogin(string? method, bool success, string? error) { }

    public static void LogLogout(string method, bool success, string error) { }

    public static void LogPurchase(decimal price, string? currency, bool success, string? itemName, string? itemType, string? itemId, string? userId, string? error) { }

    public static void LogShare(string method, string contentName, string error) { }
}
