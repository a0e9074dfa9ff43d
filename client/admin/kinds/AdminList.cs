using System.Globalization;
using System.Text.Json;
using Avalonia;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A tab of a list: the key of its text, and which rows it shows. It may have tabs of its own.</summary>
public sealed record ListFilter<T>(string Caption, Func<T, bool> Has, params ListFilter<T>[] Inner);

/// <summary>
/// A list of the staff's console. Its rows come with one answer, as the server lays them out:
/// <code>
/// public sealed class GetTopPopup : AdminList&lt;TopRow&gt;
/// {
///     public GetTopPopup()
///         : base("adtool_top")
///     {
///         Query = () => new(AdminToolCommand.GetTopCoin) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 500 };
///         Read = TopRow.Read;
///         (Loading, Total, Failure) = ("Coin", static n => $"Coin: {n}", "LỖI");
///         Columns =
///         [
///             new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
///             new(1, Number(static r => r.Score), Date(static r => r.TsCreate, AdminTime.Minute, "Since: ")),
///         ];
///     }
/// }
/// </code>
/// A press on a row leads to its player, unless <see cref="Opens"/> says otherwise.
/// </summary>
public abstract class AdminList<T>(string caption) : ToolAdmin(caption)
{
    private const string Nothing = "adtool_list_empty";

    private readonly RowList list = new() { Gap = 6 };
    private readonly EmptyState empty = new() { Picture = Runtime.Content.Picture("object/clipboard.webp") };
    private readonly Tabs tabs = new() { Classes = { "segment" } };
    private readonly Tabs innerTabs = new() { Classes = { "segment" } };
    private List<T> rows = [];
    private T[] shown = [];
    private AdminCall? asked;
    private double nextPress;
    private (string Text, string? Button) state = (Nothing, null);

    /// <summary>What it asks for; none while there is nothing to ask.</summary>
    protected Func<AdminCall?> Query { get; init; } = static () => null;

    /// <summary>Makes a row of what lies under <see cref="AdminKey.Rows"/>.</summary>
    protected Func<object?[], T>? Read { get; init; }

    /// <summary>Asks the web side instead; each entry of its "data" is read by <see cref="ReadWeb"/>.</summary>
    protected Action<Action<JsonElement>, Action<string>>? Web { get; init; }
    protected Func<JsonElement, T>? ReadWeb { get; init; }

    protected ListColumn<T>[] Columns { get; init; } = [];

    /// <summary>Seconds between two refreshes. Another question is sent at once.</summary>
    protected double Pause { get; init; }

    /// <summary>The pause also holds for another question.</summary>
    protected bool IsPauseStrict { get; init; }

    // What stands beside the title, as it is written: while it asks, with the number of rows, after a failure, and for an answer without rows.
    protected string? Loading { get; init; }
    protected Func<int, string>? Total { get; init; }
    protected string? Failure { get; init; }
    protected string? Missing { get; init; }

    protected ListFilter<T>[] Filters { get; init; } = [];

    /// <summary>Puts the rows into another order than the server's.</summary>
    protected Func<IEnumerable<T>, IEnumerable<T>>? Order { get; init; }

    /// <summary>What a press on a row does.</summary>
    protected Action<T>? Opens { get; init; }

    /// <summary>A button on each row: the key of its text, and what it does.</summary>
    protected (string Caption, Action<T> Press)? RowButton { get; init; }

    /// <summary>The height of a row that isn't as high as the others.</summary>
    protected Func<T, double>? RowSize { get; init; }

    /// <summary>What is shown now.</summary>
    internal IReadOnlyList<T> Shown => shown;

    internal RowList List => list;

    protected static ListCell<T> Player(Func<T, string> userId) => new PlayerCell<T>(userId);

    protected static ListCell<T> Text(Func<T, string?> read, string label = "", int lines = 1) => new TextCell<T>(read, label) { Lines = lines };

    /// <summary>A number with its thousands apart.</summary>
    protected static ListCell<T> Number(Func<T, long> read, string label = "") => new TextCell<T>(r => read(r).ToString("N0", CultureInfo.CurrentCulture), label) { Look = "number" };

    protected static ListCell<T> Flag(Func<T, bool> read, string label = "") => new TextCell<T>(r => read(r).ToString(), label);

    /// <summary>The name of a member; a value without one shows as its number.</summary>
    protected static ListCell<T> Member<TName>(Func<T, TName> read, string label = "")
        where TName : struct, Enum => new TextCell<T>(r => read(r).ToString(), label);

    /// <param name="never">What a time that is no date shows.</param>
    protected static ListCell<T> Date(Func<T, long> read, string pattern, string label = "", string never = "-") => new TextCell<T>(r => AdminTime.Write(read(r), pattern, never), label);

