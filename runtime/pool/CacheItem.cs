namespace Velmora.Runtime;

/// <summary>A cached value that gets stale, by the loop's game time.</summary>
public sealed class CacheItem<T>
{
    public CacheItem()
    {
    }

    public CacheItem(T data) => Data = data;

    /// <summary>Raised at every set, also of an equal value.</summary>
    public event Action? onValueChange;

    public T? Data
    {
        get;
        set
        {
            field = value;
            onValueChange?.Invoke();
        }
    }

    /// <summary>When it gets stale; an entry that was never given a time is.</summary>
    public double expireTimer { get; private set; } = -1;

    public string id { get; set; } = "";

    /// <summary>Of the last use.</summary>
    public double timeStamp { get; set; }

    public bool isBigSize { get; set; }

    public bool IsNull() => Data == null;

    public void SetTimeOut(double seconds) => expireTimer = Loop.Current.Time + seconds;

    public bool IsExpire() => expireTimer < Loop.Current.Time;
}
