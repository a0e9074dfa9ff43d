namespace Velmora.Protocol;

/// <summary>A gift code, which brings some currency.</summary>
/// <param name="Reason">What it is for, in the words of who made it.</param>
/// <param name="UserIds">Who has used it; not all of very many.</param>
public readonly record struct GiftCodeRow(
    string GiftCodeId, string GiftCode, int Type, string UserIdCreated, long TsExpired, long TsCreated, long TsStart, int Coin, int Gem, int PigSkin, int UsedCount, string Reason, string[] UserIds)
{
    public object?[] Wire => [GiftCodeId, GiftCode, Type, UserIdCreated, TsExpired, TsCreated, TsStart, Coin, Gem, PigSkin, UsedCount, Reason, UserIds];

    /// <summary>They were made at once: they differ in the code alone.</summary>
    public bool IsMadeWith(GiftCodeRow other) =>
        (UserIdCreated, Type, TsStart, TsExpired, Coin, Gem, PigSkin, Reason) == (other.UserIdCreated, other.Type, other.TsStart, other.TsExpired, other.Coin, other.Gem, other.PigSkin, other.Reason);

    public static GiftCodeRow Read(object?[] row) => new(
        row.Text(0), row.Text(1), row.Int(2), row.Text(3), row.Long(4), row.Long(5), row.Long(6), row.Int(7), row.Int(8), row.Int(9), row.Int(10), row.Length > 11 ? row.Text(11) : "", row.Length > 12 ? row.Texts(12) : []);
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
