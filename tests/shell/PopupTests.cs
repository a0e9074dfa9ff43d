/*
 * Checks the stack of screens and dialogs behind PopupManager: what is on top, which shared HUD
 * parts show, where the back key and the focus go, and when a popup is used again or dropped.
 * Tests build popups from PopupItem, whose factory runs when the manager needs an instance; Probe
 * popups write their show, hide and back calls to one log, so that the order of calls can be
 * compared. PressBack and Press send keys through the window as a player would, and Pass lets time
 * go by.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class PopupTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> log = [];

    /// <summary>
    /// Looked up at each use and not kept in a field, so that it is read after World has been
    /// built.
    /// </summary>
    private static PopupManager Manager => PopupManager.instance!;

    [AvaloniaFact]
    public void Screens_stack_and_are_used_again()
    {
        var home = Item(PopupType.MainScreen, ShowType.View, Hud.Avatar | Hud.TopBar | Hud.BottomBar);
        var shop = Item(PopupType.Shop, ShowType.View, Hud.TopBar | Hud.Back);
        var mail = Item(PopupType.Mail);
        // The bottom bar isn't among the parts that Shared lists, so its state is followed through
        // this event. It is raised for views; the Mail dialog leaves no "bar" entry.
        IngameManager.instance.onActiveBottomBar += (isShown, type) => log.Add($"bar {type} {isShown}");
        // With nothing open this must do nothing: no exception, and no entry in the log compared
        // below.
        PopupManager.HideCurrentPopup();
        Assert.Null(PopupManager.currentPopup);

        var first = PopupManager.ShowPopup(home);
        Assert.Equal("Avatar TopBar", Shared());
        PopupManager.ShowPopup(shop, [7]);
        Assert.Equal("TopBar Back", Shared());
        // A dialog with Hud.None doesn't clear the HUD: the parts of the view beneath it stay.
        PopupManager.ShowPopup(mail);
        Assert.Equal((PopupType.Mail, "TopBar Back"), (PopupManager.currentPopup!.popupType, Shared()));
        world.Click(IngameManager.instance.buttonBackController);
        Assert.DoesNotContain("back Shop", log);

        // The dialog keeps the pointer from the button; without it the button closes its screen, and the one below has its own HUD again.
        PopupManager.HideCurrentPopup();
        world.Pass(1);
        world.Click(IngameManager.instance.buttonBackController);
        Assert.Equal((first, PopupType.Shop, "Avatar TopBar"), (PopupManager.currentPopup, PopupManager.previousPopup, Shared()));
        // Showing the screen that is already on top runs its show again on the same instance, with
        // no hide in between. That gives the second "bar MainScreen True" and "show MainScreen" at
        // the end of the log.
        Assert.Same(first, PopupManager.ShowPopup(home));
        PopupManager.HideAllPopup();
        Assert.Equal((null, PopupType.MainScreen, ""), (PopupManager.currentPopup, PopupManager.previousPopup, Shared()));
        Assert.Equal(
            ["bar MainScreen True", "show MainScreen", "bar Shop False", "show Shop 7", "show Mail", "hide Mail", "back Shop", "hide Shop", "bar MainScreen True",
                "bar MainScreen True", "show MainScreen", "hide MainScreen"],
            log);
    }

    [AvaloniaFact]
    public void A_long_message_begins_at_its_top_again()
    {
        string words = string.Concat(Enumerable.Repeat("A long story. ", 200));
        PopupManager.MessageBox("1", words, true);
        world.Pass(1);
        var text = PopupManager.currentPopup!.GetVisualDescendants().OfType<DragScroll>().Single();
        // The position must be well away from 0 first, or the check after the second box would
        // hold without any reset.
        text.ScrollTo(1);
        Assert.True(text.Position > 100);
        PopupManager.HideCurrentPopup();
        PopupManager.MessageBox("2", words, true);
        world.Pass(1);
        // The text found in the first box is visible again, which shows that the box was reused;
        // without that, a position of 0 would prove nothing.
        Assert.Equal((true, 0), (text.IsEffectivelyVisible, text.Position));
    }

    [AvaloniaFact]
    public void Message_boxes_pile_up_and_grow_their_buttons()
    {
        int pressed = 0;
        ButtonOption[] three = [new() { ButtonName = "A", ButtonOnClick = () => pressed++ }, new() { ButtonName = "B" }, new() { ButtonName = "C" }];
        // With this box still open the next message gets an instance of its own, so a question is
        // not overwritten by a later one.
        PopupManager.MessageBox("1", "", false, three[..1]);
        var first = PopupManager.currentPopup!;
        PopupManager.MessageBox("2", "", true, three);
        var second = PopupManager.currentPopup!;
        Assert.NotSame(first, second);
        Assert.Equal("A B C", Buttons(second));
        world.Pass(1);
        world.Click(((MessageBoxPopup)second).Options.Children[0]);
        // Pressing an option runs its action and leaves the box open; closing is up to the action.
        Assert.Equal((1, second), (pressed, PopupManager.currentPopup));

        PopupManager.HideAllPopup();
        // Both boxes are free now and the first is taken. It was made with one button and has to
        // grow to three, and in the next round show none, so old buttons must not linger.
        PopupManager.MessageBox("3", "", true, three);
        Assert.Same(first, PopupManager.currentPopup);
        Assert.Equal("A B C", Buttons(first));
        PopupManager.HideCurrentPopup();
        PopupManager.MessageBox("4", "", true);
        Assert.Equal("", Buttons(first));

        // The back key closes it, but for a box with a single way on: there it takes that way.
        PressBack();
        Assert.Null(PopupManager.currentPopup);
        PopupManager.MessageBox("5", "", false, three[..1]);
        PressBack();
        // One press came from the click and one from the back key. PressBack sends Escape twice
        // before the release, so 2 and not 3 also shows that a held key counts once.
        Assert.Equal((2, first), (pressed, PopupManager.currentPopup));
    }

    [AvaloniaFact]
    public void The_back_key_reaches_the_screen_that_is_seen()
    {
        var mail = Item(PopupType.Mail);
        PopupManager.ShowPopup(Item(PopupType.Setting));
        PopupManager.ShowPopup(mail);
        // While the spinner is up, the back key must not close what lies under it.
        PopupManager.ShowLoading(true);
        PressBack();
        Assert.Equal(PopupType.Mail, PopupManager.currentPopup!.popupType);
        PopupManager.ShowLoading(false);
        var left = PopupManager.currentPopup;
        ToolTip.SetTip(left, "Hint");
        // An open tooltip must not use up the key: one press closes the popup and its tooltip
        // together.
        ToolTip.SetIsOpen(left, true);
        PressBack();
        Assert.Equal((PopupType.Setting, false), (PopupManager.currentPopup!.popupType, ToolTip.GetIsOpen(left)));

        // Where there is no way back it changes nothing.
        var note = PopupManager.ShowPopup(PopupType.AnnihilationInstruction);
        PressBack();
        Assert.Same(note, PopupManager.currentPopup);
    }

    /// <summary>Neither a press beside it nor a control that goes away leads the keys to what lies below.</summary>
    [AvaloniaFact]
    public void What_lies_below_a_dialog_takes_no_focus()
    {
        var below = new GameButton { Content = "below" };
        below.Click += (_, _) => log.Add("below");
        PopupManager.ShowPopup(new PopupItem(PopupType.MainScreen, () => new PopupBase { Content = below }, ShowType.View));
        PopupManager.MessageBox("", "", false, new ButtonOption { ButtonName = "A" }, new ButtonOption { ButtonName = "B", ButtonOnClick = () => log.Add("B") });
        var box = (MessageBoxPopup)PopupManager.currentPopup!;
        world.Pass(1);
        // The point lies beside the box, on the ground around it. Such a press must not take the
        // focus away from the dialog.
        world.Window.MouseDown(new(20, 20), MouseButton.Left);
        world.Window.MouseUp(new(20, 20), MouseButton.Left);
        Press(PhysicalKey.Tab);
        // Takes away a button that may hold the focus, so that the focus has to find another place
        // inside the box.
        box.Options.Children[0].IsVisible = false;
        Press(PhysicalKey.Tab);
        Press(PhysicalKey.Tab);
        // Asks for the focus outright, which is harder to refuse than a Tab. The Enter that
        // follows must still not press the button below.
        below.Focus();
        Press(PhysicalKey.Enter);
        Press(PhysicalKey.Tab);
        Press(PhysicalKey.Enter);
        // One "B" from two Enters, each with a key repeat, and no "below" at all.
        Assert.Equal(["B"], log);
    }

    [AvaloniaFact]
    public void The_keys_reach_a_full_screen_and_what_is_shared_but_no_screen_below()
    {
        GameButton below = new() { Content = "below" }, above = new() { Content = "above" };
        PopupManager.ShowPopup(new PopupItem(PopupType.LootBox, () => new PopupBase { Content = below }, ShowType.View));
        PopupManager.ShowPopup(new PopupItem(PopupType.Shop, () => new PopupBase { Content = above }, ShowType.View, Hud.Back));
        world.Pass(1);
        // The Back button belongs to the shared HUD and not to the Shop popup, yet Tab has to
        // reach it as well as the content.
        Assert.Equal((true, true, false), Reached());
        PopupManager.HideCurrentPopup();
        // LootBox asks for no HUD, so with the Shop gone Back drops out and the content below can
        // be reached again.
        Assert.Equal((false, false, true), Reached());

        (bool Above, bool Back, bool Below) Reached()
        {
            HashSet<object?> reached = [];
            // Eight steps are more than the three controls looked for, so the focus has room to go
            // round. A set is enough, as the order doesn't matter.
            for (int i = 0; i < 8; i++)
            {
                Press(PhysicalKey.Tab);
                reached.Add(world.Window.FocusManager.GetFocusedElement());
            }

            return (reached.Contains(above), reached.Contains(IngameManager.instance.hud.Back), reached.Contains(below));
        }
    }

    /// <summary>It has the keys as a dialog has, also after a box that lay over it.</summary>
    [AvaloniaFact]
    public void What_lies_below_a_cover_takes_no_focus()
    {
        GameButton below = new() { Content = "below" }, invite = new() { Content = "invite" };
        below.Click += (_, _) => log.Add("below");
        invite.Click += (_, _) => log.Add("invite");
        var cover = new CoverView { Content = invite };
        PopupManager.ShowPopup(new PopupItem(PopupType.MainScreen, () => new PopupBase { Content = new Panel { Children = { below, cover } } }, ShowType.View));
        world.Pass(1);
        // The focus stands on the lower button before the cover appears, so the cover has to take
        // it over and not merely keep it out.
        below.Focus();
        cover.IsVisible = true;
        PopupManager.Tell("popup_error_occur");
        // Closes the message and leaves the cover, as the first "invite" in the log shows.
        PressBack();
        // Three rounds of Tab and Enter: after the message has gone, after the lower button asked
        // for the focus, and after the back key. The last one takes the cover away, so the third
        // round reaches "below".
        foreach (var press in (Action[])[() => { }, () => below.Focus(), PressBack])
        {
            press();
            Press(PhysicalKey.Tab);
            Press(PhysicalKey.Enter);
        }

        Assert.Equal(["invite", "invite", "below"], log);
    }

    [AvaloniaFact]
    public void A_screen_stands_in_the_stack_once()
    {
        var (mail, setting) = (Item(PopupType.Mail), Item(PopupType.Setting));
        var first = PopupManager.ShowPopup(mail);
        PopupManager.ShowPopup(setting);
        // Mail moves from under Setting to the top. Were it in the stack twice, it would still be
        // there after the two hides that follow.
        Assert.Same(first, PopupManager.ShowPopup(mail));
        PopupManager.HideCurrentPopup();
        Assert.Equal(PopupType.Setting, PopupManager.currentPopup!.popupType);
        PopupManager.HideCurrentPopup();
        Assert.Null(PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void A_late_answer_closes_only_the_show_that_asked()
    {
        var mail = Item(PopupType.Mail);
        var asked = PopupManager.ShowPopup(mail)!;
        // The returned action is tied to this showing of the popup, not to the instance, which is
        // used again further down.
        var answer = asked.CloseLater();
        PopupManager.Tell("popup_error_occur");
        // Another box lies on top at this moment; the answer must close neither that box nor the
        // popup under it.
        answer();
        Assert.True(asked.IsVisible);
        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(mail);
        // The same instance is on screen, but in a later showing, so the old answer has no effect.
        // A fresh CloseLater does close it.
        answer();
        Assert.Same(asked, PopupManager.currentPopup);
        asked.CloseLater()();
        Assert.Null(PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void A_screen_that_is_not_built_is_told_and_changes_nothing()
    {
        var mail = PopupManager.ShowPopup(Item(PopupType.Mail));
        // A value with no screen behind it gives null and one toast, and leaves the stack as it
        // was.
        Assert.Null(PopupManager.ShowPopup((PopupType)int.MaxValue));
        Assert.Equal((mail, 1), (PopupManager.currentPopup, FloatingTextController.instance!.listFloatingText.Count));
    }

    [AvaloniaFact]
    public void Screens_that_nobody_opens_any_more_are_dropped()
    {
        // Skips the first enum value and takes 41 types: one stays open for the whole test, the
        // other 40 are opened and closed in turn.
        var types = Enum.GetValues<PopupType>()[1..42];
        PopupManager.ShowPopup(Item(types[0]));
        foreach (var type in types[1..])
        {
            PopupManager.ShowPopup(Item(type));
            PopupManager.HideCurrentPopup();
        }

        // The one that is open stays, and the newest do.
        Assert.Equal([types[0], .. types[34..]], types.Where(static t => PopupManager.GetPopup(t) != null));
    }

    [AvaloniaFact]
    public void The_spinner_ends_after_13_seconds_of_real_time()
    {
        // Stops the game's own time, so a spinner that counted in it would never end.
        world.Game.Loop.TimeScale = 0;
        var spinner = Manager.loadingController;
        PopupManager.ShowLoading(true);
        world.Pass(12);
        // A second call starts the 13 seconds anew: the spinner is still there at 12 + 12.9 = 24.9
        // seconds and gone 0.2 later.
        PopupManager.ShowLoading(true);
        world.Pass(12.9);
        Assert.True(spinner.IsVisible);
        world.Pass(0.2);
        Assert.False(spinner.IsVisible);

        PopupManager.ShowLoadingWithoutAutoCancel(true);
        // The plain call must not bring the limit back while the unlimited one holds. Hiding the
        // spinner ends that, and the next plain call has its 13 seconds again.
        PopupManager.ShowLoading(true);
        world.Pass(60);
        Assert.True(spinner.IsVisible);
        PopupManager.ShowLoading(false);
        PopupManager.ShowLoading(true);
        world.Pass(13.1);
        Assert.False(spinner.IsVisible);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// A reused box can keep hidden buttons from an earlier message, so these are left out. The
    /// text is empty for a box without buttons, and also while the box itself is hidden.
    /// </summary>
    private static string Buttons(PopupBase box) =>
        string.Join(' ', ((MessageBoxPopup)box).Options.Children.OfType<GameButton>().Where(static b => b.IsEffectivelyVisible).Select(static b => b.Content));

    /// <summary>
    /// Names the visible HUD parts in a fixed order, whatever the order of the flags, so that they
    /// compare as one string.
    /// </summary>
    private static string Shared()
    {
        var hud = IngameManager.instance.hud;
        return string.Join(' ', new Avalonia.Controls.Control[] { hud.Avatar, hud.TopBar, hud.Chat, hud.Back }.Where(static c => c.IsVisible).Select(static c => c.Name));
    }

    /// <summary>
    /// Two presses before the release stand for a key that is held and repeats. Callers expect a
    /// single step back, so the repeat must not close the next screen too.
    /// </summary>
    private void PressBack()
    {
        world.Window.KeyPressQwerty(PhysicalKey.Escape, RawInputModifiers.None);
        world.Window.KeyPressQwerty(PhysicalKey.Escape, RawInputModifiers.None);
        world.Window.KeyReleaseQwerty(PhysicalKey.Escape, RawInputModifiers.None);
        world.Step();
    }

    /// <summary>A key that is held for a moment, so that it repeats itself.</summary>
    private void Press(PhysicalKey key)
    {
        world.Window.KeyPressQwerty(key, RawInputModifiers.None);
        // Enter is repeated, since one press must give one click. Tab is sent once, as a repeat
        // would move the focus a second time.
        if (key == PhysicalKey.Enter)
        {
            world.Window.KeyPressQwerty(key, RawInputModifiers.None);
        }

        world.Window.KeyReleaseQwerty(key, RawInputModifiers.None);
        world.Step();
    }

    private PopupItem Item(PopupType type, ShowType showType = ShowType.Dialog, Hud hud = Hud.None) => new(type, () => new Probe(log), showType, hud);

    private sealed class Probe(List<string> log) : PopupBase
    {
        public override void OnCustomShow(object?[] data)
        {
            base.OnCustomShow(data);
            // The data follow the type, as in "show Shop 7" for [7]; without data the trailing
            // space is trimmed away.
            log.Add($"show {popupType} {string.Join(' ', data)}".TrimEnd());
        }

        public override void OnCustomHide()
        {
            base.OnCustomHide();
            log.Add($"hide {popupType}");
        }

        public override void OnCustomForceClose()
        {
            // Logged ahead of the base call, because closing goes on from there: "back Shop" has
            // to stand before "hide Shop".
            log.Add($"back {popupType}");
            base.OnCustomForceClose();
        }
    }
}
