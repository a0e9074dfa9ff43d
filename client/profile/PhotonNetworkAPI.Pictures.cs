using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Portraits that lie elsewhere, each fetched once for all who show it.</summary>
public sealed partial class PhotonNetworkAPI
{
    private const long LargestPicture = 4 << 20;
    private const int WidestPicture = 512;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);

    /// <summary>How many are fetched at a time: a chat full of strangers must not hold up the game.</summary>
    private readonly SemaphoreSlim pictureRoads = new(5);

    /// <summary>Where portraits of other places are, a setting of the deployment; without one the game's own server shows some.</summary>
    public static string FacebookPictures { get => field.Length > 0 ? field : WebPages.Whole("photo/"); set; } = "";

    /// <summary>Where stored portraits are, a setting of the deployment; without one they stay the built-in one.</summary>
    public static string StoredPictures { get; set; } = "";

    /// <summary>Finds the picture of a portrait that is not built in and puts it there, now or when it has come.</summary>
    public void GetTextureForProfilePicture(UserAvatar userAvatar)
    {
        userAvatar.nameSkin = "";
        var cache = GameManager.instance.gameCache;
        switch (userAvatar.AvatarType)
        {
            case UserAvatarType.Facebook:
                Fetch(userAvatar, cache.textureFBCache, userAvatar.Value, FacebookPicture(userAvatar.Value));
                break;
            case UserAvatarType.Custom:
                Fetch(userAvatar, cache.textureURLCache, userAvatar.Value, userAvatar.Value);
                break;
            case UserAvatarType.Firebase:
                string address = $"{StoredPictures}{Uri.EscapeDataString(Uri.UnescapeDataString(userAvatar.Value))}?alt=media";
                Fetch(userAvatar, cache.textureURLCache, address, address);
                break;
        }
    }

    /// <summary>The address of a portrait in another place. The id is escaped, so it can't lead anywhere else.</summary>
    internal static string FacebookPicture(string id) => $"{FacebookPictures}{Uri.EscapeDataString(id)}/picture?type=large";

    private static void Fetch(UserAvatar avatar, Dictionary<string, CacheItem<Bitmap>> cache, string key, string address)
    {
        if (!cache.TryGetValue(key, out var picture))
        {
            cache[key] = picture = new CacheItem<Bitmap>();
            if (avatar.AvatarType == UserAvatarType.Facebook)
            {
                GameManager.instance.gameCache.EnqueueTextureFB(key, false);
            }

            _ = Load(cache, key, picture, address);
        }

        if (picture.Data is { } known)
        {
            avatar.Spr = known;
            return;
        }

        avatar.IsLoading = true;
        string value = avatar.Value;
        void Take()
        {
            picture.onValueChange -= Take;

            // The portrait may have been changed since.
            if (avatar.Value == value)
            {
                avatar.IsLoading = false;
                avatar.Spr = picture.Data ?? IngameManager.instance.avatarConfigGame.selectAvatarItems[0].Spr;
            }
        }

        picture.onValueChange += Take;
    }

    /// <summary>A failure is told too, as no picture, and forgotten, so that the next one who asks tries again.</summary>
    private static async Task Load(Dictionary<string, CacheItem<Bitmap>> cache, string key, CacheItem<Bitmap> picture, string address)
    {
        var roads = instance.pictureRoads;
        await roads.WaitAsync();
        var loaded = await GetPictureFromLink(address);
        roads.Release();
        if (loaded == null)
        {
            cache.Remove(key);
        }

        picture.Data = loaded;
    }

    /// <summary>A picture from the web; none for whatever is no picture.</summary>
    /// <param name="width">The width to which the picture is scaled while it is read.</param>
    public static async Task<Bitmap?> GetPictureFromLink(string address, int width = WidestPicture, IProgress<double>? progress = null)
    {
        try
        {
            var reply = await Http.GetAsync(address, new HttpOptions { Limit = LargestPicture, Timeout = Patience, Progress = progress });
            return reply.IsSuccess ? await Task.Run(() => Bitmap.DecodeToWidth(new MemoryStream(reply.Body), width)) : null;
        }
        catch (Exception e) when (e is HttpRequestException or ArgumentException or InvalidOperationException or IOException)
        {
            Log.Info($"A portrait did not come: {e.Message}");
            return null;
        }
    }
}
