/*
 * Tests both ends of the web interface: the client's AWSManager and portrait loading, and the
 * server's WebApi and WebServer. Client tests put a function into Http.Local, which plays the web,
 * and run the World until an effect shows. Server tests give a WebApi a few small endpoints, call
 * AnswerAsync, let the TestServer work with Pass and only then look at the answer.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class WebTests
{
    [AvaloniaFact]
    public void A_post_is_tried_again_until_the_game_answers()
    {
        using var world = new World();
        var log = new List<string>();
        // Each entry is a status of three digits, a space and the body, which the slices below
        // take apart.
        string[] answers = ["500 {}", "200 {\"OperationCode\":\"GiftCode\",\"Error\":{\"ErrorCode\":4,\"ErrorMessage\":\"GiftCodeHasUsed\"}}"];
        int posts = 0;
        Http.Local = (_, address, body, _) =>
        {
            // The first post gets the 500 and later ones the second entry, because the index stops
            // at 1.
            string answer = answers[Math.Min(posts++, 1)];
            log.Add($"{address.AbsolutePath} {body}");
            return Task.FromResult(new HttpReply((HttpStatusCode)int.Parse(answer[..3]), Encoding.UTF8.GetBytes(answer[4..])));
        };
        GameManager.instance.dataCenter.UTCTimeMilliseconds = 1_000_000;
        var api = AWSManager.Instance;
        // A listener that throws must not keep the next one from hearing the message.
        api.AddOperationListener("GiftCode", static _ => throw new InvalidOperationException());
        api.AddOperationListener("GiftCode", p => log.Add(p.Error!.ErrorMessage));
        string? second = null;
        world.Game.Loop.Enter(async () =>
        {
            var first = api.SendRequestAsync("GiftCode/7", "{}");
            // The first call is still running, so this equal one ends with an empty text and posts
            // nothing. The two posts in the log are the first call's own: the failed one and its
            // repeat.
            second = await api.SendRequestAsync("GiftCode/7", "{}");
            await first;
        });
        world.WaitUntil(() => log.Contains("GiftCodeHasUsed"));
        Assert.Equal("", second);
        Assert.Equal(Enumerable.Repeat($"/api/{GameManager.instance.serverConfig.appVersion}/GiftCode/7 {{}}", 2).Append("GiftCodeHasUsed"), log);
        // At least one second has passed on the loop's clock, so the repeat did not follow the
        // failure at once.
        Assert.InRange(world.Game.Loop.Time, 1, 60);

        // The counter is already past 0, so the next post gets this entry. Content listeners go by
        // the name inside Content and receive the operation's name with the JSON of that part.
        answers[1] = "200 {\"OperationCode\":\"Mail\",\"Content\":{\"Currency\":{\"Coin\":5}}}";
        api.AddContentListener("Currency", (name, value) => log.Add($"{name} {value}"));
        world.Game.Loop.Enter(() => _ = api.SendRequestAsync("Mail/7", "{}"));
        world.WaitUntil(() => log[^1] == "Mail {\"Coin\":5}");
    }

    /// <summary>
    /// A player's address must carry his own id along with his own credential; a missing id,
    /// another id or a wrong credential gives 403. Endpoints for anyone work without an id, but
    /// naming one still demands the proof. The wrong method, an unknown endpoint and a path leading
    /// out of the files give 404.
    /// </summary>
    [Theory]
    [InlineData("POST", "/api/1/Mail/{own}", "own", 200)]
    [InlineData("POST", "/api/1/Mail/{other}", "own", 403)]
    [InlineData("POST", "/api/1/Mail", "own", 403)]
    [InlineData("POST", "/api/1/Mail/{own}", "wrong", 403)]
    [InlineData("POST", "/api/1/Mail/{own}", null, 403)]
    [InlineData("POST", "/api/1/SendFeedback/", null, 200)]
    [InlineData("POST", "/api/1/SendFeedback/{own}", null, 403)]
    [InlineData("POST", "/api/1/admin/Close", "own", 403)]
    [InlineData("GET", "/api/1/Mail/{own}", "own", 404)]
    [InlineData("POST", "/api/1/Nothing", "own", 404)]
    [InlineData("GET", "/files/../server.db", null, 404)]
    public async Task The_address_never_tells_who_asks(string method, string path, string? proof, int status)
    {
        using var server = new TestServer();
        var reply = server.Call().Ask(OperationCode.Login);
        string own = (string)reply.Parameters[PlayerParameterCode.UserId]!;
        // "own" stands for the credential from the login; other texts and null are passed on as
        // they are.
        string? credential = proof == "own" ? (string)reply.Parameters[PlayerParameterCode.WebCredential]! : proof;
        var api = new WebApi(server.Game, [
            new("Mail", static c => new JsonObject { ["Name"] = c.Player.DisplayName }),
            new("SendFeedback", static _ => null, WebAccess.Anyone),
            new("admin/Close", static _ => null, WebAccess.Staff),
        ]);
        var answer = api.AnswerAsync(method, path.Replace("{own}", own).Replace("{other}", "2"), credential, "{}");
        // Lets the server's game work through the call before its answer is awaited.
        server.Pass(0);
        Assert.Equal(status, (await answer).Status);
    }

    /// <summary>
    /// Half a surrogate pair, in a value or in a name, a repeated name, a list at the top and a
    /// cut-off text are refused with 400. The complete pair passes, and an empty body counts as a
    /// request without fields.
    /// </summary>
    [Theory]
    [InlineData("""{"Text": "\ud800"}""", 400)]
    [InlineData("""{"\ud800": 1}""", 400)]
    [InlineData("""{"Text": "a", "Text": "b"}""", 400)]
    [InlineData("[1]", 400)]
    [InlineData("{", 400)]
    [InlineData("""{"Text": "\ud83d\ude00"}""", 200)]
    [InlineData("", 200)]
    public async Task A_body_that_makes_no_sense_is_refused_and_no_mistake_of_the_server(string body, int status)
    {
        using var server = new TestServer();
        // A refused body must not be reported as a failure of the server, so any report fails the
        // test.
        server.Game.Failed = static e => Assert.Fail(e.Message);
        var api = new WebApi(server.Game, [new("Echo", static c => new JsonObject { ["Text"] = c.Text("Text") }, WebAccess.Anyone)]);
        var answer = api.AnswerAsync("POST", "/api/1/Echo", null, body);
        server.Pass(0);
        Assert.Equal(status, (await answer).Status);
    }

    /// <summary>However much somebody asks at once, the others are answered in between; so it is with callers from one place who prove no name.</summary>
    [Fact]
    public void Nobody_keeps_the_others_waiting()
    {
        using var server = new TestServer();
        CustomParameter greedy = server.Call().Login(), other = server.Call().Login();
        var answered = new List<string?>();
        var api = new WebApi(server.Game, [new("Ask", c =>
        {
            // Notes the caller before throwing, so the second call appears in the order although
            // it fails.
            answered.Add(c.Account?.Id);
            return answered.Count == 2 ? throw new InvalidOperationException("An answer that fails holds up nobody.") : null;
        }, WebAccess.Anyone)]);
        server.Game.Failed = static _ => { };
        string? first = greedy.GetString(PlayerParameterCode.WebCredential), second = other.GetString(PlayerParameterCode.WebCredential);
        (string? Credential, string Place)[] calls = [(first, "1"), (first, "2"), (first, "1"), ("made up", "1"), (null, "1"), (second, "1")];
        Array.ForEach(calls, c => _ = api.AnswerAsync("POST", "/api/1/Ask", c.Credential, "{}", c.Place));
        server.Pass(0);
        var (a, b) = (greedy.GetString(PlayerParameterCode.UserId), other.GetString(PlayerParameterCode.UserId));
        Assert.Equal([a, null, b, a, null, a], answered);
    }

    [Fact]
    public async Task A_call_that_is_refused_keeps_nothing()
    {
        using var server = new TestServer();
        string id = (string)server.Call().Ask(OperationCode.Login).Parameters[PlayerParameterCode.UserId]!;
        var account = server.Game.Accounts.Find(id)!;
        // The throw depends on the balance having changed, so error 7 in the answer shows that the
        // coins had been added before the refusal.
        var api = new WebApi(server.Game, [new("Gift", _ => account.ChangeBalance(CurrencyType.Coin, 5, "Test") > 0 ? throw new Velmora.Server.WebException(7, "Used") : null, WebAccess.Anyone)]);
        var answer = api.AnswerAsync("POST", "/api/1/Gift", null, "{}");
        server.Pass(0);
        Assert.Contains("\"ErrorCode\":7", Encoding.UTF8.GetString((await answer).Body));
        // Back at the starting balance: the five coins were undone together with the refused call.
        Assert.Equal(50_000, account[CurrencyType.Coin]);
    }

    [Fact]
    public async Task A_credential_stays_off_open_lines()
    {
        _ = new Loop();
        var api = new AWSManager { Credential = "secret" };
        foreach (var (address, isProven) in new[] { ("https://play.example/api", true), ("http://127.0.0.1:5/api", true), ("http://play.example/api", false), ("nonsense", false) })
        {
            // The credential goes out over https or to the own machine. Plain http to another host
            // and a text that is no address get no headers.
            Assert.Equal(isProven, api.Options(address).Headers != null);
        }

        using var server = new TestServer();
        // Declared after the server and therefore disposed before it, so the web side stops while
        // its game still exists.
        await using var web = await WebServer.StartAsync(server.Game.Web);
        byte[] table = await new HttpClient().GetByteArrayAsync($"{web.Urls.First()}/files/localization/English.xml", TestContext.Current.CancellationToken);
        // The table is served as UTF-16; read as UTF-8 the search text would not be found.
        Assert.Contains("<string name=\"general_confirm_btn\">", Encoding.Unicode.GetString(table));
    }

    [AvaloniaFact]
    public void A_portrait_from_elsewhere_is_fetched_once_for_all_who_show_it()
    {
        using var world = new World();
        var asked = new List<string>();
        using var file = new MemoryStream();
        Content.Open("portrait/05.webp")!.CopyTo(file);
        Http.Local = (_, address, _, _) =>
        {
            // Fetches may overlap, and a List cannot take writes from several threads at once.
            lock (asked)
            {
                asked.Add(address.Host);
            }

            return Task.FromResult(new HttpReply(HttpStatusCode.OK, address.Host == "good.example" ? file.ToArray() : "<html>"u8.ToArray()));
        };
        // Two equal links, one host that answers with a page instead of a picture, and one link
        // that is no web address.
        string[] links = ["https://good.example/1", "https://good.example/1", "https://bad.example/1", "file:///etc/hostname"];
        UserAvatar[] avatars = [.. links.Select(static link => new UserAvatar { AvatarType = UserAvatarType.Custom, Value = link })];
        var usual = IngameManager.instance.avatarConfigGame.selectAvatarItems[0].Spr;
        // While the pictures are on their way, each avatar shows the usual portrait.
        world.Game.Loop.Enter(() => Assert.All(avatars, avatar => Assert.Same(usual, avatar.Spr)));
        world.WaitUntil(() => avatars.All(static a => !a.IsLoading));
        // The equal links led to one request, and the file link to none.
        Assert.Equal(["bad.example", "good.example"], asked.Order());
        Assert.NotSame(usual, avatars[0].Spr);
        // The second avatar shares the fetched picture; the unreadable answer and the file link
        // stay with the usual one.
        Assert.Equal([avatars[0].Spr, usual, usual], avatars[1..].Select(static a => a.Spr));
    }
}
