using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Somebody who wants to be friends, and the two answers. An answered row goes with its request.</summary>
public partial class RequestTabItemController : ItemView<FriendItem>
{
    public RequestTabItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Profile.Open(Item!.UserId);
        acceptFriendBtn.Click += (_, _) => FriendAnswers.Relate(Api.AcceptFriend, Item!.UserId);
        denyFriendBtn.Click += (_, _) => FriendAnswers.Relate(Api.DenyFriend, Item!.UserId);
    }

    protected override void Draw()
    {
        if (Item != null)
        {
            Item.UserUnit = Api.GetUserUnitFromUserId(Item.UserId);
            avatarImg.Init(Item.UserUnit);
        }
    }
}
