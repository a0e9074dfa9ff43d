using System.Globalization;
using Avalonia;
using Avalonia.VisualTree;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Currencies that fly from where they were won to where they are counted, and the counting.</summary>
public static class CurrencyEffectManager
{
    private const double CountTime = 0.5;

    /// <summary>From here on a number is too long for its place, also while it counts.</summary>
    private const long LongNumber = 10_000_000;

    /// <summary>How many pictures fly from which amount on. Below the smallest amount there is one for each unit.</summary>
    private static readonly (long Amount, int Icons)[] Swarms = [(10_000, 12), (5_000, 8), (2_000, 6), (600, 5), (6, 4)];

    /// <summary>Address of each currency's picture.</summary>
    public static readonly IReadOnlyDictionary<CurrencyType, string> Pictures = new Dictionary<CurrencyType, string>
    {
        [CurrencyType.Coin] = "object/coin.webp",
        [CurrencyType.Gem] = "object/gem.webp",
        [CurrencyType.PigSkin] = "ui/currency/pig-skin.webp",
        [CurrencyType.GoldCard] = "ui/currency/gold-card.webp",
        [CurrencyType.Exp] = "ui/currency/experience.webp",
        [CurrencyType.Chip] = "ui/chip/red.webp",
        [CurrencyType.Key] = "object/key.webp",
        [CurrencyType.VipExp] = "ui/currency/experience.webp",
        [CurrencyType.Star] = "object/star.webp",
        [CurrencyType.EventItem] = ConfigGame.EventItemPicture,
        [CurrencyType.Trophy] = "object/trophy.webp",
        [CurrencyType.VipCoin] = "ui/currency/vip-coin.webp",
        [CurrencyType.Energy] = "ui/currency/energy.webp",
    };

    private static readonly Dictionary<CurrencyType, MusicType> Sounds = new()
    {
        [CurrencyType.Coin] = MusicType.CoinsBeingCollectedSFX,
        [CurrencyType.Gem] = MusicType.GemCollect,
        [CurrencyType.Key] = MusicType.KeysBeingCollectedSFX,
        [CurrencyType.VipExp] = MusicType.VipExpBeingCollectedSFX,
    };

    /// <summary>Flies with the currency's sound.</summary>
    /// <param name="onFlyToPos">Called once, when the first one lands; at once when there is nothing to fly.</param>
    public static void SetCurrencyEffect(Visual start, Visual end, long amount, double duration, CurrencyType currencyType, Action onFlyToPos) =>
        SetCurrencyEffect(start, end, amount, duration, currencyType, onFlyToPos, isPlaySound: true);

    /// <inheritdoc cref="SetCurrencyEffect(Visual, Visual, long, double, CurrencyType, Action)"/>
    public static void SetCurrencyEffect(Visual? start, Visual? end, long amount, double duration, CurrencyType currencyType, Action onFlyToPos, bool isPlaySound)
    {
        if (amount < 1 || IngameManager.instance == null)
        {
            onFlyToPos();
            return;
        }

        // A row or seat may be gone by the time the server has answered: what was won still counts.
        if (start?.IsAttachedToVisualTree() != true || end?.IsAttachedToVisualTree() != true || !Pictures.TryGetValue(currencyType, out string? picture))
        {
            Loop.Current.Post(onFlyToPos);
            return;
        }

        if (isPlaySound && Sounds.TryGetValue(currencyType, out var sound))
        {
            MusicManager.PlaySFS(sound);
        }

        var burst = Burst.Of(IngameManager.instance.hud);
        burst.Fly(picture, burst.MiddleOf(start), burst.MiddleOf(end), IconsFor(amount), duration, onFlyToPos);
    }

    /// <summary>
    /// Brings a text to a new amount: it counts there in whole numbers, from what it shows now, and ends in the short form.
    /// </summary>
    public static void UpdateCurrency(CountUp text, long newValue, bool isAtOnce = false)
    {
        text.Format = value => value == text.Value || value >= LongNumber ? CommonHelper.CoinToString(value) : value.ToString("N0", CultureInfo.CurrentCulture);
        if (isAtOnce || Math.Abs(newValue - text.Shown) <= 1)
        {
            text.Value = newValue;
        }
        else
        {
            text.CountTo(newValue, CountTime);
        }
    }

    public static int IconsFor(long amount) => Array.Find(Swarms, s => amount >= s.Amount) is { Icons: > 0 } swarm ? swarm.Icons : (int)amount;
}
