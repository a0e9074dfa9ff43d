/*
 * Runs the Http client against a real web server on this machine. InitializeAsync starts the
 * server, Answer serves its paths, and DisposeAsync stops it and deletes the download folder.
 * Tests steer the server through fields: BreakOff sets cutAfter and arrived, Answer cuts the next
 * /pack accordingly, and ranges keeps the Range header of the /pack requests in order.
 */
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class HttpTests : IAsyncLifetime
{
    /// <summary>
    /// The download has a folder to itself, so that leftovers beside it can be counted.
    /// </summary>
    private readonly string file = Path.Combine(Directory.CreateTempSubdirectory("http-").FullName, "pack");
    private readonly List<string?> ranges = [];
    private WebApplication server = null!;
    /// <summary>
    /// The bytes run 0, 2, 4, 7, 9 and repeat after 768. As 100,000 is no multiple of that, a rest
    /// joined from the wrong place shows.
    /// </summary>
    private byte[] pack = Enumerable.Range(0, 300_000).Select(static i => (byte)(i * 7 / 3)).ToArray();
    private DateTimeOffset changed = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
    /// <summary>
    /// At its greatest value nothing is cut, as it is not below the pack's length.
    /// </summary>
    private int cutAfter = int.MaxValue;
    private TaskCompletionSource arrived = new();

    private string Root => server.Urls.First();
    private static CancellationToken Cancel => TestContext.Current.CancellationToken;

    public async ValueTask InitializeAsync()
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        // Port 0 lets the system choose a free one; Root can name it only once the server has
        // started.
        builder.WebHost.UseUrls("http://127.0.0.1:0");
        server = builder.Build();
        server.Run(Answer);
        await server.StartAsync(Cancel);
    }

    [Fact]
    public async Task A_download_goes_on_where_it_broke_off()
    {
        await BreakOff(100_000);
        Assert.False(File.Exists(file));
        await Http.DownloadAsync(Root + "/pack", file, cancel: Cancel);
        // The first request asks for everything, hence the null; the second only for what is
        // missing.
        Assert.Equal([null, "bytes=100000-"], ranges);
        Assert.Equal(pack, await File.ReadAllBytesAsync(file, Cancel));

        await BreakOff(50_000);
        // The pack changes behind the 50,000 bytes already kept, so these must be thrown away and
        // not joined to the new ones.
        Array.Reverse(pack);
        changed += TimeSpan.FromDays(1);
        await Http.DownloadAsync(Root + "/pack", file, cancel: Cancel);
        Assert.Equal(pack, await File.ReadAllBytesAsync(file, Cancel));
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(file)!));
    }

    [Theory]
    [InlineData("/endless")]
    [InlineData("/pack")]
    [InlineData("/silent")]
    [InlineData("file:///etc/hostname")]
    [InlineData("pack")]
    public async Task What_takes_too_much_or_is_no_web_address_fails(string address)
    {
        // Both /endless and the 300,000 bytes of /pack exceed the limit, and /silent outlasts the
        // second. ThrowsAsync wants exactly this type, so a bare cancellation would not do.
        var options = new HttpOptions { Limit = 200_000, Timeout = TimeSpan.FromSeconds(1) };
        await Assert.ThrowsAsync<HttpRequestException>(() => Http.GetAsync(address[0] == '/' ? Root + address : address, options, Cancel));
    }

    [Fact]
    public async Task An_answer_of_any_status_comes_back_whole()
    {
        // The path /echo falls to the default branch of Answer, which replies with status 400:
        // that must come back as a reply, not as an exception.
        var reply = await Http.PostJsonAsync(Root + "/echo", "{\"name\":\"Ánh\"}", new HttpOptions { Headers = new Dictionary<string, string> { ["X-Sign"] = "s" } }, Cancel);
        Assert.Equal((HttpStatusCode.BadRequest, false, "s application/json; charset=utf-8 {\"name\":\"Ánh\"}"), (reply.Status, reply.IsSuccess, reply.Text));
    }

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    /// <summary>The line breaks once so many bytes have arrived.</summary>
    private async Task BreakOff(int bytes)
    {
        (cutAfter, arrived) = (bytes, new());
        var progress = new Progress<double>(part =>
        {
            // Progress comes as a fraction, so it is rounded back to whole bytes before it is
            // compared.
            if (Math.Round(part * pack.Length) == bytes)
            {
                arrived.SetResult();
            }
        });
        await Assert.ThrowsAsync<HttpRequestException>(() => Http.DownloadAsync(Root + "/pack", file, new() { Progress = progress }, Cancel));
    }

    private async Task Answer(HttpContext context)
    {
        switch (context.Request.Path)
        {
            case "/pack" when cutAfter < pack.Length:
                // The full length is promised, so the client can tell that the body stopped short.
                context.Response.ContentLength = pack.Length;
                context.Response.GetTypedHeaders().LastModified = changed;
                ranges.Add(context.Request.Headers.Range);
                await context.Response.Body.WriteAsync(pack.AsMemory(0, cutAfter));
                await context.Response.Body.FlushAsync();
                // Aborting sooner could lose bytes still under way, and the next range would not
                // start at the expected number.
                await arrived.Task;
                // Lifted before the abort, so that the request that follows gets a whole answer.
                cutAfter = int.MaxValue;
                context.Abort();
                break;
            case "/pack":
                ranges.Add(context.Request.Headers.Range);
                // Answers a range with just that part, or with the whole pack if the client's
                // If-Range date is older than changed.
                await TypedResults.Bytes(pack, enableRangeProcessing: true, lastModified: changed).ExecuteAsync(context);
                break;
            case "/endless":
                while (!context.RequestAborted.IsCancellationRequested)
                {
                    await context.Response.Body.WriteAsync(pack);
                }

                break;
            case "/silent":
                // Ends quietly as soon as the client gives up.
                await Task.Delay(TimeSpan.FromSeconds(20), context.RequestAborted).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                break;
            default:
                context.Response.StatusCode = 400;
                string body = await new StreamReader(context.Request.Body).ReadToEndAsync();
                await context.Response.WriteAsync($"{context.Request.Headers["X-Sign"]} {context.Request.ContentType} {body}");
                break;
        }
    }
}
