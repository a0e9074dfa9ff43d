using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class StaffTests : IDisposable
{
    private readonly TestServer server = new(settings: new() { Seed = 1 }, more: static s => new Office(s));

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_command_is_done_for_whoever_is_strong_enough_and_never_to_somebody_stronger()
    {
        var caller = server.Call();
        string me = caller.Login().GetString(Key.UserId)!;
        string other = server.Call().Login().GetString(Key.UserId)!;
        (UserRole Mine, UserRole Other, AdminToolCommand Command, ErrorCode Answer)[] cases =
        [
            (UserRole.User, UserRole.User, AdminToolCommand.TickUser, ErrorCode.OperationNotAuthorized),
            (UserRole.User, UserRole.User, AdminToolCommand.GetIP, ErrorCode.OperationNotAuthorized),
            (UserRole.Moderazor, UserRole.User, AdminToolCommand.TickUser, ErrorCode.Ok),
            (UserRole.Moderazor, UserRole.Moderazor, AdminToolCommand.TickUser, ErrorCode.Ok),
            (UserRole.Moderazor, UserRole.GameMaster, AdminToolCommand.TickUser, ErrorCode.OperationNotAuthorized),
            (UserRole.GameMaster, UserRole.User, AdminToolCommand.DestroyRoom, ErrorCode.OperationNotAuthorized),
            (UserRole.Administrator, UserRole.GameMaster, AdminToolCommand.DestroyRoom, ErrorCode.Ok),
            (UserRole.Administrator, UserRole.User, AdminToolCommand.GetIP, ErrorCode.OperationInvalidInServer),
        ];
        foreach (var (mine, others, command, answer) in cases)
        {
            Type($"role {me} {mine}");
            Type($"role {other} {others}");
            var reply = caller.Ask(OperationCode.AdminTool, new()
            {
                [AdminKey.Command] = (byte)command,
                [AdminKey.Parameters] = new Dictionary<byte, object?> { [AdminKey.UserId] = other },
            });
            Assert.Equal((command, answer), (command, (ErrorCode)reply.ReturnCode));
            Assert.Equal(answer == ErrorCode.Ok ? other : null, reply.Parameters.GetValueOrDefault(Key.UserId));
        }
    }

    [Fact]
    public void The_operator_is_told_what_made_no_sense()
    {
        string id = server.Call().Login().GetString(Key.UserId)!;
        (string Line, string Answer)[] cases =
        [
            ($"ban {id} soon", "ban PLAYER FOR|ever [REASON]"),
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

    /// <summary>Answers with the player whom a command is about.</summary>
    private sealed class Office(GameServer server) : Feature(server)
    {
        public override IReadOnlyList<Operation> Operations => [];

        public override IReadOnlyList<StaffCommand> StaffCommands =>
        [
            new(AdminToolCommand.TickUser, Tell),
            new(AdminToolCommand.DestroyRoom, Tell, UserRole.Administrator),
        ];

        private static void Tell(Request request) => request.Answer(0, new() { [Key.UserId] = Staff.Target(request).Id });
    }
}
