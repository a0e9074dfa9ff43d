using Avalonia;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The emblem of the VIP level that a player's experience has reached.</summary>
public sealed class VipEmblem : Image
{
    public static readonly StyledProperty<int> ExpProperty = AvaloniaProperty.Register<VipEmblem, int>(nameof(Exp));

    protected override Type StyleKeyOverride => typeof(Image);

    /// <summary>VIP experience, as the player's record has it.</summary>
    public int Exp { get => GetValue(ExpProperty); set => SetValue(ExpProperty, value); }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        Draw();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == ExpProperty)
        {
            Draw();
        }
    }

    private void Draw() => Source = Content.Picture(IngameManager.instance.vipConfigGame.GetVipLevelItem(Exp).BadgeSpr);
}
