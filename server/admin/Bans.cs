using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Shuts players out, and lets them in again.</summary>
public sealed class Bans(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("ban PLAYER FOR|ever [REASON]", "shut a player out, for so many minutes or for good", Ban),
        new("unban PLAYER", "let the player in again", words => words is [var id] && Server.Accounts.Find(id) is { } account ? Set(account, 0, "") : null),
    ];

    private string? Ban(string[] words)
    {
        if (words is not [var id, var length, .. var reason] || Server.Accounts.Find(id) is not { } account)
        {
            return null;
        }

        long? end = length == "ever" ? BanRecord.Forever : Server.Clock.Now + (long?)ServerConsole.Minutes(length)?.TotalMilliseconds;
        return end is { } time ? Set(account, time, string.Join(' ', reason)) : null;
    }

    private string Set(Account account, long end, string reason)
    {
        var ban = account.Edit(PlayerRecords.Ban).Normal;
        (ban.IsBan, ban.TsExpired, ban.Reason) = (end != 0, end, reason);
        Server.Accounts.Log(account, "Ban", 0, end, "Console");
        account.Tell(PlayerParameterCode.UserBan);
        return end == 0 ? $"{account.DisplayName} may play again." : $"{account.DisplayName} is shut out.";
    }
}
