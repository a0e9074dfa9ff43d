using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class WrapperWorldTests
{
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static DataCenter Data => GameManager.instance.dataCenter;

    [AvaloniaFact]
    public void After_a_login_seasons_friends_and_blocked_players_are_there()
    {
        using var world = new World();
        Ground.Use(world.Game.Stage);
        world.Connect();
        SelectLoginPopup.Begin();
        world.StepUntil(static () => Data.Rank.IsInit, 10);
        Assert.InRange(Data.CurrentMillitime, Data.Rank.Start, Data.Rank.Stop);

        string someone = world.Server.Game.Get<Tables>().Computers.All.First().Id;
        Api.AddFriend(someone);
        Api.AddBlock(someone);
        world.StepUntil(static () => Data.BlockItemDic.Count > 0, 5);
        Assert.Equal(FriendStatus.NotOk, Data.FriendDic[someone].Status);
        Data.FriendDic.Clear();
        Data.BlockItemDic.Clear();
        Api.Logout(static _ => LoginPopup.OnLogoutSuccess());
        world.StepUntil(static () => Data.applicationUser.UserId.Length == 0, 5);
        SelectLoginPopup.Begin();
        world.StepUntil(static () => Data.BlockItemDic.Count > 0, 10);
        Assert.Equal(FriendStatus.NotOk, Data.FriendDic[someone].Status);
    }
}
