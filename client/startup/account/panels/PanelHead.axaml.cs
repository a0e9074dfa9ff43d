using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The title of a panel that has taken another one's place, and the way back.</summary>
public partial class PanelHead : View
{
    public static readonly StyledProperty<string?> HeaderProperty = AvaloniaProperty.Register<PanelHead, string?>(nameof(Header));

    public PanelHead()
    {
        InitializeComponent();
        backBtn.Click += (_, _) => Back?.Invoke();
    }

    public event Action? Back;

    public string? Header { get => GetValue(HeaderProperty); set => SetValue(HeaderProperty, value); }
}
