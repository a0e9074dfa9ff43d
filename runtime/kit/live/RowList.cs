using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Velmora.Runtime;

/// <summary>
/// A list or grid of any length that makes only as many rows as can be seen and fills them anew while it scrolls.
/// <see cref="Setup"/> once, <see cref="Refresh(int)"/> whenever the data have changed. Sizes count along the scroll direction.
/// </summary>
public sealed class RowList : DragScroll
{
    private readonly Canvas canvas = new() { HorizontalAlignment = HorizontalAlignment.Left, VerticalAlignment = VerticalAlignment.Top };
    private readonly RowLines lines = new();
    private readonly Stack<Control> spare = [];
    private List<Slot> shown = [];
    private List<Slot> next = [];
    private Func<Control>? make;
    private Action<Control, int>? fill;
    private Action<Control>? takeBack;
    private Func<double>? goal;
    private Control? emptySign;
    private int first;
    private int count;
    private double width;
    private bool measured;
    private bool placing;
    private bool filled;

    /// <summary>The size of each row, unless <see cref="RowSize"/> tells it.</summary>
    public double RowHeight { get; set; } = 56;

    /// <summary>The size of entry i. Asked for every entry at each refresh, so keep what is dear to measure. <see cref="CellWidth"/> is known by then.</summary>
    public Func<int, double>? RowSize { get; set; }

    /// <summary>Cells side by side, across the scroll direction.</summary>
    public int Columns { get; set; } = 1;

    /// <summary>Space between rows and between columns.</summary>
    public double Gap { get; set; }

    /// <summary>Shown in the middle while there is no entry.</summary>
    public Control? Empty { get; set; }

    public int Count => count;
    public int RowsMade => shown.Count + spare.Count;
    public int FirstVisible => count == 0 ? -1 : lines.At(Position) * Columns;
    public int LastVisible => count == 0 ? -1 : Math.Min(count, (lines.At(Position + ViewSize - 0.5) + 1) * Columns) - 1;
    public double CellWidth => Math.Max(0, (width - (Gap * (Columns - 1))) / Columns);
    public override double ContentSize => lines.Total;

    /// <summary>
    /// <paramref name="fillRow"/> shows an entry on a row, which is live by then; it may be called again for the same entry.
    /// <paramref name="takeBackRow"/> is called when a row's entry has left the view. The row is hidden before, so its routines and tweens have ended.
    /// </summary>
    public void Setup<T>(Func<T> makeRow, Action<T, int> fillRow, Action<T>? takeBackRow = null)
        where T : Control
    {
        make = makeRow;
        fill = (row, i) => fillRow((T)row, i);
        takeBack = takeBackRow == null ? null : row => takeBackRow((T)row);
        Content = canvas;
    }

    /// <summary>The data have changed: fills all rows anew and stays where it is.</summary>
    public void Refresh(int newCount)
    {
        (count, measured, filled) = (newCount, false, true);
        for (int i = 0; i < shown.Count; i++)
        {
            shown[i] = shown[i] with { IsStale = true };
        }

        Place();
    }

    /// <summary>The same, and goes to a fraction of the whole: 0 the start, 1 the end, <see cref="DragScroll.Fraction"/> the same relative place.</summary>
    public void Refresh(int newCount, double fraction)
    {
        Refresh(newCount);
        ScrollTo(fraction);
    }

    /// <summary>The same where entries have come and gone anywhere: the first that can be seen and is still there stays where it is.</summary>
    /// <param name="place">Where an entry stands now; below 0 when it is gone.</param>
    public void RefreshAround(int newCount, Func<int, int> place)
    {
        for (int i = Math.Max(0, FirstVisible); i <= LastVisible; i++)
        {
            if (place(i) is >= 0 and int now)
            {
                double above = lines.Start(i / Columns) - Position;
                Refresh(newCount);
                Aim(() => lines.Start(now / Columns) - above);
                return;
            }
        }

        Refresh(newCount);
    }

    /// <summary>The row that shows an entry now.</summary>
    public Control? RowOf(int index) => index >= first && index < first + shown.Count ? shown[index - first].Row : null;

    public override void ScrollTo(double fraction) => Aim(() => fraction * Limit);

