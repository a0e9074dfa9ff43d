/*
 * Builds web addresses from the server configuration and fetches from them over HTTP, apart from
 * the game's own request pipeline. Public methods start a task, drop it and return at once, so a
 * result reaches the caller only through the callbacks. Text files go through FetchText, which
 * tries again after a failure; the staff's queries go through Read, which asks once with the
 * options that AWSManager makes for the address and hands on parsed JSON.
 */
using System.Text;
using System.Text.Json;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What is fetched from the web: string tables and lists, and what the staff's tools read.</summary>
public sealed partial class PhotonNetworkAPI
{
    private static ServerConfig Server => GameManager.instance.serverConfig;
    /// <summary>
    /// Only the CSV address uses this; string tables have the same address in both modes.
    /// </summary>
    private static string Stage => Server.previewMode ? "/Preview" : "/Live";
    private static string Files => $"{Server.webAddress}/files";

    public static string GetUrlLocalizationXML(string xmlName) => $"{Files}/localization/{Uri.EscapeDataString(xmlName)}";

    /// <summary>
    /// Escaping keeps the name one path segment: in live mode "a b/c.csv" ends as
    /// /files/csv/Live/a%20b%2Fc.csv.
    /// </summary>
    public static string GetUrlCSVFile(string csvName) => $"{Files}/csv{Stage}/{Uri.EscapeDataString(csvName)}";

    public static string GetWebServiceAddress() => Server.webAddress;

    public void DownloadLocalizationXml(string xmlName, Action<string>? onSuccess, Action? onError, int retryTime = 3) =>
        _ = FetchText(GetUrlLocalizationXML(xmlName), onSuccess, onError, retryTime);

    public void DownloadCSVFile(string csvName, Action<string>? onSuccess, Action? onError, int retryTime = 3) =>
        _ = FetchText(GetUrlCSVFile(csvName), onSuccess, onError, retryTime);

    public void GetTransactionHistoryByUserIdAnonymous(string userId, int skip, int limit, Action<JsonElement>? onSuccess = null, Action<string>? onError = null) =>
        _ = Read($"/api/payment/game_tool_admin/get_transaction_history_by_user_id/{Uri.EscapeDataString(userId)}/{skip}/{limit}", onSuccess, onError);

    public void GetTransactionHistoryAnonymous(int skip, int limit, Action<JsonElement>? onSuccess = null, Action<string>? onError = null) =>
        _ = Read($"/api/payment/game_tool_admin/get_transaction_history/{skip}/{limit}", onSuccess, onError);

    public void GetDetailHandLogAnonymous(string handId, Action<JsonElement>? onSuccess = null, Action<string>? onError = null) =>
        _ = Read($"/api/admin/get_detail_hand_log/{Uri.EscapeDataString(handId)}", onSuccess, onError);

    public void GetNextDetailHandLogAnonymous(string lastHandId, Action<JsonElement>? onSuccess = null, Action<string>? onError = null) =>
        _ = Read($"/api/admin/get_next_detail_hand_log/{Uri.EscapeDataString(lastHandId)}", onSuccess, onError);

    /// <summary>These files are in UTF-16.</summary>
    private static async Task FetchText(string address, Action<string>? onSuccess, Action? onError, int retryTime)
    {
        // Counts tries in all, one straight after the other; 0 or less still gives one try.
        for (int left = Math.Max(1, retryTime); left > 0; left--)
        {
            try
            {
                // A success with an empty body counts as a failed try, so onSuccess never gets an
                // empty file.
                if (await Http.GetAsync(address) is { IsSuccess: true, Body.Length: > 0 } reply)
                {
                    onSuccess?.Invoke(Encoding.Unicode.GetString(reply.Body));
                    return;
                }
            }
            catch (HttpRequestException e)
            {
                Log.Warn($"{address}: {e.Message}");
            }
        }

        onError?.Invoke();
    }

    /// <summary>For the staff: the server checks the role behind the credential.</summary>
    private static async Task Read(string path, Action<JsonElement>? onSuccess, Action<string>? onError)
    {
        string address = GetWebServiceAddress() + path;
        JsonElement answer;
        try
        {
            var reply = await Http.GetAsync(address, AWSManager.Instance.Options(address));
            if (!reply.IsSuccess)
            {
                onError?.Invoke(reply.Status.ToString());
                return;
            }

            // The document isn't disposed, because the element reads from it and the callback may
            // keep the element. An empty or malformed body throws JsonException and ends in
            // onError.
            answer = JsonDocument.Parse(reply.Body).RootElement;
        }
        catch (Exception e) when (e is HttpRequestException or JsonException)
        {
            onError?.Invoke(e.Message);
            return;
        }

        // Stands outside the try, so that a JsonException thrown by the callback itself isn't
        // reported as a failed request.
        onSuccess?.Invoke(answer);
    }
}
