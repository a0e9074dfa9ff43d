namespace Velmora.Runtime;

/// <summary>Breathes: grows and shrinks without end, each at its own moment.</summary>
public class EffectJump : View
{
    private double rootScale = 1;

    public double Scale { get; set; } = 1.1;
    public double Delay { get; set; }

    protected override void OnEnabled()
    {
        rootScale = Pose.Of(this).Scale;
        this.ScaleTo(Scale, 1).Ease(Ease.InQuad).Repeat().Delay(Random.Shared.NextDouble() + Delay);
    }

    protected override void OnDisabled() => Pose.Of(this).Scale = rootScale;
}
