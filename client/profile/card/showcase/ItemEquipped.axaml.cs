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
    public void Show(SpecialItem? shown)
    {
        item = shown;
        picture.Show(shown);
        picture.IsVisible = shown != null;
        ShowButtons(true);
    }

    /// <summary>What the player can do here; nothing of it is on the picture that is taken.</summary>
    public void ShowButtons(bool isShown) => (goPlus.IsVisible, goDelete.IsVisible) = (isShown && item == null, isShown && item != null);
}
