using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The portraits that players choose from; a player's record names one by its place.</summary>
public sealed class AvatarConfigGame
{
    public AvatarConfigGame()
    {
        Catalogue.Table(ConfigGameType.SelectAvatarItemConfigVersion2, selectAvatarItems, SelectAvatarItem.Keys, static () => GameAssetManager.instance.onInitedAvatarDataFromConfig?.Invoke());
        Api.AddPlayerParameterListener(PlayerParameterCode.UserSelectAvatarItemJson, OnReceiveUserSelectAvartaItemInfo);
    }

    /// <summary>The server has told which ones the player owns.</summary>
    public Action? onChangedAvatars;

    public List<SelectAvatarItem> selectAvatarItems { get; } = [];

    public SelectAvatarItem GetAvatarItem(int index) => Catalogue.At(selectAvatarItems, index);

    public void OnReceiveUserSelectAvartaItemInfo(object? value)
    {
        if (Catalogue.ReadOwned(value) is { } owned)
        {
            selectAvatarItems.ForEach(r => r.Owned = owned.Contains(r.Id.ToString(CultureInfo.InvariantCulture)));
        }

        onChangedAvatars?.Invoke();
    }
}

public sealed partial class IngameManager
{
    public AvatarConfigGame avatarConfigGame { get; } = new();
}
