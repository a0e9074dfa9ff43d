using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The root through which screens reach the connection, the player's records and the settings of the server.</summary>
public sealed partial class GameManager(Stage stage)
{
    /// <summary>There from the start of a game to its end.</summary>
    public static GameManager instance = null!;

    public Reminders reminders { get; } = new(stage);
}
