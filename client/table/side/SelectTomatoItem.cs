using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something to throw at another player: how it flies, sounds and hits.</summary>
public sealed record SelectTomatoItem(int id, string sprite)
{
    /// <summary>Not to be chosen for now.</summary>
    public bool isRepairing { get; init; }

    /// <summary>What is heard as it leaves the hand.</summary>
    public MusicType[] Launch { get; init; } = [MusicType.P2PThrowingKnifeSFX];

    /// <summary>What is heard as it arrives.</summary>
    public MusicType? Landing { get; init; }

    /// <summary>The highest bow that it flies; 0 is straight.</summary>
    public double Arc { get; init; } = 150;

    public double Turns { get; init; } = 1.5;

    /// <summary>What is seen as it arrives.</summary>
    public required Action<Burst, Point> Hit { get; init; }
}

public sealed partial class ConfigGame
{
    /// <summary>By number, which is also their order.</summary>
    public SelectTomatoItem[] selectTomatoItems { get; } = ThrownItems.All;
}
