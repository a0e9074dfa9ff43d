using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One toast.</summary>
public partial class FloatingText : View
{
    private const double Duration = 2;
    private const double DurationHolding = 2;
    private const double Rise = 0.3;
    private const double Way = 24;
    private double place;
    private Routine? life;

    public FloatingText()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Init(string content)
    {
        text.Text = content;
        IsVisible = true;
        (Opacity, place) = (0, 0);
        Pose.Of(this).Y = -Way;
        Stay();
    }

    /// <summary>Its time begins anew.</summary>
    public void Stay()
    {
        life?.Dispose();
        Tween.Kill(this);
        life = Run(Live());
    }

    /// <summary>Gives way to a newer toast.</summary>
    public void MakeRoom(double height)
    {
        place += height;
        Slide();
    }

    private void Slide() => this.MoveTo(0, place, Rise).Ease(Ease.OutCubic);

    /// <summary>The way in is soft but quick, so that the words can be read for most of the time.</summary>
    private IEnumerable<Wait> Live()
    {
        Slide();
        this.FadeTo(1, Rise);
        yield return Duration + DurationHolding;
        yield return Wait.For(this.FadeTo(0, Duration).Ease(Ease.InQuad));
        IsVisible = false;
    }
}
