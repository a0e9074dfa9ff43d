using Avalonia.Media.Imaging;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A built-in portrait.</summary>
public sealed class SelectAvatarItem(string address, string nameSkinAnimation = "")
{
    /// <summary>Empty for a still picture.</summary>
    public string NameSkinAnimation { get; } = nameSkinAnimation;

    public Bitmap Spr => Content.Picture(address);

    public Task<Bitmap?> GetSprite() => Content.PictureAsync(address);
}

/// <summary>The portraits that players choose from; a player's record names one by its place.</summary>
public sealed class AvatarConfigGame
{
    public List<SelectAvatarItem> selectAvatarItems { get; } =
        [.. Content.Addresses.Where(static a => a.StartsWith("portrait/", StringComparison.Ordinal)).Order(StringComparer.Ordinal).Select(static a => new SelectAvatarItem(a))];
}

public sealed partial class IngameManager
{
    public AvatarConfigGame avatarConfigGame { get; } = new();
}
