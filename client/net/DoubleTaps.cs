using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Remembers when each distinct request was first sent, by its content.</summary>
internal sealed class DoubleTaps
{
    /// <summary>The milliseconds within which most requests count as a double tap when they are repeated.</summary>
    public const int UsualWindow = 2000;

    /// <summary>The request is never a double tap, however often it is repeated.</summary>
    public const int NoWindow = -1;

    private readonly Dictionary<string, long> sent = [];

    /// <summary>Real time: the server sets all other clocks now and then.</summary>
    private static long Now => (long)(Loop.Current.RealTime * 1000);

    /// <summary>The same request was sent within so many milliseconds.</summary>
    public bool Has(string content, int window)
    {
        if (!sent.TryGetValue(content, out long time))
        {
            return false;
        }

        if (Now - time <= window)
        {
            return true;
        }

        sent.Remove(content);
        return false;
    }

    public void Add(string content) => sent.TryAdd(content, Now);

    public void Clear() => sent.Clear();
}
