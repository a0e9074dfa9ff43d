using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Opens loot boxes: each takes a key and holds one thing, drawn by the chances that the game shows.</summary>
internal sealed class LootBoxes(GameServer server) : Feature(server)
{
    private const string Reason = "LootBox";

    /// <summary>What the operator has taken back is drawn anew: so often, in case a box holds nothing else.</summary>
    private const int MostDraws = 100;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.OpenLootBox, Open)];

    private void Open(Request request)
    {
        // There is one kind of box so far.
        if (request.Get<int>(Key.ChildId) != 0 || request.Get<int>(ShopKey.LootBoxType) != 0)
        {
            throw Request.Malformed();
        }

        var account = request.Account;
        Server.Get<Till>().Sell(account, CurrencyType.Key, 1, Reason, SaleCodes.Player);
        var table = Server.Get<Configuration>().Read(ConfigGameType.LootBoxConfigVersion, LootBoxTable.ReadAll);
        var (gift, rarity) = table.Draw(Server.Random);
        for (int draws = 1; draws < MostDraws && Server.Get<Gifts>().IsWithdrawn(gift); draws++)
        {
            (gift, rarity) = table.Draw(Server.Random);
        }

        Server.Get<Tally>().Count(Tally.LootBoxes, rarity.ToString());
        Server.Get<Tally>().Count(
            Tally.LootBoxes, gift._GiftType.Currency() != null ? gift._GiftType.ToString() : gift._GiftType == GiftType.AvatarFrame && rarity == TitleRarity.Unique ? Tally.UniqueFrame : Tally.OtherThing);
        bool isDuplicate = gift._GiftType.Currency() == null && Gifts.Has(account, gift);
        var given = isDuplicate ? table.InsteadOf(rarity, Server.Random) : gift;
        Server.Get<Gifts>().Give(account, [given], Reason);

        var answer = account.Changes.ToFly();
        answer[ShopKey.Results] = new object?[]
        {
            new object?[] { (byte)gift._GiftType, gift.Value, (byte)rarity, isDuplicate, isDuplicate ? Duplicate(given) : null },
        };
        request.Answer(0, answer);
    }

    /// <summary>Coins, gems and pig skins.</summary>
    private static object?[] Duplicate(Gift given) => Array.ConvertAll((GiftType[])[GiftType.Coin, GiftType.Gem, GiftType.PigSkin], type => (object?)(type == given._GiftType ? given.Value : 0));
}
