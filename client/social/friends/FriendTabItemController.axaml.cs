/*
 * Shows one player with the buttons that fit how he stands to the user. Draw ties the row to its
 * item and follows it, and OnUpdateFriendStatus chooses buttons and text anew when the status
 * changes. The presses go out through FriendAnswers.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Somebody who is or may become a friend, with what can be done about it.</summary>
public partial class FriendTabItemController : ItemView<FriendItem>
{
    public FriendTabItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Profile.Open(Item!.UserId);
        addFriendBtn.Click += (_, _) => Relate(Api.AddFriend, "popup_add_friend");
        // Taking back a request is the same call as ending a friendship; only the text afterwards
        // differs.
        cancelFriendBtn.Click += (_, _) => Relate(Api.UnFriend, "popup_cancel_add");
        acceptFriendBtn.Click += (_, _) => Relate(Api.AcceptFriend, "popup_accept_request");
        denyFriendBtn.Click += (_, _) => Relate(Api.DenyFriend, "popup_decline_request");
        unFriendBtn.Click += (_, _) => PressUnFriend();
    }

    private FriendItem? followed
    {
        get;
        set => Observable.Follow(ref field, value, f => f.OnUpdateFriendStatus += OnUpdateFriendStatus, f => f.OnUpdateFriendStatus -= OnUpdateFriendStatus);
    }

    protected override void Draw()
    {
        // Set before the check for null, so that an emptied row lets go of its last item.
        followed = Item;
        if (Item != null)
        {
            // Kept in the item as well, where the sorting and filtering by name read it.
            Item.UserUnit = Api.GetUserUnitFromUserId(Item.UserId);
            uIAvatar.Init(Item.UserUnit);
            fbFriendImg.IsVisible = !Item.CanDelete;
            OnUpdateFriendStatus();
        }
    }

    protected override void OnDisabled() => followed = null;

    private void OnUpdateFriendStatus()
    {
        // For the user's own entry the status is null, which equals none of the cases: no button
        // shows, and the text falls through to the id, as it does for Who.
        FriendStatus? status = Item!.UserId == Me.UserId ? null : Item.Status;
        unFriendBtn.IsVisible = status == FriendStatus.Ok && Item.CanDelete;
        cancelFriendBtn.IsVisible = status == FriendStatus.NotOk;
        acceptFriendBtn.IsVisible = denyFriendBtn.IsVisible = status == FriendStatus.NotAccept;
        addFriendBtn.IsVisible = status == FriendStatus.Who;
        statusTxt.Text = status switch
        {
            FriendStatus.Ok => LocalizationManager.GetText("friends_status_friend"),
            FriendStatus.NotOk => LocalizationManager.GetText("friends_status_asked"),
            FriendStatus.NotAccept => LocalizationManager.GetText("friends_status_asks"),
            _ => $"ID {Item.UserId}",
        };
    }

    private void Relate(FriendAnswers.Wish send, string done) => FriendAnswers.Relate(send, Item!.UserId, done);

    private void PressUnFriend()
    {
        // Taken before the question is asked: the row may stand for somebody else by the time it
        // is answered.
        string id = Item!.UserId;
        PopupManager.Ask("popup_account_unfriend_confirm", () => FriendAnswers.Relate(Api.UnFriend, id, "popup_unfriend_player"), "general_confirm_btn");
    }
}
