using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What ends or interrupts the session.</summary>
public sealed partial class PhotonNetworkAPI
{
    private void BeginRepair(CustomParameter e)
    {
        if (!e.Need<bool>(RepairKey.IsRepairing))
        {
            return;
        }

        RepairingPopup.TsRepairing = e.Need<long>(RepairKey.TsEnd);
        PopupManager.HideAllPopup();
        ForgetRoom();
        PopupManager.ShowPopup(PopupType.SelectLogin);
    }

    private static void EndForOtherLogin()
    {
        // Whoever lost the link and came back by himself would throw the player out where he plays now.
        NetworkingPeer.Leave();
        EndSession("popup_notification_title", "popup_account_kickedout", static () =>
        {
            SelectLoginPopup.LastLoginType = LoginType.NONE;
            PopupManager.HideAllPopup();
            Game.Quit();
        });
    }

    private static void EndForDisconnect()
    {
        if (Data.IsLogInAs)
        {
            // There is nobody left to look at, or no right to do so: staff are themselves again.
            LogInAsStrip.Return();
            return;
        }

        EndSession("popup_error_title", "popup_error_disconnect", static () =>
        {
            PopupManager.HideAllPopup();
            NetworkingPeer.Reconnect();
            PopupManager.ShowPopup(PopupType.SelectLogin);
        });
        PopupManager.ShowLoading(false);
    }

    private static void EndSession(string title, string text, Action onAccept) => PopupManager.MessageBox(
        LocalizationManager.GetText(title),
        LocalizationManager.GetText(text),
        false,
        [
            new ButtonOption
            {
                ButtonName = LocalizationManager.GetText("general_accept_btn"),
                ButtonOnClick = () =>
                {
                    StopMatching();
                    onAccept();
                },
            },
        ]);
}
