using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Opens loot boxes, one key each. What was won is stored when the player takes it, opens the next one or leaves. A balance that the server tells
/// after that replaces it.
/// </summary>
public partial class LootBoxPopup : PopupBase
{
    private const int KEY_NEED_TO_OPEN = 1;
    private const double HideAfter = 1;
    private const string Idle = "idle";
    private const string Opening = "shake-open";

    /// <summary>The name of the opening lid: a mark within the shaking, and an animation of its own.</summary>
    private const string Lid = "open";

    /// <summary>Seconds until the best thing is heard and until the player can go on: after the chest has opened, and for one more box.</summary>
    private static readonly (double Sound, double Buttons) First = (2.7, 3), Again = (0.8, 0.3);

    private static readonly MusicType[] Sounds = [MusicType.CommonItemSFX, MusicType.RareItemSFX, MusicType.MythicalItemSFX, MusicType.LegendaryItemSFX, MusicType.UniqueItemSFX];

    private static readonly TutorialChapter Introduce_LootBox = new(
        TutorialMainStep.Tut_FirstTime_LootBox, new("tutorial_lootbox_key"), new("tutorial_lootbox_rarity"), new("tutorial_lootbox_duplicate"));

    private Winnings? won;
    private bool isHaveItemUnique;

    public LootBoxPopup()
    {
        InitializeComponent();
        openBtn.Click += (_, _) => Open(openBtn);
        reopenBtn.Click += (_, _) => Open(reopenBtn);
        receiveBtn.Click += (_, _) => PressOkGift();
        lootBoxBtn.Click += (_, _) => lootBoxRewardController.Show();
        foreach (var (button, goods) in new[] { (shopCoinBtn, ShopGoods.Coins), (shopGemBtn, ShopGoods.Gems), (shopKeyBtn, ShopGoods.Keys) })
        {
            button.Click += (_, _) => PressShop(goods);
        }

        chest.Happened += mark =>
        {
            if (mark == Lid)
            {
                chest.Play(Lid);
                ShowRows();
            }
        };
    }

    private IEnumerable<LootBoxItemController> Rows => results.Children.Cast<LootBoxItemController>();

    /// <summary>The next one comes from the same chest, which stands open.</summary>
    private bool IsOpen => chest.Playing != Idle;

    private static UserCurrency Purse => Me.UserCurrency;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        isHaveItemUnique = false;
        lootBoxRewardController.Hide();
        ShowIdle();
        MusicManager.PlaySFS(MusicType.OpenLootBoxSceneSFX);
        tutorial.Offer(Introduce_LootBox);
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        Collect();
        Rate();
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.MainScreen, isAll: true);

    /// <summary>Opens the shop over this screen, so that what was won is still counted.</summary>
    private static void PressShop(ShopGoods goods)
    {
        PopupManager.ShowPopup(PopupType.Shop, [(int)goods, 0]);
        FabricTrackingManager.CustomEvent(nameof(LootBoxPopup), ("Method", $"PressShop{goods.ToString().TrimEnd('s')}"));
    }

    /// <summary>What was won flies from where it is shown.</summary>
    private void Collect()
    {
        foreach (var row in Rows)
        {
            foreach (var currency in row.Item?.Currencies ?? [])
            {
                won?.Fly(row, currency);
            }
        }

        won?.Store();
        won = null;
    }

    private void ShowIdle()
    {
        foreach (var row in Rows)
        {
            row.Hide();
        }

        ShowButtons(isOpen: true);
        goBgFade.IsVisible = false;
        chest.Play(Idle, loop: true);
    }

    private void ShowButtons(bool isOpen = false, bool isReopen = false, bool isReceive = false)
    {
        (openBtn.IsVisible, reopenBtn.IsVisible, receiveBtn.IsVisible) = (isOpen, isReopen, isReceive);
        lootBoxBtn.IsEnabled = isOpen;
    }

    private void Open(GameButton pressed)
    {
        if (Purse.Key < KEY_NEED_TO_OPEN)
        {
            FloatingTextController.ShowFloatingText("popup_general_insufficient_key");
            return;
        }

        Collect();
        foreach (var row in Rows)
        {
            row.Hide();
        }

        ShowButtons();
        Deal.Claim(
            pressed,
            static (ok, error) => Api.OpenLootBox(0, 0, ok, error),
            Take,
            Deal.Sale,
            () => ShowButtons(isOpen: !IsOpen, isReopen: IsOpen));
    }

    private void Take(Winnings winnings)
    {
        won = winnings;
        ShowItems([.. (winnings.Answer.ScriptData?.GetObjects(ShopKey.Results) ?? []).Select(LootBoxItem.Read)]);
    }

    internal void ShowItems(LootBoxItem[] items)
    {
        while (results.Children.Count < items.Length)
        {
            results.Children.Add(new LootBoxItemController());
        }

        foreach (var (i, row) in Rows.Index())
        {
            row.Hide();
            row.Item = items.ElementAtOrDefault(i);
        }

        foreach (var item in items)
        {
            Config.lootBoxTally.Add(item.Rarity, item.Gift);
        }

        var best = items.Select(static i => i.Rarity).DefaultIfEmpty().Max();
        if (best == TitleRarity.Unique)
        {
            isHaveItemUnique = RatePopup.NeedShowDailyRate = MainScreenPopup.NeedRateApp = true;
            MainScreenPopup.CheckRateApp();
        }

        if (!IsLive)
        {
            // The player has left before the answer came.
            Collect();
            return;
        }

        // The player may have left and come back before the answer came.
        ShowButtons();
        bool isAgain = IsOpen;
        MusicManager.PlaySFS(isAgain ? MusicType.OpenLootBoxAgainSFX : MusicType.OpenLootBoxSFX);
        if (isAgain)
        {
            ShowRows();
        }
        else
        {
            chest.Play(Opening);
            goBgFade.IsVisible = true;
        }

        Run(Reveal(isAgain ? Again : First, Sounds[(int)best]));
    }

    private void ShowRows()
    {
        foreach (var row in Rows)
        {
            row.Show();
        }
    }

    private IEnumerable<Wait> Reveal((double Sound, double Buttons) after, MusicType sound)
    {
        double first = Math.Min(after.Sound, after.Buttons);
        yield return first;
        Act(first);
        yield return Math.Max(after.Sound, after.Buttons) - first;
        Act(Math.Max(after.Sound, after.Buttons));

        void Act(double now)
        {
            if (now == after.Sound)
            {
                MusicManager.PlaySFS(sound);
            }
            else
            {
                ShowButtons(isReopen: true, isReceive: true);
            }
        }
    }

    private void PressOkGift()
    {
        Collect();
        ShowButtons();
        goBgFade.IsVisible = false;
        Run(IEHideGift());
        Rate();
    }

    private IEnumerable<Wait> IEHideGift()
    {
        yield return HideAfter;
        ShowIdle();
    }

    /// <summary>Whoever has just got something unique is asked what he thinks of the game, once.</summary>
    private void Rate()
    {
        if (isHaveItemUnique)
        {
            isHaveItemUnique = false;
            DataRateAppController.ShowRateReceiveUnique();
        }
    }
}
