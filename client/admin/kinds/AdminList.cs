using System.Globalization;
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
public abstract class AdminList<T>(string caption) : AdminAnswer(caption)
{
    private const string Nothing = "adtool_list_empty";
    private readonly RowList list = new() { Gap = 6 };
    private readonly EmptyState empty = new() { Picture = Runtime.Content.Picture("object/clipboard.webp") };
    private readonly Tabs tabs = new() { Classes = { "segment" } };
    private readonly Tabs innerTabs = new() { Classes = { "segment" } };
    private readonly GameButton moreBtn = new() { Classes = { "small" }, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center, Margin = new Thickness(0, 8, 0, 0), IsVisible = false };
    private List<T> rows = [];
    private T[] shown = [];
    private (string Text, string? Button) state = (Nothing, null);

    /// <summary>What stood there before it asked.</summary>
    private (string Status, string Text, string? Button) before;

    /// <summary>Makes a row of what lies under <see cref="AdminKey.Rows"/>.</summary>
    protected Func<object?[], T>? Read { get; init; }

    protected ListColumn<T>[] Columns { get; init; } = [];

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

    /// <summary>Who of the staff did it. Where nobody is named it was the server's operator.</summary>
    protected static ListCell<T> By(Func<T, string> userId) => new NamesCell<T>(r => [userId(r)], "report_by") { Nobody = static _ => "report_operator" };

    protected static ListCell<T> Text(Func<T, string?> read, string label = "", int lines = 1) => new TextCell<T>(read, label) { Lines = lines };

    /// <summary>A number with its thousands apart.</summary>
    protected static ListCell<T> Number(Func<T, long> read, string label = "") => new TextCell<T>(r => read(r).ToString("N0", CultureInfo.CurrentCulture), label) { Look = "number" };

    /// <summary>A text of the game itself, by its key.</summary>
    protected static ListCell<T> Word(Func<T, string> key, string label = "") => new TextCell<T>(r => LocalizationManager.Written(key(r)), label);

    /// <param name="never">What a time that is no date shows: the key of a text, or the text itself.</param>
    protected static ListCell<T> Date(Func<T, long> read, string pattern, string label = "", string never = "-") => new TextCell<T>(r => AdminTime.Write(read(r), pattern, LocalizationManager.Written(never)), label);

    /// <summary>A time that tells itself whose it is, where the heading of its column doesn't.</summary>
    protected static ListCell<T> Date(Func<T, long> read) => new TextCell<T>(r => AdminTime.Write(read(r), EventClock.Server), "");

    /// <summary>An amount beside the picture of its currency, or its name where it has none.</summary>
    protected static ListCell<T> Currency(Func<T, long> amount, Func<T, CurrencyType> type) => new TextCell<T>(r => $"{amount(r).ToString("N0", CultureInfo.CurrentCulture)}{NameOf(type(r))}", "")
    {
        Look = "number",
        Picture = r => CurrencyEffectManager.Pictures.GetValueOrDefault(type(r)),
    };

    private static string NameOf(CurrencyType type) =>
        type switch { CurrencyType.MMR => "report_mmr", CurrencyType.Point => "report_point", _ => null } is { } name ? $" {LocalizationManager.GetText(name)}" : "";

    /// <summary>A text that can be copied.</summary>
    protected static ListCell<T> Copy(Func<T, string?> read) => new CopyCell<T>(read);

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
        if (Status.Length > 0)
        {
            Count();
        }