    /// <summary>Brings an entry to the start of the view (0), its middle (0.5) or its end (1).</summary>
    public void ScrollToIndex(int index, double place = 0) => Aim(() => PlaceOf(index, place));

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == OffsetProperty || change.Property == ViewportProperty || change.Property == ExtentProperty)
        {
            Place();
        }
    }

    private double PlaceOf(int index, double place)
    {
        int line = Math.Clamp(index / Columns, 0, Math.Max(0, lines.Count - 1));
        return lines.Count == 0 ? 0 : lines.Start(line) - (place * (ViewSize - lines.Size(line)));
    }

    private void Aim(Func<double> to)
    {
        Stop();
        goal = to;
        Place();
    }

    private void Place()
    {
        // What a row does while it is filled may lead back here.
        if (make == null || !filled || placing || ViewSize <= 0)
        {
            return;
        }

        placing = true;
        try
        {
            Measure();
            Reach();
            ShowRows();
        }
        finally
        {
            placing = false;
        }
    }

    private void Measure()
    {
        double across = IsHorizontal ? Viewport.Height : Viewport.Width;
        if (measured && across == width)
        {
            return;
        }

        (measured, width) = (true, across);
        int lineCount = (count + Columns - 1) / Columns;
        if (RowSize == null)
        {
            lines.Set(lineCount, RowHeight, Gap);
        }
        else
        {
            lines.Set(lineCount, LineSize, Gap);
        }

        double length = count == 0 ? ViewSize : lines.Total;
        (canvas.Width, canvas.Height) = IsHorizontal ? (length, across) : (across, length);
        for (int i = 0; i < shown.Count; i++)
        {
            if (first + i < count)
            {
                Lay(shown[i].Row, first + i);
            }
        }

        ShowEmpty();
    }

    private double LineSize(int line)
    {
        double size = 0;
        for (int i = line * Columns; i < Math.Min(count, (line + 1) * Columns); i++)
        {
            size = Math.Max(size, RowSize!(i));
        }

        return size;
    }

    /// <summary>Goes where it was told to, as soon as layout knows the new length.</summary>
    private void Reach()
    {
        if (goal != null && (Limit <= 0 || Math.Abs(Along(Extent) - ContentSize) < 1))
        {
            double to = goal();
            goal = null;
            Position = Math.Clamp(to, 0, Limit);
        }
    }

    private void ShowRows()
    {
        double start = Math.Clamp(Position, 0, Limit);
        int from = count == 0 ? 0 : lines.At(start) * Columns;
        int end = count == 0 ? 0 : Math.Min(count, (lines.At(start + ViewSize) + 1) * Columns);
        for (int i = 0; i < shown.Count; i++)
        {
            if (first + i < from || first + i >= end)
            {
                TakeBack(shown[i].Row);
            }
        }

        next.Clear();
        for (int i = from; i < end; i++)
        {
            next.Add(i >= first && i < first + shown.Count ? shown[i - first] : new Slot(Take(), true));
        }

        (shown, next, first) = (next, shown, from);
        for (int i = 0; i < shown.Count; i++)
        {
            if (shown[i].IsStale)
            {
                shown[i] = shown[i] with { IsStale = false };
                Lay(shown[i].Row, from + i);
                Fill(shown[i].Row, from + i);
            }
        }
    }

    private Control Take()
    {
        if (spare.TryPop(out var row))
        {
            row.IsVisible = true;
            return row;
        }

        row = make!();
        canvas.Children.Add(row);
        return row;
    }

    private void TakeBack(Control row)
    {
        row.IsVisible = false;
        spare.Push(row);
        takeBack?.Invoke(row);
    }

    private void Fill(Control row, int index) => fill!(row, index);

    private void Lay(Control row, int index)
    {
        int line = index / Columns;
        double across = index % Columns * (CellWidth + Gap);
        var (x, y, w, h) = IsHorizontal
            ? (lines.Start(line), across, lines.Size(line), CellWidth)
            : (across, lines.Start(line), CellWidth, lines.Size(line));
        Canvas.SetLeft(row, x);
        Canvas.SetTop(row, y);
        (row.Width, row.Height) = (w, h);
    }

    private void ShowEmpty()
    {
        if (emptySign == null && Empty != null && count == 0)
        {
            emptySign = new Panel { Children = { Empty } };
            canvas.Children.Add(emptySign);
        }

        if (emptySign != null)
        {
            emptySign.IsVisible = count == 0;
            (emptySign.Width, emptySign.Height) = (Viewport.Width, Viewport.Height);
        }
    }

    private readonly record struct Slot(Control Row, bool IsStale);
}
