using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Lies over a screen while the mascot tells a chapter of the tutorial. See <see cref="TutorialChapter"/> for how a screen gets one.</summary>
public partial class TutorialPopUpController : CoverView
{
    private const double FadeTime = 0.25;
    private const double Way = 30;
    private TutorialChapter? chapter;
    private Tween? closing;

    public TutorialPopUpController()
    {
        InitializeComponent();
        Assistant.Begun += ShowWhatItSpeaksOf;
        Assistant.ClickEvent += Close;

        // Wherever the player taps, it goes on.
        PointerPressed += (_, _) => Assistant.ButtonUI.Press();
    }

    /// <summary>A chapter has begun or ended.</summary>
    public static Action? onTutorialStarted;
    public static Action? onTutorialCompleted;

    /// <summary>The last line was read.</summary>
    public event Action? Ended;

    /// <summary>The server has noted that the player knows the chapter.</summary>
    public event Action? Noted;

    /// <summary>What the back key does while the mascot speaks; if nothing is said, it ends the talk, and the screen stays.</summary>
    public Action? Left { get; set; }

    public override void Hide() => (Left ?? Close)();

    /// <summary>Tells the chapter, if the player doesn't know it yet.</summary>
    public void Offer(TutorialChapter told)
    {
        IsVisible = false;
        if (!TutorialManager.GetCompletedTutorialByMainStepID(told.Step))
        {
            Begin(told);
        }
    }

    /// <summary>Tells the chapter from its first line.</summary>
    public void Begin(TutorialChapter told)
    {
        (IsVisible, chapter) = (false, told);
        IsVisible = true;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        onTutorialStarted?.Invoke();
        (Opacity, closing) = (1, null);
        ShowHud(Hud.None);
        Assistant.Say([.. chapter!.Lines.Select(static l => l.Text)]);

        // While it is only just appearing, nothing in it takes the keys.
        Loop.Post(() => Assistant.ButtonUI.Focus());
    }

    protected override void OnDisabled() => onTutorialCompleted?.Invoke();

    private void ShowWhatItSpeaksOf(int line)
    {
        Shown.Children.Clear();
        Shown.Children.AddRange(chapter!.Lines[line].Shown.Select(static r => new RuleBlock(r)));
        Board.IsVisible = Shown.Children.Count > 0;
        Shown.Opacity = 0;
        Shown.FadeTo(1, FadeTime);
        Shown.MoveIn(0, Way, FadeTime);
    }

    /// <summary>Only the mascot's own buttons can be pressed while it speaks.</summary>
    private static void ShowHud(Hud parts) =>
        (IngameManager.instance.ShowButtonBack, IngameManager.instance.ShowButtonChat) = (parts.HasFlag(Hud.Back), parts.HasFlag(Hud.Chat));

    private void Close() => closing ??= this.FadeTo(0, FadeTime).Done(End);

    private void End()
    {
        IsVisible = false;
        ShowHud(this.FindAncestorOfType<PopupBase>()?.item?.hud ?? Hud.None);
        TutorialManager.CompleteTutorialMainStep(chapter!.Step, () => Noted?.Invoke());
        Ended?.Invoke();
    }
}
