using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>Tells when a control comes to life: it is in the visual tree, and it and all its parents are visible.</summary>
internal sealed class Life
{
    private static readonly List<Life> Attached = [];
    private readonly Control control;
    private readonly Action<bool> changed;
    private bool attached;

    static Life()
    {
        // Avalonia keeps IsEffectivelyVisible up to date in the whole subtree before it tells this observer.
        Visual.IsVisibleProperty.Changed.AddClassHandler<Visual>(static (_, _) => SyncAll());
    }

    public Life(Control control, Action<bool> changed)
    {
        (this.control, this.changed) = (control, changed);
        control.AttachedToVisualTree += (_, _) => Attach();
        control.DetachedFromVisualTree += (_, _) => Detach();
        if (control.IsAttachedToVisualTree())
        {
            Attach();
        }
    }

    public bool IsOn { get; private set; }

    /// <summary>The controls of a kind that live now.</summary>
    public static T[] All<T>() => [.. Attached.Where(static l => l.IsOn).Select(static l => l.control).OfType<T>()];

    private static void SyncAll()
    {
        for (int i = 0; i < Attached.Count; i++)
        {
            var life = Attached[i];
            if (life.IsOn != life.control.IsEffectivelyVisible)
            {
                life.Sync();
                i = -1;
            }
        }
    }

    private void Attach()
    {
        attached = true;
        Attached.Add(this);
        Sync();
    }

    private void Detach()
    {
        attached = false;
        Attached.Remove(this);
        Sync();
    }

    private void Sync()
    {
        bool on = attached && control.IsEffectivelyVisible;
        if (on != IsOn)
        {
            IsOn = on;
            changed(on);
        }
    }
}
