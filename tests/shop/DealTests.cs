/*
 * Follows purchases and claims from a button in a popup through Deal and PhotonNetworkAPI to a
 * reply that the test writes itself. The constructor fills the wallet and opens the screen that
 * holds the button. BuyCoins leads to a question that AnswerYes confirms, while Claim sends
 * without one; server.Reply then ends the wait. The tests compare the current popup, the button
 * and the balances, and a purchase has to be confirmed before its reply is given.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Code = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>Buying and claiming, from the press to the balance.</summary>
public sealed class DealTests : IDisposable
{
    private const string NoGems = "popup_general_insufficient_gem";
    private readonly PlayedServer server = new();
    private readonly PopupBase shop;
    private readonly GameButton button = new() { Content = "Buy", Width = 200 };

    /// <summary>
    /// The numbers in the tests build on these: 100 gems less 40 leave 60, and 5 points of
    /// experience become 45.
    /// </summary>
    public DealTests()
    {
        (Me.UserCurrency.Coin, Me.UserCurrency.Gem, Me.UserVip.Exp) = (1_000, 100, 5);
        shop = PopupManager.ShowPopup(new PopupItem(PopupType.Shop, () => new Counting { Content = button }, ShowType.View, Hud.TopBar))!;
        server.Step(3);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    /// <summary>
    /// This is null whenever another kind of popup is in front, so it also tells whether a message
    /// is open.
    /// </summary>
    private static MessageBoxPopup? Box => PopupManager.currentPopup as MessageBoxPopup;

    [AvaloniaFact]
    public void What_was_spent_counts_at_once_and_what_was_bought_as_it_lands()
    {
        BuyCoins(40);
        AnswerYes();
        // The question is gone and the shop is in front again, but the button stays busy and
        // disabled until the reply, so that nothing can be bought twice meanwhile.
        Assert.Equal((shop, true, false), (PopupManager.currentPopup, button.IsBusy, button.IsEffectivelyEnabled));
        server.Reply(OperationCode.BuyCoinByCurrencyType, 0, new()
        {
            [Code.UserCurrency] = new Map { [Code.Coin] = 5_000L, [Code.Gem] = 60 },
            [Code.UserVip] = new Map { [Code.Exp] = 45 },
            [Code.UserAchievement] = new Map { [Code.SpendGem] = 40 },
        });
        // Gems fell from 100 to 60 and count at once, as do experience and gems spent. Coins rose,
        // so they stay at 1,000 until the flight has landed.
        Assert.Equal((60, 1_000, 45, 40, true), (Me.UserCurrency.Gem, Me.UserCurrency.Coin, Me.UserVip.Exp, Me.UserAchievement.SpendGem, button.IsEffectivelyEnabled));
        server.Pass(0.6);
        Assert.Equal(5_000, Me.UserCurrency.Coin);

        // 61 is one more than the 60 gems left. Buy returns false and a toast appears over the
        // shop instead of a question.
        Assert.False(BuyCoins(61));
        Assert.Equal((shop, LocalizationManager.GetText(NoGems)), (PopupManager.currentPopup, Toast()));
    }

    [AvaloniaFact]
    public void A_price_that_changes_while_the_player_is_asked_is_not_paid()
    {
        BuyCoins(40);
        // BuyCoins asks for entry 3, the last one here, which now costs 80 instead of 40. The
        // player's 100 gems would cover that too, so it is the changed price that stops the deal.
        ConfigManager.instance.Find(ConfigGameType.ShopCoinItemConfigVersion2)!.SetDocument("""{"Content": [{}, {}, {}, {"Gem": 80}]}""");
        AnswerYes();
        server.Step(1);
        Assert.Equal((false, true), (button.IsBusy, Box != null));
    }

    [AvaloniaFact]
    public void Whatever_an_answer_tells_of_the_player_is_taken_over()
    {
        // A frame that is neither owned nor free can only become owned through the answer.
        var (data, frame) = (GameManager.instance.dataCenter, IngameManager.instance.avatarFrameConfigGame.avatarFrameItems.First(static f => !f.Owned && !f.IsFree));
        data.SetCurrentMillitime(1_000_000_000);
        (Me.UserEnergy.MaxEnergy, Me.UserEnergy.TsLastUpdate, Me.TsDailyCoinBonus, data.TsCoinRefill) = (100, 0, 5, 6);
        // The answer leaves out TsCoinRefill and MaxEnergy, which have to keep their 6 and 100:
        // parts that are not named stay as they are.
        var told = new Map
        {
            [Code.UserEnergy] = new Map { [Code.BonusEnergy] = 20, [Code.TsLastUpdate] = 0L },
            [Code.TsDailyCoinBonus] = 77L,
            [Code.UserAvatarFrameItemJson] = $"[\"{frame.Id}\"]",

            // Some answers name balances without a part around them.
            [Code.Coin] = 900L,
            [Code.VipCoin] = 4,
        };
        ((Counting)shop).Energy = button;
        Claim(Refill);
        server.Reply(OperationCode.RefillCoin, 0, told);
        Assert.Equal((900, 4, 77, 6, true), (Me.UserCurrency.Coin, Me.UserCurrency.VipCoin, Me.TsDailyCoinBonus, data.TsCoinRefill, frame.Owned));

        // The energy flies to where this screen counts it.
        Assert.Equal(0, Me.UserEnergy.BonusEnergy);
        server.Pass(0.6);
        Assert.Equal((20, 100), (Me.UserEnergy.BonusEnergy, Me.UserEnergy.MaxEnergy));
    }

    [AvaloniaFact]
    public void Nothing_that_goes_wrong_is_kept_from_the_player()
    {
        Claim(Refill);
        server.Reply(OperationCode.RefillCoin, 8);
        AssertError();
        Assert.Equal(0, Me.UserCurrency.Exp);

        // Repeating a claim at once is no double tap when the button was free again: the request only goes out a little later.
        Claim(Refill);
        // The second claim is held back: after 1.8 s the button is still busy and no message has
        // come. 0.4 s later the request is out and can be answered.
        server.Pass(1.8);
        Assert.Equal((shop, true), (PopupManager.currentPopup, button.IsBusy));
        server.Pass(0.4);
        server.Reply(OperationCode.RefillCoin, 8);
        AssertError();

        // Silence.
        Claim(static (ok, error) => Api.ReceiveRewardVideoCoinBonus(ok, error));
        // No reply is given at all. Within 21 s the client has to give up by itself and report the
        // error.
        server.Pass(21);
        AssertError();

        BuyCoins(40);
        AnswerYes();
        // This error has a text of its own, shown as a toast over the shop instead of the general
        // message box, and the gems stay at 100.
        server.Reply(OperationCode.BuyCoinByCurrencyType, (short)ShopErrorCode.UserNotEnoughGem);
        Assert.Equal((shop, LocalizationManager.GetText(NoGems), 100), (PopupManager.currentPopup, Toast(), Me.UserCurrency.Gem));

        void AssertError()
        {
            Assert.Equal(LocalizationManager.GetText("popup_error_occur"), Box?.contentTxt.Text);
            Assert.False(button.IsBusy);
            // The box has to close, since the next round expects the shop to be in front again.
            Box!.Close();
        }
    }

    [AvaloniaTheory]
    [InlineData("shown")]
    [InlineData("hidden after the answer")]
    [InlineData("hidden before the answer")]
    public void What_waits_for_its_show_is_stored_with_the_screen_at_the_latest(string screen)
    {
        Winnings? held = null;
        // The callback only keeps the winnings and lets nothing fly. Until the test does so, or
        // the screen goes away, the gains are not in the wallet.
        Deal.Claim(button, Refill, won => held = won);
        if (screen == "hidden before the answer")
        {
            PopupManager.HideAllPopup();
        }

        server.Reply(OperationCode.RefillCoin, 0, new() { [Code.UserCurrencyJson] = """{"Coin": 3000, "Gem": 90}""" });
        server.Pass(2);
        Assert.Equal(90, Me.UserCurrency.Gem);
        if (screen != "hidden before the answer")
        {
            // 3,000 told to a wallet of 1,000 coins leave 2,000 waiting. The gems fell from 100 to
            // 90 and did not wait.
            Assert.Equal((1_000, 2_000), (Me.UserCurrency.Coin, held![CurrencyType.Coin]));
            // This is newer than the 90 of the answer, so neither landing nor hiding the screen
            // may bring the 90 back.
            Me.UserCurrency.Gem = 70;
            if (screen == "shown")
            {
                held.Fly(button);
                server.Pass(0.6);
            }
            else
            {
                PopupManager.HideAllPopup();
            }

            Assert.Equal(70, Me.UserCurrency.Gem);
        }

        // All three ways end with the same coins. A screen hidden before the answer leaves nobody
        // to start a flight, so there the gain is stored without one.
        Assert.Equal(3_000, Me.UserCurrency.Coin);
    }

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Gives the text of the first visible floating text, or null when none is shown.
    /// </summary>
    private static string? Toast() => FloatingTextController.instance!.listFloatingText.Find(static t => t.IsVisible)?.text.Text;

    private static void Refill(Action<CustomOperationResponse> ok, Action<CustomOperationResponse?> error) => Api.RefillCoin(ok, error);

    /// <summary>
    /// The item is always number 3; only the price that the player is asked about varies. The
    /// result is false when the deal is refused at once.
    /// </summary>
    private bool BuyCoins(int gems) => Deal.Buy(button, CurrencyType.Gem, gems, static (ok, error) => Api.BuyCoinByCurrencyType(3, CurrencyType.Gem, ok, error));

    private void AnswerYes()
    {
        // The question needs a frame to come up, and Press relies on it being the popup in front.
        server.Step(1);
        server.Press(Box!);
    }

    private void Claim(SendOperation send) => Deal.Claim(button, send);

    /// <summary>
    /// A screen that can name its own place for counting energy. For other currencies, and as long
    /// as Energy is not set, Counter returns null.
    /// </summary>
    private sealed class Counting : PopupBase
    {
        public Control? Energy { get; set; }

        public override Control? Counter(CurrencyType currency) => currency == CurrencyType.Energy ? Energy : null;
    }
}
