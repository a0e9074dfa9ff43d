using System.Globalization;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something to fill in on an <see cref="AdminForm"/>.</summary>
/// <param name="caption">The key of what stands above it.</param>
public abstract class FormEntry(string caption)
{
    private FormRow? row;

    /// <summary>Decides at each show of the form whether the entry is there. Without it, it always is.</summary>
    public Func<bool>? IsWanted { get; init; }

    internal FormRow Row => row ??= new FormRow { Content = MakeField(), [!HeaderedContentControl.HeaderProperty] = Texts.Follow(caption) };

    /// <summary>Fills in what <c>Begins</c> gives. An entry without that keeps what was last there.</summary>
    internal void Show()
    {
        Row.IsVisible = IsWanted?.Invoke() != false;
        Begin();
    }

    internal virtual void Clear()
    {
    }

    protected abstract Control MakeField();

    protected abstract void Begin();
}

/// <summary>An entry in which a value of some kind is typed.</summary>
public abstract class FieldEntry<T>(string caption) : FormEntry(caption)
{
    /// <summary>What it holds at each show; without it, what was last written.</summary>
    public Func<T>? Begins { get; init; }

    /// <summary>Tells the key of what is wrong with a value; null where all is well.</summary>
    public Func<T, string?>? Rule { get; init; }

    /// <summary>It has to be filled in.</summary>
    public bool IsNeeded { get; init; }

    /// <summary>The value while nothing is written.</summary>
    public Func<T>? Empty { get; init; }

    /// <summary>The value that was typed. For an empty text, or one that makes no sense, it is that of an empty entry.</summary>
    public T Value => TryRead(Text, out var value) ? value : Blank;

    public string Text { get => Field.Text ?? ""; set => Field.Text = value; }

    protected Field Field => field ??= MakeText();

    protected abstract T Blank { get; }

    /// <summary>The key of what is said of a text that makes no sense.</summary>
    protected virtual string Senseless => "adtool_error_number";

    internal override void Clear() => Text = "";

    protected override Control MakeField() => Field;

    protected virtual Field MakeText() => new() { Rule = Check };

    protected virtual string Write(T value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    protected abstract bool TryRead(string text, out T value);

    protected override void Begin()
    {
        Field.Refuse(null);
        if (Begins != null)
        {
            Text = Write(Begins());
        }
    }

    private string? Check(string text)
    {
        string? wrong = text.Length == 0 && IsNeeded ? "adtool_error_needed"
            : text.Length > 0 && !TryRead(text, out _) ? Senseless
            : Rule?.Invoke(Value);
        return wrong == null ? null : LocalizationManager.GetText(wrong);
    }
}

/// <summary>A text, as it was typed.</summary>
public class TextEntry(string caption) : FieldEntry<string>(caption)
{
    /// <summary>Several lines.</summary>
    public bool IsLong { get; init; }

    protected override string Blank => Empty?.Invoke() ?? "";

    protected override Field MakeText()
    {
        var made = base.MakeText();
        (made.AcceptsReturn, made.Height) = (IsLong, IsLong ? 88 : double.NaN);
        return made;
    }

    protected override bool TryRead(string text, out string value)
    {
        value = text;
        return text.Length > 0;
    }
}

/// <summary>Ids between blanks: of players, or of things by their numbers.</summary>
public sealed class IdsEntry(string caption) : TextEntry(caption)
{
    /// <summary>Only whole numbers are taken.</summary>
    public bool IsNumbers { get; init; }

    public string[] Ids => Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public int[] Numbers => [.. Ids.Select(static id => int.Parse(id, CultureInfo.InvariantCulture))];

