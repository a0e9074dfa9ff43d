using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>
/// What follows one accepted login: the player's record is filled, and the first screen of the game opens. The login screen stays
/// until then, so that the player never stands before nothing, whatever the server answers or keeps to itself.
/// </summary>
internal sealed class SessionStart(CustomParameter reply, bool isLogInAs)
{
    /// <summary>How long the main screen waits for its board.</summary>
    private const double BoardTime = 5;

    /// <summary>The board has come, or is no longer to be expected.</summary>
    private bool hasBoard;

    /// <summary>Staff look at the game as another player: this device stays theirs.</summary>
    public bool IsLogInAs => isLogInAs;

    /// <summary>No other login has been accepted since.</summary>
    private bool IsNewest => Data.SessionStart == this;

    public void Run()
    {
        CloseAllButLogin();
        if (!Fill())
        {
            SelectLoginPopup.Fail("popup_error_title", "popup_error_occur");
            return;
        }

        // The gift of the day is the player's to take, not the staff's.
        (Data.SessionStart, Data.IsNewHere) = (this, !isLogInAs);

        // A seat that is still the player's is told anew.
        bool hadSeat = Api.HasSeat;
        Api.ForgetRoom();
        if (Data.applicationUser.UserBan.BanNormal.Holds(Data.CurrentMillitime))
        {
            SelectLoginPopup.Rest();
            PopupManager.ShowPopup(PopupType.Ban);
            return;
        }

        _ = TableSetManager.GetTableSetAsync();
        LeaderBoardManager.SendRequest_GetLeaderBoard(BoardType.Coin, 0, MainScreenLeaderboardController.Places, "", false, _ => hasBoard = true);
        LeaderBoardManager.SendRequest_GetLeaderBoard(BoardType.MMR, 0, MainScreenLeaderboardController.Places, "", false);
        if (reply.ContainsKey(Code.OldRoomId))
        {
            Rejoin();
        }
        else
        {
            CheckVersion(hadSeat ? static () => PopupManager.Tell("popup_seat_lost_txt") : null);
        }

        Loop.Current.Start(AskForRest());
    }

    /// <summary>What waits over the first main screen, which may come after a tutorial: the offer of a user name, if the server wants it, and the gift of the day.</summary>
    public static void Greet()
    {
        if (Data.isShowPopupCreateDorvikAccount)
        {
            Data.isShowPopupCreateDorvikAccount = false;
            PopupManager.ShowPopup(PopupType.CreateDorvikAccount);
        }

        if (Data.IsNewHere && IngameManager.instance.attendanceManager.Info(AttendanceManager.MainBoard) is { canCheckIn: true })
        {
            PopupManager.ShowPopup(PopupType.Attendance);
        }

        Data.IsNewHere = false;
        PuzzleMinigamePopup.ReturnToPlay();
    }

    /// <summary>Checks all of the reply before any of it is stored.</summary>
    private bool Fill()
    {
        try
        {
            var fillUser = ApplicationUser.Keys.Check(reply.Parameters);
            var fillData = DataCenter.Keys.Check(reply.Parameters);
            var mark = OwnedMarks.Keys.Check(reply.Parameters);
            Data.BeginSession(reply.Need<string>(Code.UserId));
            fillData(Data);
            fillUser(Data.applicationUser);
            Data.RenewLook();
            mark(Config);
            OwnedMarks.Mirror(Config, Data.applicationUser.UserDailyQuest);
        }
        catch (InvalidDataException e)
        {
            Log.Error(e, "The answer to the login is malformed");
            return false;
        }

        Data.isShowPopupCreateDorvikAccount = !isLogInAs && !reply.GetBool(Code.IsExitsDorvikAccount, true);
        Data.HasTestIdentities = reply.GetBool(Code.HasTestIdentities);
        AWSManager.Instance.Credential = reply.GetString(Code.WebCredential, "")!;
        FabricTrackingManager.SetUserIdentifier(Data.applicationUser.UserId);
        if (!isLogInAs)
        {
            CachedRole.Value = Data.applicationUser.UserRole;
            if (reply.GetString(Code.SigningKey) is { Length: > 0 } key)
            {
                StoredIdentity.KeepKey(key);
            }
        }

        LoginPopup.CheckTHGNotify();
        LoginPopup.CheckAnnouncementNotify();
        LoginPopup.CheckAchievementNotify();
        return true;
    }

