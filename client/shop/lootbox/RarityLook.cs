using Avalonia.Media;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a rarity is called, and its colour.</summary>
public static class RarityLook
{
    private static readonly Color[] colors = [Color.Parse("#3B4753"), Color.Parse("#86DB82"), Color.Parse("#E411B6"), Color.Parse("#FAA335"), Color.Parse("#CF2C3E")];

    public static Color Of(TitleRarity rarity) => colors[Place(rarity)];

    public static string NameOf(TitleRarity rarity) => $"lootbox_rarity_{Place(rarity) + 1}";

    /// <summary>What only a newer game knows counts as the rarest.</summary>
    private static int Place(TitleRarity rarity) => Math.Clamp((int)rarity, 0, colors.Length - 1);
}
