namespace Velmora.Protocol;

/// <summary>A player of a top list.</summary>
public readonly record struct TopRow(string UserId, long Score)
{
    public object?[] Wire => [UserId, Score];

    public static TopRow Read(object?[] row) => new(row.Text(0), row.Score(1));
}

/// <summary>How often a gift was given.</summary>
public readonly record struct GiftCountRow(byte GiftId, int Count)
{
    public object?[] Wire => [GiftId, Count];

    public static GiftCountRow Read(object?[] row) => new(row.Byte(0), row.Int(1));
}
