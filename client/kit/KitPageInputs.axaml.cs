/*
 * Shows input fields with their rules, a long list and the things that open over a page. The rules
 * return null for a valid value and otherwise the error text, and PressSave has them checked
 * together. The list makes up its rows from their index, so no data is stored for it.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All that is filled in, chosen and scrolled.</summary>
public partial class KitPageInputs : View
{
    private static readonly string[] Names = ["Trần Thị Lộc", "Lê Thị Vỹ", "Phạm Văn Hường", "Hoàng Văn Thủy", "Vũ Văn Dũng", "Đặng Đức Phượng", "Bùi Đức Bảo", "Đỗ Đức Mỹ", "Ngô Ngọc Yến"];

    public KitPageInputs()
    {
        InitializeComponent();
        Nickname.Rule = static name => name.Trim().Length > 0 ? null : Texts.Get("kit_nickname_error");
        // Exactly ten digits from 0 to 9; spaces, a plus sign or digits of other scripts fail.
        Phone.Rule = static number => number.Length == 10 && number.All(char.IsAsciiDigit) ? null : Texts.Get("kit_phone_error");
        Save.Click += (_, _) => PressSave();
        // Row 0 shows the first name, a refund and 5,000; row 9 starts the names again with
        // 50,000.
        Log.Setup(static () => new LogRow(), static (row, i) => row.Fill(Names[i % Names.Length], Texts.Get(i % 3 == 0 ? "kit_refund" : "kit_mute"), (i + 1) * 5000));
    }

    /// <summary>Opens what lies over the page.</summary>
    public void Open()
    {
        Role.IsDropDownOpen = true;
        ToolTip.SetIsOpen(Tipped, true);
        Menu.ContextMenu!.Open(Menu);
    }

    protected override void OnFirstFrame()
    {
        // Checked without a click, so that errors can be seen as soon as the page is.
        PressSave();
        Account.Focus(NavigationMethod.Tab);
    }

    /// <summary>
    /// Rows take their words when they are filled, so a change of texts needs a refill. The number
    /// of rows is also given only here.
    /// </summary>
    protected override void OnTexts() => Log.Refresh(10_000);

    /// <summary>What is wrong is marked; only what is right is sent.</summary>
    private void PressSave()
    {
        if (Checked.Check())
        {
            FloatingTextController.ShowFloatingText("kit_saved");
        }
    }

    private sealed class LogRow : Grid
    {
        private readonly TextBlock[] cells = [new(), new(), new() { TextAlignment = TextAlignment.Right }];

        public LogRow()
        {
            // One column for each entry of cells; change both together.
            ColumnDefinitions = new ColumnDefinitions("*,*,80");
            ColumnSpacing = 8;
            for (int i = 0; i < cells.Length; i++)
            {
                cells[i].Classes.Add("one");
                SetColumn(cells[i], i);
                Children.Add(cells[i]);
            }
        }

        public void Fill(string name, string work, int coins) => (cells[0].Text, cells[1].Text, cells[2].Text) = (name, work, $"{coins:N0}");
    }
}
