using System.Globalization;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Texts that are made as they are shown: times that run down, emoji in words, values in sentences.</summary>
public partial class KitPageTexts : View
{
    public KitPageTexts() => InitializeComponent();

    protected override void OnFirstFrame()
    {
        foreach (var time in Times.GetVisualDescendants().OfType<Countdown>())
        {
            time.Start(double.Parse((string)time.Tag!, CultureInfo.InvariantCulture));
        }
    }

    protected override void OnTexts()
    {
        Typed.Text = LocalizationManager.GetText("kit_emoji_sample");
        Message.Pieces = AnimationText.Pieces(Typed.Text);
        Named.Text = LocalizationManager.GetText("kit_named_sample", ("name", "Thủy Tiên"), ("hands", 12), ("coins", $"{250_000:N0}"));
    }
}