    private static void CloseAllButLogin()
    {
        while (PopupManager.currentPopup is not (null or SelectLoginPopup))
        {
            PopupManager.HideCurrentPopup();
        }

        if (PopupManager.currentPopup == null)
        {
            PopupManager.ShowPopup(PopupType.SelectLogin, [false]);
        }
    }

    private void Rejoin() => Api.JoinRoom(reply.GetInt(Code.OldRoomId), reply.GetString(Code.Password, "")!, false, TakeSeat, _ => CheckVersion(static () => PopupManager.Tell("popup_error_timedout")));

    private void TakeSeat(CustomOperationResponse answer)
    {
        if (answer.Result == 0)
        {
            IngameManager.instance.isCanStartAnimShuffling = false;

            // The lesson that was passed over for the table waits for the next start of the game, not for the next lost link.
            Data.LeftLesson.Add(Me.UserId);
            PopupManager.Replace(PopupType.ThirteenCardRoom, isAll: true);
            Api.CheckAppVersion(null);
            TutorialManager.GetTutorialData();
            return;
        }

        CheckVersion(() => JoinResults.On(JoinRoad.Return)(answer));
    }

    /// <param name="tell">Tells the player something at the main screen.</param>
    private void CheckVersion(Action? tell = null) => Api.CheckAppVersion(() => AskForTutorial(tell), onCallbackError: _ => AskForTutorial(tell));

    private void AskForTutorial(Action? tell) => Api.GetTutorialData(
        answer =>
        {
            TutorialManager.TakeChapters(answer);
            if (!isLogInAs && answer.Result == 0 && TutorialManager.IsNewPlayer && !Data.LeftLesson.Contains(Me.UserId))
            {
                PopupManager.Replace(PopupType.Tutorial, isAll: true);
                return;
            }

            Loop.Current.Start(OpenMain(tell));
        },
        _ => Loop.Current.Start(OpenMain(tell)));

    private IEnumerable<Wait> OpenMain(Action? tell)
    {
        double end = Loop.Current.Time + BoardTime;
        yield return Wait.Until(() => hasBoard || Loop.Current.Time > end);
        if (!IsNewest)
        {
            yield break;
        }

        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        Greet();
        tell?.Invoke();
        MainScreenPopup.CheckActionInNotification();
    }

    /// <summary>What the main screen can open without.</summary>
    private IEnumerable<Wait> AskForRest()
    {
        yield return Wait.EndOfFrame;
        TakeOffLostFrame();
        MailManager.CheckNewMail();
        Api.GetListGifting();
        Api.GetTournamentInfo();
        Api.GetKrostelInfo();
        Api.GetRankInfo();
        Api.GetEventItemInfo();
        Api.GetSpecialBundleInfo();
        Api.GetGiftingEventInfo();
        Api.GetLuckyWheelEventInfo();
        Api.GetPuzzleEventInfo();
        Api.GetPlayerFriend();
        Api.GetPlayerBlock();
        ChatManager.GetWorldChatHistory();
        GameManager.instance.iapManager.OnLogin();
        GameManager.instance.adsManager.OnLogin();
    }

    /// <summary>A frame that is no longer the player's own is not worn any more. Staff may wear any.</summary>
    private void TakeOffLostFrame()
    {
        var (player, frames) = (Data.applicationUser, IngameManager.instance.avatarFrameConfigGame.avatarFrameItems);
        if (IsNewest && !isLogInAs && player.UserRole == UserRole.User && reply.ContainsKey(Code.UserAvatarFrameItemJson) && !Catalogue.At(frames, player.AvatarFrame).Owned)
        {
            player.AvatarFrame = 0;
            Api.ChangeAvatarFrame(0);
        }
    }
}
