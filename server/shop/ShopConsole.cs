/*
 * Lets the operator set balances, guild progress and belongings from typed words. Run finds the
 * player and the trailing number, then calls one command with the word between them, or with an
 * empty string if there is none. A command returns the line to show, or null when the words make
 * no sense. The number is read as bare digits, so it is 0 or more, and a command only has to check
 * the upper bound before narrowing it to int.
 */
using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What the operator can type about players' belongings, to look at the game and to try it.</summary>
internal static class ShopConsole
{
    private const string Reason = "Console";

    public static ConsoleCommand[] Of(GameServer server) =>
    [
        new("balance PLAYER CURRENCY N", "set a balance (coin, gem, pigskin, key, trophy, vipcoin, vipexp, eventitem, mmr, energy)", words => Run(server, words, SetBalance)),
        new("guild PLAYER N", "set the pig skins turned in, which make the hunter's rank", words => Run(server, words, SetGuild)),
        new("give PLAYER KIND N", "give an amount, or the thing with this number (avataritem, avatarframe, emojiitem, badge)", words => Run(server, words, Give)),
    ];

    /// <summary>All begin with the player and end with a number. What stands between says of what; null is nonsense.</summary>
    private static string? Run(GameServer server, string[] words, Func<GameServer, Account, string, long, string?> command) =>
        words.Length is 2 or 3 && server.Accounts.Find(words[0]) is { } account && long.TryParse(words[^1], NumberStyles.None, CultureInfo.InvariantCulture, out long number)
            ? command(server, account, words.Length == 3 ? words[1] : "", number)
            : null;

    private static string? SetBalance(GameServer server, Account account, string name, long number)
    {
        if (ServerConsole.Member<CurrencyType>(name) is not { } currency)
        {
            return null;
        }

        // Energy is set in its own record along with the current time, not through Gifts. A number
        // too large for int skips this branch and meets the check below.
        if (currency == CurrencyType.Energy && number <= int.MaxValue)
        {
            Energy.Set(account.Edit(PlayerRecords.Energy), (int)number, server.Clock.Now);
            account.TellParts(Key.UserEnergy);
            return $"{account.DisplayName}: {currency} {number}";
        }

        if (!Account.Currencies.Contains(currency))
        {
            return null;
        }

        // The number typed is the balance to reach, so the difference is what gets added: from
        // 300, asking for 1000 adds 700 and asking for 100 adds -200.
        server.Get<Gifts>().AddCurrency(account, currency, number - account[currency], Reason);
        return $"{account.DisplayName}: {currency} {account[currency]}";
    }

    private static string? SetGuild(GameServer server, Account account, string nothing, long number)
    {
        // This command takes no word between player and number, so one that was typed there is
        // refused.
        if (nothing.Length > 0 || number > int.MaxValue)
        {
            return null;
        }

        // Must be written before Update runs, which works out the hunter rank from it and sets the
        // energy limit accordingly.
        account.Edit(PlayerRecords.Quest).GuildPigSkin = (int)number;
        account.TellParts(Key.UserHunterGuild);
        server.Get<Privileges>().Update(account);
        return $"{account.DisplayName}: rank {server.Get<Privileges>().HunterRankOf(account).HunterRankLevel}";
    }

    private static string? Give(GameServer server, Account account, string name, long number)
    {
        if (ServerConsole.Member<GiftType>(name) is not { } kind || number > int.MaxValue)
        {
            return null;
        }

        var gift = new Gift(kind, (int)number);
        // A kind that is known with a number that isn't gets an answer of its own, so the operator
        // sees which word was wrong.
        if (!server.Get<Gifts>().Exists(gift))
        {
            return $"There is no {kind} {number}.";
        }

        server.Get<Gifts>().Give(account, [gift], Reason);
        return $"{account.DisplayName} has it.";
    }
}
