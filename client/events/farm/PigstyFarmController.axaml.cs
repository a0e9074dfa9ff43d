/*
 * Draws one pen and carries out the deed that its status allows. Setup takes the details, redraws
 * the pen and restarts its countdowns. Deed turns the status into a method, a price and a label,
 * which DrawDeed and Act both read, so that what is shown is also what is sent. Act keeps the
 * button busy and raises eventUpdateFarm after the answer; the owner then reads the farm again and
 * calls Setup, which frees the button.
 */
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A pen of the pig farm: what is in it, and the one thing that can be done there now.</summary>
public partial class PigstyFarmController : View
{
    /// <summary>How small a piglet is.</summary>
    private const double Piglet = 0.55;

    /// <summary>Seconds in which a second tap still means what the first one did, and not what the button does now.</summary>
    private const double TapTime = 0.5;

    /// <summary>
    /// Starts as an empty object and not as null, so that Draw and Deed can run before the first
    /// Setup.
    /// </summary>
    private PigstyDetails details = new();

    public PigstyFarmController()
    {
        InitializeComponent();
        actBtn.Click += (_, _) => Act();
        textTimeHarvest.Format = static t => LocalizationManager.GetText("farm_harvest_time", ("time", TimeLook.Clock.Write((long)t.TotalSeconds)));
        textTimeFeed.Format = static t => LocalizationManager.GetText("farm_feed_time", ("time", TimeLook.Clock.Write((long)t.TotalSeconds)));
        // The status is not changed here when the time is up. The farm is read again instead, and
        // the answer tells what the pen has become.
        textTimeHarvest.Ended += () => eventUpdateFarm?.Invoke();
        textTimeFeed.Ended += () => eventUpdateFarm?.Invoke();
    }

    /// <summary>Something was done here that has changed the farm.</summary>
    public event Action? eventUpdateFarm;

    /// <summary>
    /// Counts from 0. It is sent with each deed, and also finds the pen's price and rank in the
    /// table.
    /// </summary>
    public int indexPigsty { get; init; }

    /// <summary>A friend's pen is only looked at.</summary>
    public bool IsFriends { get; init; }

    private static PigFarmTable Table => Config.pigFarm;

    /// <summary>What the button does, with its price and its name.</summary>
    private (string Method, int Price, string Text) Deed => details.Status switch
    {
        PigstyStatus.Unlockable => ("Unlock", Table.Pigsties.ElementAtOrDefault(indexPigsty)?.Coin ?? 0, "farm_unlock_btn"),
        PigstyStatus.Unlocked => ("Buy", Table.PigletCoin, "farm_buy_btn"),
        PigstyStatus.Broken => ("Harvest", Table.RepairCoin, "farm_repair_btn"),
        PigstyStatus.ReadyToHarvest => ("Harvest", 0, "farm_harvest_btn"),
        _ => ("Feed", 0, "farm_feed_btn"),
    };

    public void Setup(PigstyDetails data)
    {
        details = data;
        Draw();
        // Only a growing pig has times to count. For any other status both calls get null, which
        // just stops the clocks.
        var growing = data.Status == PigstyStatus.Growing ? data.PigDetails : null;
        Count(textTimeHarvest, growing?.GrowTimeRemainingHours);
        Count(textTimeFeed, growing?.NextFeedAllowedAfterHours);
        // The button is still busy from a deed whose result is now drawn. On a view that is not
        // live the wait is not started; OnEnabled frees the button then.
        if (actBtn.IsBusy && IsLive)
        {
            Run(Wake());
        }
    }

    /// <summary>Keeps the button from being pressed until the farm was read again: only then it is known what it does next, and at what price.</summary>
    internal void Rest(bool isBusy) => actBtn.IsBusy = isBusy;

    protected override void OnEnabled() => Rest(false);

    protected override void OnTexts() => Draw();

    private IEnumerable<Wait> Wake()
    {
        yield return TapTime;
        Rest(false);
    }

