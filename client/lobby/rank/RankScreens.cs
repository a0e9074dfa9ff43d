namespace Velmora.Client;

/// <summary>The ranks of ranked play and its seasons.</summary>
internal static class RankScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.ShieldUp, static () => new ShieldPopup()),
        new(PopupType.SeasonDetails, static () => new SeasonDetailsPopup()),
    ];
}
