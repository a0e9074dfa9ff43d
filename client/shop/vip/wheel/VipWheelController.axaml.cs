/*
 * Runs the VIP wheel from the press of a button to the flight of what was won. OnClickSpin marks
 * the request as running and gives Take and Rest to Deal.Claim. Take keeps the winnings in won,
 * then either turns the wheel to its field or lists several results; the end of the turn, or
 * Claim, sends them to their counters. IsBusy covers these stages, blocking new spins and keeping
 * VipPopup open. The buttons don't follow it by themselves, so ShowButtons has to run after each
 * change.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The VIP wheel: one spin, which can be watched, or ten, whose results are listed. What is won is stored when it has flown to its counter,
/// and at once when the player leaves before.
/// </summary>
public partial class VipWheelController : View
{
    private const double BetweenRewards = 0.2;

    private static readonly Results Refusals = new(Deal.Sale)
    {
        [VipWheelSpinErrorCode.NotEnoughLevel] = Results.Notice("vip_cant_spin_lvl_txt"),
        [VipWheelSpinErrorCode.NotEnoughGem] = Results.Notice("vip_cant_spin_gem_txt"),
    };

    /// <summary>
    /// OnDisabled sets this to null, so the callback of a wheel that stops later has nothing left
    /// to fly.
    /// </summary>
    private Winnings? won;
    private Routine? appearing;
    private bool isAsking;
    /// <summary>
    /// The level at the last Ask, against which OnUpdateExp compares.
    /// </summary>
    private int level;

    public VipWheelController()
    {
        InitializeComponent();
        goSpinFree.Click += (_, _) => OnClickSpin(goSpinFree, 1);
        spinBtn.Click += (_, _) => OnClickSpin(spinBtn, 1);
        spinManyBtn.Click += (_, _) => OnClickSpin(spinManyBtn, SharedRules.VipWheelTurns);
        claimBtn.Click += (_, _) => Claim();
    }

    /// <summary>It turns or is about to, or ten results wait to be taken: nobody should leave by accident.</summary>
    public bool IsBusy => isAsking || wheel.IsSpinning || goRewards.IsVisible;

    private static VipWheelManager Manager => IngameManager.instance.vipWheelManager;
    private static int Level => IngameManager.instance.vipConfigGame.GetVipLevelItem(Me.UserVip.Exp).Level;

    protected override void OnEnabled()
    {
        Listen(OnUpdateExp, h => Me.UserVip.OnUpdateExp += h, h => Me.UserVip.OnUpdateExp -= h);
        Listen(ShowButtons, h => Manager.onChangedFreeSpinAmount += h, h => Manager.onChangedFreeSpinAmount -= h);
        Ask();
    }

    /// <summary>The balances are stored by now.</summary>
    protected override void OnDisabled()
    {
        (goRewards.IsVisible, isAsking, won) = (false, false, null);
    }

    protected override void OnTexts()
    {
        // The order must stay that of the list, because Take uses the answer's field number for
        // both the list and the wheel.
        wheel.Show([.. Manager.listVipWheelRewardItem.Select(static f => f.rewardContent)]);
        ShowButtons();
    }

    private void Ask()
    {
        level = Level;
        Api.AskForVipWheel();
    }

    /// <summary>A new level can open the wheel, and brings more free spins.</summary>
    private void OnUpdateExp()
    {
        ShowButtons();
        // Experience often grows within a level, and then no new request is needed. Ask stores the
        // new level, so each change asks once.
        if (Level != level)
        {
            Ask();
        }
    }

    private void ShowButtons()
    {
        bool isLocked = Level < SharedRules.VipWheelLevel;
        // One of the three panels shows at a time: the lock wins, then free spins, then the prices
        // in gems.
        bool isFree = Manager.freeSpinAmount > 0;
        (locked.IsVisible, goSpinFree.IsVisible, goSpinByGem.IsVisible) = (isLocked, isFree && !isLocked, !isFree && !isLocked);
        goSpinFree.Content = $"{LocalizationManager.GetText("shop_free_txt")} ({Manager.freeSpinAmount})";
        (spinBtn.Content, spinManyBtn.Content) = ($"{SharedRules.VipWheelPrice:N0}", $"{SharedRules.VipWheelPrice * SharedRules.VipWheelTurns:N0}");
        Array.ForEach([goSpinFree, spinBtn, spinManyBtn], b => b.IsEnabled = !IsBusy);
    }

    private void OnClickSpin(GameButton pressed, int amountTimes)
    {
        // The gems are checked only when no free spin is left, and for the whole press: at a price
        // of 50, ten turns need 500.
        if (IsBusy || (Manager.freeSpinAmount == 0 && !Deal.CanPay(CurrencyType.Gem, SharedRules.VipWheelPrice * amountTimes)))
        {
            return;
        }

        if (amountTimes > 1)
        {
            MusicManager.PlaySFS(MusicType.LuckyWheelStartSpinSFX);
        }

        // Set before the request goes out, so that a second press finds IsBusy true and sends
        // nothing.
        isAsking = true;
        ShowButtons();
        Deal.Claim(pressed, (ok, error) => Api.VipWheelSpin(amountTimes, ok, error), Take, Refusals, Rest);
    }

    private void Rest()
    {
        isAsking = false;
        ShowButtons();
    }

    private void Take(Winnings winnings)
    {
        var (fields, answer) = (Manager.listVipWheelRewardItem, winnings.Answer.ScriptData!);
        // A missing number becomes 255, which on a wheel with fewer fields ends in the branch for
        // unknown fields below.
        int field = answer.GetByte(ShopKey.WheelField, byte.MaxValue);
        isAsking = false;
        if (!IsLive || field >= fields.Count)
        {
            // With no live view or no such field there is nothing to animate, so the winnings are
            // stored directly. Only an unknown field is also logged and reported to the player.
            winnings.Store();
            ShowButtons();
            if (field >= fields.Count)
            {
                Log.Warn($"The wheel has no field {field}.");
                PopupManager.TellError();
            }

            return;
        }

        // VIP experience comes from the gems that were spent, not from the wheel.
        winnings.Fly(wheel, CurrencyType.VipExp);
        // Kept for the second Fly, when the wheel stops or the player claims; the first one named
        // VIP experience alone.
        won = winnings;
        if (answer.GetObjects(ShopKey.Results) is { } results)
        {
            // Unknown numbers are left out of the list only, and the winnings stay as they are.
            // With 8 fields, the results 2, 9 and 5 show fields 2 and 5.
            ShowRewards([.. results.Select(static r => WireValue.Of<byte>(r)).Where(i => i < fields.Count).Select(i => fields[i].rewardContent)]);
        }
        else
        {
            wheel.Spin(field, fields[field].rewardContent._GiftType == GiftType.VipCoin, () =>
            {
                won?.Fly(wheel);
                ShowButtons();
            });
        }

        ShowButtons();
    }

    internal void ShowRewards(Gift[] gifts)
    {
        GiftMailItemController.ShowAll(listRewards, gifts);
        // Makes IsBusy true until Claim or OnDisabled hides the list again.
        goRewards.IsVisible = true;
        appearing = Run(Appear(gifts.Length));
    }

    private IEnumerable<Wait> Appear(int count)
    {
        foreach (var cell in listRewards.Children)
        {
            cell.Opacity = 0;
        }

        // Cells beyond the number of gifts stay at opacity 0. Each cell waits for the one before,
        // so ten take 2 seconds.
        foreach (var cell in listRewards.Children.Take(count).Cast<Control>())
        {
            cell.Opacity = 1;
            Pose.Of(cell).Scale = 0.4;
            cell.ScaleTo(1, BetweenRewards).Ease(Ease.OutBack);
            MusicManager.PlaySFS(MusicType.RewardAppears);
            yield return BetweenRewards;
        }
    }

    private void Claim()
    {
        MusicManager.PlaySFS(MusicType.CoinsBeingCollectedSFX);
        // Stops Appear if the player claims early; otherwise it would go on playing sounds for a
        // hidden list.
        appearing?.Dispose();
        won?.Fly(claimBtn);
        // IsBusy reads this, so it has to be hidden before ShowButtons enables the buttons.
        goRewards.IsVisible = false;
        ShowButtons();
    }
}
