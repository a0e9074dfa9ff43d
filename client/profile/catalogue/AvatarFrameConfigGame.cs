/*
 * Holds the tables of frames and titles, and gives out their rows once loading has been awaited.
 * The constructor fills both lists from the built-in configuration and listens for the server's
 * word on which frames are owned. That word only changes the Owned flags of rows already in the
 * list.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The frames that players choose from, and their titles.</summary>
public sealed class AvatarFrameConfigGame
{
    public AvatarFrameConfigGame()
    {
        Catalogue.Table(ConfigGameType.AvatarFrameItemConfigVersion2, avatarFrameItems, AvatarFrameItem.Keys, static () => GameAssetManager.instance.onInitedAvatarFrameDataFromConfig?.Invoke());
        Catalogue.Table(ConfigGameType.UserTitleItemConfigVersion2, userTitleItems, UserTitleItem.Keys, static () => GameAssetManager.instance.onInitedAvatarTitleDataFromConfig?.Invoke());
        Api.AddPlayerParameterListener(PlayerParameterCode.UserAvatarFrameItemJson, OnReceiveAvatarFrameItemInfo);
    }

    /// <summary>The server has told which frames the player owns.</summary>
    public Action? onChangedAvatarFrameItems;

    public List<AvatarFrameItem> avatarFrameItems { get; } = [];
    public List<UserTitleItem> userTitleItems { get; } = [];

    /// <summary>Gives a frame once its pictures are loaded; so do the methods below.</summary>
    public async Task<AvatarFrameItem> GetAvatarFrameItem(int index)
    {
        var frame = Catalogue.At(avatarFrameItems, index);
        await frame.LoadAsync();
        return frame;
    }

    public async Task<AvatarFrameItem?> GetAvatarFrameItemById(int id)
    {
        // Searches by Id and gives null when no row has it, whereas GetAvatarFrameItem takes a
        // place in the list and falls back to the first row.
        var frame = avatarFrameItems.Find(f => f.Id == id);
        await (frame?.LoadAsync() ?? Task.CompletedTask);
        return frame;
    }

    public async Task<UserTitleItem> GetUserTitleItem(int titleId)
    {
        var title = Catalogue.At(userTitleItems, titleId);
        await title.LoadAsset();
        return title;
    }

    public void OnReceiveAvatarFrameItemInfo(object? value)
    {
        // Null means that the value couldn't be read: the flags stay as they are, yet listeners
        // are still told. An empty list unmarks all but the free frames.
        if (Catalogue.ReadOwned(value) is { } owned)
        {
            avatarFrameItems.ForEach(r => r.Owned = owned.Contains(r.Id.ToString(CultureInfo.InvariantCulture)));
        }

        onChangedAvatarFrameItems?.Invoke();
    }
}

public sealed partial class IngameManager
{
    public AvatarFrameConfigGame avatarFrameConfigGame { get; } = new();
}
