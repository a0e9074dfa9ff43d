using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What the operator of a server can type. Each command answers with a line or more.</summary>
public sealed class ServerConsole(GameServer server)
{
    private const string Help = $"""
        players                       who is online
        close IN FOR                  close in so many minutes, for so many; without FOR until "open"
        repair FOR                    send everybody away for so many minutes
        open                          end closing and repair
        ban PLAYER FOR|ever [REASON]  shut a player out, for so many minutes or for good
        unban PLAYER
        elsewhere PLAYER              tell the player that the account was opened elsewhere
        {EventConsole.Help}
        {ShopConsole.Help}
        """;

    private Closure Closure => server.Get<Closure>();

    /// <summary>Call it in the server's inbox. A command that makes no sense answers with the help.</summary>
    public string Run(string line)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (words)
        {
            case ["players"]:
                return string.Join('\n', server.Online.Select(static a => $"{a.Id} {a.DisplayName}").Prepend($"{server.Online.Count} online"));
            case ["close", var delay] when Minutes(delay) is { } start:
                Closure.Close(start, null);
                return "The server will close.";
            case ["close", var delay, var length] when Minutes(delay) is { } start && Minutes(length) is { } time:
                Closure.Close(start, time);
                return "The server will close.";
            case ["repair", var length] when Minutes(length) is { } time:
                Closure.Repair(time);
                return "The repair has begun.";
            case ["open"]:
                Closure.Open();
                return "The server is open.";
            case ["ban", var id, "ever", .. var reason] when server.Accounts.Find(id) is { } account:
                return Ban(account, BanRecord.Forever, reason);
            case ["ban", var id, var length, .. var reason] when server.Accounts.Find(id) is { } account && Minutes(length) is { } time:
                return Ban(account, server.Clock.Now + (long)time.TotalMilliseconds, reason);
            case ["unban", var id] when server.Accounts.Find(id) is { } account:
                return Ban(account, 0, []);
            case ["elsewhere", var id] when server.Accounts.Find(id) is { } account:
                account.Raise(EventCode.OnOtherPlayerConnect, []);
                return "The player was told.";
            case ["event", .. var rest]:
                return EventConsole.Run(server.Get<Timetable>(), rest) ?? Help;
            case ["balance" or "guild" or "give", ..]:
                return ShopConsole.Run(server, words) ?? Help;
            default:
                return Help;
        }
    }

    internal static TimeSpan? Minutes(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double minutes) && minutes is >= 0 and <= 1_000_000 ? TimeSpan.FromMinutes(minutes) : null;

    private string Ban(Account account, long end, string[] reason)
    {
        var ban = account.Edit(PlayerRecords.Ban).Normal;
        (ban.IsBan, ban.TsExpired, ban.Reason) = (end != 0, end, string.Join(' ', reason));
        server.Accounts.Log(account, "Ban", 0, end, "Console");
        account.Tell(PlayerParameterCode.UserBan);
        return end == 0 ? $"{account.DisplayName} may play again." : $"{account.DisplayName} is shut out.";
    }
}
