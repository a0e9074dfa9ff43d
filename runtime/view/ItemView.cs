namespace Velmora.Runtime;

/// <summary>A view of one thing, as the rows of lists are. It is drawn for each new thing, and again in another language.</summary>
public abstract class ItemView<T> : View
    where T : class
{
    public T? Item
    {
        get;
        set
        {
            field = value;
            Draw();
        }
    }

    protected override void OnTexts() => Draw();

    /// <summary>Also when there is nothing to show any more.</summary>
    protected abstract void Draw();
}
