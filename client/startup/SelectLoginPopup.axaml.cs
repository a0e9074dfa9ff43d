using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the player came in the last time.</summary>
public enum LoginType
{
    NONE = 0,
    ACCOUNT = 1,
    FACEBOOK = 2,
    GUEST = 3,
}

/// <summary>The login screen, which lets the player in by itself: showing it is the login.</summary>
public partial class SelectLoginPopup : PopupBase
{
    private const string LastLoginTypeKey = "LastLoginType";
    private Latest attempts;

    public SelectLoginPopup()
    {
        InitializeComponent();
        Retry.Click += static (_, _) => Begin();
    }

    public override bool CanClose => false;

    public static LoginType LastLoginType
    {
        get => (LoginType)Preferences.Current.GetInt(LastLoginTypeKey);
        set => Preferences.Current.Set(LastLoginTypeKey, (int)value);
    }

    /// <summary>Logs in anew: closes all that is open and shows the login screen.</summary>
    public static void Begin()
    {
        PuzzleMinigamePopup.KeepPlay();
        PopupManager.HideAllPopup();

        // The server may have been started anew, with other tables.
        Config.GetServerConfig();
        PopupManager.ShowPopup(PopupType.SelectLogin);
    }

    /// <summary>Nobody is being logged in any more.</summary>
    public static void Rest(bool canRetry = false) => (PopupManager.GetPopup(PopupType.SelectLogin) as SelectLoginPopup)?.Show(isBusy: false, canRetry);

    /// <summary>Tells what went wrong; the player decides when it is tried again.</summary>
    public static void Fail(string titleKey, string textKey, params ButtonOption[] more)
    {
        Rest(canRetry: true);
        PopupManager.MessageBox(
            LocalizationManager.GetText(titleKey),
            LocalizationManager.GetText(textKey),
            true,
            [
                new ButtonOption { ButtonName = LocalizationManager.GetText("general_retry_btn"), ButtonOnClick = Begin },
                .. more,
                .. GameManager.instance.serverConfig.previewMode ? [ServerStage.Return] : Array.Empty<ButtonOption>(),
            ]);
    }

    /// <summary>With false it is only shown, and somebody else starts the login.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        MusicManager.PlayBGM(MusicType.IntroBGM, true);
        bool isLogin = data is not [false] && !RepairingPopup.IsAhead;
        Show(isLogin, canRetry: false);
        if (isLogin)
        {
            AutoLogin();
        }
        else if (data is not [false])
        {
            // Also when the link was lost in the repair, as a restart of the server does: only that screen leads back into the game.
            RepairingPopup.Wait(RepairingPopup.TsRepairing);
        }
    }

    /// <param name="question">The player was told that the server doesn't answer, and may be gone.</param>
    private void AutoLogin(PopupBase? question = null)
    {
        int attempt = attempts.Next();
        Data.SessionStart = null;
        NetworkingPeer.Restore();
        var request = new CustomOperationRequest(OperationCode.Login, Identity());
        Api.SendOperationRequest(
            request,
            question == null,
            reply =>
            {
                if (!attempts.Is(attempt))
                {
                    // The player has pressed meanwhile, and the same server answers that too.
                    return;
                }

                question?.Close();
                Show(isBusy: true, canRetry: false);
                var result = (LoginErrorCode)reply.Result;
                FabricTrackingManager.LogLogin("Login", true, result == LoginErrorCode.Ok ? "" : result.ToString());
                LoginPopup.OnLoginSuccess(reply.ScriptData!);
            },
            _ =>
            {
                if (!attempts.Is(attempt))
                {
                    return;
                }

                bool isSilent = request.CustomOperationResponse.ReturnCode == ErrorCode.OperationTimeout;
                if (question == null)
                {
                    Fail("popup_error_title", isSilent ? "popup_error_timedout" : "popup_error_occur");
                }

                if (isSilent)
                {
                    Run(TryAgain(question ?? PopupManager.currentPopup!));
                }
            },

            // Of two that follow each other only the newer one counts: it must not be held back as a double tap.
            delayNextRequestTime: DoubleTaps.NoWindow);
    }

    /// <summary>When the server speaks again nobody needs to press anything.</summary>
    private IEnumerable<Wait> TryAgain(PopupBase question)
    {
        yield return NetworkingPeer.BetweenTries;
        if (PopupManager.currentPopup == question)
        {
            AutoLogin(question);
        }
    }

    internal static Dictionary<byte, object?> Identity()
    {
        var identity = new Dictionary<byte, object?>
        {
            [PlayerParameterCode.UserId] = StoredIdentity.UserId,
            [PlayerParameterCode.SigningKey] = StoredIdentity.SigningKey,
            [PlayerParameterCode.Username] = StoredIdentity.Username.ToLower(CultureInfo.InvariantCulture),
            [PlayerParameterCode.Password] = MD5.CreateMD5Hash(StoredIdentity.Password),
            [PlayerParameterCode.UserEmail] = "",
            [PlayerParameterCode.TsBirthday] = CustomDateTime.CurrentMillitime(),
            [PlayerParameterCode.Device] = PhotonNetworkAPI.DeviceName,
            [PlayerParameterCode.Platform] = PhotonNetworkAPI.GetPlatform(),
            [PlayerParameterCode.AppVersion] = GameManager.instance.serverConfig.appVersion,
            [PlayerParameterCode.SystemLanguage] = PhotonNetworkAPI.LanguageId,
        };
        if (StoredIdentity.IsOnlyToken)
        {
            identity[PlayerParameterCode.Token] = StoredIdentity.Token;
        }

        return identity;
    }

    private void Show(bool isBusy, bool canRetry) => (Busy.IsVisible, Retry.IsVisible) = (isBusy, canRetry);
}
