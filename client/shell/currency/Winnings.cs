using Avalonia;
using Avalonia.VisualTree;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// What an answer has brought the player. Everything but the gains is stored already. The gains fly to their counters when the screen lets them, at
/// once or after it has shown how they were won, and are stored as they land. When the screen is hidden before that, they are stored at once.
/// </summary>
public sealed class Winnings
{
    private const double FlightTime = 0.5;
    private readonly Dictionary<CurrencyType, Gain> gains = [];

    /// <summary>The whole answer, for what only the feature itself reads there.</summary>
    public CustomOperationResponse Answer { get; init; } = new();

    /// <summary>How much of a currency has come and isn't counted yet.</summary>
    public long this[CurrencyType type] => gains.GetValueOrDefault(type)?.Amount ?? 0;

    /// <summary>All of it flies from where it was won.</summary>
    public void Fly(Visual from)
    {
        foreach (var type in gains.Keys.ToArray())
        {
            Fly(from, type);
        }
    }

    /// <summary>Lets one currency fly. If the screen has no counter for it, it is stored at once.</summary>
    public void Fly(Visual from, CurrencyType type)
    {
        if (!gains.TryGetValue(type, out var gain) || gain.IsFlying)
        {
            return;
        }

        gain.IsFlying = true;
        var counter = from.FindAncestorOfType<PopupBase>(includeSelf: true)?.Counter(type) ?? IngameManager.instance.topBarCurrencyController.Target(type);
        if (counter is { IsEffectivelyVisible: true })
        {
            CurrencyEffectManager.SetCurrencyEffect(from, counter, gain.Amount, FlightTime, type, () => Land(type));
        }
        else
        {
            Land(type);
        }
    }

    /// <summary>Stores what has not landed.</summary>
    public void Store()
    {
        foreach (var type in gains.Keys.ToArray())
        {
            Land(type);
        }
    }

    /// <param name="store">Called once.</param>
    internal void Add(CurrencyType type, long amount, Action store) => gains[type] = new(amount, store);

    private void Land(CurrencyType type)
    {
        if (gains.Remove(type, out var gain))
        {
            gain.Store();
        }
    }

    private sealed class Gain(long amount, Action store)
    {
        public long Amount => amount;
        public Action Store => store;
        public bool IsFlying { get; set; }
    }
}
