namespace Velmora.Client;

/// <summary>Remembers when each distinct request was first sent, by its content.</summary>
internal sealed class DoubleTaps
{
    /// <summary>Milliseconds within which the same request is one, for most.</summary>
    public const int UsualWindow = 2000;

    /// <summary>The same may be asked as often as somebody likes.</summary>
    public const int NoWindow = -1;

    private readonly Dictionary<string, long> sent = [];

    private static long Now => Data.UTCTimeMilliseconds;

    /// <summary>The same went out within so many milliseconds.</summary>
    public bool Has(string content, int window)
    {
        if (!sent.TryGetValue(content, out long time))
        {
            return false;
        }

        // A time that lies ahead was written before the clock was set: it tells nothing.
        long passed = Now - time;
        if (passed >= 0 && passed <= window)
        {
            return true;
        }

        sent.Remove(content);
        return false;
    }

    public void Add(string content) => sent.TryAdd(content, Now);

    public void Clear() => sent.Clear();
}
