using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Tells clients whether there is a newer game, and which parts of it are open.</summary>
internal sealed class Versions(GameServer server) : Feature(server)
{
    private const string Pages = "page/";
    private const int English = 10;

    private Announced? newest;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CheckAppVersion, CheckAppVersion, IsOpen: true),
        new(OperationCode.GetServerAssetBundleVersion, static r => r.Answer(0, new() { [VersionKey.Packages] = "{}" }), IsOpen: true),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands => [new(AdminToolCommand.ForceUpdateForOneUser, Force)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("version NUMBER NAME optional|forced LINK [NOTES]", "announce a newer game to all who have a lower number; a LINK without https:// is a package in the folder www", Announce),
        new("version current", "nothing is newer any more", static _ => null),
    ];

    private string? Announce(string[] words)
    {
        switch (words)
        {
            case ["current"]:
                newest = null;
                return "The game is current.";
            case [var number, var name, "optional" or "forced", var link, .. var notes] when int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int version):
                newest = new(version, name, words[2] == "forced", link, string.Join(' ', notes));
                Server.Raise(EventCode.OnForceUpdateVersion, []);
                return $"{name} is announced.";
            default:
                return null;
        }
    }

    private void CheckAppVersion(Request request)
    {
        var answer = new Dictionary<byte, object?>
        {
            [VersionKey.Result] = 1,
            [VersionKey.GiftCodeEnable] = true,
            [VersionKey.EnergyTabEnable] = true,
            [VersionKey.TournamentButtonEnable] = true,
            [VersionKey.TournamentInfoEnable] = true,
            [VersionKey.HandbookButtonEnable] = true,
        };
        int held = request.Get(VersionKey.AppVersion, int.MaxValue);
        if (OwnOf(request, held) is { } own)
        {
            Tell(own);
        }
        else if (newest != null && held < newest.Number)
        {
            Tell(newest);
        }

        request.Answer(0, answer);

        void Tell(Announced version)
        {
            answer[VersionKey.Result] = version.IsForced ? 1 : -1;
            answer[VersionKey.NewestVersion] = version.Name;
            answer[VersionKey.Notes] = version.Notes;
            bool isPackage = !version.Link.Contains("://", StringComparison.Ordinal) && !version.Link.StartsWith(Pages, StringComparison.Ordinal);
            answer[VersionKey.Link] = isPackage ? $"files/{version.Link}" : version.Link;
            if (isPackage)
            {
                answer[VersionKey.ApkLink] = answer[VersionKey.Link];
            }
        }
    }

    /// <summary>What staff have told this player to have. It is found where the newest game is, else where players hear of it.</summary>
    private Announced? OwnOf(Request request, int held)
    {
        if (request.Session.Account is not { } account || account.Read(ForcedUpdate.Document) is not { } forced || held >= forced.Version
            || (forced.Device != 0 && forced.Device != request.Get(VersionKey.Platform, forced.Device)))
        {
            return null;
        }

        return newest != null && newest.Number >= forced.Version
            ? newest with { IsForced = true }
            : new(forced.Version, $"{forced.Version}", true, $"{Pages}community-{(account.Read(PlayerRecords.Profile).Language == English ? "en" : "vi")}.html", "");
    }

    /// <summary>Of one player, or without a name of all: their games look whether there is a newer one.</summary>
    private void Force(Request request)
    {
        if (!request.Has(AdminKey.UserId))
        {
            Server.Raise(EventCode.OnForceUpdateVersion, []);
            request.Answer();
            return;
        }

        var (account, version) = (Staff.Target(request), request.Get<int>(AdminKey.Version));
        if (version < 0)
        {
            throw Staff.Invalid();
        }

        var forced = account.Edit(ForcedUpdate.Document);
        (forced.Version, forced.Device) = (version, request.Get<byte>(AdminKey.Device));
        Server.Accounts.Log(account, "ForcedUpdate", 0, version, "", request.Account);
        account.Raise(EventCode.OnForceUpdateVersion, []);
        request.Answer();
    }

    private sealed record Announced(int Number, string Name, bool IsForced, string Link, string Notes);
}

/// <summary>Which version staff want a player to have.</summary>
internal sealed class ForcedUpdate
{
    public static readonly Document<ForcedUpdate> Document = new("update", ForcedUpdateJson.Default.ForcedUpdate);

    /// <summary>0: any.</summary>
    public int Version { get; set; }

    /// <summary>On which devices; 0: on all.</summary>
    public byte Device { get; set; }
}

[JsonSerializable(typeof(ForcedUpdate))]
internal sealed partial class ForcedUpdateJson : JsonSerializerContext;