    /// <summary>An amount beside the picture of its currency.</summary>
    protected static ListCell<T> Currency(Func<T, long> amount, Func<T, CurrencyType> type, string label = "") => new TextCell<T>(r => amount(r).ToString("N0", CultureInfo.CurrentCulture), label)
    {
        Look = "number",
        Picture = r => CurrencyEffectManager.Pictures.GetValueOrDefault(type(r)),
    };

    /// <summary>A text that can be copied.</summary>
    protected static ListCell<T> Copy(Func<T, string?> read) => new CopyCell<T>(read);

    protected override void PressRefresh()
    {
        if (Web != null)
        {
            AskWeb();
            return;
        }

        if (Query() is not { } query)
        {
            return;
        }

        bool isSame = query.IsSame(asked);
        if (Loop.Time < nextPress && (isSame || IsPauseStrict))
        {
            return;
        }

        nextPress = Loop.Time + Pause;
        if (!isSame)
        {
            asked = query;
            Show([]);
        }

        // Only the answer to this very question counts.
        var (question, status, before) = (asked!, Status, state);
        Wait();
        Send(question, answer => Is(question, () => Take(answer)), repeated => Is(question, () =>
        {
            if (repeated == null || !isSame)
            {
                Fail();
                return;
            }

            // The same question went out a moment ago: the rows are new, or about to come.
            Status = status;
            Tell(before.Text, before.Button);
        }), isSame ? DoubleTaps.UsualWindow : DoubleTaps.NoWindow);
    }

    /// <summary>For a command that is sent in another way.</summary>
    /// <param name="window">Milliseconds within which it is asked only once.</param>
    protected virtual void Send(AdminCall query, AnswerCallback onAnswer, ErrorCallback onError, int window) => query.Send(onAnswer, onError, window);

    /// <summary>The rows of an answer; none at all where it has no list.</summary>
    protected virtual IEnumerable<T>? RowsOf(CustomOperationResponse answer) =>
        answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<object?[]>().Select(r => Read!(r));

    protected override void OnShown()
    {
        PressRefresh();
        list.ScrollTo(0);
    }

    protected override void OnTexts()
    {
        Tell(state.Text, state.Button);
        if (shown.Length > 0)
        {
            list.Refresh(shown.Length);
        }
    }

    protected override Control MakeBody()
    {
        list.Setup(MakeRow, static (row, i) => row.Show(i));
        list.Empty = empty;
        list.RowHeight = 16 + Columns.Max(static c => c.Cells.Sum(static cell => cell.Height));
        list.RowSize = RowSize == null ? null : i => RowSize(shown[i]);
        empty.Pressed += PressRefresh;
        FillTabs(tabs, Filters);
        tabs.SelectionChanged += (_, _) => Choose();
        innerTabs.SelectionChanged += (_, _) => Filter();
        innerTabs.IsVisible = false;

        var bars = new StackPanel { Spacing = 8, IsVisible = Filters.Length > 0, Children = { tabs, innerTabs }, Margin = new Thickness(0, 0, 0, 10) };
        var heads = MakeHeads();
        DockPanel.SetDock(bars, Dock.Top);
        DockPanel.SetDock(heads, Dock.Top);
        return new Border { Classes = { "sunk" }, Padding = new Thickness(16, 14, 8, 14), Child = new DockPanel { Children = { bars, heads, list } } };
    }

    private static void FillTabs(Tabs bar, ListFilter<T>[] filters)
    {
        bar.Items.Clear();
        foreach (var filter in filters)
        {
            bar.Items.Add(new Tab { [!ContentControl.ContentProperty] = Texts.Follow(filter.Caption) });
        }

        bar.SelectedIndex = filters.Length > 0 ? 0 : -1;
    }

    private void Is(AdminCall question, Action then)
    {
        if (asked == question)
        {
            then();
        }
    }

    private void AskWeb()
    {
        if (Loop.Time < nextPress)
        {
            return;
        }

        nextPress = Loop.Time + Pause;
        Wait();
        PopupManager.ShowLoading(true);
        Web!(
            answer =>
            {
                PopupManager.ShowLoading(false);
                bool isDone = answer.ValueKind == JsonValueKind.Object && answer.TryGetProperty("statusCode", out var code) && code.TryGetInt32(out int result) && result == 0;
                Take(!isDone ? null : answer.TryGetProperty("data", out var data) && data.ValueKind == JsonValueKind.Array ? data.EnumerateArray().Select(r => ReadWeb!(r)) : []);
            },
            error =>
            {
                PopupManager.ShowLoading(false);
                Fail(error);
            });
    }

    private void Wait()
    {
        Status = Loading ?? Status;
        Tell("adtool_list_asking");
    }

    private void Take(CustomOperationResponse answer) => Take(RowsOf(answer));

