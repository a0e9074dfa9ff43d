namespace Velmora.Protocol;

/// <summary>A picture to put together.</summary>
public sealed class PuzzleMiniGame
{
    public static readonly RowMap<PuzzleMiniGame> Keys = new RowMap<PuzzleMiniGame>()
        .Int("Id", static (r, v) => r.Id = v)
        .Text("ProductId", static (r, v) => r.ProductId = v);

    public int Id { get; private set; }

    /// <summary>What the store calls it.</summary>
    public string ProductId { get; private set; } = "";
}
