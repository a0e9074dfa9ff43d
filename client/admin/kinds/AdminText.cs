using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A line of an <see cref="AdminText"/>: the key of its label, and what it reads from an answer. Null leaves what was there.</summary>
public sealed record TextLine(string Label, Func<CustomParameter, string?> Read)
{
    /// <summary>What the label names.</summary>
    public (string Name, object Value)[] Values { get; init; } = [];

    /// <summary>The key of what it says after a failure; without it, what was there.</summary>
    public string? Failed { get; init; }

    internal string Words => Label.Length == 0 ? "" : $"{Texts.Fill(LocalizationManager.Written(Label), Values)}: ";
}

/// <summary>
/// Lines of label and value, from one answer:
/// <code>
/// public sealed class GetCCUCountPopup : AdminText
/// {
///     public GetCCUCountPopup()
///         : base("adtool_online")
///     {
///         Query = static () => new(AdminToolCommand.GetCCUCount);
///         Pause = 3;
///         Lines = static () => [new("adtool_count", static a => $"{a.GetInt(AdminKey.Count)}") { Failed = "adtool_failed" }];
///     }
/// }
/// </code>
/// </summary>
public abstract class AdminText(string caption) : AdminAnswer(caption)
{
    private const int ColumnLength = 16;
    private readonly StackPanel columns = new() { Orientation = Orientation.Horizontal, Spacing = 32, Margin = new Thickness(12, 4, 20, 8) };
    private readonly List<(TextLine Line, TextBlock Label, TextBlock Value)> lines = [];

    /// <summary>Made anew when something else is asked for.</summary>
    protected Func<TextLine[]> Lines { get; init; } = static () => [];

    /// <summary>What a box says after a failure.</summary>
    protected string? Failure { get; init; }

    /// <summary>What stands there now, line by line.</summary>
    internal IEnumerable<string> Written => lines.Select(static l => l.Label.Text + l.Value.Text);

    protected override Control MakeBody() =>
        new Border { Classes = { "sunk" }, HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Top, Child = new DragScroll { Content = columns } };

    protected override void OnTexts() => lines.ForEach(static l => l.Label.Text = l.Line.Words);

    internal void ShowLines(CustomParameter answer) => lines.ForEach(l => l.Value.Text = l.Line.Read(answer) ?? l.Value.Text);

    private protected override void Clear() => Lay(Lines());

    private protected override void ShowAnswer(CustomOperationResponse answer) => ShowLines(answer.ScriptData!);

    private protected override void ShowFailure() => Fail(Failure);

    private protected override void ShowRefusal() => Fail("adtool_refused");

    private void Fail(string? told)
    {
        base.ShowFailure();
        lines.ForEach(static l => l.Value.Text = l.Line.Failed is { } failed ? LocalizationManager.GetText(failed) : l.Value.Text);
        if (told != null)
        {
            AdminCall.TellStaff(told);
        }
    }

    private void Lay(TextLine[] next)
    {
        lines.Clear();
        columns.Children.Clear();
        string look = next.Length > 3 ? "plain" : "title";
        foreach (var some in next.Chunk(ColumnLength))
        {
            var column = new StackPanel { Spacing = 8, MinWidth = 320 };
            foreach (var line in some)
            {
                var (label, value) = (new TextBlock { Classes = { look, "soft" }, Text = line.Words }, new TextBlock { Classes = { look, "number", "wrap" } });
                lines.Add((line, label, value));
                column.Children.Add(new StackPanel { Orientation = Orientation.Horizontal, Children = { label, value } });
            }

            columns.Children.Add(column);
        }
    }
}