    /// <param name="read">Null when the answer had no list.</param>
    internal void Take(IEnumerable<T>? read)
    {
        var next = new List<T>();
        try
        {
            next.AddRange(read ?? []);
        }
        catch (InvalidDataException e)
        {
            Log.Error(e, $"A row of {GetType().Name}");
            Fail();
            return;
        }

        Show(next);
        if (read == null)
        {
            TellFailure();
        }
        else
        {
            Tell(Nothing);
        }

        Status = read == null && Missing != null ? Missing : Total?.Invoke(shown.Length) ?? "";
        list.ScrollTo(0);
    }

    private void Fail(string details = "")
    {
        Status = Failure + details;
        TellFailure();
    }

    private void TellFailure() => Tell("adtool_list_failed", "general_retry_btn");

    /// <summary>What stands in place of rows.</summary>
    private void Tell(string text, string? button = null)
    {
        state = (text, button);
        (empty.Text, empty.ButtonText) = (LocalizationManager.GetText(text), button == null ? null : LocalizationManager.GetText(button));
    }

    private void Show(List<T> next)
    {
        rows = next;
        Filter();
    }

    /// <summary>For a list that chooses among its rows in another way than by <see cref="Filters"/>.</summary>
    protected void ChooseAnew()
    {
        Filter();
        if (state.Text == Nothing)
        {
            Status = Total?.Invoke(shown.Length) ?? "";
        }
    }

    private void Choose()
    {
        var inner = Filters[Math.Max(0, tabs.SelectedIndex)].Inner;
        FillTabs(innerTabs, inner);
        innerTabs.IsVisible = inner.Length > 0;
        Filter();
    }

    private void Filter()
    {
        var filter = Filters.ElementAtOrDefault(tabs.SelectedIndex);
        var inner = filter?.Inner.ElementAtOrDefault(innerTabs.SelectedIndex);
        var left = rows.Where(r => filter?.Has(r) != false && inner?.Has(r) != false);
        shown = [.. Order?.Invoke(left) ?? left];
        list.Refresh(shown.Length, 0);
    }

    private Grid MakeHeads()
    {
        var heads = new Grid { Margin = new Thickness(12, 0, 44, 8), ColumnSpacing = 16, IsVisible = Columns.Any(static c => c.Heading != null) };
        Lay(heads, Columns.Select(static c => new TextBlock { Classes = { "head" }, [!TextBlock.TextProperty] = Texts.Follow(c.Heading ?? "adtool_none") }));
        return heads;
    }

    private Row MakeRow()
    {
        var cells = Array.ConvertAll(Columns, static c => Array.ConvertAll(c.Cells, static cell => cell.Make()));
        var grid = new Grid { ColumnSpacing = 16 };
        Lay(grid, cells.Select(static c =>
        {
            var column = new StackPanel { VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center };
            column.Children.AddRange(c.Select(static cell => cell.View));
            return column;
        }));
        var fills = cells.SelectMany(static c => c).Select(static cell => cell.Fill).ToArray();
        return new Row(this, grid, fills);
    }

    private void Lay(Grid grid, IEnumerable<Control> columns)
    {
        foreach (var (i, control) in columns.Index())
        {
            grid.ColumnDefinitions.Add(new ColumnDefinition(Columns[i].Width, GridUnitType.Star));
            Grid.SetColumn(control, i);
            grid.Children.Add(control);
        }

        if (RowButton != null)
        {
            grid.ColumnDefinitions.Add(new ColumnDefinition(120, GridUnitType.Pixel));
        }
    }

    /// <summary>One row, used for one entry after the other.</summary>
    private sealed class Row : Button
    {
        private readonly AdminList<T> owner;
        private readonly Action<T>[] fills;
        private int index;

        public Row(AdminList<T> owner, Grid grid, Action<T>[] fills)
        {
            (this.owner, this.fills) = (owner, fills);
            Content = new Border { Classes = { "row" }, Padding = new Thickness(12, 0), Margin = new Thickness(0, 0, 16, 0), Child = grid };
            if (owner.RowButton is var (caption, press))
            {
                var button = new GameButton { Classes = { "small" }, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center, [!ContentProperty] = Texts.Follow(caption) };
                button.Click += (_, _) => press(owner.shown[index]);
                Grid.SetColumn(button, grid.ColumnDefinitions.Count - 1);
                grid.Children.Add(button);
            }
        }

        protected override Type StyleKeyOverride => typeof(Button);

        public void Show(int i)
        {
            index = i;
            Array.ForEach(fills, fill => fill(owner.shown[i]));
        }

        protected override void OnClick()
        {
            base.OnClick();
            owner.Open(owner.shown[index]);
        }
    }

    private void Open(T row)
    {
        if (Opens != null)
        {
            Opens(row);
        }
        else if (Columns.SelectMany(static c => c.Cells).OfType<PlayerCell<T>>().FirstOrDefault() is { } player)
        {
            Profile.Open(player.UserId(row));
        }
    }
}