        if (shown.Length > 0)
        {
            list.Refresh(shown.Length);
        }
    }

    protected override Control MakeBody()
    {
        var table = new ListTable<T>(Columns, RowButton, Open);
        list.Setup(table.MakeRow, (row, i) => row.Show(shown[i]));
        list.Empty = empty;
        list.RowHeight = table.RowHeight;
        list.RowSize = RowSize == null ? null : i => RowSize(shown[i]);
        empty.Pressed += PressRefresh;
        moreBtn[!ContentControl.ContentProperty] = Texts.Follow("adtool_list_more");
        moreBtn.Click += (_, _) => PressMore();
        FillTabs(tabs, Filters);
        tabs.SelectionChanged += (_, _) => Choose();
        innerTabs.SelectionChanged += (_, _) => Filter();
        innerTabs.IsVisible = false;

        var bars = new StackPanel { Spacing = 8, IsVisible = Filters.Length > 0, Children = { tabs, innerTabs }, Margin = new Thickness(0, 0, 0, 10) };
        var heads = table.MakeHeads(list);
        DockPanel.SetDock(bars, Dock.Top);
        DockPanel.SetDock(heads, Dock.Top);
        DockPanel.SetDock(moreBtn, Dock.Bottom);
        return new Border { Classes = { "sunk" }, Padding = new Thickness(16, 14, 8, 14), Child = new DockPanel { Children = { bars, heads, moreBtn, list } } };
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

    private void PressMore()
    {
        moreBtn.IsEnabled = false;
        AskMore(rows.Count);
    }

    /// <summary>Asks for the rows after the first ones.</summary>
    /// <param name="skip">How many are known.</param>
    protected virtual void AskMore(int skip)
    {
        var question = Asked!;
        var next = new AdminCall(question.Command);
        foreach (var (key, value) in question.Parameters)
        {
            next[key] = value;
        }

        next[AdminKey.Skip] = skip;
        Send(next, answer => IfCurrent(question, () => Append(RowsOf(answer), LimitOf(next))), _ => IfCurrent(question, () => Append(null, 0)), DoubleTaps.NoWindow);
    }

    /// <param name="read">Null when there was no answer: it can be asked for again.</param>
    private protected void Append(IEnumerable<T>? read, int limit)
    {
        moreBtn.IsEnabled = true;
        if (read == null)
        {
            PopupManager.TellError();
            return;
        }

        int known = rows.Count;
        rows.AddRange(read);
        moreBtn.IsVisible = IsFull(rows.Count - known, limit);
        Narrow(static (list, count) => list.Refresh(count));
        Count();
    }

    private static int LimitOf(AdminCall question) => question.Parameters.GetValueOrDefault(AdminKey.Limit) as int? ?? 0;

    /// <summary>There were as many as asked for, so there may be more.</summary>
    private static bool IsFull(int count, int limit) => limit > 0 && count >= limit;

    private protected override void Clear() => Show([]);

    private protected override void ShowAsking()
    {
        (before, Status) = ((Status, state.Text, state.Button), "");
        Tell("adtool_list_asking");
    }

    private protected override void ShowRepeated()
    {
        Status = before.Status;
        Tell(before.Text, before.Button);
    }

    private protected override void ShowAnswer(CustomOperationResponse answer) => TakeRows(RowsOf(answer), LimitOf(Asked!));

    /// <param name="read">Null when the answer had no list.</param>
    /// <param name="limit">How many were asked for, if there may be more.</param>
    internal void TakeRows(IEnumerable<T>? read, int limit = 0)
    {
        var next = new List<T>();
        try
        {
            next.AddRange(read ?? []);
        }
        catch (InvalidDataException e)
        {
            Log.Error(e, $"A row of {GetType().Name}");
            ShowFailure();
            return;
        }

        Show(next);
        moreBtn.IsVisible = IsFull(next.Count, limit);
        if (read == null)
        {
            ShowFailure();
        }
        else
        {
            Tell(Nothing);
            Count();
        }

        list.ScrollTo(0);
    }

    private protected override void ShowFailure()
    {
        base.ShowFailure();
        (Status, Asked, moreBtn.IsVisible) = ("", null, false);
        Tell("adtool_list_failed", "general_retry_btn");
    }

    /// <summary>Asking again would not help.</summary>
    private protected override void ShowRefusal()
    {
        Status = "";
        Show([]);
        Tell("adtool_refused");
    }

    /// <summary>What stands in place of rows.</summary>
    private void Tell(string text, string? button = null)
    {
        state = (text, button);
        (empty.Text, empty.ButtonText) = (LocalizationManager.GetText(text), button == null ? null : LocalizationManager.GetText(button));
    }

    private void Show(List<T> next)
    {
        rows = next;
        (moreBtn.IsVisible, moreBtn.IsEnabled) = (false, true);
        Filter();
    }

    /// <summary>For a list that chooses among its rows in another way than by <see cref="Filters"/>.</summary>
    protected void ChooseAnew()
    {
        Filter();
        if (state.Text == Nothing)
        {
            Count();
        }
    }

    private void Count() => Status = LocalizationManager.GetText("adtool_list_count", ("count", shown.Length.ToString("N0", CultureInfo.CurrentCulture)));

    private void Choose()
    {
        var inner = Filters[Math.Max(0, tabs.SelectedIndex)].Inner;
        FillTabs(innerTabs, inner);
        innerTabs.IsVisible = inner.Length > 0;
        Filter();
    }

    private void Filter() => Narrow(static (list, count) => list.Refresh(count, 0));

    /// <param name="show">Fills the list with so many rows.</param>
    private void Narrow(Action<RowList, int> show)
    {
        var filter = Filters.ElementAtOrDefault(tabs.SelectedIndex);
        var inner = filter?.Inner.ElementAtOrDefault(innerTabs.SelectedIndex);
        var left = rows.Where(r => filter?.Has(r) != false && inner?.Has(r) != false);
        shown = [.. Order?.Invoke(left) ?? left];
        show(list, shown.Length);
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
