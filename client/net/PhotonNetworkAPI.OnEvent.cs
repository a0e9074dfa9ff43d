using Avalonia;
using Avalonia.Controls.ApplicationLifetimes;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Takes in what the server tells unasked, before anyone else hears of it.</summary>
public sealed partial class PhotonNetworkAPI
{
    private const byte ClockKey = 20;

    public void OnEvent(EventCode code, CustomParameter parameters)
    {
        switch (code)
        {
            case EventCode.OnEveryMinute when parameters.ContainsKey(ClockKey):
                Data.SetCurrentMillitime(parameters.GetLong(ClockKey));
                break;
            case EventCode.OnOtherPlayerConnect:
                EndSession("popup_notification_title", "popup_account_kickedout", static () =>
                {
                    SelectLoginPopup.LastLoginType = LoginType.NONE;
                    PopupManager.HideAllPopup();
                    (Application.Current?.ApplicationLifetime as IClassicDesktopStyleApplicationLifetime)?.Shutdown();
                });
                break;
            case EventCode.OnForceDisconnect:
                EndSession("popup_error_title", "popup_error_disconnect", static () =>
                {
                    PopupManager.HideAllPopup();
                    NetworkingPeer.Reconnect();
                    PopupManager.ShowPopup(PopupType.SelectLogin);
                });
                PopupManager.ShowLoading(false);
                break;
        }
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

    private static void StopMatching()
    {
        if (Data.IsMatching)
        {
            Data.IsMatching = false;
            Data.OnUpdateMatchMaking?.Invoke();
        }
    }
}
