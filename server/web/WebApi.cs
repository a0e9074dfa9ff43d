using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Velmora.Server;

/// <summary>
/// The web API: the same rules in the same inbox as the game link. Who asks is told by the credential that the login gave, never by the address.
/// </summary>
public sealed class WebApi
{
    /// <summary>Under it lie the terms and other pages to read.</summary>
    internal const string PagesRoot = "page/";

    private const string ApiRoot = "api/";
    private const string FilesRoot = "files/";
    private const string PhotosRoot = "photo/";
    private static readonly JsonDocumentOptions EachNameOnce = new() { AllowDuplicateProperties = false };
    private readonly GameServer server;
    private readonly WebRoute[] routes;
    private readonly Queues queues = new();

    internal WebApi(GameServer server, IEnumerable<WebRoute> routes) =>
        (this.server, this.routes, Files) = (server, [.. routes.OrderByDescending(static r => r.Path.Length)], new(server.Settings.FilesFolder, server.Warn));

    public WebFiles Files { get; }

    /// <summary>From any thread.</summary>
    /// <param name="address">Where the call comes from. All who prove no name there are served as one caller.</param>
    public Task<WebAnswer> AnswerAsync(string method, string path, string? credential, string body, string address = "")
    {
        path = path.TrimStart('/');
        if (method == "GET" && path is "files/dev/MaintenanceSetting.json" or "files/live/MaintenanceSetting.json")
        {
            return Task.FromResult(new WebAnswer(200, server.Get<Closure>().Status));
        }

        if (method == "GET" && path.StartsWith(PagesRoot, StringComparison.Ordinal))
        {
            return Task.FromResult(WebFiles.Page(path[PagesRoot.Length..]) ?? Refuse(404, "There is no such page."));
        }

        if (method == "GET" && path.StartsWith(PhotosRoot, StringComparison.Ordinal))
        {
            return Task.FromResult(WebFiles.Photo(path[PhotosRoot.Length..].Split('/')[0]) ?? Refuse(404, "There is no such picture."));
        }

        if (method == "GET" && path.StartsWith(FilesRoot, StringComparison.Ordinal))
        {
            return Task.FromResult(Files.Read(path[FilesRoot.Length..]) is { } file ? new WebAnswer(200, file, "application/octet-stream") : Refuse(404, "There is no such file."));
        }

        var answer = new TaskCompletionSource<WebAnswer>(TaskCreationOptions.RunContinuationsAsynchronously);
        var session = server.Get<WebEntrance>().Find(credential);
        string caller = (session?.Viewer ?? session?.Account)?.Id ?? address;
        queues.Enter(caller, () => server.Enqueue(() =>
        {
            try
            {
                answer.SetResult(Answer(method == "GET", path, credential, body, address));
            }
            catch (Exception)
            {
                answer.TrySetResult(Refuse(500, "The server made a mistake."));
                throw;
            }
            finally
            {
                queues.Leave(caller);
            }
        }));
        return answer.Task;
    }

    private WebAnswer Answer(bool isRead, string path, string? credential, string body, string address)
    {
        if (!isRead && path.StartsWith(ApiRoot, StringComparison.Ordinal))
        {
            // Behind the root stands the version of the client, which all routes share.
            path = path[ApiRoot.Length..] is var rest && rest.IndexOf('/') is >= 0 and int slash ? rest[(slash + 1)..] : "";
        }

        if (routes.FirstOrDefault(r => r.IsRead == isRead && (path == r.Path || path.StartsWith(r.Path + "/", StringComparison.Ordinal))) is not { } route)
        {
            return Refuse(404, "There is no such route.");
        }

        var session = server.Get<WebEntrance>().Find(credential);
        var account = session?.Account;
        string[] arguments = [.. path[route.Path.Length..].Split('/', StringSplitOptions.RemoveEmptyEntries).Select(Uri.UnescapeDataString)];
        if (!MayCall(route, session, arguments))
        {
            return Forbid(isRead);
        }

        try
        {
            JsonNode? content = null;
            var call = new WebCall(account, arguments, Read(body), address);
            if (session?.Viewer != null && !Viewing.MayCall(route.Path, call.Text("ParameterCode")))
            {
                return Forbid(isRead);
            }

            server.InTransaction(() => content = route.Run(call));
            return Json(200, isRead ? new JsonObject { ["statusCode"] = 0, ["data"] = content } : Packet(route, null, content));
        }
        catch (JsonException)
        {
            return Refuse(400, "The body is no JSON object.");
        }
        catch (WebException e)
        {
            return Json(200, isRead
                ? new JsonObject { ["statusCode"] = e.Code }
                : Packet(route, new JsonObject { ["ErrorCode"] = e.Code, ["ErrorMessage"] = e.Message }, null));
        }
    }

    private static bool MayCall(WebRoute route, Session? session, string[] arguments)
    {
        if (session is { MayAct: false } && !route.IsOpen)
        {
            return false;
        }

        var account = session?.Account;
        return route.Access switch
        {
            WebAccess.Staff => account is { Role: < Protocol.UserRole.User },
            WebAccess.Player => account != null && arguments.Length > 0 && arguments[0] == account.Id,
            _ => arguments.Length == 0 || arguments[0] == account?.Id,
        };
    }

    private static JsonObject Packet(WebRoute route, JsonNode? error, JsonNode? content)
    {
        var packet = new JsonObject { ["OperationCode"] = route.Path[(route.Path.LastIndexOf('/') + 1)..], ["Error"] = error, ["Content"] = content };
        if (route.TellsSuccess)
        {
            packet["success"] = error == null;
        }

        return packet;
    }

    private static JsonObject Read(string body)
    {
        if (body.Length == 0)
        {
            return [];
        }

        try
        {
            var json = JsonNode.Parse(body, null, EachNameOnce) as JsonObject ?? throw new JsonException("Not an object.");

            // Half a sign in a text is noticed only by who reads it.
            Array.ForEach([.. json.Select(static p => p.Value).OfType<JsonValue>()], static v => v.TryGetValue<string>(out _));
            return json;
        }
        catch (Exception e) when (e is InvalidOperationException or ArgumentException)
        {
            throw new JsonException(e.Message, e);
        }
    }

    private static WebAnswer Forbid(bool isRead) => isRead ? Json(200, new JsonObject { ["statusCode"] = 403 }) : Refuse(403, "You may not do this.");

    private static WebAnswer Refuse(int status, string message) => Json(status, new JsonObject { ["message"] = message });

    private static WebAnswer Json(int status, JsonObject body) => new(status, Encoding.UTF8.GetBytes(body.ToJsonString()));
}
