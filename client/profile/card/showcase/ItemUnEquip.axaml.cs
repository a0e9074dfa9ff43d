/*
 * Hands the item last given to Show to the constructor's callback on a press, so Show must come
 * first.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A frame or portrait to choose from.</summary>
public partial class ItemUnEquip : View
{
    private SpecialItem? item;

    public ItemUnEquip(Action<SpecialItem> onPress)
    {
        InitializeComponent();
        main.Click += (_, _) => onPress(item!);
    }

    public void Show(SpecialItem shown, bool isSelected)
    {
        highlightImg.IsVisible = isSelected;
        // Records compare by value, so an equal item keeps its picture and only the highlight
        // changes.
        if (item != shown)
        {
            item = shown;
            picture.Show(shown);
        }
    }
}
