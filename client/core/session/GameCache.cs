using Avalonia.Media.Imaging;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the client has learnt of other players: their records, and the portraits that were fetched from elsewhere.</summary>
public sealed partial class GameCache
{
    private const int MostPictures = 100;
    private const double BigLife = 600;
    private const double SmallLife = 900;

    private readonly Queue<CacheItem<Bitmap>> queueDestroyTextureFB = new();
    private Routine? coCooltime;

    /// <summary>By user id. An entry that is out of date is filled again, never dropped: rows share its record.</summary>
    public Dictionary<string, CacheItem<UserUnit>> userUnitCache { get; } = [];

    public Dictionary<string, CacheItem<Bitmap>> textureFBCache { get; } = [];
    public Dictionary<string, CacheItem<Bitmap>> textureFBBigSizeCache { get; } = [];

    /// <summary>By address, for the whole run.</summary>
    public Dictionary<string, CacheItem<Bitmap>> textureURLCache { get; } = [];

    /// <summary>The entry of a player; a new one holds a record with nothing but the id.</summary>
    public CacheItem<UserUnit> EntryOf(string userId) =>
        userUnitCache.TryGetValue(userId, out var entry) && entry.Data != null ? entry : userUnitCache[userId] = new(new UserUnit { UserId = userId });

    /// <summary>From now on the picture, which has just been added, goes when it is not used for a while.</summary>
    public void EnqueueTextureFB(string fbId, bool isBigSize)
    {
        if (!Pictures(isBigSize).TryGetValue(fbId, out var picture))
        {
            return;
        }

        (picture.id, picture.isBigSize, picture.timeStamp) = (fbId, isBigSize, Loop.Current.Time);
        queueDestroyTextureFB.Enqueue(picture);
        if (queueDestroyTextureFB.Count > MostPictures)
        {
            DropOldest();
        }

        if (coCooltime == null)
        {
            CoolTime();
        }
    }

    /// <summary>The picture is used now.</summary>
    public void RefreshTimeStamp(string id, bool isBigSize)
    {
        if (!Pictures(isBigSize).TryGetValue(id, out var picture))
        {
            return;
        }

        picture.timeStamp = Loop.Current.Time;
        if (queueDestroyTextureFB.TryPeek(out var oldest) && oldest == picture)
        {
            queueDestroyTextureFB.Enqueue(queueDestroyTextureFB.Dequeue());
            CoolTime();
        }
    }

    /// <summary>Waits for the end of the oldest picture.</summary>
    public void CoolTime()
    {
        coCooltime?.Dispose();
        coCooltime = null;
        if (queueDestroyTextureFB.TryPeek(out var oldest))
        {
            coCooltime = Loop.Current.Start(StartCooldown((oldest.isBigSize ? BigLife : SmallLife) - (Loop.Current.Time - oldest.timeStamp)));
        }
    }

    private Dictionary<string, CacheItem<Bitmap>> Pictures(bool isBigSize) => isBigSize ? textureFBBigSizeCache : textureFBCache;

    private IEnumerable<Wait> StartCooldown(double delay)
    {
        yield return delay;
        DropOldest();
        CoolTime();
    }

    /// <summary>Lets the picture go without disposing it: a row may still show it, and a disposed one would break its drawing.</summary>
    private void DropOldest()
    {
        var oldest = queueDestroyTextureFB.Dequeue();
        Pictures(oldest.isBigSize).Remove(oldest.id);
    }
}
