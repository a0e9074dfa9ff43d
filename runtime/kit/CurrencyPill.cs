using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A currency in the top bar: picture, amount and, if <see cref="CanAdd"/>, a plus. It is one button.</summary>
public class CurrencyPill : Button
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<CurrencyPill>();
    public static readonly StyledProperty<long> AmountProperty = AvaloniaProperty.Register<CurrencyPill, long>(nameof(Amount));
    public static readonly StyledProperty<bool> CanAddProperty = AvaloniaProperty.Register<CurrencyPill, bool>(nameof(CanAdd), true);

    public CurrencyPill() => Content = Counter;

    /// <summary>The amount as it is written; it can count.</summary>
    public CountUp Counter { get; } = new();

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public long Amount { get => GetValue(AmountProperty); set => SetValue(AmountProperty, value); }
    public bool CanAdd { get => GetValue(CanAddProperty); set => SetValue(CanAddProperty, value); }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == AmountProperty)
        {
            Counter.Value = Amount;
        }
    }
}
