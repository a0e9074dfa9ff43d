using System.Net;
using System.Net.Http.Headers;
using System.Security.Authentication;
using System.Text;

namespace Velmora.Runtime;

/// <summary>What a request may take, and what it carries.</summary>
public sealed record HttpOptions
{
    public static readonly HttpOptions Default = new();

    /// <summary>For the whole answer; for a download, for each piece of it.</summary>
    public TimeSpan Timeout { get; init; } = TimeSpan.FromSeconds(30);

    /// <summary>The largest answer in bytes, counted while it comes in.</summary>
    public long Limit { get; init; } = 16 << 20;

    public IReadOnlyDictionary<string, string>? Headers { get; init; }

    /// <summary>Gets 0 to 1 while the answer comes in, if the server tells its length. Make a <see cref="Progress{T}"/> in the loop and it is told there.</summary>
    public IProgress<double>? Progress { get; init; }
}

/// <summary>An answer of whatever status.</summary>
public sealed record HttpReply(HttpStatusCode Status, byte[] Body)
{
    public bool IsSuccess => (int)Status is >= 200 and < 300;
    public string Text => Encoding.UTF8.GetString(Body);
}

/// <summary>
/// The one HTTP client. Awaited inside the loop, an answer comes back inside the loop. A server that can't be reached, takes too long
/// or sends too much throws <see cref="HttpRequestException"/>; only the caller's own cancelling throws <see cref="OperationCanceledException"/>.
/// </summary>
public static class Http
{
    private const int PieceSize = 64 << 10;
    private static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(15),
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        MaxAutomaticRedirections = 5,
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// <summary>Answers in the place of the network: a test's own server.</summary>
    public static Func<HttpMethod, Uri, string, HttpOptions, Task<HttpReply>>? Local { get; set; }

    public static Task<HttpReply> GetAsync(string address, HttpOptions? options = null, CancellationToken cancel = default) =>
        SendAsync(HttpMethod.Get, address, null, options, cancel);

    public static Task<HttpReply> PostJsonAsync(string address, string json, HttpOptions? options = null, CancellationToken cancel = default) =>
        SendAsync(HttpMethod.Post, address, new StringContent(json, Encoding.UTF8, "application/json"), options, cancel);

    /// <summary>
    /// Downloads to a file, which appears once it is whole. What an interrupted download left in "FILE.part" is continued,
    /// unless the server's file has changed since.
    /// </summary>
    public static Task DownloadAsync(string address, string file, HttpOptions? options = null, CancellationToken cancel = default) =>
        Guard(options ?? HttpOptions.Default, cancel, async limit =>
        {
            string part = file + ".part";
            long have = File.Exists(part) && File.GetLastWriteTimeUtc(part) > DateTime.UnixEpoch ? new FileInfo(part).Length : 0;
            using var request = Request(HttpMethod.Get, address, null, limit.Options);
            if (have > 0)
            {
                request.Headers.Range = new RangeHeaderValue(have, null);
                request.Headers.IfRange = new RangeConditionHeaderValue(new DateTimeOffset(File.GetLastWriteTimeUtc(part)));
            }

            using var answer = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
            if (have > 0 && answer.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable)
            {
                File.Delete(part);
            }

            answer.EnsureSuccessStatusCode();
            bool isPart = answer.StatusCode == HttpStatusCode.PartialContent;
            if (isPart && answer.Content.Headers.ContentRange?.From != have)
            {
                throw new HttpRequestException("The server sent another part of the file.");
            }

            await SaveAsync(answer, part, isPart ? have : 0, limit).ConfigureAwait(false);
            File.Move(part, file, overwrite: true);
            return true;
        });

    private static Task<HttpReply> SendAsync(HttpMethod method, string address, HttpContent? body, HttpOptions? options, CancellationToken cancel) =>
        Local is { } local ? AskAsync(local, method, address, body, options ?? HttpOptions.Default) : Guard(options ?? HttpOptions.Default, cancel, async limit =>
        {
            using var request = Request(method, address, body, limit.Options);
            using var answer = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
            using var content = new MemoryStream();
            await CopyAsync(answer, content, 0, limit, static _ => { }).ConfigureAwait(false);
            return new HttpReply(answer.StatusCode, content.ToArray());
        });

