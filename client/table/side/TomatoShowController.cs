using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a player throws from the seat where this lies.</summary>
public sealed class TomatoShowController : View
{
    private const double actionTimer = 0.75;

    /// <summary>Where it is drawn: over the whole table, and nowhere else.</summary>
    public Burst? Layer { get; set; }

    /// <param name="id">An unknown one counts as the first.</param>
    /// <param name="attackPos">On the <see cref="Layer"/>.</param>
    public void Show(short id, Point attackPos)
    {
        if (Layer is { } layer)
        {
            Run(Throw(layer, ItemOf(id), attackPos));
        }
    }

    private static SelectTomatoItem ItemOf(short id)
    {
        var items = Config.selectTomatoItems;
        return items.ElementAtOrDefault(id) ?? items[0];
    }

    private IEnumerable<Wait> Throw(Burst layer, SelectTomatoItem item, Point attackPos)
    {
        Array.ForEach(item.Launch, static sound => MusicManager.PlaySFS(sound));
        layer.Throw(item.sprite, layer.MiddleOf(this), attackPos, Random.Shared.NextDouble() * item.Arc, actionTimer, item.Turns);
        yield return actionTimer;
        if (item.Landing is { } sound)
        {
            MusicManager.PlaySFS(sound);
        }

        item.Hit(layer, attackPos);
    }
}
