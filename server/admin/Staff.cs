using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>One thing that staff can ask. Its request reads the values of the command.</summary>
/// <param name="Weakest">The weakest role that may.</param>
public sealed record StaffCommand(AdminToolCommand Code, Action<Request> Run, UserRole Weakest = UserRole.Moderazor);

/// <summary>The one operation that all commands of the staff share. What each of them does lies with its feature.</summary>
public sealed class Staff(GameServer server) : Feature(server)
{
    private const int LongestReason = 500;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.AdminTool, Run)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => [new("role PLAYER ROLE", "Administrator, GameMaster, SuperModerazor, Moderazor or User", SetRole)];

    private Dictionary<AdminToolCommand, StaffCommand> All => field ??= Server.StaffCommands.ToDictionary(static c => c.Code);

    /// <summary>The player whom a command is about. The player must exist, and have no stronger role than the staff member who asks.</summary>
    public static Account Target(Request request)
    {
        var target = request.Session.Server.Accounts.Find(request.Get<string>(AdminKey.UserId)) ?? throw Request.Malformed();
        request.Require(target.Role);
        return target;
    }

    /// <summary>Several players whom a command is about, none of them stronger than who asks; null for each who doesn't exist.</summary>
    public static Account?[] Targets(Request request, IEnumerable<string> ids)
    {
        Account?[] targets = [.. ids.Where(static id => id.Length > 0).Distinct().Select(request.Session.Server.Accounts.Find)];
        foreach (var target in targets.OfType<Account>())
        {
            request.Require(target.Role);
        }

        return targets;
    }

    /// <summary>For a command that makes no sense as it is.</summary>
    public static RefusedException Invalid() => new((short)AdminErrorCode.Invalid);

    /// <summary>Why staff do it, in their words.</summary>
    public static string Reason(Request request, byte key = AdminKey.Reason) => request.Has(key) ? request.Text(key, LongestReason) : "";

    private string? SetRole(string[] words)
    {
        if (words is not [var id, var name] || Server.Accounts.Find(id) is not { } account || ServerConsole.Member<UserRole>(name) is not { } role)
        {
            return null;
        }

        account.SetRole(role, "Console");
        account.TellParts(PlayerParameterCode.UserRole);
        return $"{account.DisplayName} is {role} now.";
    }

    private void Run(Request request)
    {
        request.Require(UserRole.Moderazor);
        var command = All.GetValueOrDefault((AdminToolCommand)request.Get<byte>(AdminKey.Command)) ?? throw new RefusedException(ErrorCode.OperationInvalidInServer);
        request.Require(command.Weakest);
        request.Enter(AdminKey.Parameters);
        command.Run(request);
    }
}
