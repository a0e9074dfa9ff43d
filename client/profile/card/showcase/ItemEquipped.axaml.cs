using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A place on the player's card: a favourite, or the way to add one.</summary>
public partial class ItemEquipped : View
{
    private SpecialItem? item;

    public ItemEquipped()
    {
        InitializeComponent();
        goPlus.Click += (_, _) => OnAdd?.Invoke();
        goDelete.Click += (_, _) => OnDelete?.Invoke(item!);
    }

    public event Action? OnAdd;

    public event Action<SpecialItem>? OnDelete;

    /// <summary>Shows what stands here; without anything, the way to add it.</summary>
    /// <param name="canChange">Not while something is chosen, nor on the picture that is taken.</param>
    public void Show(SpecialItem? shown, bool canChange)
    {
        if (item != shown)
        {
            item = shown;
            picture.Show(shown);
        }

        IsVisible = shown != null || canChange;
        picture.IsVisible = shown != null;
        (goPlus.IsVisible, goDelete.IsVisible) = (shown == null, canChange && shown != null);
    }
}
