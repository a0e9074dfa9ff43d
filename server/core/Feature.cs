using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>One thing that a client can ask, and what does it.</summary>
/// <param name="IsOpen">Also for callers who are not logged in, or banned.</param>
/// <param name="IsForViewers">Also for staff who look at the game as a player: it changes nothing of his.</param>
public sealed record Operation(OperationCode Code, Action<Request> Run, bool IsOpen = false, bool IsForViewers = false);

/// <summary>A part of the server: its operations, and what it keeps in memory. Each server has one of each, see <see cref="Features"/>.</summary>
public abstract class Feature(GameServer server)
{
    public abstract IReadOnlyList<Operation> Operations { get; }

    /// <summary>What the feature answers on the web.</summary>
    public virtual IReadOnlyList<WebRoute> Routes => [];

    /// <summary>What staff can ask of the feature.</summary>
    public virtual IReadOnlyList<StaffCommand> StaffCommands => [];

    /// <summary>What the operator of the server can type about the feature.</summary>
    public virtual IReadOnlyList<ConsoleCommand> ConsoleCommands => [];

    /// <summary>What the feature has on the timetable.</summary>
    public virtual IEnumerable<EventPlan> Events => [];

    /// <summary>What the feature gives the computer players.</summary>
    public virtual IReadOnlyList<Outfit> Outfits => [];

    protected GameServer Server => server;

    /// <summary>A player has logged in; what is added to the reply comes with the player's record.</summary>
    public virtual void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
    }

    /// <summary>A player has logged out, or the link is lost.</summary>
    public virtual void OnLeave(Account account)
    {
    }

    /// <summary>A player is gone for good: what the feature's tables hold of him goes too. The documents go by themselves.</summary>
    public virtual void OnGone(Account account)
    {
    }

    /// <summary>Something was counted in a player's records, such as a hand, a video or spent gems.</summary>
    public virtual void OnCounted(Account account)
    {
    }

    /// <summary>A minute has passed.</summary>
    public virtual void OnMinute()
    {
    }
}
