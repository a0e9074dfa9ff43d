using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Shuts players out, and lets them in again.</summary>
public sealed class Bans(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("ban PLAYER FOR|ever [REASON]", "shut a player out, for so many minutes or for good", words => Ban(words, static b => b.Normal)),
        new("unban PLAYER", "let the player in again", words => End(words, static b => b.Normal)),
        new("mute PLAYER FOR|ever [REASON]", "let nobody read what the player writes, who doesn't notice", words => Ban(words, static b => b.Chat)),
        new("unmute PLAYER", "let the others read it again", words => End(words, static b => b.Chat)),
    ];

    private string? Ban(string[] words, Func<BanRecord, BanRecord.Ban> which)
    {
        if (words is not [var id, var length, .. var reason] || Server.Accounts.Find(id) is not { } account)
        {
            return null;
        }

        long? end = length == "ever" ? BanRecord.Forever : Server.Clock.Now + (long?)ServerConsole.Minutes(length)?.TotalMilliseconds;
        return end is { } time ? Set(account, which, time, string.Join(' ', reason)) : null;
    }

    private string? End(string[] words, Func<BanRecord, BanRecord.Ban> which) =>
        words is [var id] && Server.Accounts.Find(id) is { } account ? Set(account, which, 0, "") : null;

    private string Set(Account account, Func<BanRecord, BanRecord.Ban> which, long end, string reason)
    {
        var record = account.Edit(PlayerRecords.Ban);
        var ban = which(record);
        (ban.IsBan, ban.TsExpired, ban.Reason) = (end != 0, end, reason);
        bool isChat = ban == record.Chat;
        Server.Accounts.Log(account, isChat ? "ChatBan" : "Ban", 0, end, "Console");
        account.Tell(PlayerParameterCode.UserBan);
        return $"{account.DisplayName} {(isChat, end == 0) switch
        {
            (false, false) => "is shut out",
            (false, true) => "may play again",
            (true, false) => "talks to nobody",
            (true, true) => "is heard again",
        }}.";
    }
}
