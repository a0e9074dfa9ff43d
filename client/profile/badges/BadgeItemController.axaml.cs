using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A badge to choose for a slot, in a list; or the way to leave the slot empty.</summary>
public partial class BadgeItemController : View
{
    public BadgeItemController()
    {
        InitializeComponent();
        main.Click += (_, _) => PressMain();
    }

    /// <summary>Tells the number of the badge; <see cref="BadgeSlot.Empty"/> takes the worn one off.</summary>
    public event Action<int>? OnPress;

    /// <summary>None leaves the slot empty.</summary>
    public BadgeItem? Item
    {
        get;
        set
        {
            field = value;
            OnUpdateImage();
        }
    }

    public void PressMain() => OnPress?.Invoke(Item?.Id ?? BadgeSlot.Empty);

    protected override void OnTexts() => OnUpdateImage();

    private void OnUpdateImage()
    {
        mainImg.Source = Item?.Frame0;
        nonImg.IsVisible = Item == null;
    }
}
