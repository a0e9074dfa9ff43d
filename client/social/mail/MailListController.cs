/*
 * Keeps a sorted array of the letters that are not deleted and shows it in reused rows. Show
 * listens to Data.OnUpdateMailItems, and each signal rebuilds the array and refreshes the rows. A
 * press on a row is passed on through Pressed.
 */
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's letters, the newest first.</summary>
public sealed class MailListController : View
{
    private readonly RowList rows = new() { RowHeight = 68, Gap = 6 };
    private readonly TextBlock nothing = new() { Classes = { "caption" }, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center, Margin = new(0, 24, 0, 0) };
    private MailItem[] shown = [];

    public MailListController()
    {
        // Rows look up their letter by index in the current array. Clearing Item makes a row drop
        // its subscriptions to the letter.
        rows.Setup(MakeRow, (row, i) => row.Item = shown[i], static row => row.Item = null);
        rows.Empty = nothing;
        Content = rows;
    }

    public event Action<MailItem>? Pressed;

    /// <summary>The last letter is gone.</summary>
    public event Action? Emptied;

    /// <summary>No letter is open any more.</summary>
    public static void SetAllNoReading()
    {
        foreach (var mail in Data.MailItems.Where(static m => m.IsReading))
        {
            mail.IsReading = false;
        }
    }

    public void Show()
    {
        var data = Data;
        ListenAndCall(OnUpdate, h => data.OnUpdateMailItems += h, h => data.OnUpdateMailItems -= h);
    }

    protected override void OnTexts()
    {
        nothing.Text = LocalizationManager.GetText("mailbox_empty_txt");
        rows.Refresh(shown.Length);
    }

    private void OnUpdate()
    {
        // Read before the array is replaced: Emptied is for the step from some letters to none, so
        // a list that was empty already raises nothing.
        bool wasFilled = shown.Length > 0;
        shown = [.. Data.MailItems.Where(static m => !m.IsDelete).OrderByDescending(static m => m.TsSend)];
        rows.Refresh(shown.Length);
        if (wasFilled && shown.Length == 0)
        {
            Emptied?.Invoke();
        }
    }

    private MailItemController MakeRow()
    {
        var row = new MailItemController();
        row.Pressed += mail => Pressed?.Invoke(mail);
        return row;
    }
}
