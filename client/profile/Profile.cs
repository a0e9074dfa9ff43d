namespace Velmora.Client;

/// <summary>The way from wherever a player is seen to the profile.</summary>
public static class Profile
{
    /// <param name="isAtTable">From a seat: things can be thrown there.</param>
    public static void Open(string userId, bool isAtTable = false)
    {
        if (userId == Me.UserId)
        {
            PopupManager.ShowPopup(PopupType.PlayerInfomation);
        }
        else if (userId.Length > 0)
        {
            PopupManager.ShowPopup(isAtTable ? PopupType.OtherP2PPlayerInfomation : PopupType.OtherPlayerInfomation, [userId]);
        }
    }
}
