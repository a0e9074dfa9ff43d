/*
 * Drives the looks popup, the badge slots and the rename popup through a World with a logged-in
 * client and its server, and compares both ends. The constructor logs in before the test body
 * runs; Open and TryOn then work the popup, Do changes the account on the server, and world.Pass
 * gives requests time to be answered. Seen is what the client shows at the moment, while Account
 * is what the server holds. One test leaves the server out and drives the tried-on frame directly,
 * with a sender that never answers.
 */
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Changing the looks, as a player who has logged in does it.</summary>
public sealed class LookTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public LookTests()
    {
        // The identity is cleared before the login, so that no player stored by an earlier test is
        // logged in again.
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static (UserAvatarType Type, string Value, int Frame) Seen => (Me.UserAvatar.AvatarType, Me.UserAvatar.Value, Me.AvatarFrame);
    /// <summary>
    /// Looked up anew at each read, by the id that the client holds, so it needs a finished login.
    /// </summary>
    private Account Account => world.Server.Game.Accounts.Find(Me.UserId)!;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The three ways out are back key, closing everything, and the OK button while the look is
    /// locked. After each, the old look must be back, although Seen had already changed while
    /// trying on.
    /// </summary>
    [AvaloniaFact]
    public void What_is_tried_on_goes_whatever_closes_the_screen()
    {
        // Seen builds a tuple of values, so this keeps the look of now and does not follow later
        // changes.
        var old = Seen;
        Action[] ways =
        [
            static () => PopupManager.instance!.PressBack(),
            static () => PopupManager.HideAllPopup(),
            static () => ((ChangeAvatarPopup)PopupManager.currentPopup!).okBtn.Press(),
        ];
        foreach (var leave in ways)
        {
            var screen = Open();
            TryOn(screen, 0, 100);
            TryOn(screen, 1, 34);
            Assert.Equal((UserAvatarType.Basic, "100", 34), Seen);
            Assert.Equal((false, true), (screen.buttonEquip.IsVisible, screen.goLockEquip.IsVisible));
            leave();
            Assert.Equal(old, Seen);
        }

        // A picture of the player's own that is tried on but not yet taken can neither be equipped
        // nor confirmed, and the back key drops it too.
        var own = Open();
        own.TryOnPicture(Content.Picture("photo/bay.webp"));
        world.Step();
        Assert.Equal((false, false), (own.buttonEquip.IsVisible, own.okBtn.IsEnabled));
        PopupManager.instance!.PressBack();
        Assert.Equal(old, Seen);
    }

    [AvaloniaFact]
    public void Only_what_the_server_agrees_to_is_worn()
    {
        var screen = Open();
        TryOn(screen, 0, 5);
        screen.buttonEquip.Press();
        // Straight after the press no answer can have come, so the mark must still be missing; it
        // appears once time has passed and the server has agreed.
        Assert.False(screen.goEquipped.IsVisible);
        world.Pass(0.5);
        Assert.True(screen.goEquipped.IsVisible);
        Assert.Equal("5", Account.Read(PlayerRecords.Profile).Avatar);

        // The client thinks that the player has the frame.
        IngameManager.instance.avatarFrameConfigGame.avatarFrameItems[7].Owned = true;
        TryOn(screen, 1, 7);
        screen.okBtn.Press();
        world.Pass(0.5);
        // The frame is marked as owned on the client alone, so the server refuses it. The refusal
        // shows a message box and puts the frame back to 0, while portrait 5 from the first part
        // stays.
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        Assert.Equal((UserAvatarType.Basic, "5", 0), Seen);
        PopupManager.HideCurrentPopup();
        Assert.Same(screen, PopupManager.currentPopup);

        // Nobody answers; by then the player is elsewhere.
        TryOn(screen, 0, 6);
        // Cutting the link and keeping the server down together leave the request without an
        // answer and without a new connection.
        world.Link!.IsCut = world.IsServerDown = true;
        screen.okBtn.Press();
        PopupManager.HideCurrentPopup();
        // Closing the popup does not take the portrait off while the request is still open. It
        // falls back from 6 to 5 when the request is given up, and the player is told by a popup
        // wherever he is.
        Assert.Equal("6", Seen.Value);
        world.StepUntil(static () => Seen.Value == "5", 60);
        Assert.NotNull(PopupManager.currentPopup);
    }

    /// <summary>
    /// Works on the tried-on frame without the server. The order matters: PutOn leaves a request
    /// open, Renew settles it as a login would, and only then does the old failure arrive.
    /// </summary>
    [AvaloniaFact]
    public void What_was_asked_before_a_login_is_settled_by_it()
    {
        var frame = GameManager.instance.dataCenter.TriedFrame;
        Action? nobodyAnswers = null;
        frame.Begin();
        frame.Shown = 5;
        // The sender keeps the error callback instead of calling it, so the test can let the
        // request fail later. The other two callbacks fail the test if they are ever run.
        frame.PutOn((_, error) => nobodyAnswers = () => error(null), static () => Assert.Fail(), static () => Assert.Fail());

        // The server had taken it, only its answer was lost.
        frame.Renew();
        // The late failure belongs to a request that Renew has already settled. It must not undo
        // frame 5, and TakeOff then finds nothing to take back.
        nobodyAnswers!();
        frame.TakeOff();
        Assert.Equal((5, 5), (frame.Shown, frame.Worn));
    }

    [AvaloniaFact]
    public void Badges_go_on_and_off_in_the_tab_and_in_the_slots_of_the_profile()
    {
        // The badges are given on both sides: the server checks its own record, and the client
        // offers what SetOwned tells it.
        Do(static account => account.Edit(PlayerRecords.Owned).Badges.UnionWith([15, 16]));
        IngameManager.instance.badgeConfigGame.SetOwned([15, 16]);
        var tab = Open().mainSelectBadgeController;
        ((ChangeAvatarPopup)PopupManager.currentPopup!).tabs.SelectedIndex = 2;
        world.Step();
        // Puts badge 15 on, takes it off and puts it on again. The last round matters for the rest
        // of the test, which needs slot 0 filled.
        foreach (var (button, worn) in new[] { (tab.buttonEquip, 15), (tab.buttonUnEquip, BadgeSlot.Empty), (tab.buttonEquip, 15) })
        {
            Assert.True(button.IsVisible);
            button.Press();
            world.Pass(0.3);
            Assert.Equal([worn, BadgeSlot.Empty, BadgeSlot.Empty, BadgeSlot.Empty], Me.UserBadgeEquip.ChildIds);
        }

        // A press on the last slot means the next free one. The back key closes only the choice.
        PopupManager.instance!.PressBack();
        // Closing the looks popup has to leave the profile on top, otherwise this cast throws.
        var deeds = ((PlayerInfomationPopup)PopupManager.currentPopup!).deeds;
        var last = deeds.badges.Children.OfType<BadgeEquipItemController>().Single(static b => b.equipId == 3);
        last.PressMain();
        world.Window.KeyPressQwerty(PhysicalKey.Escape, RawInputModifiers.None);
        world.Step();
        Assert.Equal((false, true), (deeds.selectBadgeController.IsVisible, PopupManager.currentPopup is PlayerInfomationPopup));
        last.PressMain();
        world.Step();
        ((BadgeItemController)deeds.selectBadgeController.scroller.RowOf(0)!).PressMain();
        // The first row offered is badge 16, as 15 is already worn. Slot 3 was pressed, yet the
        // badge lands in slot 1, the first free one.
        world.Pass(0.5);
        Assert.Equal([15, 16, BadgeSlot.Empty, BadgeSlot.Empty], Account.Read(PlayerRecords.Profile).Badges);
        Assert.Equal(Account.Read(PlayerRecords.Profile).Badges, Me.UserBadgeEquip.ChildIds);
    }

    [AvaloniaFact]
    public void A_new_name_costs_what_is_shown()
    {
        // Guild skins and balance are set on the server here and by hand to the same sums on the
        // client, so that both reckon the same price.
        Do(account =>
        {
            account.Edit(PlayerRecords.Quest).GuildPigSkin = 4_000;
            account.ChangeBalance(CurrencyType.PigSkin, 2_000, "Test");
        });
        (Me.UserHunterGuild.PigSkin, Me.UserCurrency.PigSkin) = (4_000, 2_000);
        PopupManager.ShowPopup(PopupType.ChangeDisplayName);
        var screen = (ChangeDisplayNamePopup)PopupManager.currentPopup!;
        Assert.True(screen.displayNameField.IsFocused);
        // Keeps just the digits of the label, so that a separator does no harm: "1.100" would give
        // 1100.
        int price = int.Parse(string.Concat(((string)screen.buttonPigSkin.Content!).Where(char.IsDigit)), System.Globalization.CultureInfo.InvariantCulture);
        // A name that begins with a digit is refused before any question is asked, so the popup is
        // still the current one right after the press.
        screen.displayNameField.Text = "1 An";
        screen.buttonPigSkin.Press();
        Assert.Same(screen, PopupManager.currentPopup);

        // Somebody else has this name: the player goes on with what stands there.
        world.Server.Do(() => world.Server.Game.Accounts.Create("Bánh Xèo", UserRole.User));
        Take("Bánh Xèo");
        // The server's refusal costs nothing and leaves the typed name in the field, so the player
        // can add to it.
        Assert.Equal((screen, "Bánh Xèo", 2_000), (PopupManager.currentPopup, screen.displayNameField.Text, Me.UserCurrency.PigSkin));
        Take("Bánh Xèo 24");
        Assert.Equal(("Bánh Xèo 24", 2_000 - price), (Me.DisplayName, Me.UserCurrency.PigSkin));
        Assert.Equal((Me.DisplayName, (long)Me.UserCurrency.PigSkin), (Account.DisplayName, Account[CurrencyType.PigSkin]));

        // Pressing the price opens a question first. Its first option is the one that sends the
        // name, and the second that passes lets the answer arrive.
        void Take(string name)
        {
            screen.displayNameField.Text = name;
            screen.buttonPigSkin.Press();
            var question = Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
            ((GameButton)question.Options.Children[0]).Press();
            world.Pass(1);
        }
    }

    private static ChangeAvatarPopup Open()
    {
        PopupManager.ShowPopup(PopupType.ChangeAvatar);
        return (ChangeAvatarPopup)PopupManager.currentPopup!;
    }

    /// <summary>Changes the player's account on the server.</summary>
    private void Do(Action<Account> change)
    {
        // The change is queued for the game and runs during the step, so Do returns with it done.
        // Nothing here tells the client; a test that needs it there sets it as well.
        world.Server.Game.Post(() => change(Account));
        world.Step();
    }

    /// <summary>
    /// The tab is chosen and a step made before its page is used. The cast holds for pages that are
    /// a SelectLookController, as with tabs 0 and 1 used here.
    /// </summary>
    private void TryOn(ChangeAvatarPopup screen, int tab, int id)
    {
        screen.tabs.SelectedIndex = tab;
        world.Step();
        ((SelectLookController)screen.pages.Children[tab]).Select(id);
        world.Step();
    }
}
