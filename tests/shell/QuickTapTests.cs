/*
 * Drives real screens with World.DoubleClick and looks at what the second press did. The first
 * press often changes what lies under the pointer, such as a question over a price or "Stop" in
 * place of "Play ranked", and the tests check that the new control stays unpressed. Others check
 * the opposite: steppers and slow repeated presses do count twice. Tests that need an account log
 * in first; a second player is a further connection to the same test server.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Many people double-click everything: the second press must not do something else.</summary>
public sealed class QuickTapTests : IDisposable
{
    private readonly World world = new();

    /// <summary>
    /// Read through GameManager at each use, after World has been built.
    /// </summary>
    private static DataCenter Data => GameManager.instance.dataCenter;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void A_double_click_presses_one_thing()
    {
        world.LogIn();
        var me = world.Server.Game.Accounts.Find(Data.applicationUser.UserId)!;
        var other = world.Server.Call();
        string id = other.Login().GetString(Key.UserId)!;

        // A price: the question stands there unanswered.
        Data.applicationUser.UserCurrency.Gem = 1_000;
        var naming = (ChangeDisplayNamePopup)PopupManager.ShowPopup(PopupType.ChangeDisplayName, ["An Khang"])!;
        world.Pass(1);
        world.DoubleClick(naming.buttonGem);
        world.Pass(1);
        // The question is still open, so the second press has neither answered nor dismissed it.
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        PopupManager.HideCurrentPopup();

        // "Decline": "Add friend" has come under the pointer.
        other.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = me.Id });
        // The request travels by way of the server, so the profile is opened once the client knows
        // of it; before that there would be nothing to decline.
        world.StepUntil(() => Data.FriendDic.GetValueOrDefault(id)?.Status == FriendStatus.NotAccept, 5);
        var profile = (OtherPlayerInfomationPopup)PopupManager.ShowPopup(PopupType.OtherPlayerInfomation, [id])!;
        world.Pass(1);
        world.DoubleClick(profile.denyFriendBtn);
        world.Pass(3);
        // Looks into the server's record too: had the second press hit "Add friend", the other
        // player would be listed there.
        Assert.Equal((true, false), (profile.addFriendBtn.IsVisible, me.Read(FriendRecord.Document).Players.ContainsKey(id)));

        // "Add friend", and the other one asks again just before the press: what has come there says the same.
        var place = profile.addFriendBtn.TranslatePoint(default, profile);
        other.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = me.Id });
        world.StepUntil(() => profile.acceptFriendBtn.IsVisible, 5);
        world.Pass(0.1);
        Assert.Equal(place, profile.acceptFriendBtn.TranslatePoint(default, profile));
        PopupManager.HideCurrentPopup();

        // "Play ranked" has become "Stop".
        var ranked = (UIPlayRanking)PopupManager.Replace(PopupType.UIPlayRanking)!;
        world.Pass(1);
        world.DoubleClick(ranked.playRankButton);
        world.Pass(1);
        // A second press on "Stop" would have ended the search by now.
        Assert.True(Data.IsMatching);
    }

    [AvaloniaFact]
    public void A_menu_stays_open_after_a_double_click_until_the_back_key_closes_it()
    {
        world.LogIn();
        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        world.Pass(1);
        var more = MainScreenPopup.instance!.More;
        // A press that merely toggled the menu would open it and close it again.
        world.DoubleClick(more);
        Assert.True(more.ContextMenu!.IsOpen);
        world.Window.KeyPressQwerty(PhysicalKey.Escape, RawInputModifiers.None);
        world.Step();
        Assert.False(more.ContextMenu.IsOpen);
        // Escape has closed the menu alone; the screen beneath it stays.
        Assert.IsType<MainScreenPopup>(PopupManager.currentPopup);

        var box = new ComboBox { ItemsSource = new[] { "all", "one" }, Width = 200 };
        PopupManager.ShowPopup(new PopupItem(PopupType.Rate, () => new PopupBase { Content = box }, ShowType.Dialog));
        world.Pass(1);
        world.DoubleClick(box);
        Assert.True(box.IsDropDownOpen);
    }

    [AvaloniaFact]
    public void Quick_taps_count_where_they_are_meant()
    {
        world.LogIn();
        var form = (ThirteenCardCreateRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardCreateRoom)!;
        world.Pass(1);
        // Each name is read before its press, and the collection expression runs the query at
        // once, so the form has moved on three times when the double click comes.
        string?[] names = [.. Enumerable.Range(0, 3).Select(_ =>
        {
            string? name = form.gameModeTxt.Text;
            form.nextBtn.Press();
            return name;
        })];
        world.DoubleClick(form.nextBtn);
        // Both presses count: 3 + 2 = 5 steps, which in a round of three modes is the same as 2.
        // Had one been swallowed, the form would show another name.
        Assert.Equal(names[2], form.gameModeTxt.Text);

        // Who presses on and on, as to close one box after the other, isn't kept waiting.
        int pressed = 0;
        var button = new GameButton { Content = "on" };
        button.Click += (_, _) => pressed++;
        PopupManager.ShowPopup(new PopupItem(PopupType.Rate, () => new PopupBase { Content = button }, ShowType.Dialog));
        world.Pass(1);
        world.DoubleClick(button);
        // The close pair before counts as one press, this one, 600 apart, as two: 1 + 2 = 3.
        world.DoubleClick(button, apart: 600);
        Assert.Equal(3, pressed);
    }
}
