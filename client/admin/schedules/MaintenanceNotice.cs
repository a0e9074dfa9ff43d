using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The notice that games read before they connect, as staff write it.</summary>
internal static class MaintenanceNotice
{
    private const string Route = "gameconfig/ChangeServerMaintenanceSetting";

    /// <summary>
    /// Changes the notice in the background. A failure shows a box, because games would look for a closed server in vain, or stay away from an open
    /// one.
    /// </summary>
    /// <param name="startingCloseInMiliseconds">When the server closes, by its clock.</param>
    public static void Change(bool isUnderMaintenance, bool serverShutDown, long estimateTimeInSeconds, long startingCloseInMiliseconds) => Loop.Current.Enter(async () =>
    {
        string data = new JsonObject
        {
            ["isUnderMaintenance"] = isUnderMaintenance,
            ["serverShutDown"] = serverShutDown,
            ["estimateTimeInSeconds"] = estimateTimeInSeconds,
            ["startingCloseInMiliseconds"] = startingCloseInMiliseconds,
        }.ToJsonString();
        Log.Info($"Request: {data}");
        if (!await Send(data))
        {
            AdminCall.TellStaff("adtool_notice_failed");
        }
    });

    private static async Task<bool> Send(string data)
    {
        try
        {
            string answer = await AWSManager.Instance.SendRequestAsync(Route, data);
            return answer.Length > 0 && JsonNode.Parse(answer) is JsonObject packet && packet["success"] is JsonValue success && success.TryGetValue(out bool isDone) && isDone;
        }
        catch (Exception e) when (e is HttpRequestException or JsonException)
        {
            Log.Warn($"{Route}: {e.Message}");
            return false;
        }
    }
}
