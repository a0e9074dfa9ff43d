namespace Velmora.Runtime;

/// <summary>A scrolling area for something to read: whenever it appears it stands at its top again. What is changed in sight calls <c>ScrollTo(0)</c>.</summary>
public sealed class TextScrollRect : DragScroll
{
    private readonly Life life;

    public TextScrollRect() => life = new Life(this, _ => ScrollTo(0));
}
