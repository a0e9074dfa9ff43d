using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How an <see cref="AdminList{T}"/> looks: headings over its columns, and the rows below.</summary>
/// <param name="button">A button on each row: the key of its text, and what it does.</param>
/// <param name="open">What a press on a row does.</param>
internal sealed class ListTable<T>(ListColumn<T>[] columns, (string Caption, Action<T> Press)? button, Action<T> open)
{
    private const double ButtonWidth = 120;

    /// <summary>Space between the start of a row and its cells, and from their end to the end of the list.</summary>
    private static readonly (double Start, double End) Edge = (12, 28);

    public double RowHeight => 16 + columns.Max(static c => c.Cells.Sum(static cell => cell.Height));

    /// <param name="list">The headings are as wide as its rows, which a scroll bar makes narrower.</param>
    public Control MakeHeads(RowList list)
    {
        var heads = new Grid { Margin = new Thickness(Edge.Start, 0, 0, 8), HorizontalAlignment = HorizontalAlignment.Left, ColumnSpacing = 16, IsVisible = columns.Any(static c => c.Heading != null) };
        Lay(heads, columns.Select(static c => new TextBlock { Classes = { "head" }, [!TextBlock.TextProperty] = Texts.Follow(c.Heading ?? "adtool_none") }));
        list.PropertyChanged += (_, e) =>
        {
            if (e.Property == ScrollViewer.ViewportProperty)
            {
                heads.Width = Math.Max(0, list.Viewport.Width - Edge.Start - Edge.End);
            }
        };
        return heads;
    }

    public Row MakeRow()
    {
        var cells = Array.ConvertAll(columns, static c => Array.ConvertAll(c.Cells, static cell => cell.Make()));
        var grid = new Grid { ColumnSpacing = 16 };
        Lay(grid, cells.Select(static c =>
        {
            var column = new StackPanel { VerticalAlignment = VerticalAlignment.Center };
            column.Children.AddRange(c.Select(static cell => cell.View));
            return column;
        }));
        Action<T>[] fills = [.. cells.SelectMany(static c => c).Select(static cell => cell.Fill)];
        if (button is var (caption, press))
        {
            var control = new GameButton { Classes = { "small" }, VerticalAlignment = VerticalAlignment.Center, [!ContentControl.ContentProperty] = Texts.Follow(caption) };
            Grid.SetColumn(control, columns.Length);
            grid.Children.Add(control);
            var row = new Row(grid, fills, open);
            control.Click += (_, _) => press(row.Entry);
            return row;
        }

        return new Row(grid, fills, open);
    }

    private void Lay(Grid grid, IEnumerable<Control> controls)
    {
        foreach (var (i, control) in controls.Index())
        {
            grid.ColumnDefinitions.Add(new ColumnDefinition(columns[i].Width, GridUnitType.Star));
            Grid.SetColumn(control, i);
            grid.Children.Add(control);
        }

        if (button != null)
        {
            grid.ColumnDefinitions.Add(new ColumnDefinition(ButtonWidth, GridUnitType.Pixel));
        }
    }

    /// <summary>One row, used for one entry after the other.</summary>
    public sealed class Row : Button
    {
        private readonly Action<T>[] fills;
        private readonly Action<T> open;

        public Row(Control cells, Action<T>[] fills, Action<T> open)
        {
            (this.fills, this.open) = (fills, open);
            Content = new Border { Classes = { "row" }, Padding = new Thickness(Edge.Start, 0), Margin = new Thickness(0, 0, Edge.End - Edge.Start, 0), Child = cells };
        }

        /// <summary>What it shows now.</summary>
        public T Entry { get; private set; } = default!;

        protected override Type StyleKeyOverride => typeof(Button);

        public void Show(T entry)
        {
            Entry = entry;
            Array.ForEach(fills, fill => fill(entry));
        }

        protected override void OnClick()
        {
            base.OnClick();
            open(Entry);
        }
    }
}