    /// <summary>Asks the test's own server. The answer never comes at once, as with a real network.</summary>
    private static async Task<HttpReply> AskAsync(
        Func<HttpMethod, Uri, string, HttpOptions, Task<HttpReply>> local, HttpMethod method, string address, HttpContent? body, HttpOptions options)
    {
        await Task.Yield();
        using var request = Request(method, address, body, options);
        return await local(method, request.RequestUri!, body == null ? "" : await body.ReadAsStringAsync(), options);
    }

    private static HttpRequestMessage Request(HttpMethod method, string address, HttpContent? body, HttpOptions options)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http"))
        {
            throw new HttpRequestException("Not a web address.");
        }

        var request = new HttpRequestMessage(method, uri) { Content = body };
        foreach (var (name, value) in options.Headers ?? new Dictionary<string, string>())
        {
            request.Headers.Add(name, value);
        }

        return request;
    }

    private static async Task SaveAsync(HttpResponseMessage answer, string part, long have, Limit limit)
    {
        try
        {
            await using var to = new FileStream(part, have > 0 ? FileMode.Append : FileMode.Create, FileAccess.Write);
            await CopyAsync(answer, to, have, limit, static l => l.Renew()).ConfigureAwait(false);
        }
        finally
        {
            // The date tells the next attempt which version of the file this is a part of; without one it starts anew.
            File.SetLastWriteTimeUtc(part, (answer.Content.Headers.LastModified ?? DateTimeOffset.UnixEpoch).UtcDateTime);
        }
    }

    private static async Task CopyAsync(HttpResponseMessage answer, Stream to, long have, Limit limit, Action<Limit> onPiece)
    {
        long? whole = answer.Content.Headers.ContentLength + have;
        if (whole > limit.Options.Limit)
        {
            throw new HttpRequestException($"The answer has {whole} bytes, more than {limit.Options.Limit}.");
        }

        await using var from = await answer.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
        byte[] piece = new byte[PieceSize];
        for (int n; (n = await from.ReadAsync(piece, limit.Token).ConfigureAwait(false)) > 0;)
        {
            have += n;
            if (have > limit.Options.Limit)
            {
                throw new HttpRequestException($"The answer has more than {limit.Options.Limit} bytes.");
            }

            await to.WriteAsync(piece.AsMemory(0, n), limit.Token).ConfigureAwait(false);
            onPiece(limit);
            if (whole > 0)
            {
                limit.Options.Progress?.Report((double)have / whole.Value);
            }
        }
    }

    /// <summary>Runs a request under its time-out and gives every way to fail one kind of exception.</summary>
    private static async Task<T> Guard<T>(HttpOptions options, CancellationToken cancel, Func<Limit, Task<T>> run)
    {
        using var limit = new Limit(options, cancel);
        try
        {
            return await Task.Run(() => run(limit), limit.Token).ConfigureAwait(false);
        }
        catch (OperationCanceledException e) when (!cancel.IsCancellationRequested)
        {
            throw new HttpRequestException($"No answer within {options.Timeout.TotalSeconds} s.", e);
        }
        catch (IOException e)
        {
            throw new HttpRequestException("The transfer broke off.", e);
        }
        catch (HttpRequestException e) when (e.InnerException is AuthenticationException cause)
        {
            throw new HttpRequestException($"The connection is not secure: {cause.Message}", e);
        }
    }

    private sealed class Limit : IDisposable
    {
        private readonly CancellationTokenSource source;

        public Limit(HttpOptions options, CancellationToken cancel)
        {
            Options = options;
            source = CancellationTokenSource.CreateLinkedTokenSource(cancel);
            Renew();
        }

        public HttpOptions Options { get; }
        public CancellationToken Token => source.Token;

        public void Renew() => source.CancelAfter(Options.Timeout);

        public void Dispose() => source.Dispose();
    }
}
