/*
 * Shows one friend as a list row with two actions, watching the table where he sits and inviting
 * him to the player's own. Setting the item runs Draw, which follows that friend's status event,
 * so a later change redraws just the buttons and the status text. An invitation writes the end of
 * its pause into the friend item, and a routine in the row then counts down to that time. A hidden
 * row lets go of the friend's event.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A friend in a list: where he is, and the ways to his table and from there to this one.</summary>
public partial class FriendTabItemVer2Controller : ItemView<FriendItem>
{
    /// <summary>
    /// Seconds before the same friend can be invited again, and also the full length against which
    /// the countdown draws its fraction.
    /// </summary>
    private const double TIMER_SEND = 15;
    private const double Step = 0.1;
    /// <summary>
    /// The countdown of this row; ShowDelay disposes it before it starts another, so that two never
    /// write to the same controls.
    /// </summary>
    private Routine? delay;

    public FriendTabItemVer2Controller()
    {
        InitializeComponent();
        Main.Click += (_, _) => Profile.Open(Item!.UserId);
        lookerJoinBtn.Click += (_, _) => PressLookerJoin();
        inviteBtn.Click += (_, _) => PressInvite();
    }

    /// <summary>
    /// The two handlers passed to Follow add and remove the same method, so moving to another
    /// friend leaves no subscription on the previous one.
    /// </summary>
    private FriendItem? followed
    {
        get;
        set => Observable.Follow(ref field, value, f => f.OnUpdateUserOnlineStatus += OnUpdateFullOnlineStatus, f => f.OnUpdateUserOnlineStatus -= OnUpdateFullOnlineStatus);
    }

    /// <summary>Friends who are at no table can be invited to this one; if it is private, also those who already watch it.</summary>
    public static bool CanInvite(FriendItem friend) => friend.UserOnlineStatus is var status && status.OnlineStatus switch
    {
        OnlineStatus.OnlineNotInRoom => Api.InRoom,
        OnlineStatus.OnlineInRoomAsLooker => Api.Room is { IsVisible: false, IsPlain: true } room && room.RoomId == status.RoomId && room.Password == status.Password,
        _ => false,
    };

    protected override void OnEnabled() => ShowDelay();

    /// <summary>
    /// The friend item can outlive the row on screen and would otherwise go on calling it.
    /// </summary>
    protected override void OnDisabled() => followed = null;

    protected override void Draw()
    {
        // Comes before the null check, so that an emptied row lets go of its former friend too.
        followed = Item;
        if (Item == null)
        {
            return;
        }

        Item.UserUnit = Api.GetUserUnitFromUserId(Item.UserId);
        uIAvatar.Init(Item.UserUnit);
        fbFriendImg.IsVisible = !Item.CanDelete;
        OnUpdateFullOnlineStatus();
        ShowDelay();
    }

    private void OnUpdateFullOnlineStatus()
    {
        var status = Item!.UserOnlineStatus;
        onlineImg.IsVisible = status.OnlineStatus != OnlineStatus.Offline;
        // The pattern joins both states before && applies: the friend must be at a table, playing
        // or watching, and the player himself at none.
        lookerJoinBtn.IsVisible = status.OnlineStatus is OnlineStatus.OnlineInRoomAsPlayer or OnlineStatus.OnlineInRoomAsLooker && !Api.InRoom;
        // The player's own place decides whether the button is seen, CanInvite whether it can be
        // pressed. A friend who is playing elsewhere leaves it visible but disabled.
        inviteBtn.IsVisible = Api.InRoom;
        inviteBtn.IsEnabled = CanInvite(Item);
        onlineStatusTxt.Text = PresenceTexts.Of(status, Data.CurrentMillitime);
    }

    private void PressLookerJoin()
    {
        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        var status = Item!.UserOnlineStatus;
        Api.JoinRoom(status.RoomId, status.Password, isLooker: true, JoinResults.On(JoinRoad.Friend, "", false));
        FabricTrackingManager.CustomEvent("JoinRoomWithFriend", ("Coin", status.Coin), ("GameMode", status.GameMode.ToString()), ("GamePlayMode", status.GamePlayMode.ToString()));
    }

    private void PressInvite()
    {
        // Both conditions are tested at the press: the rooms may have changed since the last
        // redraw, and the countdown dims the button without disabling it.
        if (CanInvite(Item!) && Loop.Current.Time >= Item!.delayInviteTimer)
        {
            Item.delayInviteTimer = Loop.Current.Time + TIMER_SEND;
            Api.InviteFriendJoinRoom([Item.UserId]);
            ShowDelay();
        }
    }

    /// <summary>The pause belongs to the friend: it shows in every list, and goes along when the rows change places.</summary>
    private void ShowDelay()
    {
        delay?.Dispose();
        // A row that is not live only stops its old countdown; OnEnabled calls this again and
        // picks up the time that is left.
        delay = IsLive ? Run(CountDelay()) : null;
    }

    private IEnumerable<Wait> CountDelay()
    {
        // With no pause left the loop is skipped and the line after it resets the look, which also
        // clears what a previous friend left in a reused row.
        while (Item != null && Loop.Current.Time < Item.delayInviteTimer)
        {
            (delayImg.IsVisible, inviteBtn.Opacity) = (true, 0.4);
            // Runs from 1 down to 0: with 6 of the 15 seconds left it is 6 / 15 = 0.4.
            delayImg.Value = (Item.delayInviteTimer - Loop.Current.Time) / TIMER_SEND;
            yield return Step;
        }

        (delayImg.IsVisible, inviteBtn.Opacity) = (false, 1);
    }
}
