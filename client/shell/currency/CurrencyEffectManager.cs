using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Currencies that fly from where they were won to where they are counted.</summary>
public static class CurrencyEffectManager
{
    private const int MostIcons = 10;

    /// <summary><paramref name="onFlyToPos"/> is called once, when the first one lands.</summary>
    public static void SetCurrencyEffect(Visual start, Visual end, long amount, double duration, CurrencyType currencyType, Action onFlyToPos)
    {
        if (amount < 1)
        {
            onFlyToPos();
            return;
        }

        var burst = Burst.Of(PopupManager.currentPopup ?? (Avalonia.Controls.Control)IngameManager.instance.hud);
        string picture = currencyType switch
        {
            CurrencyType.Gem => "object/gem.webp",
            CurrencyType.PigSkin => "ui/currency/pig-skin.webp",
            CurrencyType.Star => "object/star.webp",
            CurrencyType.Chip => "ui/chip/red.webp",
            _ => "object/coin.webp",
        };
        burst.Fly(picture, burst.MiddleOf(start), burst.MiddleOf(end), (int)Math.Min(amount, MostIcons), duration, onFlyToPos);
    }
}
