/*
 * Tests RowList, which shows long lists with few controls by filling them anew as rows scroll in
 * and out. The tests give Setup functions that make and fill a row, put the list on a World's
 * stage and call Refresh with a count. They then scroll by code, by mouse or by wheel and compare
 * positions, visible rows and counters. Show and AssertFilled serve the test with rows of
 * different heights.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class LiveListTests
{
    [AvaloniaFact]
    public void Ten_thousand_rows_of_any_height_take_a_handful_of_controls()
    {
        using var world = new World();
        int fills = 0;
        // Heights go 30, 40, 50, 60, 70 and round again, which with the gaps makes 270 for five
        // rows, or 54 a row.
        var list = Show(world, new RowList { Width = 400, Height = 300, Gap = 4, RowSize = static i => 30 + (i % 5 * 10) }, () => fills++);
        list.Refresh(10_000, 0.5);
        world.Window.UpdateLayout();
        // No gap follows the last row, hence the 4 less.
        Assert.Equal(10_000 * 54 - 4, list.ContentSize);
        // Half of 539,996 - 300 is 269,848, and row 4,997 reaches from 269,808 to 269,858.
        Assert.Equal((0.5, 4997), (list.Fraction, list.FirstVisible));
        AssertFilled(list);
        list.ScrollToIndex(9_000, place: 1);
        world.Window.UpdateLayout();
        Assert.Equal(9_000, list.LastVisible);
        for (double at = 0; at < 5000; at += 25)
        {
            // No layout pass comes between, so setting Position must itself place and fill the
            // rows.
            list.Position = at;
            AssertFilled(list);
        }

        // Some 200 positions were shown by now, so so few controls means that they are used again.
        Assert.InRange(list.RowsMade, 5, 12);
        fills = 0;
        // One unit brings in one new row at most; those already in view must not be filled again.
        list.Position += 1;
        Assert.InRange(fills, 0, 1);

        list.Refresh(3);
        world.Window.UpdateLayout();
        // Three rows take 128 of the 300 units, so nothing is left to scroll.
        Assert.Equal((0, 0, 2), (list.Position, list.FirstVisible, list.LastVisible));
        AssertFilled(list);
    }

    [AvaloniaFact]
    public void A_row_taken_back_stops_what_it_did()
    {
        using var world = new World();
        var list = new RowList { Width = 400, Height = 100, RowHeight = 50, Empty = new TextBlock { Text = "Nobody here" } };
        int ticks = 0, back = 0;
        IEnumerable<Wait> Tick()
        {
            // The count rises only after a wait is over, so 0.35 allows three: at 0.1, 0.2 and
            // 0.3.
            for (; ; ticks++)
            {
                yield return 0.1;
            }
        }

        list.Setup(() => new View(), (row, i) =>
        {
            if (i == 0)
            {
                row.Run(Tick());
            }
        }, _ => back++);
        world.Game.Stage.Views.Children.Add(list);
        list.Refresh(100);
        world.Window.UpdateLayout();
        world.Pass(0.35);
        Assert.Equal(3, ticks);
        // Row 0 leaves the view, and its routine must end with it even though its control may
        // serve another row.
        list.ScrollToIndex(50);
        world.Pass(1);
        Assert.Equal(3, ticks);
        Assert.NotEqual(0, back);
        list.Refresh(0);
        world.Window.UpdateLayout();
        Assert.True(list.Empty.IsEffectivelyVisible);
        list.Refresh(1);
        Assert.False(list.Empty.IsEffectivelyVisible);
    }

    [AvaloniaFact]
    public void The_mouse_drags_flings_and_pulls_and_does_not_click_then()
    {
        using var world = new World();
        int clicks = 0;
        var list = new RowList { Width = 600, Height = 300, RowHeight = 100, Columns = 2, IsHorizontal = true };
        list.Setup(() => new Button(), (row, i) => row.Content = i);
        list.AddHandler(Button.ClickEvent, (_, _) => clicks++);
        world.Game.Stage.Views.Children.Add(list);
        list.Refresh(1000);
        // At and the hit test in Drag need a list that has been laid out.
        world.Window.CaptureRenderedFrame();
        Point At(double x) => list.TranslatePoint(new Point(x, 100), world.Window)!.Value;

        // The events tell their own time: on a busy machine the hand would rest before it lets go, which flings nothing.
        var mouse = new Pointer(Pointer.GetNextFreeId(), PointerType.Mouse, isPrimary: true);
        ulong time = 0;
        void Drag(double from, double to)
        {
            // The press lands on what lies under the hand, as a real one would. Captured is read
            // again for later events, so they follow the pointer if the list takes it over.
            mouse.Capture(world.Window.InputHitTest(At(from)));
            var pressed = new PointerPointProperties(RawInputModifiers.LeftMouseButton, PointerUpdateKind.LeftButtonPressed);
            mouse.Captured!.RaiseEvent(new PointerPressedEventArgs(mouse.Captured, mouse, world.Window, At(from), time, pressed, KeyModifiers.None));
            for (double t = 0; t <= 1; t += 0.25)
            {
                mouse.Captured.RaiseEvent(new PointerEventArgs(
                    InputElement.PointerMovedEvent, mouse.Captured, mouse, world.Window, At(from + ((to - from) * t)), time += 10, pressed, KeyModifiers.None));
            }
        }

        void LetGo(double at) => mouse.Captured!.RaiseEvent(new PointerReleasedEventArgs(
            mouse.Captured, mouse, world.Window, At(at), time += 10, new(RawInputModifiers.None, PointerUpdateKind.LeftButtonReleased), KeyModifiers.None, MouseButton.Left));

        Drag(500, 100);
        // The hand went 400, of which the list may lose a part before it takes the move for a
        // drag.
        Assert.InRange(list.Position, 250, 400);
        double held = list.Position;
        LetGo(100);
        world.Pass(3);
        // The hand was still moving when it let go, so the list must run on by itself.
        Assert.InRange(list.Position, held + 1, double.MaxValue);
        list.ScrollTo(0);
        Drag(100, 500);
        // At the start there is nothing to scroll back to, so the list gives way by at most half
        // of the 400, and returns once let go.
        Assert.InRange(list.Pull, -200, -50);
        LetGo(500);
        world.Pass(3);
        Assert.Equal((0, 0), (list.Position, list.Pull));
        Assert.Equal(0, clicks);
        world.Window.MouseWheel(At(300), new Vector(0, -3));
        world.Pass(3);
        // Three notches of the wheel, 110 each.
        Assert.Equal(330, list.Position);
        // A plain click still counts, which shows that the zero above was not due to a deaf
        // handler.
        world.Click(list.RowOf(list.FirstVisible + 2)!);
        Assert.Equal(1, clicks);
    }

    private static RowList Show(World world, RowList list, Action filled)
    {
        list.Setup(static () => new TextBlock(), (row, i) =>
        {
            filled();
            row.Text = $"{i}";
        });
        world.Game.Stage.Views.Children.Add(list);
        return list;
    }

    private static void AssertFilled(RowList list)
    {
        double end = 0;
        for (int i = list.FirstVisible; i <= list.LastVisible; i++)
        {
            var row = Assert.IsType<TextBlock>(list.RowOf(i));
            Assert.Equal(($"{i}", true, 30 + (i % 5 * 10)), (row.Text, row.IsVisible, row.Height));
            // Each row starts a gap of 4 below the end of the one before; the first has none
            // before it to compare with.
            Assert.True(i == list.FirstVisible || Canvas.GetTop(row) == end + 4);
            end = Canvas.GetTop(row) + row.Height;
        }
    }
}
