using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What was said at the table of a recorded hand, up to the time that is shown.</summary>
public partial class SimulateChatRoomController : View
{
    private IReadOnlyList<SimulateDetailOnChatStep> simulateChatItemLst = [];

    public SimulateChatRoomController()
    {
        InitializeComponent();
        IsVisible = false;
        rows.Setup(static () => new SimulateChatItemController(), (row, i) => row.Item = simulateChatItemLst[i]);
        closeBtn.Click += (_, _) => Hide();
    }

    public void Show() => IsVisible = true;

    public void Hide() => IsVisible = false;

    /// <summary>Shows these lines, the newest at the bottom.</summary>
    public void OnUpdateChat(IReadOnlyList<SimulateDetailOnChatStep> lines)
    {
        simulateChatItemLst = lines;
        rows.Refresh(lines.Count, 1);
    }
}
