using System.Runtime.CompilerServices;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Screens that are not kept are made anew, again and again in hours of play.</summary>
public class DroppedScreenTests
{
    private const int Others = 12;

    /// <summary>Friends, letters and cards stay as long as the player is there. They must not hold the screens that have shown them.</summary>
    [AvaloniaFact]
    public void A_screen_that_was_dropped_is_gone()
    {
        using var world = new World();
        world.LogIn();
        world.Pass(1);
        var (friend, data) = (world.Server.Call(), GameManager.instance.dataCenter);
        string id = friend.Login().GetString(Key.UserId)!;
        friend.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = data.applicationUser.UserId });
        world.StepUntil(() => data.FriendDic.ContainsKey(id), 5);
        PhotonNetworkAPI.instance.AcceptFriend(id);
        world.StepUntil(() => data.IsFriend(id), 5);
        data.GiftingItems.Add(new() { GiftOId = "1", FriendUserId = id });

        WeakReference[] left = [.. new[] { PopupType.Friend, PopupType.Mail, PopupType.GiftingUser, PopupType.Social, PopupType.OtherPlayerInfomation }.Select(type => Open(world, type, id))];
        for (int i = 0; i < Others; i++)
        {
            PopupManager.ShowPopup(new PopupItem((PopupType)(10_000 + i), static () => new PopupBase()));
            PopupManager.HideCurrentPopup();
        }

        // What was drawn last is let go with the next frames.
        for (int i = 0; i < 5; i++)
        {
            world.Pass(1);
            world.Window.CaptureRenderedFrame();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        Assert.DoesNotContain(left, static screen => screen.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Open(World world, PopupType type, string id)
    {
        var screen = PopupManager.ShowPopup(type, type == PopupType.OtherPlayerInfomation ? [id] : []);
        world.Pass(1);
        PopupManager.HideCurrentPopup();
        return new(screen);
    }
}
