using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// Holds what is filled in together: Enter presses the button that has IsEnter. Before that button sends anything, it asks <see cref="Check"/>.
/// </summary>
public class Form : Decorator
{
    /// <summary>Marks every field whose <see cref="Field.Rule"/> finds something wrong, and leads to the first of them.</summary>
    /// <returns>All is well: it can be sent.</returns>
    public bool Check()
    {
        Field[] wrong = [.. this.GetVisualDescendants().OfType<Field>().Where(static f => f.IsEffectivelyVisible && !f.Check())];
        wrong.FirstOrDefault()?.Focus();
        return wrong.Length == 0;
    }

    /// <summary>Presses the button with IsEnter, if Enter was pressed and nothing else has taken it. Those of a form are only for who is in it.</summary>
    public static void PressEnter(Visual among, KeyEventArgs e)
    {
        if (e.Handled || e.Key != Key.Enter)
        {
            return;
        }

        var button = among.GetVisualDescendants().OfType<GameButton>().FirstOrDefault(
            b => b.IsEnter && b.IsEffectivelyVisible && b.IsEffectivelyEnabled && b.FindAncestorOfType<Form>() == among as Form);
        button?.Press();
        e.Handled = button != null;
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        PressEnter(this, e);
    }
}
