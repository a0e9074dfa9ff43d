/*
 * Shows one friend as a row, with marks for a hungry pig, a broken pen or a visit already made,
 * and passes the friend's id on when pressed.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A friend, with what is to be done at that farm.</summary>
public partial class FriendFarmItemController : View
{
    private string friend = "";

    public FriendFarmItemController(Action<string> choose)
    {
        InitializeComponent();
        // The field is read at the press, so a row shown again for another friend reports the
        // present one.
        Main.Click += (_, _) => choose(friend);
    }

    public void Show(FriendFarm farm, bool isChosen)
    {
        friend = farm.UserId;
        avatar.Init(Api.GetUserUnitFromUserId(friend));
        Row.Classes.Set("own", isChosen);
        (hungryImg.IsVisible, brokenImg.IsVisible, visitedImg.IsVisible) = (!farm.IsVisited && farm.IsHungry, !farm.IsVisited && farm.IsBroken, farm.IsVisited);
    }
}
