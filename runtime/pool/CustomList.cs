using System.Collections.ObjectModel;

namespace Velmora.Runtime;

/// <summary>A list that tells what happens to it.</summary>
public sealed class CustomList<T> : Collection<T>
{
    public event Action<T>? onAdd;

    /// <summary>Before the item leaves.</summary>
    public event Action<T>? onRemove;

    /// <summary>After it has left.</summary>
    public event Action<T>? onRemovePost;

    /// <summary>Before the list is emptied.</summary>
    public event Action? onClear;

    protected override void InsertItem(int index, T item)
    {
        base.InsertItem(index, item);
        onAdd?.Invoke(item);
    }

    protected override void RemoveItem(int index)
    {
        var item = this[index];
        onRemove?.Invoke(item);
        base.RemoveItem(index);
        onRemovePost?.Invoke(item);
    }

    protected override void ClearItems()
    {
        onClear?.Invoke();
        base.ClearItems();
    }
}
