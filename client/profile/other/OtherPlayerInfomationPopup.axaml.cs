/*
 * Shows another player's profile with the actions that fit how the two stand to each other.
 * OnCustomShow takes the player's id, fills the popup with what is known already and asks
 * KnownProfiles for newer numbers, which arrive in TakeProfile. The friend, block and gift buttons
 * are set on showing and then follow events of the player data; a press on a friend or block
 * button only sends a wish. The handlers share userUnit, which is null until a player has been
 * shown.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Another player's profile: who it is, how the two stand to each other, and at the table what to throw at that player.</summary>
public partial class OtherPlayerInfomationPopup : PopupBase
{
    private const int InfoTab = 0;
    private const int GiftTab = 2;
    private readonly bool isAtTable;
    private UserUnit? userUnit;

    /// <param name="isAtTable">Opened from a seat: things can be thrown there.</param>
    public OtherPlayerInfomationPopup(bool isAtTable = false)
    {
        InitializeComponent();
        this.isAtTable = selectTomatoController.IsVisible = isAtTable;
        face.Pressed += PressAvatar;
        addFriendBtn.Click += (_, _) => Relate(Api.AddFriend, "popup_add_friend");
        cancelFriendBtn.Click += (_, _) => Relate(Api.UnFriend, "popup_cancel_add");
        acceptFriendBtn.Click += (_, _) => Relate(Api.AcceptFriend, "popup_accept_request");
        denyFriendBtn.Click += (_, _) => Relate(Api.DenyFriend, "popup_decline_request");
        // Sends the same request as cancelling one's own invitation, but only after the player has
        // confirmed it.
        unFriendBtn.Click += (_, _) => PopupManager.Ask("popup_account_unfriend_confirm", () => Relate(Api.UnFriend, "popup_unfriend_player"), "general_confirm_btn");
        blockBtn.Click += (_, _) => Relate(Api.AddBlock, "popup_mute_player");
        unBlockBtn.Click += (_, _) => Relate(Api.UnBlock, "popup_unmute_player");
        toolAdminPersionalBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.A_ToolAdminPersionalManager, [userUnit]);
        reportPlayerController.Reported += Close;
    }

    private bool HasPhoto => userUnit?.UserAvatar.AvatarType == UserAvatarType.Facebook;

    /// <summary>The first argument is the player's id.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Further arguments are ignored. Without an id in first place, nothing below is touched.
        if (data is not [string id, ..])
        {
            return;
        }

        userUnit = Api.GetUserUnitFromUserId(id);
        face.Show(userUnit);
        face.IsLink = HasPhoto;
        toolAdminPersionalBtn.IsVisible = ToolAdmin.IsAdmin(UserRole.Moderazor);
        OnUpdateFriendDic();
        OnUpdateBlockDic();
        if (isAtTable)
        {
            selectTomatoController.Show(id);
        }

        var known = GameManager.instance.gameCache.Profiles;
        // Numbers from an earlier look are shown at once, or null is passed if there are none, so
        // the popup doesn't wait for the server.
        deeds.Show(userUnit, known.Find(id));
        // At a table the asking is sparing: a profile that has come and was asked for a short
        // while ago causes no request. TakeProfile is called only when the full profile was due.
        known.AskProfile(id, isAtTable, TakeProfile);
        reportPlayerController.Show(userUnit);
        giftingTransf.Receiver = userUnit;
        tabs.SelectedIndex = InfoTab;
        OnUpdateGiftingEventMillisecond();
    }

    protected override void OnEnabled()
    {
        // Kept in a local so that the handlers are removed from the same object they were added
        // to, whatever Data returns later.
        var data = Data;
        Listen(OnUpdateFriendDic, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
        Listen(OnUpdateBlockDic, h => data.OnUpdateBlockDic += h, h => data.OnUpdateBlockDic -= h);
        Listen(OnUpdateGiftingEventMillisecond, h => data.GiftingEvent.Changed += h, h => data.GiftingEvent.Changed -= h);
    }

    internal void TakeProfile(UserBase profile)
    {
        // The answer may come after the popup has closed or moved on to another player. It is then
        // not shown, though KnownProfiles has already stored it.
        if (IsLive && userUnit?.UserId == profile.UserId)
        {
            deeds.Show(userUnit, profile);
            face.IsLink = HasPhoto;
        }
    }

    private void OnUpdateFriendDic()
    {
        var friend = Data.FriendDic.GetValueOrDefault(userUnit?.UserId ?? "");
        // A player who isn't in the dictionary counts as Who, which leads to the add button below.
        var status = friend?.Status ?? FriendStatus.Who;
        // A friend who can't be deleted gets none of the friend buttons: this one stays hidden,
        // and Ok rules out the others.
        unFriendBtn.IsVisible = status == FriendStatus.Ok && friend!.CanDelete;
        cancelFriendBtn.IsVisible = status == FriendStatus.NotOk;
        acceptFriendBtn.IsVisible = denyFriendBtn.IsVisible = status == FriendStatus.NotAccept;
        addFriendBtn.IsVisible = status is not (FriendStatus.Ok or FriendStatus.NotOk or FriendStatus.NotAccept);
    }

    private void OnUpdateBlockDic()
    {
        unBlockBtn.IsVisible = Data.BlockItemDic.ContainsKey(userUnit?.UserId ?? "");
        blockBtn.IsVisible = !unBlockBtn.IsVisible;
    }

    /// <summary>Gifts are there only while the server takes them.</summary>
    private void OnUpdateGiftingEventMillisecond()
    {
        giftingBtn.IsVisible = Data.GiftingEvent is { IsRunning: true, IsRepairing: false };
        // If gifts stop while their tab is open, the player is taken back to the first tab;
        // otherwise the tab would stay open with its button gone.
        if (!giftingBtn.IsVisible && tabs.SelectedIndex == GiftTab)
        {
            tabs.SelectedIndex = InfoTab;
        }
    }

    /// <summary>The buttons follow what the server says.</summary>
    private void Relate(FriendAnswers.Wish send, string done) => FriendAnswers.Relate(send, userUnit!.UserId, done);

    private void PressAvatar()
    {
        // Only a portrait of the Facebook type opens large; a press on any other does nothing.
        if (HasPhoto)
        {
            PopupManager.ShowPopup(PopupType.ShowAvatar, [userUnit!.UserAvatar.Value]);
        }
    }
}
