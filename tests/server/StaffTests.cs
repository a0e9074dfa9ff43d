/*
 * Types operator commands into a ServerConsole and checks the answers to those that are written
 * wrongly or can't be carried out. One player logs in first, because several commands need the id
 * of an account that exists. Each line goes through Type, which runs it in the game's own turn and
 * gives back the text.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class StaffTests : IDisposable
{
    private readonly TestServer server = new(settings: new() { Seed = 1 });

    public void Dispose() => server.Dispose();

    [Fact]
    public void The_operator_is_told_why_nothing_was_done()
    {
        string id = server.Call().Login().GetString(Key.UserId)!;
        // Answers name a player by display name, while the commands take the id.
        string name = server.Game.Accounts.Find(id)!.DisplayName;
        (string Line, string Answer)[] cases =
        [
            // Written wrongly: how it is written.
            ($"ban {id} soon", "ban WHOM FOR|ever [REASON]"),
            ($"role {id} 0", "role PLAYER ROLE"),
            ("close 1 2 3", "close IN [FOR]"),
            ("help close", "close IN [FOR]"),
            ("close 0 100000", "close IN [FOR]"),
            ("repair 100000", "repair FOR"),

            // Written well, but it can't be done: why.
            ("ban 1 ever", "There is no player 1."),
            ("mail 1 hello", "There is no player 1."),
            ("role 1 User", "There is no player 1."),
            ("invite 1", "There is no player 1."),
            ("forget 1", "There is no player 1."),
            ($"forget {id}", $"{name} has not deleted the account."),
            ($"stall {id}", $"{name} sits at no table."),
            ($"tableset {id} Moon", "There is no table set Moon."),
            ($"give {id} badge 99999", "There is no Badge 99999."),
            ("event chess running", "There is no event chess, only "),
            ("version 99999 9.9 optional velmora-9.9.tar.gz", "There is no velmora-9.9.tar.gz"),
            ("dance", "There is no command dance."),
        ];
        // Only the beginning is compared, so an answer may go on, as the one about event chess
        // does after "only ".
        Assert.All(cases, c => Assert.StartsWith(c.Answer, Type(c.Line), StringComparison.Ordinal));
        Assert.DoesNotContain('\n', Type("dance"));
        Assert.Contains("unban WHOM", Type("help"), StringComparison.Ordinal);
    }

    private string Type(string line)
    {
        string answer = "";
        // The answer is set inside the posted action, so RunPending has to come before the return,
        // or the empty text would be given back.
        server.Game.Post(() => answer = new ServerConsole(server.Game).Run(line));
        server.Game.RunPending();
        return answer;
    }
}
