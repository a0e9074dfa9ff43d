using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a loot box held.</summary>
public sealed record LootBoxItem(Gift Gift, TitleRarity Rarity, bool IsDuplicate, IReadOnlyList<Gift> Duplicates)
{
    /// <summary>The last kind of gift that is shown, by number.</summary>
    private const GiftType LastShown = GiftType.AvatarFrame;

    /// <summary>What came in amounts: the thing itself, or what was paid because the player had it already.</summary>
    public IEnumerable<CurrencyType> Currencies => Duplicates.Append(Gift).Select(static g => g._GiftType.Currency()).OfType<CurrencyType>();

    public bool IsShown => Gift._GiftType <= LastShown && (Gift._GiftType == GiftType.AvatarFrame || GiftKind.Of(Gift._GiftType).Picture(Gift.Value) != null);

    public static LootBoxItem Read(object? value)
    {
        object?[] row = WireValue.Row(value, 5);
        int[] paid = row[4] == null ? [] : WireValue.List(WireValue.Row(row[4], 3), WireValue.Int);
        return new(
            new((GiftType)WireValue.Of<byte>(row[0]), WireValue.Int(row[1])),
            (TitleRarity)Math.Min((byte)TitleRarity.Unique, WireValue.Of<byte>(row[2])),
            row[3] is true,
            [.. paid.Zip((GiftType[])[GiftType.Coin, GiftType.Gem, GiftType.PigSkin], static (amount, type) => new Gift(type, amount)).Where(static g => g.Value > 0)]);
    }
}
