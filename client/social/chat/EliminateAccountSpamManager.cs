using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Remembers for a while what the player said last, in the world and at the table. A line that is repeated is heard by nobody else.</summary>
public sealed class EliminateAccountSpamManager
{
    private const double Memory = 30;
    private readonly Dictionary<bool, (string Message, double End)> last = [];

    public static EliminateAccountSpamManager Instance => GameManager.instance.eliminateAccountSpamManager;

    /// <summary>When the player may say something to the world again, by <see cref="Loop.Time"/>.</summary>
    public double delayTimer { get; set; }

    public bool IsSameMessage(bool isWorldChat, string message) =>
        last.TryGetValue(isWorldChat, out var line) && line.Message == message && line.End > Loop.Current.Time;

    /// <summary>Call it when the line has reached the server, and when it was kept back: then the time begins anew.</summary>
    public void SetMessage(bool isWorldChat, string message) => last[isWorldChat] = (message, Loop.Current.Time + Memory);
}

public sealed partial class GameManager
{
    public EliminateAccountSpamManager eliminateAccountSpamManager { get; } = new();
}
