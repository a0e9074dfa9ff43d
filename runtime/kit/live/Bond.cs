using Avalonia;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>
/// Ties a late answer (a picture, a profile) to what a control showed when it asked:
/// <c>var bond = Bond.Of(row); var picture = await ...; if (bond.Holds) { ... }</c>.
/// A list breaks the bonds of a row whenever it fills it anew or takes it back; seats call <see cref="Break"/> themselves.
/// </summary>
public readonly struct Bond
{
    private static readonly AttachedProperty<Knot?> KnotProperty = AvaloniaProperty.RegisterAttached<Knot, Control, Knot?>("Bond");
    private readonly Knot knot;
    private readonly int ticket;

    private Bond(Knot knot) => (this.knot, ticket) = (knot, knot.Newest);

    /// <summary>The control still shows what it showed when this bond was taken.</summary>
    public bool Holds => knot.Latest.Is(ticket);

    public static Bond Of(Control control) => new(KnotOf(control));

    /// <summary>The control is about to show something else: no answer that is still under way counts any more.</summary>
    public static Bond Break(Control control)
    {
        var knot = KnotOf(control);
        knot.Newest = knot.Latest.Next();
        return new Bond(knot);
    }

    private static Knot KnotOf(Control control)
    {
        var knot = control.GetValue(KnotProperty);
        if (knot == null)
        {
            control.SetValue(KnotProperty, knot = new Knot());
        }

        return knot;
    }

    private sealed class Knot
    {
        public Latest Latest;
        public int Newest;
    }
}
