namespace Velmora.Protocol;

/// <summary>A change of a balance.</summary>
/// <param name="Log">Why, as staff read it.</param>
public readonly record struct CurrencyLogRow(long Amount, long Before, long After, string Log, CurrencyType CurrencyType, long TsCreate)
{
    public object?[] Wire => [Amount, Before, After, Log, (byte)CurrencyType, TsCreate];

    public static CurrencyLogRow Read(object?[] row) => new(row.Long(0), row.Long(1), row.Long(2), row.Text(3), (CurrencyType)row.Byte(4), row.Long(5));
}

/// <summary>A change of a balance by the staff.</summary>
/// <param name="UserId">Whose balance it is.</param>
public readonly record struct StaffCurrencyLogRow(CurrencyLogRow Change, string AdminUserId, string UserId)
{
    public object?[] Wire => [.. Change.Wire, AdminUserId, UserId];

    /// <summary>The numbers may be of any kind.</summary>
    public static StaffCurrencyLogRow Read(object?[] row) => new(
        new(row.Number(0), row.Number(1), row.Number(2), row.Text(3), (CurrencyType)row.Number(4), row.Number(5)), row.Text(6), row.Text(7));
}

/// <summary>A receipt of the store that a player has brought.</summary>
/// <param name="ReturnCode">The verdict.</param>
public readonly record struct ReceiptRow(string UserId, IAPProductType Product, string Receipt, string ReturnCode, int GemAdd, long TsCreate)
{
    public object?[] Wire => [UserId, (byte)Product, Receipt, ReturnCode, GemAdd, TsCreate];

    /// <summary>A last value may say that the product is counted among the bundles (1) or the puzzles (2).</summary>
    public static ReceiptRow Read(object?[] row) => new(
        row.Text(0), (IAPProductType)(row.Byte(1) + (row.Number(6) switch { 1 => 7, 2 => 12, _ => 0 })), row.Text(2), row.Text(3), (int)row.Number(4), row.Long(5));
}
