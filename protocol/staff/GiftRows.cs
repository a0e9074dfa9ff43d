namespace Velmora.Protocol;

/// <summary>A gift code, which brings some currency.</summary>
public readonly record struct GiftCodeRow(
    string GiftCodeId, string GiftCode, int Type, string UserIdCreated, long TsExpired, long TsCreated, long TsStart, int Coin, int Gem, int PigSkin, int UsedCount)
{
    public object?[] Wire => [GiftCodeId, GiftCode, Type, UserIdCreated, TsExpired, TsCreated, TsStart, Coin, Gem, PigSkin, UsedCount];

    public static GiftCodeRow Read(object?[] row) => new(
        row.Text(0), row.Text(1), row.Int(2), row.Text(3), row.Long(4), row.Long(5), row.Long(6), row.Int(7), row.Int(8), row.Int(9), row.Int(10));
}

/// <summary>A card that a player has given or got.</summary>
/// <param name="OtherId">Who got or gave it.</param>
public readonly record struct GivenCardRow(string OtherId, byte GiftId, long TsSend)
{
    public object?[] Wire => [OtherId, GiftId, TsSend];

    public static GivenCardRow Read(object?[] row) => new(row.Text(0), row.Byte(1), row.Long(2));
}

/// <summary>How many cards a player has given or got.</summary>
public readonly record struct CardCountRow(string UserId, int Count)
{
    public object?[] Wire => [UserId, Count];

    public static CardCountRow Read(object?[] row) => new(row.Text(0), row.Int(1));
}

/// <summary>How often a player has bought a gem pack.</summary>
/// <param name="Id">The place of the pack in the shop.</param>
public readonly record struct BoughtPackRow(int Id, int IAPCount)
{
    public object?[] Wire => [Id, IAPCount];

    public static BoughtPackRow Read(object?[] row) => new(row.Int(0), row.Int(1));
}
