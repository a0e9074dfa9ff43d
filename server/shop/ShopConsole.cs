using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What the operator can type about players' belongings, to look at the game and to try it.</summary>
internal static class ShopConsole
{
    public const string Help = """
        balance PLAYER CURRENCY N     set a balance (coin, gem, pigskin, key, trophy, vipcoin, vipexp, eventitem, mmr)
        guild PLAYER N                set the pig skins turned in, which make the hunter's rank
        give PLAYER KIND N            give an amount, or the thing with this number (avataritem, avatarframe, emojiitem, badge)
        """;

    private const string Reason = "Console";

    /// <summary>Null: the words make no sense.</summary>
    public static string? Run(GameServer server, string[] words)
    {
        if (words.Length < 3 || server.Accounts.Find(words[1]) is not { } account || !long.TryParse(words[^1], NumberStyles.None, CultureInfo.InvariantCulture, out long number))
        {
            return null;
        }

        switch (words)
        {
            case ["balance", _, var name, _] when Enum.TryParse<CurrencyType>(name, ignoreCase: true, out var currency) && Account.Currencies.Contains(currency):
                server.Get<Gifts>().Add(account, currency, number - account[currency], Reason);
                return $"{account.DisplayName}: {currency} {account[currency]}";
            case ["guild", _, _] when number <= int.MaxValue:
                account.Edit(PlayerRecords.Quest).GuildPigSkin = (int)number;
                account.Tell(Key.UserHunterGuild);
                server.Get<Privileges>().Update(account);
                return $"{account.DisplayName}: rank {server.Get<Privileges>().HunterRankOf(account).HunterRankLevel}";
            case ["give", _, var name, _] when Enum.TryParse<GiftType>(name, ignoreCase: true, out var kind) && Enum.IsDefined(kind) && number <= int.MaxValue:
                server.Get<Gifts>().Give(account, [new(kind, (int)number)], Reason);
                return $"{account.DisplayName} has it.";
            default:
                return null;
        }
    }
}
