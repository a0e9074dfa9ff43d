using System.Text.Json;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the server's notice says before anybody connects.</summary>
/// <param name="TsClose">When it closed or will close, by the server's clock.</param>
internal sealed record MaintenanceStatus(bool IsUnderMaintenance, bool IsShutDown, int EstimateInSeconds, long TsClose)
{
    private static readonly HttpOptions Hurry = new() { Timeout = TimeSpan.FromSeconds(5) };

    /// <summary>The player has to wait. Staff may pass, unless the server is down.</summary>
    public bool KeepsOut => IsUnderMaintenance && (IsShutDown || !CachedRole.IsStaff);

    /// <summary>Nothing, if there is no notice that can be read.</summary>
    public static async Task<MaintenanceStatus?> Check()
    {
        var config = GameManager.instance.serverConfig;
        try
        {
            var reply = await Http.GetAsync($"{config.webAddress}/files/{config.stage}/MaintenanceSetting.json", Hurry);
            return reply.IsSuccess && reply.Body.Length > 0 ? Read(reply.Text) : null;
        }
        catch (Exception e) when (e is HttpRequestException or JsonException or InvalidOperationException or FormatException)
        {
            Log.Warn($"The notice about maintenance can't be read: {e.Message}");
            return null;
        }
    }

    private static MaintenanceStatus Read(string json)
    {
        using var document = JsonDocument.Parse(json);
        JsonElement? Find(string name) => document.RootElement.TryGetProperty(name, out var value) ? value : null;
        return new(
            Find("isUnderMaintenance")?.GetBoolean() ?? false,
            Find("serverShutDown")?.GetBoolean() ?? false,
            Find("estimateTimeInSeconds")?.GetInt32() ?? DataCenter.UsualMaintenance,
            Find("startingCloseInMiliseconds")?.GetInt64() ?? 0);
    }
}
