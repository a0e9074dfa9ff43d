namespace Velmora.Client;

/// <summary>Something to throw at another player. Its number decides how it flies and sounds.</summary>
public sealed record SelectTomatoItem(int id, string sprite)
{
    /// <summary>Not to be chosen for now.</summary>
    public bool isRepairing { get; init; }
}

public sealed partial class ConfigGame
{
    /// <summary>By number, which is also their order.</summary>
    public SelectTomatoItem[] selectTomatoItems { get; } =
    [
        new(0, "object/bun.webp"),
        new(1, "object/corn.webp"),
        new(2, "object/rose.webp"),
        new(3, "object/bouquet.webp"),
        new(4, "object/banana.webp"),
        new(5, "object/kiss.webp"),
        new(6, "object/bomb.webp"),
        new(7, "object/tomato.webp"),
        new(8, "object/party.webp"),
        new(9, "object/egg.webp"),
        new(10, "object/sandal.webp"),
        new(11, "object/boot.webp"),
    ];
}
