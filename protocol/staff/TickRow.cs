namespace Velmora.Protocol;

/// <summary>A player whom staff keep an eye on.</summary>
/// <param name="AdminUserId">Who wanted that.</param>
public readonly record struct TickRow(string UserId, string AdminUserId, long TsCreate)
{
    /// <summary>There is only one kind of mark.</summary>
    private const int TickType = 0;

    public object?[] Wire => [UserId, AdminUserId, TickType, TsCreate];

    public static TickRow Read(object?[] row) => new(row.Text(0), row.Text(1), row.Long(3));
}
