/*
 * Drives the kit's controls in a headless window with keys, clicks and drags, and checks what they
 * show and report. A test makes a World, builds its controls and hands them to Show, which centres
 * them on the stage and lays them out; Press and Drag then send the input. Show has to come first,
 * since focus and pointer positions need controls that are in the window. The badge test does
 * without a world, as it reads properties alone.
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
using Xunit;

namespace Velmora.Tests;

public class KitTests
{
    [AvaloniaFact]
    public void A_form_is_filled_in_with_the_keyboard()
    {
        using var world = new World();
        int saved = 0, hidden = 0;
        var first = new Field();
        var second = new Field { AcceptsReturn = false };
        // Stands before the visible button and is marked IsEnter too, so hidden would count up if
        // Enter took the first such button without looking whether it is shown.
        var old = new GameButton { IsEnter = true, IsVisible = false };
        var save = new GameButton { IsEnter = true, Content = "Save" };
        old.Click += (_, _) => hidden++;
        save.Click += (_, _) => saved++;
        Show(world, new Form { Child = new StackPanel { Children = { first, second, old, save } } });
        first.Focus(NavigationMethod.Tab);
        world.Window.KeyTextInput("Vy");
        Press(world, Key.Tab);
        world.Window.KeyTextInput("ở đây");
        Assert.Equal(("Vy", "ở đây"), (first.Text, second.Text));
        // Enter in the second field saves once. Tab then goes to the save button, Space presses it
        // for the second time, and the last Tab wraps round to the first field.
        Press(world, Key.Enter);
        Press(world, Key.Tab);
        Press(world, Key.Space);
        Press(world, Key.Tab);
        Assert.Equal((2, 0, true), (saved, hidden, first.IsFocused));
    }

    [AvaloniaFact]
    public void A_form_is_sent_only_when_all_its_fields_are_right()
    {
        using var world = new World();
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Step(2);
        // A rule returns null for a right text and the message otherwise; Vy has 2 of the 3
        // letters needed.
        var name = new Field { Text = "Vy", Rule = static text => text.Length >= 3 ? null : Texts.Get("general_retry_btn") };
        var word = new Field { Text = "abc" };
        var again = new Field { Text = "abd", Rule = text => text == word.Text ? null : "differs" };
        var hidden = new Field { IsVisible = false, Rule = static _ => "not seen" };
        // The order in the panel decides the focus: word passes, so name is the first wrong field
        // and gets it, although again is wrong too. The hidden field would fail its rule, yet it
        // gets no error.
        var form = new Form { Child = new StackPanel { Children = { word, name, hidden, again } } };
        Show(world, form);
        Assert.False(form.Check());
        string marked = name.Error!;
        Assert.Equal(("differs", null, null, true), (again.Error, word.Error, hidden.Error, name.IsFocused));

        // Both follow the language, and writing takes the mark away.
        word.Refuse(static () => Texts.Get("general_retry_btn"));
        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        world.Step(2);
        Assert.NotEqual(marked, name.Error);
        Assert.Equal(name.Error, word.Error);
        // The keys go to name, which Check has focused. Its mark goes, while again keeps its own,
        // as nothing was written there.
        world.Window.KeyTextInput("VyVy");
        Assert.Equal((null, "differs"), (name.Error, again.Error));
        // Now again matches word, and name is long enough. Check also clears the mark that Refuse
        // put on word, which has no rule of its own.
        again.Text = "abc";
        Assert.True(form.Check());
        Assert.Null(word.Error);
    }

    [AvaloniaFact]
    public void What_is_typed_takes_the_place_of_what_stood_there()
    {
        using var world = new World();
        Field name = new() { Text = "1", Width = 200 }, draft = new() { Text = "Vy ", IsDraft = true, Width = 200 };
        var number = new NumberField { Value = 1, Maximum = 50, Width = 200 };
        Show(world, new StackPanel { Children = { name, number, draft } });
        name.Focus();
        world.Window.KeyTextInput("2");
        world.Click(number);
        // Typed one by one, so that the field can correct its text after a digit; 700 is over the
        // Maximum and ends as 50.
        foreach (char digit in "700")
        {
            world.Window.KeyTextInput($"{digit}");
        }

        Assert.Equal("50", number.GetVisualDescendants().OfType<TextBox>().Single().Text);
        world.Window.KeyPressQwerty(PhysicalKey.Enter, RawInputModifiers.None);
        // Enter has taken the number over, so this 7 replaces the 50. Added to the end it would
        // make 507, which would be held at 50 instead of giving 7.
        world.Window.KeyTextInput("7");
        world.Click(draft);
        world.Window.KeyTextInput("ơi");
        Assert.Equal(("2", 7, "Vy ơi"), (name.Text, number.Value, draft.Text));
        world.Click(name);
        world.Window.KeyTextInput("3");
        Assert.Equal("3", name.Text);
    }

    [AvaloniaFact]
    public void A_number_is_read_as_the_language_writes_it()
    {
        using var world = new World();
        var number = new NumberField { Value = 1 };
        Show(world, number);
        // Vietnamese groups thousands with a point and English with a comma. Vietnamese comes
        // twice so that the change is tried in both directions.
        foreach (var (language, text) in ((SystemLanguage, string)[])[(SystemLanguage.Vietnamese, "50.000"), (SystemLanguage.English, "50,000"), (SystemLanguage.Vietnamese, "50.000")])
        {
            LocalizationManager.ChooseLanguage(language);
            world.Step(2);
            number.Value = 1;
            number.Text = text;
            Assert.Equal(50_000, number.Value);
            number.Value = 70_000;
            Assert.Equal(text.Replace('5', '7'), number.Text);
        }
    }

    /// <summary>The arrows change the tab; Tab leads on to what it shows and out of the form, Enter to the button that goes on.</summary>
    [AvaloniaFact]
    public void The_keys_lead_on_from_an_open_tab_and_out_of_a_form()
    {
        using var world = new World();
        int opened = 0;
        var tabs = new Tabs { ItemsSource = new[] { new Tab { Content = "two" }, new Tab { Content = "four" }, new Tab { Content = "six" } }, SelectedIndex = 1 };
        var name = new Field();
        var open = new GameButton { IsEnter = true, Content = "Open" };
        open.Click += (_, _) => opened++;
        var behind = new GameButton { Content = "Behind" };
        Show(world, new StackPanel { Children = { new Form { Child = new StackPanel { Children = { name, tabs, open } } }, behind } });
        name.Focus();
        // Tab goes to the selected tab, index 1, where Enter presses the open button for the first
        // time. Right moves to index 2 and Enter presses again, hence 2 and 2.
        Press(world, Key.Tab);
        Press(world, Key.Enter);
        Press(world, Key.Right);
        Press(world, Key.Enter);
        Assert.Equal((2, 2), (opened, tabs.SelectedIndex));
        Press(world, Key.Tab);
        Assert.True(open.IsFocused);
        Press(world, Key.Tab);
        Assert.True(behind.IsFocused);
    }

    [AvaloniaFact]
    public void What_has_the_keys_is_marked_and_keeps_its_size()
    {
        using var world = new World();
        // The button must measure 80 by 40 like its content, so the ring that appears on focus may
        // not take up room.
        var button = new Button { Content = new Border { Width = 80, Height = 40 } };
        Show(world, button);
        Press(world, Key.Tab);
        world.Window.UpdateLayout();
        Assert.Equal((true, new Size(80, 40)), (button.GetVisualDescendants().OfType<Border>().Single(static b => b.Name == "ring").IsVisible, button.Bounds.Size));
    }

    [AvaloniaFact]
    public void Tabs_show_the_page_in_their_place()
    {
        using var world = new World();
        var pages = new Panel();
        var tabs = new Tabs { Items = { new Tab(), new Tab(), new Tab { IsVisible = false } }, Pages = pages };
        pages.Children.AddRange([new Border(), new Border(), new Border()]);
        string Shown() => string.Concat(pages.Children.Select(static p => p.IsVisible ? 'x' : '-'));
        Show(world, new StackPanel { Children = { tabs, pages } });
        Assert.Equal("x--", Shown());
        tabs.SelectedIndex = 2;
        Assert.Equal("--x", Shown());
        tabs.SelectedIndex = 0;
        // Pointer hits are found in the rendered scene, so a frame is drawn before the click.
        world.Window.CaptureRenderedFrame();
        world.Click((Tab)tabs.Items[1]!);
        Assert.Equal("-x-", Shown());
    }

    [AvaloniaFact]
    public void A_switch_tells_of_presses_and_not_of_stored_settings()
    {
        using var world = new World();
        var toggle = new SwitchToggle();
        var told = new List<bool>();
        int clicks = 0;
        toggle.OnValueChange += told.Add;
        Action<string?> hear = _ => clicks++;
        GameButton.Pressed += hear;
        Show(world, toggle);
        world.Click(toggle);
        // Turns the switch off without a report, so the Press that follows turns it on again and
        // told holds true twice with no false between.
        toggle.InOnNoneInvoke = false;
        toggle.Press();
        toggle.Interactable = false;
        toggle.Press();
        world.Click(toggle);
        // The event is static and would keep this handler for later tests; it is removed before
        // the assertions, which may throw.
        GameButton.Pressed -= hear;
        Assert.Equal((true, 1), (toggle.IsOn, clicks));
        Assert.Equal([true, true], told);
    }

    [AvaloniaFact]
    public void Slider_and_scrolling_tell_of_drags()
    {
        using var world = new World();
        var said = new List<string>();
        var slider = new CustomSlider { Width = 300, Maximum = 100, onPointerDown = () => said.Add("down"), onDrag = () => said.Add("drag"), onPointerUp = () => said.Add("up") };
        var scroll = new CustomScrollRect
        {
            Height = 100,
            Content = new Border { Height = 500 },
            onBeginDrag = () => said.Add("begin"),
            onDrag = () => said.Add("scroll"),
            onEndDrag = () => said.Add("end"),
        };
        Show(world, new StackPanel { Width = 300, Children = { slider, scroll } });
        // Drag moves in two halves, so two drags are told. From the middle, 150 of 300, a way of
        // 60 ends at 210, about 70 of 100; the range leaves some room around that.
        Drag(world, slider, new Vector(60, 0));
        Assert.Equal("down drag drag up", string.Join(' ', said));
        Assert.InRange(slider.Value, 60, 80);
        said.Clear();
        Drag(world, scroll, new Vector(0, -40));
        Assert.Equal("begin scroll end", string.Join(' ', said));
    }

    [AvaloniaFact]
    public void A_badge_shows_only_what_counts()
    {
        var badge = new Badge();
        string Look(int count)
        {
            badge.Count = count;
            return badge.IsVisible ? badge.Text : "hidden";
        }

        // The values run through one badge in this order, so the closing 0 also shows that a badge
        // hides again after it was visible. 99 is the last number written out.
        Assert.Equal(["hidden", "7", "99", "99+", "!", "", "hidden"], ((int[])[0, 7, 99, 100, Badge.Alert, Badge.Dot, 0]).Select(Look));
    }

    private static void Show(World world, Control control)
    {
        // Centred, a control keeps its own size instead of being stretched over the stage, which
        // the test of the button's size counts on.
        control.HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center;
        control.VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center;
        world.Game.Stage.Views.Children.Add(control);
        world.Window.UpdateLayout();
    }

    private static void Press(World world, Key key)
    {
        world.Window.KeyPress(key, RawInputModifiers.None, PhysicalKey.None, null);
        world.Window.KeyRelease(key, RawInputModifiers.None, PhysicalKey.None, null);
    }

    private static void Drag(World world, Control control, Vector way)
    {
        world.Window.CaptureRenderedFrame();
        // The point is the control's middle in window coordinates. TranslatePoint gives null for a
        // control outside the window, so Show must have run.
        var from = control.TranslatePoint(new Point(control.Bounds.Width / 2, control.Bounds.Height / 2), world.Window)!.Value;
        world.Window.MouseDown(from, MouseButton.Left);
        world.Window.MouseMove(from + (way / 2));
        world.Window.MouseMove(from + way);
        world.Window.MouseUp(from + way, MouseButton.Left);
    }
}
