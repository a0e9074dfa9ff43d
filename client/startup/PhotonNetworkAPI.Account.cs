using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The player's account, the game's version and the state of the server. Passwords travel as hashes and are never told to the analytics.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>How long the results of a hand stand before anything else is asked.</summary>
    private const double ResultTime = 3;

    /// <summary>How the server knows the player's language.</summary>
    public static int LanguageId => (int)(LocalizationManager.SystemLanguageShortCode == SystemLanguageShortCode.VN ? SystemLanguage.Vietnamese : SystemLanguage.English);

    /// <summary>How the server knows this installation.</summary>
    public static string DeviceName => $"{(Platform)GetPlatform()}_{GetDeviceId()}";

    public static byte GetPlatform() => (byte)Platform.Android;

    public static string GetDeviceId() => Device.Id;

    /// <summary>For administrators, who see the game as another player does. The server checks the role too.</summary>
    public void UserIdAuthentication(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        if (Data.applicationUser.UserRole == UserRole.Administrator)
        {
            var identity = new Dictionary<byte, object?>
            {
                [Code.LoginType] = (byte)LoginForm.UserId,
                [Code.Platform] = GetPlatform(),
                [Code.UserId] = userId,
                [Code.Device] = DeviceName,
                [Code.AppVersion] = Server.appVersion,
            };
            Call(OperationCode.Login, identity, onCallbackSuccess, onCallbackError, retryTime);
        }
    }

    /// <summary>Opens another account than the one that is stored here. A wrong password may be typed again at once.</summary>
    public void LogIn(string username, string password, AnswerCallback onAnswer, ErrorCallback onError) => Call(
        OperationCode.Login,
        new(SelectLoginPopup.Identity()) { [Code.SigningKey] = "", [Code.Username] = username.ToLowerInvariant(), [Code.Password] = MD5.CreateMD5Hash(password) },
        onAnswer, onError, window: 0);

    public void Logout(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.Logout, [], onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>What the player tells about the person behind the name: only what has changed.</summary>
    public void ChangeInformation(Dictionary<byte, object?> changes, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ChangePlayerInfomationSetting, changes, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ChangePassword(string password, string newPassword, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ChangePassword,
        new() { [Code.Password] = MD5.CreateMD5Hash(password), [Code.NewPassword] = MD5.CreateMD5Hash(newPassword) },
        onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void VerifyEmail(string email, UserForgotType getType, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.VerifyEmail,
        new() { [Code.UserId] = Me.UserId, [AccountKey.ForgotType] = (byte)getType, [Code.UserEmail] = email, [Code.SystemLanguage] = LanguageId },
        onCallbackSuccess, onCallbackError, retryTime, track: []);

    /// <summary>Asks for an account with a name of its own; a PIN goes to the address.</summary>
    public void CreateDorvikAccount(
        string username, string password, string email, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.CreateDorvikAccount, NewAccount(username, password, email), onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void VerifyDorvikAccount(
        string username, string password, string email, string pincode, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
            OperationCode.VerifyDorvikAccount,
            new(NewAccount(username, password, email)) { [Code.PinCode] = pincode },
            onCallbackSuccess, onCallbackError, retryTime, track: [("Username", username)]);

    /// <summary>The player has come into another rank; the server compares with its own rating.</summary>
    public void SetMMR(int mmr, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.SetMMR, new() { [Code.OldMMR] = mmr }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void GetServerAssetBundleVersion(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GetServerAssetBundleVersion,
        new() { [VersionKey.Platform] = GetPlatform(), [VersionKey.AppVersion] = Server.appVersion, [VersionKey.IsNewForm] = true },
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>Shows when the server comes back, if it is being repaired.</summary>
    public void CheckRepairing(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.CheckRepairing,
        [],
        response =>
        {
            ShowRepair(response.ScriptData!);
            onCallbackSuccess?.Invoke(response);
        },
        onCallbackError, retryTime, isShowLoading: false);

    /// <summary>Takes over the server's switches and shows the update prompt when there is a newer game.</summary>
    /// <param name="callbackDontNeedUpdate">The game goes on as it is: nothing newer, or the player does not want it.</param>
    public void CheckAppVersion(Action? callbackDontNeedUpdate, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(
        new(OperationCode.CheckAppVersion, new() { [VersionKey.Platform] = GetPlatform(), [VersionKey.AppVersion] = Server.appVersion })
        {
            RetryTime = retryTime,
            Apply = static r => TakeSwitches(r.ScriptData!),
            OnSuccess = response =>
            {
                CompareVersion(response.ScriptData!, callbackDontNeedUpdate);
                onCallbackSuccess?.Invoke(response);
            },
            OnError = onCallbackError ?? NobodyHears,
        });

    private bool HasHand => Room is { IsStartGame: true } && !IsLooker;

    /// <summary>The server has said that there is a newer game, or newer content for this one.</summary>
    private void LookForNewer()
    {
        CheckAppVersion(null);
        GetServerAssetBundleVersion(static response =>
        {
            var (packages, answer) = (GameManager.instance.assetPackages, response.ScriptData!);
            packages.newmainAssetBundle.ServerAssetBundleVersion = answer.GetInt(VersionKey.MainPackage, packages.newmainAssetBundle.ServerAssetBundleVersion);
            packages.CheckAssetBundlePackageVersionVer2(answer.GetString(VersionKey.Packages, "{}")!);
            _ = packages.DownloadAssetBundlePackageVer2();
        });
    }

    private static Dictionary<byte, object?> NewAccount(string username, string password, string email) => new()
    {
        [Code.UserId] = Me.UserId,
        [Code.Username] = username,
        [Code.Password] = MD5.CreateMD5Hash(password),
        [Code.UserEmail] = email,
        [Code.SystemLanguage] = LanguageId,
    };

    private static void ShowRepair(CustomParameter answer)
    {
        if (answer.GetBool(RepairKey.IsRepairing))
        {
            Data.SetCurrentMillitime(answer.GetLong(RepairKey.ServerTime, Data.CurrentMillitime));
            RepairingPopup.Wait(answer.GetLong(RepairKey.TsEnd));
        }
    }

    private static void TakeSwitches(CustomParameter answer)
    {
        Config.GiftCodeEnable = answer.GetBool(VersionKey.GiftCodeEnable, Config.GiftCodeEnable);
        Config.EnergyTabEnable = answer.GetBool(VersionKey.EnergyTabEnable, Config.EnergyTabEnable);
        Config.TournamentButtonEnable = answer.GetBool(VersionKey.TournamentButtonEnable, Config.TournamentButtonEnable);
        Config.TournamentInfoEnable = answer.GetBool(VersionKey.TournamentInfoEnable, Config.TournamentInfoEnable);
        Config.HandbookButtonEnable = answer.GetBool(VersionKey.HandbookButtonEnable, Config.HandbookButtonEnable);
        Config.OnUpdateEnableConfig?.Invoke();
    }

    /// <summary>The server says that there are new files, which the player takes or leaves the game.</summary>
    private void UpdateContent()
    {
        if (HasHand)
        {
            Loop.Current.Start(AfterHand(UpdateContent));
            return;
        }

        GameAssetManager.instance.loadedAvatarAssetDic.Clear();
        _ = GameAssetManager.instance.ForceUpdateAssetBundleAsync();
    }

    /// <summary>A hand that has begun is played to its end first: it is about coins.</summary>
    private IEnumerable<Wait> AfterHand(Action action)
    {
        yield return Wait.Until(() => !HasHand);
        yield return ResultTime;
        action();
    }

    private void CompareVersion(CustomParameter answer, Action? onGoOn)
    {
        int result = answer.GetInt(VersionKey.Result);
        bool isOptional = result == -1;
        if (!isOptional && !(result == 1 && answer.ContainsKey(VersionKey.Link)))
        {
            // Also after an answer that makes no sense: nobody is kept out by it.
            UpdateNewVersionController.Withdraw();
            AutoUpdateApkFile.Clear();
            onGoOn?.Invoke();
            return;
        }

        if (HasHand)
        {
            Loop.Current.Start(AfterHand(() => CheckAppVersion(onGoOn)));
            return;
        }

        if (InRoom && !isOptional)
        {
            // Nobody is dealt cards that he can't play. The notice stands before the lobby, from where it goes on if the newer game is taken back.
            LeaveRoomVer2(r =>
            {
                if (r.Result == 0)
                {
                    OnLeaveRoom?.Invoke(new([]));
                    CompareVersion(answer, onGoOn);
                }
                else
                {
                    Loop.Current.Start(AfterHand(() => CheckAppVersion(onGoOn)));
                }
            });
            return;
        }

        // A game without its publisher's key could not prove a package: the player gets it with the browser, like the first one.
        bool isApk = answer.ContainsKey(VersionKey.ApkLink) && AutoUpdateApkFile.PublisherKey != null;
        string? link = answer.GetString(isApk ? VersionKey.ApkLink : VersionKey.Link);
        if (PopupManager.ShowPopup(PopupType.Update, [link, answer.GetString(VersionKey.NewestVersion), Server.appVersionAtString, NotesIn(answer), isOptional, onGoOn, isApk]) == null)
        {
            // If the question can't be shown, the game goes on without it.
            onGoOn?.Invoke();
        }
    }

    /// <summary>What is new, in the player's language if the server has it.</summary>
    private static string? NotesIn(CustomParameter answer) =>
        answer.GetObjects(VersionKey.NotesByLanguage)?.ElementAtOrDefault((int)LocalizationManager.SystemLanguageShortCode) as string ?? answer.GetString(VersionKey.Notes);
}
