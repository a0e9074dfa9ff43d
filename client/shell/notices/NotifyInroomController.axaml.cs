using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A line at the table: each message stands there for a moment, then the next one. Hidden while there is none.</summary>
public partial class NotifyInroomController : View
{
    private const double TimerDisplay = 3;
    private readonly Queue<string> notifyQueue = [];

    public NotifyInroomController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Show(string notifyMsg)
    {
        notifyQueue.Enqueue(notifyMsg);
        IsVisible = true;
    }

    /// <summary>Drops the messages that still wait. The one on the screen stays for its full time.</summary>
    public void Dequeue() => notifyQueue.Clear();

    protected override void OnEnabled() => Run(Tell());

    private IEnumerable<Wait> Tell()
    {
        while (notifyQueue.TryDequeue(out string? message))
        {
            notifyTxt.Text = message;
            yield return TimerDisplay;
        }

        IsVisible = false;
    }
}
