using System.Globalization;
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>A player's portrait: a built-in one, or a picture that has to be fetched.</summary>
public sealed class UserAvatar
{
    public static readonly RecordMap<UserAvatar> Keys = new RecordMap<UserAvatar>()
        .Byte(Code.AvatarType, static r => (int)r.AvatarType, static (r, v) => r.AvatarType = (UserAvatarType)v)
        .Text(Code.Value, static r => r.Value, static (r, v) => r.Value = v);

    private const string Unknown = "object/person.webp";

    private Bitmap? spr;

    public UserAvatar() => Value = "0";

    public event Action? OnUpdateTexture;

    public UserAvatarType AvatarType { get; set; }

    /// <summary>The number of a built-in portrait; for others the name under which the picture is found.</summary>
    public string Value
    {
        get;
        set
        {
            bool isOther = field != value;
            (field, IsLoading) = (value, false);
            if (IngameManager.instance != null)
            {
                ShowBuiltIn(isOther);
            }
        }
    }

    /// <summary>The picture; until it has come, the built-in portrait.</summary>
    public Bitmap? Spr
    {
        get => Fetched ?? Item?.Spr ?? (IngameManager.instance == null ? null : Content.Picture(Unknown));
        set => Observable.Change(ref spr, value, OnUpdateTexture);
    }

    /// <summary>The skin of an animated portrait; empty for a still one.</summary>
    public string nameSkin { get; set => Observable.Change(ref field, value, OnUpdateTexture); } = "";

    /// <summary>The picture is being fetched.</summary>
    public bool IsLoading { get; set; }

    /// <summary>The built-in portrait. It is the first one when the value is no number, or one outside the table.</summary>
    public SelectAvatarItem? Item { get; private set; }

    /// <summary>The picture, loaded without making the frame wait.</summary>
    public async Task<Bitmap?> GetSprite() => Fetched ?? await (Item?.GetSprite() ?? Task.FromResult<Bitmap?>(null));

    /// <summary>The picture from elsewhere. The first look at it starts the download; <see cref="OnUpdateTexture"/> is raised when it is here.</summary>
    private Bitmap? Fetched
    {
        get
        {
            if (AvatarType != UserAvatarType.Basic && spr == null && !IsLoading && IngameManager.instance != null)
            {
                Api.GetTextureForProfilePicture(this);
            }

            return spr;
        }
    }

    public void ForceUpdate() => OnUpdateTexture?.Invoke();

    /// <param name="isOther">The portrait was another one before. One from elsewhere has the same built-in one as a player of whom nothing is known yet.</param>
    private void ShowBuiltIn(bool isOther)
    {
        int index = int.TryParse(Value, CultureInfo.InvariantCulture, out int number) ? number : 0;
        var item = IngameManager.instance.avatarConfigGame.GetAvatarItem(index);
        if (isOther || item != Item || spr != null)
        {
            (Item, spr) = (item, null);
            OnUpdateTexture?.Invoke();
        }

        nameSkin = item.NameSkinAnimation;
    }
}
