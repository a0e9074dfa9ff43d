using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Tells clients whether there is a newer game, and which parts of it are open.</summary>
internal sealed class Versions(GameServer server) : Feature(server)
{
    private Announced? newest;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CheckAppVersion, CheckAppVersion, IsOpen: true),
        new(OperationCode.GetServerAssetBundleVersion, static r => r.Answer(0, new() { [VersionKey.Packages] = "{}" }), IsOpen: true),
    ];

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
        if (newest != null && request.Get(VersionKey.AppVersion, newest.Number) < newest.Number)
        {
            answer[VersionKey.Result] = newest.IsForced ? 1 : -1;
            answer[VersionKey.NewestVersion] = newest.Name;
            answer[VersionKey.Notes] = newest.Notes;
            bool isPackage = !newest.Link.Contains("://", StringComparison.Ordinal);
            answer[VersionKey.Link] = isPackage ? $"files/{newest.Link}" : newest.Link;
            if (isPackage)
            {
                answer[VersionKey.ApkLink] = answer[VersionKey.Link];
            }
        }

        request.Answer(0, answer);
    }

    private sealed record Announced(int Number, string Name, bool IsForced, string Link, string Notes);
}
