/*
 * Shows one bundle with its rewards, its price button and how often it can still be bought.
 * Setting Item, or new texts, runs OnChangeValue, which fills in the fixed contents and ends in
 * OnUpdateCurrentId for the state of sale. That second step also runs alone when the player's
 * counters, the reset time or the store change, and when the countdown ends. Both steps return
 * early while no Item is set.
 */
using System.Globalization;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A bundle of the season: locked until the one before is bought, then on sale a few times, then sold out until the counters begin anew.</summary>
public partial class SpecialBundleItemController : View
{
    /// <summary>How bundles look, by their place; the last is for all that follow.</summary>
    private static readonly (string Face, string Picture)[] Looks =
        [("Teal", "ui/chest/1-open.webp"), ("Blue", "ui/chest/2-open.webp"), ("Purple", "ui/chest/3-open.webp"), ("Pink", "ui/chest/4-open.webp"), ("Orange", "ui/chest/5-open.webp"), ("Red", "object/crown.webp")];

    public SpecialBundleItemController()
    {
        InitializeComponent();
        // The end of the countdown is the only sign that the counters have run out, so the state
        // is worked out again here.
        cooldownTxt.Ended += OnUpdateCurrentId;
    }

    public SpecialBundleItem? Item
    {
        get;
        set
        {
            field = value;
            OnChangeValue();
        }
    }

    private static UserSpecialBundle Mine => Data.applicationUser.UserSpecialBundle;

    /// <summary>How long until the counters begin anew, by the server's clock. No event tells when they do.</summary>
    private static TimeSpan Cooldown => TimeSpan.FromMilliseconds(Math.Max(0, Mine.TsNextTimeResetReward - Data.CurrentMillitime));

    /// <summary>What the player may buy now, and what he has bought of it.</summary>
    public void OnUpdateCurrentId()
    {
        if (Item is not { } item)
        {
            return;
        }

        // Null means that the player has no counter for this bundle. Once the cooldown is over the
        // count is taken as 0, even if the array still holds the old number.
        int? bought = item.Id >= Mine.RewardUserSpecialBundles.Length ? null : Cooldown > TimeSpan.Zero ? Mine.RewardUserSpecialBundles[item.Id] : 0;
        // The first match wins: locked, then unavailable, then sold out. With CurrentId 2, bundle
        // 3 is locked whatever its count. A store product that is not found refuses nothing here,
        // only one with a different id does; the button itself tells that a price is missing.
        string? refused = Mine.CurrentId < item.Id ? "bundle_locked_txt"
            : bought == null || IAPManager.GetProduct(item.ProductType) is { } product && product.Id != item.ProductId ? "special_bundle_unavailable"
            : bought >= item.Max ? "bought_txt"
            : null;
        bool isSpent = refused == "bought_txt";
        // The cover is for locked and unavailable bundles; a sold out one turns grey instead.
        blockObj.IsVisible = refused != null && !isSpent;
        Classes.Set("spent", isSpent);
        imageBg.Face = (IBrush?)this.FindResource($"{(isSpent ? "Grey" : Look(item).Face)}Paper");
        // A refusal disables the button and stands on it in place of the price.
        buyButton.Sell(item.Id, item.ProductType, "OpenBuyProduct", refused);

        availableTxt.IsVisible = refused == null;
        // Without a refusal the count can't be null. With Max 3 and 1 bought, 2 of 3 remain.
        availableTxt.Text = refused != null ? "" : LocalizationManager.GetText("special_bundle_available_txt", ("remaining", Number(item.Max - bought!.Value)), ("total", Number(item.Max)));
        // A null count compares as false, so the countdown appears only after a purchase in the
        // current round.
        cooldownTxt.IsVisible = bought > 0 && !blockObj.IsVisible;
        cooldownTxt.Start(static () => Cooldown);
    }

    protected override void OnTexts() => OnChangeValue();

    protected override void OnEnabled()
    {
        // Held in a local, so that the handlers are taken off the same object they were put on,
        // even if the user's data is replaced meanwhile.
        var mine = Mine;
        Listen(OnUpdateCurrentId, h => mine.OnUpdateCurrentId += h, h => mine.OnUpdateCurrentId -= h);
        Listen(OnUpdateCurrentId, h => mine.OnUpdateTsNextTimeResetReward += h, h => mine.OnUpdateTsNextTimeResetReward -= h);

        var frames = IngameManager.instance.avatarFrameConfigGame;
        // Owning a frame can change which gifts are still promised, so the contents are drawn anew
        // and not just the counters.
        Listen(OnChangeValue, h => frames.onChangedAvatarFrameItems += h, h => frames.onChangedAvatarFrameItems -= h);

        // Only the open store tells whether it has what the table names.
        Listen(OnUpdateCurrentId, h => IAPManager.OnUpdateHasInit += h, h => IAPManager.OnUpdateHasInit -= h);
    }

    /// <summary>
    /// Ids must not be negative. Id 0 gets the first look, id 7 is cut to 5 and gets the last.
    /// </summary>
    private static (string Face, string Picture) Look(SpecialBundleItem item) => Looks[Math.Min(item.Id, Looks.Length - 1)];

    private static string Number(long amount) => amount.ToString("N0", CultureInfo.CurrentCulture);

    private void OnChangeValue()
    {
        if (Item is not { } item)
        {
            return;
        }

        nameTxt.Text = LocalizationManager.GetText(item.SpecialNameKey);
        // A picture named by the bundle itself goes before the one of its place.
        itemImg.Source = Runtime.Content.Picture(item.Spr.Length > 0 ? item.Spr : Look(item).Picture);
        eventItemImg.Source = Runtime.Content.Picture(ConfigGame.EventItemPicture);
        Reward(coinTransf, coinTxt, item.CoinReward, CommonHelper.CoinToString(item.CoinReward));
        Reward(gemTransf, gemTxt, item.GemReward, Number(item.GemReward));
        Reward(pigSkinTransf, pigSkinTxt, item.PigSkinReward, Number(item.PigSkinReward));
        Reward(keyTransf, keyTxt, item.KeyReward, Number(item.KeyReward));
        Reward(eventItemTransf, eventItemTxt, item.ItemReward, Number(item.ItemReward));

        // What the player has already would not come again: it is not promised.
        bool isNew = item.Gifts.Length == 0 || Array.Exists(item.Gifts, static g => !GiftKind.Of(g._GiftType).IsOwned(g.Value));
        // The length of the key serves as the amount: no key, or gifts that are all owned, gives 0
        // and hides the line. One gift not yet owned is enough to show it.
        Reward(specialTransf, specialTxt, isNew ? item.SpecialItemKey.Length : 0, LocalizationManager.GetText(item.SpecialItemKey));
        // Only the first gift can lend its picture.
        specialImg.Source = item.Gifts.FirstOrDefault() is { } gift && GiftKind.Of(gift._GiftType).Picture(gift.Value) is { } picture ? Runtime.Content.Picture(picture) : null;
        bonusImg.IsVisible = item.Bonus > 0;
        bonusTxt.Text = $"+{item.Bonus:F0}%";
        // Comes last, since the paper, button and counters depend on the same Item.
        OnUpdateCurrentId();
    }

    /// <summary>
    /// The amount only decides whether the line is seen; the words are shown as given.
    /// </summary>
    private static void Reward(Control line, TextBlock text, long amount, string words) => (line.IsVisible, text.Text) = (amount > 0, words);
}
