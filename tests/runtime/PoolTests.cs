/*
 * Checks four helpers: a pool of controls, a queue of callbacks for the loop, a list that reports
 * its changes and a value that expires. The pool and the callback queue are static, so what a test
 * leaves in them would meet the next one.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class PoolTests
{
    /// <summary>
    /// Visibility alone marks a copy as taken. It is handed out hidden, so asking twice without
    /// showing it gives the same one.
    /// </summary>
    [AvaloniaFact]
    public void A_copy_is_used_again_once_it_is_hidden()
    {
        var first = ObjectPool.InstantiateOrGetObject<Border>();
        Assert.Same(first, ObjectPool.InstantiateOrGetObject<Border>());
        first.IsVisible = true;
        var second = ObjectPool.InstantiateOrGetObject<Border>();
        Assert.NotSame(first, second);
        // With the second copy gone, the first is the only one that the last request can find.
        ObjectPool.RemoveFromPool(second);
        first.IsVisible = false;
        Assert.Same(first, ObjectPool.InstantiateOrGetObject<Border>());
        ObjectPool.Clear();
    }

    [Fact]
    public void Callbacks_from_elsewhere_run_one_a_frame_in_order()
    {
        var loop = new Loop();
        var ran = new List<int>();
        for (int i = 0; i < 3; i++)
        {
            int n = i;
            MainThreadCallbackExecutor.AddCallback(() => ran.Add(n));
        }

        loop.Step(TimeSpan.Zero);
        // Callbacks may be added before an executor exists; they wait in the queue, and each step
        // then runs one.
        Assert.Empty(ran);
        using var executor = new MainThreadCallbackExecutor();
        loop.Step(TimeSpan.Zero);
        Assert.Equal([0], ran);
        loop.Step(TimeSpan.Zero);
        loop.Step(TimeSpan.Zero);
        Assert.Equal([0, 1, 2], ran);
    }

    [Fact]
    public void A_list_tells_what_happens_to_it()
    {
        var told = new List<string>();
        var list = new CustomList<string>();
        list.onAdd += item => told.Add($"+{item}{list.Count}");
        list.onRemove += item => told.Add($"-{item}{list.Count}");
        list.onRemovePost += item => told.Add($"--{item}{list.Count}");
        list.onClear += () => told.Add($"clear{list.Count}");
        list.Add("a");
        list.Add("b");
        list.Remove("c");
        list.RemoveAt(0);
        list.Clear();
        // The number is the count at the time of the call: onRemove comes before the item goes,
        // onRemovePost after. Clearing reports once, with the item still inside, and removing an
        // unknown item reports nothing.
        Assert.Equal("+a1 +b2 -a2 --a1 clear1", string.Join(' ', told));
    }

    [Fact]
    public void A_cached_value_gets_stale()
    {
        var loop = new Loop();
        var item = new CacheItem<string>("x");
        Assert.True(item.IsExpire());
        item.SetTimeOut(1800);
        loop.Step(TimeSpan.FromSeconds(1800));
        // Exactly at the limit the value is still good; one second later it is not.
        Assert.False(item.IsExpire());
        loop.Step(TimeSpan.FromSeconds(1));
        Assert.True(item.IsExpire());
    }
}
