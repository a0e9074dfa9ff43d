namespace Velmora.Client;

/// <summary>
/// The HUD, the player's switches and the configuration tables. A feature adds its table as a property in a part of this class
/// in its own folder.
/// </summary>
public sealed partial class IngameManager
{
    /// <summary>There from the start of a game to its end.</summary>
    public static IngameManager instance = null!;
}
