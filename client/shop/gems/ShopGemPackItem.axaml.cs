/*
 * Shows a weekly or monthly gem pack as an offer to buy or, while the player's own pack is
 * running, as a claim button with the time left. UpdateUI redraws the card when texts change, when
 * the pack raises its change event and when Follow sees a new state. A claim merges the server's
 * answer into the player's pack and raises that same event, so the card is redrawn from the pack
 * and not from the answer.
 */
using System.Globalization;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A pack that brings gems at once and then each day: to buy, or to fetch today's share of it.</summary>
public partial class ShopGemPackItem : View
{
    private const double CheckTime = 1;
    private static readonly Results Refusals = new() { [ShopErrorCode.CannotBuy] = Results.Toast("shop_claimed_today") };

    public ShopGemPackItem()
    {
        InitializeComponent();
        claimButton.Click += (_, _) => PressClaim();
    }

    public GemPackKind Pack { get; set; } = GemPackKind.Weekly;

    public IBrush? Paper { set => paper.Face = value; }

    private UserWeeklyMonthlyGemPack Mine => Pack.Own();

    public void UpdateUI()
    {
        var table = Pack.Table();
        (picture.Source, titleTxt.Text) = (Runtime.Content.Picture(Pack.Picture), LocalizationManager.GetText(Pack.Title));
        (claimNowValueText.Text, dailyGemAmountText.Text) = (Number(table.GemClaimNow), Number(table.GemPerDay));
        // The total is the daily share times the length of the pack: 20 gems a day for 7 days
        // gives 140.
        decriptionText.Text = LocalizationManager.GetText("shop_daily_gem_supply", ("gemPerDay", Number(table.GemPerDay * Pack.Days)));

        // A running pack stays claimable even where nothing is sold for money; only the buy button
        // also needs IsSelling.
        bool isMine = Mine.isRunning;
        (buyButton.IsVisible, claimButton.IsVisible, claimButton.IsEnabled) = (!isMine && IAPManager.IsSelling, isMine, Mine.isCanClaim);
        (decriptionText.IsVisible, timeRemainText.IsVisible) = (!isMine, isMine);
        claimButton.Content = LocalizationManager.GetText(Mine.isCanClaim ? "shop_claim_gems" : "shop_claimed_gems");
        claimButton.Picture = Mine.isCanClaim ? Runtime.Content.Picture("object/gem.webp") : null;
        buyButton.Sell(1, Pack.Product, "Buy Gem Pack");
        if (isMine)
        {
            timeRemainText.Start(() => TimeSpan.FromMilliseconds(Mine.FinalTimeClaim - Data.UTCTimeMilliseconds));
        }
    }

    public void PressClaim() => Deal.Claim(
        claimButton,
        (ok, error) => Pack.Claim(
            answer =>
            {
                // The refusal also tells when today's share was already fetched on another device.
                Take(answer);
                // Comes after Take, so the player's pack is already up to date when the claim goes
                // on to its result.
                ok(answer);
            },
            error),
        won => won.Fly(claimButton),
        Refusals);

    protected override void OnTexts() => UpdateUI();

    protected override void OnEnabled()
    {
        // The pack is held in a local so that the handler is removed from the same object it was
        // added to. Pack has to be chosen before this runs.
        var mine = Mine;
        Listen(Redraw, h => mine.onUserWeeklyMonthlyGemPackChanged += h, h => mine.onUserWeeklyMonthlyGemPackChanged -= h);
        Run(Follow());

        void Redraw(UserWeeklyMonthlyGemPack _) => UpdateUI();
    }

    private static string Number(int amount) => amount.ToString("N0", CultureInfo.CurrentCulture);

    private void Take(CustomOperationResponse answer)
    {
        // An answer without script data, or without this pack's key, leaves the pack as it was and
        // raises no event.
        if (answer.ScriptData?.GetCustomParameters(Pack.Key) is { } told)
        {
            UserWeeklyMonthlyGemPack.Keys.Merge(Mine, told.Parameters);
            Mine.onUserWeeklyMonthlyGemPackChanged?.Invoke(Mine);
        }
    }

    /// <summary>The next share comes, and the pack ends, by itself.</summary>
    private IEnumerable<Wait> Follow()
    {
        // Compares the two flags with those last drawn and redraws only on a difference, for
        // example when (true, false) turns to (true, true) and the claim button becomes usable.
        for (var shown = State(); ;)
        {
            yield return Wait.Real(CheckTime);
            if (State() is var now && now != shown)
            {
                shown = now;
                UpdateUI();
            }
        }

        (bool, bool) State() => (Mine.isRunning, Mine.isCanClaim);
    }
}
