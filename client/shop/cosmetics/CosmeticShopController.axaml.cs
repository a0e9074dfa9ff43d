using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A shop for portraits, frames and table sets: what it sells, and how the chosen thing looks and moves.</summary>
public partial class CosmeticShopController : View
{
    private static readonly string[] Types = [CosmeticItem.Avatar, CosmeticItem.AvatarFrame, CosmeticItem.TableSet];
    private CosmeticItem[] items = [];

    /// <summary>Its place among them.</summary>
    private int chosen;
    private int mood;

    public CosmeticShopController()
    {
        InitializeComponent();
        list.Setup(MakeRow, (row, i) => row.Setup(Shop!, items[i], i == chosen));
        tabs.SelectionChanged += (_, _) => ShowTab();
        nextBtn.Click += (_, _) => ShowMood(mood + 1);
        previousBtn.Click += (_, _) => ShowMood(mood - 1);
    }

    public CosmeticShop? Shop { get; set; }

    private CosmeticItem[] Offered => Shop!.GetListItemByItemType(Types[tabs.SelectedIndex]);

    /// <summary>How many wares lie side by side. Frames reach out over their ring, so each needs some room.</summary>
    public int Columns { get => list.Columns; set => list.Columns = value; }

    /// <summary>Opens with the first portrait.</summary>
    protected override void OnEnabled()
    {
        var tables = IngameManager.instance;
        Listen(ShowOwned, h => tables.avatarConfigGame.onChangedAvatars += h, h => tables.avatarConfigGame.onChangedAvatars -= h);
        Listen(ShowOwned, h => tables.avatarFrameConfigGame.onChangedAvatarFrameItems += h, h => tables.avatarFrameConfigGame.onChangedAvatarFrameItems -= h);
        Listen(ShowOwned, h => tables.onChangeTableSet += h, h => tables.onChangeTableSet -= h);
        tabs.SelectedIndex = 0;
        ShowTab();
    }

    /// <summary>The operator may sell other things now, or at other prices: place and choice stay. When the chosen thing is gone, the next one takes its place.</summary>
    protected override void OnTexts()
    {
        var before = items;
        items = Offered;
        list.RefreshAround(items.Length, PlaceNow);
        if (before.Length > 0 && PlaceNow(chosen) is >= 0 and int now)
        {
            chosen = now;
            ShowOwned();
            if (mood == 0)
            {
                // The operator may have given it other pictures. What laughs or weeps goes on with that.
                ShowPicture();
            }

            ShowMood(mood);
        }
        else
        {
            Choose(chosen);
        }

        int PlaceNow(int place) => Array.FindIndex(items, i => i.itemId == before[place].itemId);
    }

    private CosmeticItemController MakeRow()
    {
        var row = new CosmeticItemController();
        row.Chosen += item => Choose(Array.IndexOf(items, item));
        return row;
    }

    private void ShowOwned() => list.Refresh(items.Length);

    private void ShowTab()
    {
        if (!IsLive || tabs.SelectedIndex < 0)
        {
            return;
        }

        items = Offered;
        list.Refresh(items.Length, 0);
        Choose(0);
    }

    private void Choose(int place)
    {
        chosen = Math.Max(0, Math.Min(place, items.Length - 1));
        list.Refresh(items.Length);
        preview.IsVisible = items.Length > 0;
        if (items.Length == 0)
        {
            return;
        }

        ShowPicture();
        ShowMood(0);
    }

    private void ShowPicture()
    {
        var item = items[chosen];
        var set = new Ware(item).TableSet;
        (picture.IsVisible, tableSet.IsVisible) = (set == null, set != null);
        if (set == null)
        {
            picture.Show(item);
        }
        else
        {
            (table.Address, table.Inlay) = (set.spriteTable, set.spriteCenter);
            foreach (var back in cardBacks.Children.OfType<Image>())
            {
                back.Source = Runtime.Content.Picture(set.spriteCardBack);
            }
        }
    }

    private void ShowMood(int next)
    {
        int count = new Ware(items[chosen]).Moods.Length;
        moods.IsVisible = count > 0;
        (int last, mood) = (mood, count == 0 ? 0 : (next + count) % count);
        Write();
        if (mood != last)
        {
            picture.Play(items[chosen], mood);
        }
    }

    private void Write()
    {
        var ware = new Ware(items[chosen]);
        nameTxt.Text = ware.Name;
        moodTxt.Text = moods.IsVisible ? LocalizationManager.GetText(ware.Moods[mood]) : "";
        rarity.IsVisible = ware.Rarity != null;
        if (ware.Rarity is { } rare)
        {
            RarityLook.Paint(rarity, rare);
            rarityTxt.Text = LocalizationManager.GetText(RarityLook.NameOf(rare));
        }
    }
}
