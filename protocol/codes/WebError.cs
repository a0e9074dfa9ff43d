namespace Velmora.Protocol;

/// <summary>What the web API says is wrong, where a screen has words of its own for it.</summary>
public static class WebError
{
    /// <summary>The player has used this code before, or it was used as often as it can be.</summary>
    public const string GiftCodeHasUsed = "GiftCodeHasUsed";

    /// <summary>For now the player, or all who play in the same place, have done enough of it.</summary>
    public const string TooMany = "TooMany";
}
