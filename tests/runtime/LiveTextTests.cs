/*
 * Checks how text is parsed, cut, measured, counted and filled with values. Markup parsing and
 * value filling need no window and run as plain theories, while controls are made under the
 * Avalonia attributes. Where time or layout matters, a World holds the control on its stage, and
 * Pass moves the loop's clock so that counters and countdowns advance without real waiting.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.Media;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class LiveTextTests
{
    /// <summary>
    /// The expected strings are a notation of this test: a run with a look is written as [look
    /// text], a plain run as its bare text. A tag that is unknown, incomplete or closes nothing
    /// stays in the text as typed, whereas one left open holds to the end. Colours in markup carry
    /// alpha last, so #FF800080 is printed as 80ff8000.
    /// </summary>
    [Theory]
    [InlineData("plain", "plain")]
    [InlineData("<color=#FF8000>a</color>b", "[#ffff8000 a]b")]
    [InlineData("<color=#FF800080>a<b>b</b></color>", "[#80ff8000 a][#80ff8000 bold b]")]
    [InlineData("<color=red>a", "[#ffff0000 a]")]
    [InlineData("<size=20>a</size><size=150%>b</size>", "[20 a][1.5x b]")]
    [InlineData("<link=table 7>go</link>!", "[>table 7 go]!")]
    [InlineData("+5<img=object/coin.webp>", "+5[object/coin.webp \uFFFC]")]
    [InlineData("a < b, <3, <>, <color>, <color=#12>, </b>, <size=x>, <img=>, <b", "a < b, <3, <>, <color>, <color=#12>, </b>, <size=x>, <img=>, <b")]
    [InlineData("<b>a</color></b>", "[bold a</color>]")]
    [InlineData("<<b>a</b>", "<[bold a]")]
    public void Tags_that_are_whole_and_known_count(string markup, string expected)
    {
        string shown = string.Concat(Markup.Parse(markup).Select(static p =>
        {
            // Lists the parts of a look in a fixed order: colour, size, bold, link, address. A
            // known colour may print as its name, so it is parsed again to get a number. Size 0
            // means none was set, and a relative size is a factor, so 150% prints as 1.5x.
            string look = string.Join(' ', new[]
            {
                (p.Brush as ISolidColorBrush)?.Color.ToString() is { } c ? $"#{Color.Parse(c).ToUInt32():x8}" : null,
                p.Size == 0 ? null : FormattableString.Invariant($"{p.Size}{(p.IsRelative ? "x" : "")}"), p.IsBold ? "bold" : null, p.Link == null ? null : ">" + p.Link, p.Address,
            }.Where(static t => t != null));
            return look.Length == 0 ? p.Text : $"[{look} {p.Text}]";
        }));
        Assert.Equal(expected, shown);
    }

    /// <summary>
    /// The limit of three counts what a reader sees as one character. The e with two combining
    /// marks is one, and so are the joined family and the hand with its skin tone: family, hand and
    /// 1 make three, and the 2 gives way to the ellipsis.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("abc", "abc")]
    [InlineData("abcd", "abc…")]
    [InlineData("Vie\u0302\u0323t", "Vie\u0302\u0323…")]
    [InlineData("👨‍👩‍👧👍🏽12", "👨‍👩‍👧👍🏽1…")]
    public void A_text_is_cut_between_the_characters_that_a_reader_sees(string text, string expected) =>
        Assert.Equal(expected, new CustomShowCharacterText { numCharacter = 3, Text = text }.Text);

    [AvaloniaFact]
    public void Text_is_plain_and_lines_are_measured_and_cut()
    {
        using var world = new World();
        var text = new RichText { Width = 200, FontSize = 20, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Top };
        world.Game.Stage.Views.Children.Add(text);
        text.Text = "<b>x</b>";
        Assert.Equal("<b>x</b>", text.PlainText);
        text.Markup = "<b>x</b>";
        Assert.Equal("x", text.PlainText);
        // Setting Text after Markup has to drop the parsed runs and show the tags literally again.
        text.Text = "<b>x</b>";
        Assert.Equal("<b>x</b>", text.PlainText);
        Assert.Equal(1, text.MeasureAt(200).Lines);
        // Half a surrogate pair and a combining mark must not upset the measuring.
        text.Text = "half a pair \uD83D, a loose mark\u0301";
        Assert.Equal(1, text.MeasureAt(900).Lines);

        text.Markup = string.Join(' ', Enumerable.Repeat("chúc <b>mừng</b> <img=emoji/face/laugh.webp>", 8));
        var (size, lines) = text.MeasureAt(200);
        Assert.InRange(lines, 4, 20);
        Assert.True(text.MeasureAt(400).Lines < lines);
        world.Window.UpdateLayout();
        // The control is 200 wide, so the layout has to agree with what MeasureAt(200) foretold.
        Assert.Equal((lines, Math.Ceiling(size.Height)), (text.LineCount, Math.Ceiling(text.Bounds.Height)));
        Assert.True(text.PlaceOf(40).Top > text.PlaceOf(0).Top);
        text.MaxLines = 2;
        world.Window.UpdateLayout();
        Assert.Equal(2, text.LineCount);
        text.LineScale = 1.5;
        // Bounds change only with a layout pass, so this is still the height at the old line
        // scale.
        double before = text.Bounds.Height;
        world.Window.UpdateLayout();
        Assert.True(text.Bounds.Height > before);
    }

    [AvaloniaFact]
    public void A_number_that_is_changed_while_it_counts_goes_on_from_what_it_shows()
    {
        using var world = new World();
        var number = new CountUp { Value = 1000, Pattern = "+{0}" };
        world.Game.Stage.Views.Children.Add(number);
        number.CountTo(2000, 1);
        world.Pass(0.5);
        long half = number.Shown;
        // The range is wide on purpose of the check: the count need not run evenly, it just has to
        // be well under way at half time.
        Assert.InRange(half, 1100, 1900);
        number.CountTo(0, 1);
        var seen = new List<long>();
        number.Counted += seen.Add;
        world.Pass(1.1);
        // The second count starts from the value on show, so its first report cannot exceed it,
        // and none may rise above the one before.
        Assert.True(seen[0] <= half && seen.SequenceEqual(seen.OrderDescending()));
        Assert.Equal((0, "+0"), (number.Shown, number.Text));
        // A double cannot hold this number exactly, so the last step has to give the target itself
        // and not a computed value.
        number.CountTo(long.MaxValue, 0.1);
        world.Pass(0.2);
        Assert.Equal(long.MaxValue, number.Shown);
    }

    [AvaloniaFact]
    public void A_countdown_follows_its_clock_and_ends_once_when_it_is_seen()
    {
        using var world = new World();
        double clock = 100;
        int ends = 0;
        var countdown = new Countdown();
        countdown.Ended += () => ends++;
        // The countdown asks this function for the time left, so changing clock later moves its
        // end.
        countdown.Start(() => TimeSpan.FromSeconds(clock - world.Game.Loop.RealTime));
        Assert.Equal("00:01:40", countdown.Text);
        world.Game.Stage.Views.Children.Add(countdown);
        world.Pass(10.5);
        // 89.5 seconds are left, and the display rounds up to 90. Between two seconds the loop is
        // at rest: a running countdown does not keep it moving.
        Assert.Equal("00:01:30", countdown.Text);
        Assert.False(world.Game.Loop.IsMoving);
        clock = 100_000;
        world.Pass(1);
        Assert.Equal(countdown.Seconds, Math.Ceiling(clock - world.Game.Loop.RealTime));
        countdown.IsVisible = false;
        // By now more than 20 seconds have passed, so the time is up while the countdown is
        // hidden. Ended has to wait until it is visible again and then come once.
        clock = 20;
        world.Pass(20);
        Assert.Equal(0, ends);
        countdown.IsVisible = true;
        world.Pass(5);
        Assert.Equal((1, "00:00:00"), (ends, countdown.Text));
    }

    [AvaloniaFact]
    public void A_countdown_writes_its_time_as_its_place_wants_it()
    {
        using var world = new World();
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        // The language is set first and the loop stepped, so the unit names are there in English
        // before a countdown writes them.
        world.Step(2);
        const double day = 86_400;
        (TimeLook Look, double Seconds, string Text)[] cases =
        [
            (TimeLook.Clock, (4 * day) + 3_723, "4 days 1 hour"), (TimeLook.Clock, 0.2, "00:00:01"), (TimeLook.Clock, -5, "00:00:00"),
            (TimeLook.Hours, 59, "00:01"), (TimeLook.Hours, 3_600, "01:00"), (TimeLook.Hours, 3_601, "01:01"), (TimeLook.Hours, 0, "00:00"),
            (TimeLook.Minutes, 3_726, "62:06"), (TimeLook.Seconds, 90, "90"),
            (TimeLook.Words, (2 * day) + 7_200, "2 days"), (TimeLook.Words, 1, "1 second"), (TimeLook.Words, 0, "0 seconds"),
            (TimeLook.TwoWords, (2 * day) + 3_660, "2 days 1 hour"), (TimeLook.TwoWords, 3_605, "1 hour"), (TimeLook.TwoWords, 320, "5 minutes 20 seconds"),
            (TimeLook.ThreeWords, day + 7_380, "1 day 2 hours 3 minutes"),
        ];
        foreach (var (look, seconds, text) in cases)
        {
            var countdown = new Countdown { Look = look };
            countdown.Start(seconds);
            // Look and seconds stand on both sides so that a failure names its case.
            Assert.Equal((look, seconds, text), (look, seconds, countdown.Text));
        }
    }

    /// <summary>
    /// Names match whole and by case, so $dayOff and $Day stay as they are, and # introduces a name
    /// as $ does. A value that has been put in is not searched again: the $day that comes with
    /// reason is left alone.
    /// </summary>
    [Theory]
    [InlineData("Reason: $reason", "Reason: $day <b>")]
    [InlineData("#day days, $dayOff, $day/$day", "3 days, $dayOff, 3/3")]
    [InlineData("$ 5, <color=#FFD61B>$Day</color>, $", "$ 5, <color=#FFD61B>$Day</color>, $")]
    public void A_text_takes_the_values_that_it_names_and_nothing_from_inside_them(string text, string filled) =>
        Assert.Equal(filled, Texts.Fill(text, ("day", 3), ("reason", "$day <b>")));
}
