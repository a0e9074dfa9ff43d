using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Tells clients whether there is a newer game, and which parts of it are open.</summary>
internal sealed class Versions(GameServer server) : Feature(server)
{
    private Announced? newest = Read(server);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CheckAppVersion, CheckAppVersion, IsOpen: true, IsForViewers: true),
        new(OperationCode.GetServerAssetBundleVersion, static r => r.Answer(0, new() { [VersionKey.Packages] = "{}" }), IsOpen: true, IsForViewers: true),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.ForceUpdateForOneUser, Force),
        new(AdminToolCommand.ForceUpdateAppVersionConfig, Renew),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("version NUMBER NAME optional|forced LINK [NOTES]", "announce a newer game to all who have a lower number; NOTES are in Vietnamese and, behind a |, in English; a LINK without https:// is a package in the folder www; what stands in config/version.txt in these words holds from each start on", Announce),
        new("version current", "nothing is newer any more", static _ => null),
    ];

    /// <summary>A package lies in the folder for downloads; all else is a page.</summary>
    private static bool IsPackage(string link) => !link.Contains("://", StringComparison.Ordinal) && !link.StartsWith(WebApi.PagesRoot, StringComparison.Ordinal);

    /// <summary>Games could not take it: the package is missing, or its signature.</summary>
    private static string? FaultOf(GameServer server, Announced version) =>
        !IsPackage(version.Link) ? null
        : Array.Find([version.Link, $"{version.Link}.sig"], f => !File.Exists(Path.Combine(server.Settings.FilesFolder ?? "", f))) is { } missing ? $"There is no {missing} in the folder www."
        : null;

    private static Announced? Read(string[] words) =>
        words is [var number, var name, "optional" or "forced", var link, .. var notes] && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int version)
            ? new(version, name, words[2] == "forced", link, string.Join(' ', notes).Split('|', 2, StringSplitOptions.TrimEntries))
            : null;

    /// <summary>What the operator has written down; nothing where there is no such file.</summary>
    private static Announced? Read(GameServer server)
    {
        string file = Path.Combine(server.Settings.ConfigFolder ?? "", "version.txt");
        if (server.Settings.ConfigFolder == null || !File.Exists(file))
        {
            return null;
        }

        try
        {
            string[] words = File.ReadAllText(file).Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            var version = Read(words is ["version", ..] ? words[1..] : words) ?? throw new InvalidDataException("It tells of no version.");
            return FaultOf(server, version) is { } fault ? throw new InvalidDataException(fault) : version;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            server.Warn($"{file} is passed over: {e.Message}");
            return null;
        }
    }

    private string? Announce(string[] words)
    {
        if (words is ["current"])
        {
            newest = null;
            Server.Raise(EventCode.OnForceUpdateVersion, []);
            return "The game is current.";
        }

        if (Read(words) is not { } version)
        {
            return null;
        }

        if (FaultOf(Server, version) is { } fault)
        {
            return fault;
        }

        newest = version;
        Server.Raise(EventCode.OnForceUpdateVersion, []);
        return $"{newest.Name} is announced.";
    }

    /// <summary>Reads again what the operator has written down. Players hear of it when their games look for a newer one by themselves.</summary>
    private void Renew(Request request)
    {
        newest = Read(Server) ?? newest;
        Server.Accounts.Log(request.Account, "ForcedUpdate", 0, newest?.Number ?? 0, "", request.Account);
        request.Answer();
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
            answer[VersionKey.Notes] = version.Notes[0];
            answer[VersionKey.NotesByLanguage] = (object?[])[version.Notes[0], version.Notes[^1]];
            bool isPackage = IsPackage(version.Link);
            answer[VersionKey.Link] = isPackage ? $"files/{version.Link}" : version.Link;
            if (isPackage)
            {
                answer[VersionKey.ApkLink] = answer[VersionKey.Link];
            }
        }
    }

    /// <summary>
    /// The version that staff want this player to have. It is fetched where the newest game is, or else from the page for the players' community.
    /// </summary>
    private Announced? OwnOf(Request request, int held)
    {
        if (request.Session.Account is not { } account || account.Read(ForcedUpdate.Document) is not { } forced || held >= forced.Version
            || (forced.Device != 0 && forced.Device != request.Get(VersionKey.Platform, forced.Device)))
        {
            return null;
        }

        return newest != null && newest.Number >= forced.Version
            ? newest with { IsForced = true }
            : new(forced.Version, $"{forced.Version}", true, $"{WebApi.PagesRoot}community-{(account.Read(PlayerRecords.Profile).Language == (int)SystemLanguage.English ? "en" : "vi")}.html", [""]);
    }

    /// <summary>Makes one player's game look for a newer version, or everybody's when no player is named.</summary>
    private void Force(Request request)
    {
        if (!request.Has(AdminKey.UserId))
        {
            Renew(request);
            Server.Raise(EventCode.OnForceUpdateVersion, []);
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

    /// <param name="Notes">In Vietnamese and English, or once for everybody.</param>
    private sealed record Announced(int Number, string Name, bool IsForced, string Link, string[] Notes);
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
