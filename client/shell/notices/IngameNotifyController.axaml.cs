using Avalonia;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The banner: messages run through it from right to left, one after the other.</summary>
public partial class IngameNotifyController : View
{
    private const double Speed = 90;
    private const double Start = 15;
    private readonly Queue<string> notifyQueue = [];

    public IngameNotifyController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Show(string notifyMsg)
    {
        notifyQueue.Enqueue(notifyMsg);
        IsVisible = true;
    }

    protected override void OnEnabled() => Run(Scroll());

    private IEnumerable<Wait> Scroll()
    {
        // Its width is known once it was laid out, which can take some frames.
        yield return Wait.Until(() => Way.Bounds.Width > 0);
        while (notifyQueue.TryDequeue(out string? message))
        {
            notifyTxt.Text = message.ReplaceLineEndings(" ");
            notifyTxt.Measure(Size.Infinity);
            double width = notifyTxt.DesiredSize.Width;
            Pose.Of(notifyTxt).X = Way.Bounds.Width + Start;
            notifyTxt.CacheMode = new BitmapCache { RenderAtScale = this.FindStage()?.Scale ?? 1 };
            yield return Wait.For(notifyTxt.MoveTo(-width, 0, (Way.Bounds.Width + Start + width) / Speed).Ease(Ease.Linear));
        }

        IsVisible = false;
    }
}
