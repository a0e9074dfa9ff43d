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
    public void The_operator_is_told_what_made_no_sense()
    {
        string id = server.Call().Login().GetString(Key.UserId)!;
        (string Line, string Answer)[] cases =
        [
            ($"ban {id} soon", "ban WHOM FOR|ever [REASON]"),
            ($"role {id} 0", "role PLAYER ROLE"),
            ("close 1 2 3", "close IN [FOR]"),
        ];
        Assert.All(cases, c => Assert.StartsWith(c.Answer, Type(c.Line), StringComparison.Ordinal));
        Assert.All(cases, c => Assert.Contains(c.Answer, Type("dance"), StringComparison.Ordinal));
    }

    private string Type(string line)
    {
        string answer = "";
        server.Game.Post(() => answer = new ServerConsole(server.Game).Run(line));
        server.Game.RunPending();
        return answer;
    }
}
