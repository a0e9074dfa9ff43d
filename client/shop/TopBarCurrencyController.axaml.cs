/*
 * Keeps a row of currency counters in step with the player's balances and opens one shared
 * description for the counter that is tapped. While enabled, a change of balance runs through
 * Draw, which decides between counting up and jumping. Handlers on the window see presses and the
 * Escape key before the controls inside it do, and close the description. The index of the open
 * description and that of the one just closed work together, so that a second tap on the same
 * counter closes it for good.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the player can spend, at the top of the main screens. Gains count up, a tap tells what a currency is for.</summary>
public partial class TopBarCurrencyController : View
{
    private const double SlideTime = 0.5;
    /// <summary>
    /// The place in this array is also the index passed to PressCurrencyBar and the grid column of
    /// the description, so the order must fit the layout.
    /// </summary>
    private readonly (CurrencyType Type, CurrencyPill Pill, Control Target)[] counters;

    /// <summary>The description that the press under way has closed: the same press must not open it again.</summary>
    private int closed = -1;

    public TopBarCurrencyController()
    {
        InitializeComponent();
        counters =
        [
            (CurrencyType.Coin, Coin, transCoin), (CurrencyType.Gem, Gem, transGem),
            (CurrencyType.PigSkin, PigSkin, transPigSkin), (CurrencyType.Key, Key, transKey),
        ];
        for (int i = 0; i < counters.Length; i++)
        {
            // A for loop has one variable for all its rounds; without this copy each handler would
            // see its final value, 4.
            int index = i;
            counters[i].Pill.Click += (_, _) => PressCurrencyBar(index);
        }
    }

    /// <summary>The open description; -1 for none.</summary>
    public int indexGroupCurrency { get; private set; } = -1;

    /// <summary>Where a currency flies to; none when it isn't counted here.</summary>
    public Control? Target(CurrencyType type) => Array.Find(counters, c => c.Type == type).Target;

    /// <summary>The shop was opened or closed: it calls this itself.</summary>
    public void ShopPopup_onShopUpdateStatus(bool isEnable) => this.MoveTo(isEnable ? (double)Resources["ShopShift"]! : 0, 0, SlideTime);

    public void PressCurrencyBar(int index)
    {
        // Read before CloseDescription, which resets both to -1. With description 1 open, a tap on
        // pill 1 first reaches OnPress, which closes it and sets closed to 1; the click then finds
        // index == closed and opens nothing.
        bool isOpen = index == indexGroupCurrency || index == closed;
        CloseDescription();
        if (isOpen)
        {
            return;
        }

        var (type, _, _) = counters[index];
        Title.Text = LocalizationManager.GetText($"currency_{type}");
        Words.Text = LocalizationManager.GetText($"currency_{type}_des");
        Amount.Text = Balance.All[type].Get(Me).ToString("N0", CultureInfo.CurrentCulture);
        Grid.SetColumn(DescriptionPlace, index);
        Description.IsVisible = true;
        indexGroupCurrency = index;
        FabricTrackingManager.CustomEvent("MainScreenPopup", ("Method", "PressCoinDesc"));
    }

    protected override void OnEnabled()
    {
        foreach (var (type, pill, _) in counters)
        {
            var (user, balance) = (Me, Balance.All[type]);
            // Set at once, so that entering the screen does not count up as if something had been
            // gained.
            CurrencyEffectManager.UpdateCurrency(pill.Counter, balance.Get(user), isAtOnce: true);
            Listen(Update, h => balance.Hear(user, h), h => balance.Leave(user, h));

            void Update() => Draw(pill, balance.Get(user));
        }

        var window = TopLevel.GetTopLevel(this)!;
        // Tunnelling brings the press here before the pill can raise its click, and handled
        // presses count too.
        window.AddHandler(PointerPressedEvent, OnPress, RoutingStrategies.Tunnel, handledEventsToo: true);
        window.AddHandler(KeyDownEvent, OnKey, RoutingStrategies.Tunnel);
        AtEnd(() =>
        {
            window.RemoveHandler(PointerPressedEvent, OnPress);
            window.RemoveHandler(KeyDownEvent, OnKey);
        });
    }

    protected override void OnDisabled() => CloseDescription();

    private static void Draw(CurrencyPill pill, long value)
    {
        // Compared with what the counter holds: from 100 to 150 counts up and lets the pill shrink
        // back from 1.1, from 100 to 80 jumps.
        bool isGain = value > pill.Counter.Value;
        CurrencyEffectManager.UpdateCurrency(pill.Counter, value, isAtOnce: !isGain);
        if (isGain)
        {
            Pose.Of(pill).Scale = 1.1;
            pill.ScaleTo(1, 0.3).Ease(Ease.OutBack);
        }
    }

    private void OnPress(object? sender, PointerPressedEventArgs e)
    {
        int open = indexGroupCurrency;
        CloseDescription();
        // The open index was saved before closing wiped it. Only a press inside the pill of that
        // description is remembered; a press on another pill leaves closed at -1, so its click
        // opens normally.
        if (open >= 0 && e.Source is Visual pressed && counters[open].Pill.IsVisualAncestorOf(pressed))
        {
            closed = open;
        }
    }

    /// <summary>The back key closes the description first.</summary>
    private void OnKey(object? sender, KeyEventArgs e)
    {
        // With nothing open the key stays unhandled and goes on to others.
        if (e.Key == Avalonia.Input.Key.Escape && indexGroupCurrency >= 0)
        {
            e.Handled = true;
            CloseDescription();
        }
    }

    private void CloseDescription()
    {
        Description.IsVisible = false;
        indexGroupCurrency = closed = -1;
    }
}

public sealed partial class IngameManager
{
    public TopBarCurrencyController topBarCurrencyController => hud.Currencies;
}
