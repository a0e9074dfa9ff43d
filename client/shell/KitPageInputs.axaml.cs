/*
 * Fills a sample log with made-up rows and focuses Account on the first frame, while Open unfolds
 * the drop-down and the tooltip, so that states which normally need input can be seen.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All that is filled in, chosen and scrolled.</summary>
public partial class KitPageInputs : View
{
    private static readonly string[] Names = ["Trần Thị Lộc", "Lê Thị Vỹ", "Phạm Văn Hường", "Hoàng Văn Thuỷ", "Vũ Văn Dũng", "Đặng Đức Phượng", "Bùi Đức Bảo", "Đỗ Đức Mỹ", "Ngô Ngọc Yến"];

    public KitPageInputs() => InitializeComponent();

    /// <summary>Opens what lies over the page.</summary>
    public void Open()
    {
        Role.IsDropDownOpen = true;
        ToolTip.SetIsOpen(Tipped, true);
    }

    protected override void OnFirstFrame() => Account.Focus(NavigationMethod.Tab);

    protected override void OnTexts()
    {
        // Without this, a second call would append the same rows again.
        Log.Children.Clear();
        for (int i = 0; i < Names.Length; i++)
        {
            var row = new Grid { ColumnDefinitions = new ColumnDefinitions("*,*,90") };
            Add(row, 0, Names[i]);
            // Rows 0, 3 and 6 get the refund text, the other six the mute text.
            Add(row, 1, Texts.Get(i % 3 == 0 ? "kit_refund" : "kit_mute"));
            // Amounts run from 5000 to 45000, with the group separator of the current culture.
            Add(row, 2, $"{(i + 1) * 5000:N0}");
            Log.Children.Add(row);
        }
    }

    private static void Add(Grid row, int column, string text)
    {
        var cell = new TextBlock { Text = text, FontSize = 15, TextAlignment = column == 2 ? TextAlignment.Right : TextAlignment.Left, Classes = { "one" } };
        Grid.SetColumn(cell, column);
        row.Children.Add(cell);
    }
}
