using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Somebody who is or may become a friend, with what can be done about it.</summary>
public partial class FriendTabItemController : View
{
    public FriendTabItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Profile.Open(Item!.UserId);
        addFriendBtn.Click += (_, _) => Relate(Api.AddFriend, "popup_add_friend");
        acceptFriendBtn.Click += (_, _) => Relate(Api.AcceptFriend, "popup_accept_request");
        cancelFriendBtn.Click += (_, _) => Leave(Api.UnFriend, "popup_cancel_add");
        denyFriendBtn.Click += (_, _) => Leave(Api.DenyFriend, "popup_decline_request");
        unFriendBtn.Click += (_, _) => PressUnFriend();
    }

    private delegate void Wish(string userId, AnswerCallback? onAnswer, ErrorCallback? onError, int retryTime);

    public FriendItem? Item
    {
        get;
        set
        {
            field?.OnUpdateFriendStatus -= OnUpdateFriendStatus;
            field = value;
            if (value != null)
            {
                value.UserUnit = Api.GetUserUnitFromUserId(value.UserId);
                uIAvatar.Init(value.UserUnit);
                fbFriendImg.IsVisible = !value.CanDelete;
                value.OnUpdateFriendStatus += OnUpdateFriendStatus;
                OnUpdateFriendStatus();
            }
        }
    }

    private bool IsMe => Item!.UserId == Data.applicationUser.UserId;

    protected override void OnTexts()
    {
        if (Item != null)
        {
            OnUpdateFriendStatus();
        }
    }

    private void OnUpdateFriendStatus()
    {
        FriendStatus? status = IsMe ? null : Item!.Status;
        unFriendBtn.IsVisible = status == FriendStatus.Ok && Item!.CanDelete;
        cancelFriendBtn.IsVisible = status == FriendStatus.NotOk;
        acceptFriendBtn.IsVisible = denyFriendBtn.IsVisible = status == FriendStatus.NotAccept;
        addFriendBtn.IsVisible = status == FriendStatus.Who;
        statusTxt.Text = status switch
        {
            FriendStatus.Ok => LocalizationManager.GetText("friends_status_friend"),
            FriendStatus.NotOk => LocalizationManager.GetText("friends_status_asked"),
            FriendStatus.NotAccept => LocalizationManager.GetText("friends_status_asks"),
            _ => $"ID {Item!.UserId}",
        };
    }

    private void PressUnFriend()
    {
        var friend = Item!;
        PopupManager.Ask("popup_account_unfriend_confirm", () => Leave(Api.UnFriend, "popup_unfriend_player", friend), "general_confirm_btn");
    }

    /// <summary>Sends a request that the other player may refuse: this one is told when the answer comes.</summary>
    private void Relate(Wish send, string done)
    {
        var other = Item!;
        Send(send, other, answer => FriendAnswers.Tell(answer, other.UserId, done));
    }

    /// <summary>Sends something that nobody can refuse: the player is told at once.</summary>
    private void Leave(Wish send, string done, FriendItem? friend = null)
    {
        FloatingTextController.ShowFloatingText(done);
        Send(send, friend ?? Item!, static _ => { });
    }

    /// <summary>The row may show somebody else by the time of the answer; then the lists follow all the same.</summary>
    private static void Send(Wish send, FriendItem friend, AnswerCallback tell) => send(
        friend.UserId,
        answer =>
        {
            tell(answer);
            Data.OnUpdateFriendDic?.Invoke();
        },
        static _ => FloatingTextController.ShowFloatingText("popup_error_occur"),
        1);
}
