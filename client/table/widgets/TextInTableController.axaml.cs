using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Calls out a strong play over the table; the play and pass buttons step back meanwhile.</summary>
public partial class TextInTableController : View
{
    private const double Long = 1.6;

    public TextInTableController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    /// <summary>Tells how clear the play and pass buttons are.</summary>
    public event Action<double>? ButtonsFade;

    public void Show(string words, double timeAnimation)
    {
        // Ends the one before, also where it is fading.
        Hide();
        Words.Text = words;
        IsVisible = true;
        if (IsLive)
        {
            Run(Play(timeAnimation));
        }
        else
        {
            Hide();
        }
    }

    public void Hide() => IsVisible = false;

    protected override void OnDisabled() => ButtonsFade?.Invoke(1);

    private IEnumerable<Wait> Play(double timeAnimation)
    {
        ButtonsFade?.Invoke(0);
        Opacity = 1;
        Burst.Of(this).Glow(TablePlaces.Middle, 420);
        yield return Math.Min(Long, timeAnimation / 1.5);
        ButtonsFade?.Invoke(1);
        this.FadeTo(0, 0.25);
        yield return 0.25;
        IsVisible = false;
    }
}
