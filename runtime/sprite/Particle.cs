using System.Numerics;
using Avalonia;

namespace Velmora.Runtime;

/// <summary>One small thing of a burst: thrown with a speed, or on its way to a target.</summary>
internal struct Particle()
{
    public required Art Art { get; init; }

    /// <summary>Width in units.</summary>
    public required float Size { get; init; }

    /// <summary>Seconds it can be seen.</summary>
    public required float Life { get; init; }

    /// <summary>Negative while it waits for its turn.</summary>
    public float Age { get; set; }

    public Vector2 Place { get; set; }
    public Vector2 Speed { get; set; }
    public float Gravity { get; init; }

    /// <summary>The part of its speed that the air takes in a second.</summary>
    public float Drag { get; init; }

    /// <summary>Flies there from where it begins, over a bow.</summary>
    public Vector2? Target { get; init; }
    public Vector2 Bow { get; init; }

    public float Angle { get; set; }
    public float Spin { get; init; }

    /// <summary>Turns about its upright axis, as a coin or a scrap of paper does.</summary>
    public float Flip { get; init; }

    /// <summary>Its size at the end, as a part of the one at the beginning.</summary>
    public float Grow { get; init; } = 1;

    /// <summary>The parts of its life that it needs to appear and to vanish.</summary>
    public float FadeIn { get; init; } = 0.05f;
    public float FadeOut { get; init; } = 0.25f;
    public uint Tint { get; init; } = 0xFFFFFFFF;
    public bool IsLight { get; init; }

    public readonly bool IsOver => Age >= Life;

    public void Step(float time)
    {
        Age += time;
        if (Age <= 0)
        {
            return;
        }

        Angle += Spin * time;
        if (Target == null)
        {
            Speed = (Speed * MathF.Exp(-Drag * time)) + new Vector2(0, Gravity * time);
            Place += Speed * time;
        }
    }

    public readonly Stamp Stamp()
    {
        float part = Math.Clamp(Age / Life, 0, 1);
        float scale = Size / Art.Width * (1 + ((Grow - 1) * part));
        float turn = Flip == 0 ? 1 : MathF.Cos(Flip * Age);
        float opacity = Math.Min(1, Math.Min(FadeIn <= 0 ? 1 : part / FadeIn, FadeOut <= 0 ? 1 : (1 - part) / FadeOut));
        var place = Matrix3x2.CreateTranslation(-Art.Width / 2f, -Art.Height / 2f) * Matrix3x2.CreateScale(scale * turn, scale)
            * Matrix3x2.CreateRotation(Angle) * Matrix3x2.CreateTranslation(Where(part));
        return new Stamp(Art, place, opacity, Tint, IsLight);
    }

    /// <summary>Leaves gently and arrives fast.</summary>
    private readonly Vector2 Where(float part)
    {
        if (Target is not { } target)
        {
            return Place;
        }

        float t = part * part * (1.6f - (0.6f * part));
        return Vector2.Lerp(Vector2.Lerp(Place, Bow, t), Vector2.Lerp(Bow, target, t), t);
    }
}
