using Avalonia.Controls;

namespace Velmora.Tests;

/// <summary>One picture of a screen: what to call it, and how to show it, filled, in a fresh world.</summary>
public sealed record Sample(string Name, Action<World> Show)
{
    private static readonly SortedDictionary<string, Sample> Known = new(StringComparer.Ordinal);

    /// <summary>Also at 1920 x 1080.</summary>
    public bool Large { get; init; }

    /// <summary>Tenths of a second from when it is shown to the picture: few for what passes quickly.</summary>
    public int Wait { get; init; } = 10;

    public static IReadOnlyCollection<Sample> All => Known.Values;

    /// <summary>
    /// A subsystem adds its table of samples in a file of its own, in a method with [ModuleInitializer]:
    /// <c>Sample.Add(new("shop", w => w.Game.Stage.Views.Children.Add(...)), ...)</c>.
    /// </summary>
    public static void Add(params ReadOnlySpan<Sample> samples)
    {
        foreach (var sample in samples)
        {
            Known.Add(sample.Name, sample);
        }
    }

    /// <summary>A sample of a full screen.</summary>
    public static Sample Screen(string name, Func<Control> make) => new(name, world => world.Game.Stage.Views.Children.Add(make()));
}
