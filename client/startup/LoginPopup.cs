using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a login and a logout do to the client.</summary>
public static partial class LoginPopup
{
    private static readonly Dictionary<LoginErrorCode, string> Refusals = new()
    {
        [LoginErrorCode.UserDoesNotExists] = "popup_reg_loginInfo_incorrect",
        [LoginErrorCode.RegisterHasLimit] = "popup_account_reg_exceedlimit",
        [LoginErrorCode.UserWasBanning] = "popup_account_banned",
        [LoginErrorCode.IsOldVersion] = "popup_version_outofdate",
        [LoginErrorCode.UserIsOnline] = "popup_account_currenly_online",
        [LoginErrorCode.IPWasBlock] = "popup_account_ip_banned",
        [LoginErrorCode.DeviceInfoWasBlock] = "popup_account_device_banned",
    };

    /// <summary>Takes any answer to a login. The player always ends at a screen that leads on.</summary>
    /// <param name="isLogInAs">Staff look at the game as another player: this device stays theirs.</param>
    public static void OnLoginSuccess(CustomParameter reply, bool isLogInAs = false)
    {
        var result = (LoginErrorCode)reply.GetShort(PlayerParameterCode.Result);
        switch (result)
        {
            case LoginErrorCode.Ok:
                new SessionStart(reply, isLogInAs).Run();
                return;
            case LoginErrorCode.ServerRepairing when reply.GetCustomParameters(PlayerParameterCode.Repairing) is { } repair && repair.ContainsKey(RepairKey.TsEnd):
                ShowRepair(reply, repair.GetLong(RepairKey.TsEnd));
                return;
            case LoginErrorCode.UserDoesNotExists:
                SelectLoginPopup.LastLoginType = LoginType.NONE;
                break;
            case LoginErrorCode.UserIsOnline:
                FabricTrackingManager.LogLogout("LoginPopup OnLoginSuccess", true, nameof(LoginErrorCode.UserIsOnline));
                Api.Logout(static _ => OnLogoutSuccess());
                break;
        }

        if (Refusals.TryGetValue(result, out string? text))
        {
            SelectLoginPopup.Fail("popup_notification_title", text, result switch
            {
                LoginErrorCode.UserDoesNotExists => [OwnAccount(), NewAccount()],
                LoginErrorCode.RegisterHasLimit => [OwnAccount()],
                _ => [],
            });
        }
        else
        {
            SelectLoginPopup.Fail("popup_error_title", "popup_error_occur");
        }
    }

    /// <summary>For administrators: sees the game as another player does, who notices nothing, until this one is started anew or logs in again. A refusal changes nothing.</summary>
    public static void LogInAs(string userId) => Api.UserIdAuthentication(userId, static answer =>
    {
        if (answer.Result != (short)LoginErrorCode.Ok)
        {
            var result = (LoginErrorCode)answer.Result;
            PopupManager.Tell(result == LoginErrorCode.UserDoesNotExists ? "adtool_no_such_player" : Refusals.GetValueOrDefault(result, "popup_error_occur"));
            return;
        }

        OnLogoutSuccess();
        OnLoginSuccess(answer.ScriptData!, isLogInAs: true);
    });

    /// <summary>The player logs out, and comes in again with what is stored here.</summary>
    /// <param name="screen">Where: the analytics want to know.</param>
    public static void PressLogout(string screen)
    {
        FabricTrackingManager.LogLogout($"{screen} PressLogout", true, "");
        Results.Plain.Send(static (ok, error) => Api.Logout(ok, error), static _ =>
        {
            SelectLoginPopup.LastLoginType = LoginType.NONE;
            OnLogoutSuccess();
            SelectLoginPopup.Begin();
        });
    }

    /// <summary>Logs the player out on this side. The caller tells the server.</summary>
    public static void OnLogoutSuccess()
    {
        Api.OnLogoutSuccess();
        AWSManager.Instance.Credential = "";
        Data.Logout();
        OwnedMarks.Reset(Config, Me.UserDailyQuest);
    }

    private static void ShowRepair(CustomParameter reply, long end)
    {
        var data = Data;
        data.SetCurrentMillitime(reply.GetLong(PlayerParameterCode.CurrentMillitime, data.CurrentMillitime));
        SelectLoginPopup.Rest();
        RepairingPopup.Wait(end);
    }

    /// <summary>For a player with a user name and a password, which may have changed on another computer.</summary>
    private static ButtonOption OwnAccount() => ButtonOption.Closing("login_own_btn", static () => PopupManager.ShowPopup(PopupType.Login));

    /// <summary>For a player whose account can't be opened any more.</summary>
    private static ButtonOption NewAccount() => new()
    {
        ButtonName = LocalizationManager.GetText("login_new_btn"),
        ButtonOnClick = static () => PopupManager.Ask("login_new_confirm", BeginAnew, "general_confirm_btn"),
    };

    private static void BeginAnew()
    {
        StoredIdentity.SetAside();
        SelectLoginPopup.Begin();
    }
}