    private void Draw()
    {
        var (status, animal) = (details.Status, details.PigDetails);
        // Without an animal the comparison with null is false, so an empty pen is not full.
        bool isGrowing = status == PigstyStatus.Growing, isFull = animal?.NextFeedAllowedAfterHours > 0;
        ground.Opacity = fence.Opacity = status is PigstyStatus.Locked or PigstyStatus.Unlockable ? 0.5 : 1;
        fence.Source = Runtime.Content.Picture(status == PigstyStatus.Broken ? "ui/farm/fence-broken.webp" : "ui/farm/fence.webp");
        goStateLocked.IsVisible = status is PigstyStatus.Locked or PigstyStatus.Unlockable;
        pig.IsVisible = animal != null;
        pig.Source = Runtime.Content.Picture(animal?.IsGolden == true ? "ui/farm/pig-gold.webp" : "object/pig.webp");
        // The size grows evenly with the time that has passed. With 24 GrowHours and 12 hours left
        // it is 1 - 0.45 * 0.5 = 0.775. Min keeps it from falling below Piglet when more time is
        // left than the table says, and Max keeps the divisor from being 0.
        double size = isGrowing ? 1 - ((1 - Piglet) * Math.Min(1, (animal?.GrowTimeRemainingHours ?? 0) / Math.Max(1, Table.GrowHours))) : 1;
        pig.RenderTransform = new ScaleTransform(size, size);
        (yieldChip.IsVisible, yieldTxt.Text) = (status is PigstyStatus.Unlocked || animal != null, $"+{(animal?.IsGolden == true ? Table.GoldenPigSkin : Table.PigSkin)}");
        DrawDeed(isGrowing, isFull);
        (harvestTime.IsVisible, feedTime.IsVisible) = (isGrowing, isGrowing && isFull);
    }

    private void DrawDeed(bool isGrowing, bool isFull)
    {
        var (_, price, text) = Deed;
        bool isBroken = details.Status == PigstyStatus.Broken;
        // A friend's pen has a text only when it is broken or its pig can be fed; the player's own
        // has one only while it is locked.
        stateTxt.IsVisible = IsFriends ? isBroken || (isGrowing && !isFull) : details.Status == PigstyStatus.Locked;
        stateTxt.Text = IsFriends
            ? LocalizationManager.GetText(isBroken ? "farm_broken_txt" : "farm_hungry_txt")
            : LocalizationManager.GetText("farm_locked_txt", ("rank", Table.Pigsties.ElementAtOrDefault(indexPigsty)?.HunterRankLevel ?? 0));
        // Deed falls back to "Feed" for a locked pen and for a pig that is still full, so the
        // button has to be hidden in both cases.
        actBtn.IsVisible = !IsFriends && details.Status != PigstyStatus.Locked && !(isGrowing && isFull);
        actBtn.Classes.Set("gold", details.Status == PigstyStatus.ReadyToHarvest);
        actBtn.Classes.Set("green", details.Status != PigstyStatus.ReadyToHarvest);
        actBtn.Picture = price > 0 ? Runtime.Content.Picture("object/coin.webp") : null;
        actBtn.Content = price > 0 ? $"{LocalizationManager.GetText(text)} {CommonHelper.CoinToString(price)}" : LocalizationManager.GetText(text);
    }

    private static void Count(Countdown text, float? hours)
    {
        // Stopped first, since null or 0 hours start nothing and an earlier countdown would
        // otherwise run on. 1.5 hours start as 5400 seconds.
        text.Stop();
        if (hours > 0)
        {
            text.Start(hours.Value * 3600);
        }
    }

    private void Act()
    {
        // A broken pen and a ripe one both send "Harvest"; they differ in price and label. A price
        // of 0 skips the check for coins.
        var (method, price, _) = Deed;
        if (actBtn.IsBusy || (price > 0 && !Deal.CanPay(CurrencyType.Coin, price)))
        {
            return;
        }

        // Set before the call, so that a second press finds the button busy while the answer is on
        // its way.
        Rest(true);
        Api.CallPigFarmService(
            method,
            indexPigsty,
            PigFarmJson.Default.FarmDetails,
            _ =>
            {
                MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);
                eventUpdateFarm?.Invoke();
            },
            refused =>
            {
                // Null brings no reason and the farm is not read again, so no Setup would free the
                // button: it is done here. After a real refusal the new reading does it.
                if (refused == null)
                {
                    Rest(false);
                    PopupManager.TellError();
                    return;
                }

                // A friend has fed the pig or driven the boar away meanwhile.
                PopupManager.Tell("farm_late_txt");
                eventUpdateFarm?.Invoke();
            },
            from: pig);
    }
}
