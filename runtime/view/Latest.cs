namespace Velmora.Runtime;

/// <summary>
/// "The newest answer wins": take a ticket when you ask, apply the answer only while the ticket is the newest.
/// Rows and seats that are filled anew take a new ticket (or <see cref="Drop"/> all), so that a late answer is not shown on them.
/// </summary>
public struct Latest
{
    private int newest;

    public int Next() => ++newest;

    public readonly bool Is(int ticket) => ticket == newest;

    public void Drop() => newest++;
}
