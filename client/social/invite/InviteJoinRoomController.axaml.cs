/*
 * Shows invitations to tables one at a time and turns an accepted one into a request to join as a
 * looker. Show queues an invitation with its own end time, and Next moves to the first that still
 * has time left. Denying, a countdown that runs out and a refusal all lead through Next. Hide is
 * the common end: it empties the queue, clears current and stops the countdown. An answer may
 * arrive after the view has moved on, so the accepted invitation travels with its request and is
 * compared with current.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Invitations to tables, one after the other. Each holds for a while from when it came.</summary>
public partial class InviteJoinRoomController : View
{
    private const double TIME_OUT = 15;

    /// <summary>Answers after which this invitation leads nowhere. After any other it can be accepted again while it lasts.</summary>
    private static readonly RoomErrorCode[] Closed =
    [
        RoomErrorCode.UserInRoom, RoomErrorCode.RoomNotExists, RoomErrorCode.UserNotEnoughCoin, RoomErrorCode.PasswordWrong, RoomErrorCode.RoomIsFull,
        RoomErrorCode.RoomNotOpen, RoomErrorCode.UserNotInsideLobby, RoomErrorCode.UserIsNull, RoomErrorCode.PlayerCountMustGTZero,
    ];

    /// <summary>
    /// End is fixed on arrival, so time spent waiting behind another invitation counts. One that
    /// came at 100 ends at 115; if its turn comes at 109, it is shown with 6 left.
    /// </summary>
    private readonly Queue<(InviteJoinRoomEvent Invitation, double End)> inviteJoinRoomEventQueue = [];
    /// <summary>
    /// Null while nothing is shown: Next sets it together with IsVisible, and Hide clears both.
    /// </summary>
    private InviteJoinRoomEvent? current;

    public InviteJoinRoomController()
    {
        InitializeComponent();
        IsVisible = false;
        acceptBtn.Click += (_, _) => PressAcceipt();
        denyBtn.Click += (_, _) => Next();
        remainTimerTxt.Ended += Next;
    }

    public void Show(InviteJoinRoomEvent invitation)
    {
        inviteJoinRoomEventQueue.Enqueue((invitation, Loop.Current.Time + TIME_OUT));
        if (!IsVisible)
        {
            Next();
        }
    }

    /// <summary>Whoever sits at a table wants no other.</summary>
    public void Hide()
    {
        inviteJoinRoomEventQueue.Clear();
        current = null;

        // Else the next invitation would end with the time of this one.
        remainTimerTxt.Stop();
        IsVisible = false;
    }

    protected override void OnTexts()
    {
        if (current != null)
        {
            contentTxt.Text = LocalizationManager.GetText("social_content_invite_join_room_txt", ("displayName", current.DisplayName));
        }
    }

    protected override void OnEnabled() => Run(Watch());

    private IEnumerable<Wait> Watch()
    {
        yield return Wait.Until(static () => Api.InRoom);
        Hide();
    }

    private void Next()
    {
        while (inviteJoinRoomEventQueue.TryDequeue(out var next))
        {
            double left = next.End - Loop.Current.Time;
            // Once the player is in a room, whatever is queued is dropped here and the loop ends
            // in Hide.
            if (left > 0 && !Api.InRoom)
            {
                current = next.Invitation;
                IsVisible = true;
                // The button may still be busy from the invitation before, whose answer is no
                // longer awaited here.
                acceptBtn.IsBusy = false;
                uIAvatar.Init(Api.GetUserUnitFromUserId(current.UserId));
                remainTimerTxt.Start(left);
                OnTexts();
                return;
            }
        }

        Hide();
    }

    private void PressAcceipt()
    {
        var data = Data;
        if (data.applicationUser.UserBan.BanNormal.Holds(data.CurrentMillitime))
        {
            // The player was banned after the invitation had come.
            Hide();
            return;
        }

        // The invitation stays and its countdown runs on, so it can still be accepted if matching
        // ends in time.
        if (data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        var accepted = current!;
        acceptBtn.IsBusy = true;
        Api.JoinRoom(accepted.RoomId, accepted.Password, isLooker: true, answer => Answered(accepted, answer), _ => Refused(accepted));
    }

    private void Answered(InviteJoinRoomEvent accepted, CustomOperationResponse answer)
    {
        // The result is passed on first, whatever it is and even if the invitation has gone from
        // the screen meanwhile.
        JoinResults.On(JoinRoad.Invitation, accepted.UserId)(answer);
        if (answer.Result == (short)RoomErrorCode.Ok)
        {
            Hide();
        }
        else if (Closed.Contains((RoomErrorCode)answer.Result))
        {
            Refused(accepted);
        }
        else if (current == accepted)
        {
            acceptBtn.IsBusy = false;
        }
    }

    /// <summary>A late answer leaves the next invitation alone.</summary>
    private void Refused(InviteJoinRoomEvent accepted)
    {
        if (current == accepted)
        {
            Next();
        }
    }
}
