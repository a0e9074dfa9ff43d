namespace Velmora.Protocol;

/// <summary>What the web API says is wrong, where a screen has words of its own for it.</summary>
public static class WebError
{
    /// <summary>The player has had it, or enough others have.</summary>
    public const string GiftCodeHasUsed = "GiftCodeHasUsed";
}
