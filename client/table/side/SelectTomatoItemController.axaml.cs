using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something to throw.</summary>
public partial class SelectTomatoItemController : View
{
    public SelectTomatoItemController(SelectTomatoItem item)
    {
        InitializeComponent();
        mainImg.Source = Runtime.Content.Picture(item.sprite);
        Main.Click += (_, _) => Pressed?.Invoke();
    }

    public event Action? Pressed;

    /// <param name="part">Of the pause, that is left.</param>
    public void Cover(double part) => cooldownImg.Height = part * Height;
}
