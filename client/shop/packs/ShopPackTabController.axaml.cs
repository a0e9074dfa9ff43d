/*
 * Shows the packs of the selected kind as a list, with its free offers above and, for energy and
 * VIP experience, a counter of what the player has. Setting Kinds builds the tabs, and a change of
 * selection leads to ShowKind. ShowPacks takes the offered packs anew, picks a layout and
 * refreshes the list, also when texts or VIP experience change. ShowStock alone runs on a timer.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The packs of one kind, or of several to choose from: <c>&lt;c:ShopPackTabController x:Name="packs" /&gt;</c> with <c>packs.Kinds = [PackKind.Energy]</c>.
/// </summary>
public partial class ShopPackTabController : ShopPage
{
    private const double CountTime = 0.25;

    /// <summary>How the packs stand: few of them are larger.</summary>
    private static readonly (int Most, int Columns, double Height)[] Shelves = [(3, 3, 380), (6, 3, 256), (int.MaxValue, 4, 256)];
    /// <summary>
    /// The row callback looks packs up here by index, so this must be replaced before the list is
    /// refreshed.
    /// </summary>
    private ShopItem[] packs = [];

    public ShopPackTabController()
    {
        InitializeComponent();
        list.Setup(static () => new ShopPackItemController(), (row, i) => row.Show(Kind, packs[i]));
        choices.SelectionChanged += (_, _) => ShowKind();
    }

    public PackKind[] Kinds
    {
        get;
        set
        {
            // Stored before the tabs are touched, because a change of selection runs ShowKind,
            // which reads Kind from here.
            field = value;
            choices.IsVisible = value.Length > 1;
            choices.Items.Clear();
            foreach (var kind in value)
            {
                choices.Items.Add(new Tab { Content = kind.Name, Picture = Runtime.Content.Picture(CurrencyEffectManager.Pictures[kind.Currency]) });
            }

            choices.SelectedIndex = 0;
        }
    } = [];

    /// <summary>The packs that are shown.</summary>
    public PackKind Kind => Kinds[Math.Max(0, choices.SelectedIndex)];

    /// <summary>
    /// If keys are not among the kinds, IndexOf gives -1 and Kind falls back to the first one.
    /// </summary>
    public override void Open(ShopGoods goods) => choices.SelectedIndex = goods == ShopGoods.Keys ? Array.IndexOf(Kinds, PackKind.Keys) : 0;

    /// <summary>
    /// Null while another currency is shown, or when the counter is hidden, as it is for coins and
    /// keys.
    /// </summary>
    public override Control? Counter(CurrencyType currency) => currency == Kind.Currency && stock.IsVisible ? stock : null;

    protected override void OnEnabled()
    {
        // Another VIP level puts more into the packs.
        var vip = Me.UserVip;
        Listen(ShowPacks, h => vip.OnUpdateExp += h, h => vip.OnUpdateExp -= h);

        // Energy comes back by itself.
        RunEvery(CountTime, ShowStock);
    }

    protected override void OnTexts()
    {
        // Tabs stand in the order of Kinds, so the index finds each one; only its name is written
        // again.
        foreach (var (i, kind) in Kinds.Index())
        {
            ((Tab)choices.Items[i]!).Content = kind.Name;
        }

        ShowPacks();
    }

    private void ShowKind()
    {
        free.Children.Clear();
        // Free holds factories, so each change of kind gets new controls.
        free.Children.AddRange(Kind.Free.Select(static make => make()));
        stock.IsVisible = Kind.Currency is CurrencyType.Energy or CurrencyType.VipExp;
        stock.Picture = Runtime.Content.Picture(CurrencyEffectManager.Pictures[Kind.Currency]);
        // Kinds can be set before the page is live; the packs then wait for a later ShowPacks.
        if (IsLive)
        {
            ShowPacks();
        }
    }

    private void ShowPacks()
    {
        // The first shelf with room wins: 3 packs get 3 columns of height 380, 5 get 3 of 256, and
        // 7 get 4 of 256. The last shelf takes any number, so Find never misses.
        packs = Kind.Offered;
        (_, list.Columns, list.RowHeight) = Array.Find(Shelves, s => packs.Length <= s.Most);
        list.Refresh(packs.Length);
        ShowStock();
    }

    private void ShowStock()
    {
        // Other kinds need no text, because ShowKind hides the counter for them.
        if (Kind == PackKind.Energy)
        {
            var energy = RankedEnergy.Current;
            stock.Content = string.Create(CultureInfo.CurrentCulture, $"{energy.Total:N0}/{energy.Cap:N0}");
        }
        else if (Kind == PackKind.VipExp)
        {
            stock.Content = string.Create(CultureInfo.CurrentCulture, $"VIP {PackKind.Vip.Level} · {Me.UserVip.Exp:N0}");
        }
    }
}
