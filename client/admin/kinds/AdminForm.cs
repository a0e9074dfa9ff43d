using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When a form closes by itself.</summary>
public enum FormEnd
{
    /// <summary>It stays.</summary>
    Never,

    /// <summary>As soon as its command goes out, or there was nothing to send.</summary>
    Sent,

    /// <summary>When the outcome is there, if it is still on top.</summary>
    Answered,
}

/// <summary>
/// A form of the staff's console, which sends one command:
/// <code>
/// public sealed class BanIPPopup : AdminForm
/// {
///     public BanIPPopup()
///         : base("adtool_ban_ip")
///     {
///         var address = Add(new TextEntry("adtool_ip") { IsNeeded = true });
///         var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
///         Call = () => new(AdminToolCommand.BanIP) { [AdminKey.Address] = address.Value, [AdminKey.Reason] = reason.Value, Asks = true };
///         Ends = FormEnd.Sent;
///     }
/// }
/// </code>
/// Entries stand in the order in which they are added. See <see cref="TextEntry"/>, <see cref="IdsEntry"/>, <see cref="NumberEntry{T}"/>,
/// <see cref="TimeEntry"/>, <see cref="SwitchEntry"/> and <see cref="ChoiceEntry"/>; a rule that looks at other entries goes into the later one.
/// Nothing is sent before all of them are in order.
/// </summary>
public abstract class AdminForm(string caption) : ToolAdmin(caption)
{
    private const double ColumnWidth = 352;
    private const int ColumnLength = 5;
    private readonly List<FormEntry> entries = [];
    private readonly Form form = new();

    internal IReadOnlyList<FormEntry> Entries => entries;

    /// <summary>Makes the command from what is filled in; null when there is nothing to send.</summary>
    protected Func<AdminCall?> Call { get; init; } = static () => null;

    protected FormEnd Ends { get; init; }

    /// <summary>Has a button that empties all fields.</summary>
    protected bool HasClear { get; init; }

    /// <summary>The key of what its button says.</summary>
    protected string OkCaption { get; init; } = "adtool_ok";

    /// <summary>What stands before the entries: a picture, a sum to solve.</summary>
    protected Control? Head { get; init; }

    public void PressOk()
    {
        if (!form.Check())
        {
            return;
        }

        var close = CloseLater();
        if (Call() is { } call)
        {
            call.Run(Ends == FormEnd.Sent ? close : null, Ends == FormEnd.Answered ? close : null);
        }
        else if (Ends == FormEnd.Sent)
        {
            close();
        }
    }

    public void PressClear() => entries.ForEach(static e => e.Clear());

    protected T Add<T>(T entry)
        where T : FormEntry
    {
        entries.Add(entry);
        return entry;
    }

    protected override bool CanRefresh => false;

    protected override Control MakeBody()
    {
        var ok = new GameButton { Classes = { "green" }, IsEnter = true, MinWidth = 180, [!ContentControl.ContentProperty] = Texts.Follow(OkCaption) };
        ok.Click += (_, _) => PressOk();
        var clear = new GameButton { IsVisible = HasClear, [!ContentControl.ContentProperty] = Texts.Follow("adtool_clear") };
        clear.Click += (_, _) => PressClear();

        var lines = new StackPanel { Spacing = 20, Margin = new Thickness(12, 8, 20, 12) };
        if (Head != null)
        {
            lines.Children.Add(Head);
        }

        var columns = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 28 };
        columns.Children.AddRange(entries.Chunk(Length()).Select(Column));
        lines.Children.Add(columns);
        lines.Children.Add(new StackPanel { Orientation = Orientation.Horizontal, Spacing = 12, Children = { ok, clear } });
        form.Child = lines;
        return new Border
        {
            Classes = { "sunk" },
            HorizontalAlignment = HorizontalAlignment.Center,
            VerticalAlignment = VerticalAlignment.Top,
            Child = new DragScroll { Content = form },
        };
    }

    protected override void OnShown()
    {
        entries.ForEach(static e => e.Show());
        UpdateLayout();
        form.GetVisualDescendants().OfType<Field>().FirstOrDefault(static f => f.IsEffectivelyVisible)?.Focus();
    }

    private static StackPanel Column(FormEntry[] some)
    {
        var column = new StackPanel { Width = ColumnWidth, Spacing = 14 };
        column.Children.AddRange(some.Select(static e => e.Row));
        return column;
    }

    /// <summary>Columns of about the same length; below a head there is room for less.</summary>
    private int Length() => (int)Math.Ceiling(entries.Count / Math.Ceiling((double)entries.Count / (Head == null ? ColumnLength : ColumnLength - 2)));
}
