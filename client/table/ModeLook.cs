using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>How a game mode is called, told and pictured, wherever a table is shown.</summary>
/// <param name="Name">The key of a text, as is the description.</param>
public sealed record ModeLook(string Name, string Description, string Picture)
{
    private static readonly ModeLook Basic = new("playnow_classic_txt", "playnow_classic_description", "ui/mascot.webp");
    private static readonly ModeLook CardCount = new("playnow_cardcount_txt", "playnow_cardcount_description", "ui/cards.webp");
    private static readonly ModeLook Annihilation = new("playnow_annihilation_txt", "playnow_annihilation_description", "object/swords.webp");

    /// <summary>The key of what kind of table it is.</summary>
    public static string KindOf(bool isRank, bool isTournament, bool isVisible) =>
        isRank ? "ingame_tabletype_ranked"
        : isTournament ? "ingame_tabletype_tournament"
        : isVisible ? "ingame_tabletype_public"
        : "ingame_tabletype_private";

    public static ModeLook Of(ThirteenCardGameMode mode) => mode switch
    {
        ThirteenCardGameMode.AnnihilationMode => Annihilation,
        ThirteenCardGameMode.CardCountMode => CardCount,
        _ => Basic,
    };
}
