using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a player says, in a bubble at the seat. A newer line takes its place.</summary>
public partial class ChatTextController : View
{
    private const double TIMER_SHOW = 4;
    private const double Swelling = 0.22;
    private readonly ScaleTransform size = new();
    private double timerHide;

    public ChatTextController()
    {
        InitializeComponent();
        (Bubble.RenderTransform, IsVisible) = (size, false);
    }

    /// <param name="hasFilter">Without the words that nobody wants to read.</param>
    public void Show(string msg, bool hasFilter)
    {
        timerHide = Loop.Time + TIMER_SHOW;
        IsVisible = true;
        MusicManager.PlaySFS(MusicType.BubleTextinRoomSFX);
        msgTxt.Pieces = AnimationText.Pieces(hasFilter ? MessageFilter.FilterMsg(msg) : msg);
        Tween.Run(this, Swelling, part => size.ScaleX = size.ScaleY = 0.5 + (0.5 * part)).Ease(Ease.OutBack);
    }

    protected override void OnFrame()
    {
        if (Loop.Time >= timerHide)
        {
            IsVisible = false;
        }
    }
}
