using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Media;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a rarity is called, and its colour.</summary>
public static class RarityLook
{
    private static readonly Color[] colors = [Color.Parse("#3B4753"), Color.Parse("#86DB82"), Color.Parse("#E411B6"), Color.Parse("#FAA335"), Color.Parse("#CF2C3E")];
    private static readonly IBrush darkWords = Brush.Parse("#10231B");

    public static Color Of(TitleRarity rarity) => colors[Place(rarity)];

    /// <summary>A plate in the colour of a rarity, with words on it that can be read: dark ones on the light green and orange.</summary>
    public static void Paint(Border plate, TitleRarity rarity)
    {
        plate.Background = new SolidColorBrush(Of(rarity));
        TextElement.SetForeground(plate, rarity is TitleRarity.Rare or TitleRarity.Legendary ? darkWords : Brushes.White);
    }

    public static string NameOf(TitleRarity rarity) => $"lootbox_rarity_{Place(rarity) + 1}";

    /// <summary>What only a newer game knows counts as the rarest.</summary>
    private static int Place(TitleRarity rarity) => Math.Clamp((int)rarity, 0, colors.Length - 1);
}
