using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>Drop-downs, menus and tips lie on the window, not on the stage: this gives them the stage's scale.</summary>
public sealed class PopupGround : LayoutTransformControl
{
    public PopupGround() => TextOptions.SetTextRenderingMode(this, TextRenderingMode.Antialias);

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        var top = TopLevel.GetTopLevel(this);
        if (top?.FindDescendantOfType<Stage>()?.TransformToVisual(top) is { } matrix)
        {
            LayoutTransform = new ScaleTransform(matrix.M11, matrix.M22);
        }
    }
}
