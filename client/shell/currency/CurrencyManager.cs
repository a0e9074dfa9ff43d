using System.Globalization;
using System.Text.Json;
using Avalonia;
using Avalonia.VisualTree;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Client;

/// <summary>
/// Brings what the server's answers tell into the player's record. What was spent counts at once, what was won when it has flown to its
/// counter, unless a later message has set the balance meanwhile. What an answer doesn't name stays.
/// </summary>
public sealed class CurrencyManager
{
    /// <summary>When each balance was last told, counted in messages.</summary>
    private readonly Dictionary<CurrencyType, int> told = [];
    private int messages;

    /// <summary>The balances by name that a screen has taken from an answer: nobody else needs to store them.</summary>
    private object? taken;

    public CurrencyManager()
    {
        foreach (var (type, balance) in Balance.All)
        {
            Follow(type, heard => balance.Hear(Me, heard));
        }

        Follow(CurrencyType.Energy, static heard => Me.UserEnergy.OnUpdate += heard);
        Api.AddPlayerParameterListener(Code.UserCurrencyJson, value =>
        {
            if (!ReferenceEquals(value, taken))
            {
                Read(new Winnings(), value).Store();
            }
        });
        AWSManager.Instance.AddContentListener("Currency", UpdateCurrency);
    }

    /// <summary>
    /// Takes over all that an answer tells of the player, and returns what was won, to let it fly. Purchases and claims do this through
    /// <see cref="Deal"/>.
    /// </summary>
    /// <param name="screen">When this is hidden, what has not landed is stored.</param>
    public Winnings TakeWinnings(CustomOperationResponse answer, Visual screen)
    {
        var won = new Winnings { Answer = answer };
        var rest = new Map(answer.ScriptData?.Parameters ?? []);

        // Some answers name the balances without a part around them.
        rest.TryAdd(Code.UserCurrency, new Map(rest));
        foreach (var (type, balance) in Balance.All)
        {
            if (balance.Key > 0 && rest.GetValueOrDefault(balance.Part) is Map part && part.TryGetValue(balance.Key, out object? value) && WireValue.Long(value) > balance.Get(Me))
            {
                Hold(won, type, WireValue.Long(value));
                rest[balance.Part] = part.Where(p => p.Key != balance.Key).ToDictionary();
            }
        }

        if (rest.GetValueOrDefault(Code.UserEnergy) is Map energy && EnergyGain(energy) is > 0 and var amount)
        {
            rest.Remove(Code.UserEnergy);
            Hold(won, CurrencyType.Energy, amount, () => UserEnergy.Keys.Merge(Me.UserEnergy, energy));
        }

        if (rest.GetValueOrDefault(Code.UserCurrencyJson) is { } named)
        {
            taken = named;
            Read(won, named);
        }

        Api.TakeRecord(rest);
        Watch(won, screen);
        return won;
    }

    private static long EnergyGain(Map told)
    {
        var after = new UserEnergy();
        UserEnergy.Keys.Merge(after, UserEnergy.Keys.Write(Me.UserEnergy));
        UserEnergy.Keys.Merge(after, told);
        var data = Data;
        return RankedEnergy.At(after, data.CurrentMillitime, data.TimerForOneEnergy).Total - RankedEnergy.Current.Total;
    }

    private static void Watch(Winnings won, Visual screen)
    {
        if (screen.FindAncestorOfType<View>(includeSelf: true) is { IsLive: true } view)
        {
            view.AtEnd(won.Store);
        }
        else
        {
            won.Store();
        }
    }

    private void Follow(CurrencyType type, Action<Action> hear)
    {
        told[type] = 0;
        hear(() => told[type] = ++messages);
    }

    private void Hold(Winnings won, CurrencyType type, long value) => Hold(won, type, value - Balance.All[type].Get(Me), () => Balance.All[type].Set(Me, value));

    private void Hold(Winnings won, CurrencyType type, long amount, Action store)
    {
        int message = ++messages;
        won.Add(type, amount, () =>
        {
            if (told[type] < message)
            {
                store();
                told[type] = message;
            }
        });
    }

    /// <summary>Balances by name, as text. One that makes no sense changes nothing.</summary>
    private Winnings Read(Winnings won, object? text)
    {
        using var balances = JsonDocument.Parse(WireValue.Of<string>(text));
        return Read(won, balances.RootElement);
    }

    private Winnings Read(Winnings won, JsonElement balances)
    {
        foreach (var (type, balance) in Balance.All)
        {
            if (!balances.TryGetProperty(type.ToString(), out var told))
            {
                continue;
            }

            if (!long.TryParse(told.ToString(), CultureInfo.InvariantCulture, out long value))
            {
                Log.Warn($"Parse error - {type} : {told}");
            }
            else if (value > balance.Get(Me))
            {
                Hold(won, type, value);
            }
            else
            {
                balance.Set(Me, value);
            }
        }

        return won;
    }

    /// <summary>The balances in an answer of the web API. Other answers mean something else by the same name: a board, the player's score.</summary>
    private void UpdateCurrency(string operationCode, JsonElement currency)
    {
        if (operationCode is not ("GiftCode" or "Mail"))
        {
            return;
        }

        var won = Read(new Winnings(), currency);
        if (PopupManager.GetPopup(operationCode == "Mail" ? PopupType.Mail : PopupType.Setting) is not { IsLive: true } screen)
        {
            won.Store();
            return;
        }

        Watch(won, screen);
        won.Fly(screen.currencyEffectPoint);
    }
}

public sealed partial class IngameManager
{
    public CurrencyManager currencyManager { get; } = new();
}
