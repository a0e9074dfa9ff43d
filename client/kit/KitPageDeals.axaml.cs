/*
 * Tries out the purchase and claim flows of Deal with no server behind them. Each button starts a
 * flow, and where the flow needs a reply, Answer builds one and delivers it after a short wait.
 * The reply is a complete operation response, so it is read in the same form as a real one.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Questions, messages, purchases and claims. The answers are made up here, after a moment as from a server.</summary>
public partial class KitPageDeals : PopupBase
{
    private const double AnswerTime = 0.6;

    public KitPageDeals()
    {
        InitializeComponent();
        Ask.Click += static (_, _) => Deal.ConfirmPrice(Deal.Named(CurrencyType.Gem, 100), static () => FloatingTextController.ShowFloatingText("kit_saved"));
        Tell.Click += static (_, _) => PopupManager.Tell("kit_saved");
        Error.Click += static (_, _) => PopupManager.TellError();
        Toast.Click += static (_, _) => FloatingTextController.ShowFloatingText("kit_saved");

        // The amounts are new balances, not differences: a wallet of 1,000 coins is answered with
        // 26,000. They are worked out when the request is made, before the wait.
        Claim.Click += (_, _) => Deal.Claim(Claim, (ok, _) => Answer(ok, 0, Wallet.Coin + 25_000, Wallet.Gem + 20));
        Buy.Click += (_, _) => Deal.Buy(Buy, CurrencyType.Gem, 100, (ok, _) => Answer(ok, 0, Wallet.Coin + 500_000, Wallet.Gem - 100));
        // The request does nothing and never answers, so only what Deal.Buy does by itself with
        // this price can be seen.
        Poor.Click += (_, _) => Deal.Buy(Poor, CurrencyType.Gem, 900, static (_, _) => { });
        // The refusal carries the unchanged balances.
        Fail.Click += (_, _) => Deal.Claim(Fail, (ok, _) => Answer(ok, (short)ShopErrorCode.CannotBuy, Wallet.Coin, Wallet.Gem));
    }

    private static UserCurrency Wallet => Me.UserCurrency;

    /// <summary>A screen with counters of its own tells here which one belongs to a currency.</summary>
    public override Control? Counter(CurrencyType currency) => currency switch
    {
        CurrencyType.Coin => Coins,
        CurrencyType.Gem => Gems,
        _ => null,
    };

    /// <summary>
    /// The operation itself always reports Ok; success or refusal lies in the result code inside,
    /// where 0 is success.
    /// </summary>
    private void Answer(AnswerCallback told, short result, long coins, int gems)
    {
        Run(Later());

        IEnumerable<Wait> Later()
        {
            yield return AnswerTime;
            var answer = new CustomOperationResponse();
            answer.SetOperationResponse(Message.Reply(OperationCode.RefillCoin, ErrorCode.Ok, null, new()
            {
                [Code.Result] = result,
                [Code.UserCurrency] = new Dictionary<byte, object?> { [Code.Coin] = coins, [Code.Gem] = gems },
            }));
            told(answer);
        }
    }
}
