using System.Text.Json;
using Avalonia;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Brings what the server gives into the player's balances: what was won flies to its counter first and counts when it lands.</summary>
public sealed class CurrencyManager
{
    private const double FlightTime = 0.5;
    private static readonly CurrencyType[] Flying = [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.Key, CurrencyType.PigSkin];

    /// <summary>When each balance was last told, counted in messages.</summary>
    private readonly Dictionary<CurrencyType, int> told = [];
    private int messages;

    public CurrencyManager()
    {
        foreach (var (type, balance) in Balance.All)
        {
            told[type] = 0;
            balance.Hear(Wallet, () => told[type] = ++messages);
        }

        AWSManager.Instance.AddContentListener("Currency", UpdateCurrency);
    }

    private static UserCurrency Wallet => GameManager.instance.dataCenter.applicationUser.UserCurrency;

    /// <summary>
    /// The server has told a new balance. A gain flies from where it was won and is stored as it lands, unless a later message has set the
    /// balance meanwhile; anything else is stored at once.
    /// </summary>
    /// <param name="to">Where it is counted, if not in the bar at the top.</param>
    public void Gain(Visual from, CurrencyType type, long value, bool isPlaySound = true, Visual? to = null)
    {
        int message = ++messages;
        var balance = Balance.All[type];
        CurrencyEffectManager.SetCurrencyEffect(from, to ?? IngameManager.instance.topBarCurrencyController.Target(type), value - balance.Get(Wallet), FlightTime, type, Land, isPlaySound);

        void Land()
        {
            if (told[type] < message)
            {
                balance.Set(Wallet, value);
                told[type] = message;
            }
        }
    }

    /// <summary>The balances in an answer of the web API. What it doesn't name stays as it is.</summary>
    private void UpdateCurrency(string operationCode, JsonElement currency)
    {
        var screen = operationCode switch
        {
            "GiftCode" => PopupManager.GetPopup(PopupType.Setting),
            "Mail" => PopupManager.GetPopup(PopupType.Mail),
            _ => null,
        };
        if (screen == null)
        {
            return;
        }

        foreach (var (type, balance) in Balance.All)
        {
            if (!currency.TryGetProperty(type.ToString(), out var value) || value.GetInt64() == balance.Get(Wallet))
            {
                continue;
            }

            if (Flying.Contains(type))
            {
                Gain(screen.currencyEffectPoint, type, value.GetInt64());
            }
            else
            {
                balance.Set(Wallet, value.GetInt64());
            }
        }
    }
}

public sealed partial class IngameManager
{
    public CurrencyManager currencyManager { get; } = new();
}
