/*
 * Fills the card of one player, found by the user id that must come as a string in data[0], and
 * points the throw list at that player.
 */
namespace Velmora.Client;

/// <summary>Another player at the table, and what to throw there.</summary>
public partial class ThrowCardPopup : PopupBase
{
    public ThrowCardPopup() => InitializeComponent();

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        var user = PhotonNetworkAPI.instance.GetUserUnitFromUserId((string)data[0]!);
        uIAvatar.Init(user);
        displayNameTxt.Text = user.DisplayName;
        coinTxt.Text = CommonHelper.CoinToString(user.UserCurrency.Coin);
        selectTomatoController.Show(user.UserId);
    }
}
