using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>Rows and bubbles that are used again. A copy is free while its own <c>IsVisible</c> is off; there are as many as were ever needed at once.</summary>
public static class ObjectPool
{
    private static readonly Dictionary<Type, List<Control>> poolDic = [];

    /// <summary>A free copy, hidden: place it, fill it and show it; hide it to give it back.</summary>
    public static T InstantiateOrGetObject<T>()
        where T : Control, new() =>
        poolDic.TryGetValue(typeof(T), out var copies) && copies.Find(static c => !c.IsVisible) is T free ? free : AddToPool<T>();

    /// <summary>One new copy.</summary>
    public static T AddToPool<T>()
        where T : Control, new()
    {
        var copy = new T { IsVisible = false };
        if (!poolDic.TryGetValue(typeof(T), out var copies))
        {
            poolDic[typeof(T)] = copies = [];
        }

        copies.Add(copy);
        return copy;
    }

    /// <summary>For a copy that is thrown away with the screen that holds it.</summary>
    public static void RemoveFromPool(Control copy) => poolDic.GetValueOrDefault(copy.GetType())?.Remove(copy);

    /// <summary>Drops all copies at the end of a run.</summary>
    public static void Clear() => poolDic.Clear();
}
