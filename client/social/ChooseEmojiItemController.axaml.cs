using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A set of emoji in a picker: its mark, grey unless it is the chosen one, and a lock over what the player doesn't own.</summary>
public partial class ChooseEmojiItemController : View
{
    public ChooseEmojiItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Pressed?.Invoke(this);
        Highlight(false);
    }

    public event Action<ChooseEmojiItemController>? Pressed;

    public SetEmojiItem? Item
    {
        get;
        set
        {
            field = value;
            SetLock(value?.Owned != false);
            Draw();
        }
    }

    public void SetLock(bool owned) => frontImg.IsVisible = !owned;

    public bool IsLock() => frontImg.IsVisible;

    public void Highlight(bool isChosen)
    {
        highLightImg.IsVisible = isChosen;
        Draw();
    }

    private void Draw() => mainImg.Source = Item == null ? null : Runtime.Content.Picture(highLightImg.IsVisible ? Item.SelectSpr : Item.UnSelectSpr);
}
