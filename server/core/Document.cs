using System.Text.Json.Serialization.Metadata;

namespace Velmora.Server;

/// <summary>A record with times for which its player waits.</summary>
internal interface IAwaiting
{
    /// <summary>Called whenever the record is read and the clock <see cref="Clock.IsSteady"/>: puts right what a wrong one has left, see <see cref="Clock.Awaited"/>.</summary>
    void Correct(Clock clock);
}

/// <summary>
/// A kind of record that a feature keeps about each player: <see cref="Account.Read"/> and <see cref="Account.Edit"/> give it.
/// A player without one has a new one. Old records are read with the defaults for what is new in the type.
/// </summary>
/// <param name="Kind">Its name in the store: never changed.</param>
public sealed record Document<T>(string Kind, JsonTypeInfo<T> Type)
    where T : class, new()
{
    /// <summary>What the player's own record tells of this one.</summary>
    public OwnPart Part(byte key, Func<T, object?> write) => new(key, a => write(a.Read(this)));
}
