/*
 * Shows the test store's window with a product's name and price, and reports the player's choice
 * once through onChosen. The buttons, the closing of the box and the Escape key all end in Choose,
 * which takes the view off its parent.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

internal enum TestStoreChoice
{
    Pay,
    Later,
    Cancel,
}

/// <summary>Asks for money that nobody has to pay. It lies over everything, as the window of a real store would.</summary>
internal partial class TestStoreView : View
{
    private readonly IAPProductItem product;
    private readonly Action<TestStoreChoice> onChosen;

    public TestStoreView(IAPProductItem product, string price, Action<TestStoreChoice> onChosen)
    {
        InitializeComponent();
        (this.product, this.onChosen, priceTxt.Text) = (product, onChosen, price);
        // OnEnabled could not take the focus without this, and Escape would not arrive here.
        Focusable = true;
        // Tab goes round inside the window instead of reaching the controls beneath it.
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);
        payBtn.Click += (_, _) => Choose(TestStoreChoice.Pay);
        laterBtn.Click += (_, _) => Choose(TestStoreChoice.Later);
        cancelBtn.Click += (_, _) => Choose(TestStoreChoice.Cancel);
        TitlePanel.CloseWith(box, () => Choose(TestStoreChoice.Cancel));
    }

    protected override void OnEnabled() => Focus();

    protected override void OnTexts() => nameTxt.Text = LocalizationManager.GetText($"test_store_{product.Class}");

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Key == Key.Escape)
        {
            e.Handled = true;
            Choose(TestStoreChoice.Cancel);
        }
    }

    private void Choose(TestStoreChoice choice)
    {
        // Once removed, the view has no parent, so a second click or key reports nothing.
        if (Parent is Panel parent)
        {
            parent.Children.Remove(this);
            onChosen(choice);
        }
    }
}
