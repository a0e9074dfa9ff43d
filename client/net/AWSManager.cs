using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The web API: mail, boards, gift codes and the like. A post that doesn't get through is tried again; the game's own answer, also a refusal, is
/// final and reaches whoever listens for the operation, or for a part of the content.
/// </summary>
public sealed class AWSManager
{
    private const double RetryDelay = 1;

    /// <summary>There from the start of a game to its end.</summary>
    public static AWSManager Instance = null!;

    private readonly Listeners<string, Action<Packet>> operationListener = new();
    private readonly Listeners<string, Action<string, JsonElement>> contentListener = new();
    private readonly DoubleTaps pendingRequest = new();

    /// <summary>Proves to the web server who asks; given by the login.</summary>
    public string Credential { get; set; } = "";

    private static ServerConfig Server => GameManager.instance.serverConfig;

    /// <summary>For the whole run.</summary>
    public void AddOperationListener(string operationCode, Action<Packet> listener) => operationListener.Add(operationCode, listener);

    /// <summary>Hears one member of the content, whatever the operation. For the whole run.</summary>
    public void AddContentListener(string contentKey, Action<string, JsonElement> listener) => contentListener.Add(contentKey, listener);

    /// <summary>
    /// Posts to a route as "GiftCode/" with the player's id behind it. Gives the answer's text, or nothing when the same was posted a moment ago.
    /// A server that can't be reached throws an <see cref="HttpRequestException"/>.
    /// </summary>
    /// <param name="retrialCount">How often a post that didn't get through is tried again.</param>
    public async Task<string> SendRequestAsync(
        string route, string data, bool isShowLoading = true, bool showDebugMessage = false, int retrialCount = 3, int delayNextRequestTime = DoubleTaps.UsualWindow)
    {
        if (IsPendingRequest(route, data, delayNextRequestTime))
        {
            return "";
        }

        AddPendingRequest(route, data);
        for (int left = retrialCount; ; left--)
        {
            var reply = await Post(route, data, isShowLoading);
            if (reply.IsSuccess)
            {
                Tell(Packet.Read(reply.Text));
                if (showDebugMessage)
                {
                    Log.Info($"{route.Split('/')[0]} was answered");
                }

                return reply.Text;
            }

            if ((int)reply.Status == 403 && GameManager.instance.dataCenter.IsLogInAs)
            {
                LogInAsStrip.OnRefused(isShowLoading);
                return reply.Text;
            }

            Log.Warn($"{route.Split('/')[0]} was refused ({(int)reply.Status}), retryCount: {left}");
            if (left < 1)
            {
                return reply.Text;
            }

            await Loop.Current.Delay(RetryDelay);
        }
    }

    /// <summary>
    /// Posts for one screen, and only that screen hears the answer: null when the server could not be reached or made no sense. A post that is
    /// repeated within a moment gets no answer. The player's id is added to the route.
    /// </summary>
    public void AskServer(
        string route, JsonObject data, Action<Packet?> answered, bool isNamed = true, bool isShowLoading = true, int delayNextRequestTime = DoubleTaps.UsualWindow)
    {
        string me = isNamed ? Me.UserId : "";
        Loop.Current.Enter(async () =>
        {
            Packet? packet = null;
            try
            {
                string text = await SendRequestAsync($"{route}/{me}", data.ToJsonString(), isShowLoading, delayNextRequestTime: delayNextRequestTime);
                if (text.Length == 0)
                {
                    return;
                }

                packet = Packet.Read(text);
            }
            catch (HttpRequestException e)
            {
                Log.Warn($"{route}: {e.Message}");
            }

            answered(packet is { OperationCode.Length: > 0 } ? packet : null);
        });
    }

    public bool IsPendingRequest(string route, string data, int delayNextRequestTime)
    {
        bool isPending = pendingRequest.Has(route + data, delayNextRequestTime);
        if (isPending)
        {
            Log.Info($"@RQ Duplicate request {route.Split('/')[0]}");
        }

        return isPending;
    }

    public void AddPendingRequest(string route, string data) => pendingRequest.Add(route + data);

    /// <summary>The player's credential, but never over a line that others can read.</summary>
    internal HttpOptions Options(string address) => Credential.Length > 0 && Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == "https" || uri.IsLoopback)
        ? new HttpOptions { Headers = new Dictionary<string, string> { ["Authorization"] = $"Bearer {Credential}" } }
        : HttpOptions.Default;

    private async Task<HttpReply> Post(string route, string data, bool isShowLoading)
    {
        string address = $"{Server.webAddress}/api/{Server.appVersion}/{route}";
        if (isShowLoading)
        {
            PopupManager.ShowLoading(true);
        }

        try
        {
            return await Http.PostJsonAsync(address, data, Options(address));
        }
        finally
        {
            if (isShowLoading)
            {
                PopupManager.ShowLoading(false);
            }
        }
    }

    private void Tell(Packet packet)
    {
        if (packet.Content is { ValueKind: JsonValueKind.Object } content)
        {
            foreach (var member in content.EnumerateObject())
            {
                contentListener.CallAll(member.Name, listener => listener(packet.OperationCode, member.Value));
            }
        }

        operationListener.CallAll(packet.OperationCode, listener => listener(packet));
    }

    /// <summary>What is wrong, as "GiftCodeHasUsed".</summary>
    public sealed record Error(int ErrorCode, string ErrorMessage);

    /// <summary>An answer of the web API.</summary>
    public sealed record Packet(string OperationCode, Error? Error, JsonElement? Content)
    {
        /// <summary>Throws an <see cref="HttpRequestException"/> at what is no answer of the game.</summary>
        public static Packet Read(string json)
        {
            try
            {
                // Not disposed: listeners keep parts of it.
                var root = JsonDocument.Parse(json).RootElement;
                return new Packet(
                    root.TryGetProperty("OperationCode", out var code) ? code.GetString() ?? "" : "",
                    root.TryGetProperty("Error", out var error) && error.ValueKind == JsonValueKind.Object
                        ? new Error(error.GetProperty("ErrorCode").GetInt32(), error.GetProperty("ErrorMessage").GetString() ?? "")
                        : null,
                    root.TryGetProperty("Content", out var content) && content.ValueKind != JsonValueKind.Null ? content : null);
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException or KeyNotFoundException or FormatException)
            {
                throw new HttpRequestException("The answer can't be read.", e);
            }
        }
    }
}