    protected override bool TryRead(string text, out string value) =>
        base.TryRead(text, out value) && (!IsNumbers || Array.TrueForAll(Ids, static id => int.TryParse(id, CultureInfo.InvariantCulture, out _)));
}

/// <summary>A whole number; T is int or long, as the server wants it.</summary>
public class NumberEntry<T>(string caption) : FieldEntry<T>(caption)
    where T : struct, IParsable<T>
{
    protected override T Blank => Empty?.Invoke() ?? default;

    protected override bool TryRead(string text, out T value) => T.TryParse(text, CultureInfo.InvariantCulture, out value);
}

/// <summary>A time: typed as staff read it, from the day alone to the second, or as milliseconds since 1970. Below stands the date that it means.</summary>
public sealed class TimeEntry(string caption) : NumberEntry<long>(caption)
{
    private const string Exact = "dd'/'MM'/'yyyy HH':'mm':'ss.FFF";
    private static readonly string[] Typed = ["d'/'M'/'yyyy", "d'/'M'/'yyyy H':'m", "d'/'M'/'yyyy H':'m':'s", "d'/'M'/'yyyy H':'m':'s.FFF"];
    private readonly TextBlock dateTxt = new() { Classes = { "caption" } };

    /// <summary>The time is meant in true UTC. Otherwise it is by the server's clock.</summary>
    public bool IsUtc { get; init; }

    private EventClock Clock => IsUtc ? EventClock.Utc : EventClock.Server;

    protected override string Senseless => "adtool_error_time";

    protected override bool TryRead(string text, out long value)
    {
        if (DateTime.TryParseExact(text.Trim(), Typed, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
        {
            value = CustomDateTime.CurrentMillitime(date);
            return true;
        }

        return base.TryRead(text, out value);
    }

    /// <summary>Times that are none yet, as the end of a closing that nobody has set, leave the field empty.</summary>
    protected override string Write(long value) => value == 0 ? "" : AdminTime.Write(value, Exact, never: base.Write(value));

    protected override Control MakeField()
    {
        Field.TextChanged += (_, _) => Tell();
        return new StackPanel { Spacing = 4, Children = { Field, dateTxt } };
    }

    protected override void Begin()
    {
        base.Begin();
        Field.PlaceholderText = AdminTime.Write(IsUtc ? CustomDateTime.CurrentMilliTimeUTC() : Data.CurrentMillitime, AdminTime.Minute);
        Tell();
    }

    private void Tell() => dateTxt.Text = TryRead(Text, out long time) ? AdminTime.Write(time, Clock) : "";
}

/// <summary>Yes or no.</summary>
public sealed class SwitchEntry(string caption) : FormEntry(caption)
{
    private readonly SwitchToggle toggle = new() { HorizontalAlignment = HorizontalAlignment.Left };

    /// <summary>What it is at each show; without it, what it last was.</summary>
    public Func<bool>? Begins { get; init; }

    public bool Value { get => toggle.IsOn; set => toggle.InOnNoneInvoke = value; }

    protected override Control MakeField() => toggle;

    protected override void Begin() => Value = Begins?.Invoke() ?? Value;
}

/// <summary>One of several things, by its place among them.</summary>
/// <param name="options">Keys of texts, or texts as they are written; read at each show.</param>
public sealed class ChoiceEntry(string caption, Func<string[]> options) : FormEntry(caption)
{
    private readonly ComboBox box = new() { SelectedIndex = 0 };

    public ChoiceEntry(string caption, params string[] options)
        : this(caption, () => options)
    {
    }

    /// <summary>The place chosen at each show; without it, what was last chosen.</summary>
    public Func<int>? Begins { get; init; }

    public int Value { get => box.SelectedIndex; set => box.SelectedIndex = value; }

    protected override Control MakeField()
    {
        box.HorizontalAlignment = HorizontalAlignment.Stretch;
        return box;
    }

    protected override void Begin()
    {
        string[] offered = Array.ConvertAll(options(), LocalizationManager.Written);
        int chosen = Begins?.Invoke() ?? Math.Max(0, Math.Min(Value, offered.Length - 1));
        box.ItemsSource = offered;
        Value = chosen;
    }
}
