using System.Numerics;
using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>
/// Flying coins, showers, confetti, sparkles and fireworks, in front of everything and never in the pointer's way.
/// <c>Burst.Of(this).Confetti(...)</c> from anywhere on the stage. Points are the layer's, which <see cref="MiddleOf"/> tells.
/// </summary>
public sealed class Burst : StampLayer
{
    private static readonly uint[] Party = [0xFFFFC83A, 0xFFFF5D5D, 0xFF56C8FF, 0xFF6FE06A, 0xFFC58BFF, 0xFFFF8AD0, 0xFFFFFFFF];
    private static readonly uint[] Golden = [0xFFFFE9A0, 0xFFFFD35C, 0xFFFFF8DC];
    private readonly List<Particle> particles = [];
    private readonly Random random = new();
    private readonly Life life;
    private IDisposable? frames;

    public Burst()
    {
        IsHitTestVisible = false;
        life = new Life(this, OnLife);
    }

    protected override double Reach => 100;

    /// <summary>The layer of the stage that a control stands on.</summary>
    public static Burst Of(Control control)
    {
        var front = (control as Stage ?? control.FindStage())?.Front ?? throw new InvalidOperationException($"{control.GetType().Name} is not on a stage.");
        var burst = front.Children.OfType<Burst>().FirstOrDefault();
        if (burst == null)
        {
            front.Children.Add(burst = new Burst());
        }

        return burst;
    }

    /// <summary>The middle of a control, in this layer.</summary>
    public Point MiddleOf(Visual visual) => visual.TranslatePoint(new Rect(visual.Bounds.Size).Center, this) ?? new Rect(Room).Center;

    /// <summary>
    /// Pictures fly in arcs from one place to another, one shortly after the other. <paramref name="landed"/> is called once, as the first arrives,
    /// whatever has become of the layer by then.
    /// </summary>
    public void Fly(string address, Point from, Point to, int count = 8, double seconds = 0.7, Action? landed = null, double size = 44)
    {
        float wait = 0;
        for (int i = 0; i < count; i++, wait += Between(0.03f, 0.07f))
        {
            var start = At(from) + new Vector2(Between(-70, 70), Between(-40, 40));
            var bow = Vector2.Lerp(start, At(to), 0.35f) + new Vector2(Between(-160, 160), Between(-190, 120));
            Add(new Particle { Art = Art.Of(address), Size = (float)size, Life = (float)seconds, Age = -wait, Place = start, Target = At(to), Bow = bow, Grow = 0.7f, FadeIn = 0.1f, FadeOut = 0.04f });
            Add(new Particle { Art = BurstArt.Glow, Size = (float)size * 1.6f, Life = 0.25f, Age = -wait - (float)seconds, Place = At(to), Grow = 1.5f, FadeOut = 0.9f, Tint = 0xFFFFD35C, IsLight = true });
        }

        if (landed != null)
        {
            Tween.Run(landed, seconds, static _ => { }).Real().Done(landed);
        }
    }

    /// <summary>One thing is thrown and turns while it flies; <paramref name="height"/> is that of its bow over the straight line.</summary>
    public void Throw(string address, Point from, Point to, double height, double seconds, double turns = 0, double size = 64)
    {
        var (start, end) = (At(from), At(to));
        Add(new Particle
        {
            Art = Art.Of(address),
            Size = (float)size,
            Life = (float)seconds,
            Place = start,
            Target = end,
            Bow = Vector2.Lerp(start, end, 0.5f) - new Vector2(0, 2 * (float)height),
            Spin = (float)(turns * Math.Tau / seconds) * (end.X < start.X ? -1 : 1),
            FadeIn = 0.06f,
            FadeOut = 0,
        });
    }

    /// <summary>Something soft bursts: a stain that runs down a little, and drops all round.</summary>
    /// <param name="yolk">The colour of a round thing in its middle.</param>
    public void Splash(Point at, uint colour, int drops = 16, double size = 96, uint? yolk = null)
    {
        Stain(BurstArt.Stain, (float)size, colour, Between(0, 6.3f));
        if (yolk is { } middle)
        {
            Stain(BurstArt.Drop, (float)size * 0.38f, middle, 0);
        }

        for (int i = 0; i < drops; i++)
        {
            Add(new Particle { Art = BurstArt.Drop, Size = Between(7, 20), Grow = 0.5f, Life = Between(0.4f, 0.8f), Place = At(at), Speed = Around(120, 420), Gravity = 900, FadeIn = 0, FadeOut = 0.3f, Tint = colour });
        }

        void Stain(Art art, float width, uint tint, float angle) =>
            Add(new Particle { Art = art, Size = width, Grow = 1.12f, Life = 1.15f, Place = At(at), Speed = new Vector2(0, 10), Gravity = 22, Angle = angle, FadeIn = 0.02f, FadeOut = 0.35f, Tint = tint });
    }

    /// <summary>Bits in the colours given fly off and fall; light ones, such as petals, sail down.</summary>
    public void Crumbs(Point at, uint[] colours, int count = 22, bool isLight = false)
    {
        for (int i = 0; i < count; i++)
        {
            Add(new Particle
            {
                Art = isLight ? BurstArt.Drop : BurstArt.Paper,
                Size = isLight ? Between(9, 17) : Between(5, 11),
                Life = isLight ? Between(1, 1.6f) : Between(0.5f, 0.9f),
                Place = At(at),
                Speed = Around(80, isLight ? 330 : 380),
                Gravity = isLight ? 150 : 980,
                Drag = isLight ? 2.4f : 0.6f,
                Spin = Between(-9, 9),
                Flip = isLight ? Between(3, 8) : 0,
                FadeIn = 0,
                Tint = Pick(colours),
            });
        }
    }

    /// <summary>Clouds that swell, rise and thin out.</summary>
    public void Smoke(Point at, uint colour = 0xFFE4E4E0, int count = 9, double size = 60)
    {
        for (int i = 0; i < count; i++)
        {
            Add(new Particle
            {
                Art = BurstArt.Cloud,
                Size = (float)size * Between(0.6f, 1.1f),
                Grow = 1.9f,
                Life = Between(0.7f, 1.25f),
                Age = -Between(0, 0.12f),
                Place = At(at) + (Around(0, 1) * 16),
                Speed = Around(20, 130),
                Gravity = -70,
                Drag = 2,
                Spin = Between(-0.8f, 0.8f),
                FadeOut = 0.8f,
                Tint = colour,
            });
        }
    }

    /// <summary>Small pictures rise from a point, or leap up and fall.</summary>
    public void Rise(string address, Point at, int count = 7, double size = 34, bool isFalling = false)
    {
        for (int i = 0; i < count; i++)
        {
            Add(new Particle
            {
                Art = Art.Of(address),
                Size = (float)size * Between(0.7f, 1.2f),
                Life = isFalling ? Between(0.7f, 1) : Between(0.9f, 1.4f),
                Age = isFalling ? 0 : -Between(0, 0.5f),
                Place = At(at) + new Vector2(Between(-26, 26), Between(-12, 16)),
                Speed = isFalling ? new Vector2(Between(-190, 190), Between(-420, -180)) : new Vector2(Between(-26, 26), Between(-120, -60)),
                Gravity = isFalling ? 950 : 0,
                Flip = isFalling ? Between(5, 10) : 0,
                Angle = Between(-0.3f, 0.3f),
                FadeOut = 0.4f,
            });
        }
    }

    /// <summary>A picture pops up and stays for a moment.</summary>
    public void Pop(string address, Point at, double size = 84, double seconds = 1.1)
    {
        const float swell = 0.14f;
        Add(new Particle { Art = Art.Of(address), Size = (float)size * 0.75f, Grow = 1.5f, Life = swell, Place = At(at), FadeIn = 0, FadeOut = 0 });
        Add(new Particle { Art = Art.Of(address), Size = (float)size * 1.1f, Grow = 0.92f, Life = (float)seconds - swell, Age = -swell, Place = At(at), FadeIn = 0, FadeOut = 0.25f });
    }

    /// <summary>Coins, or other things, rain over the whole layer.</summary>
    public void Shower(string address = "object/coin.webp", int count = 60, double seconds = 1.6)
    {
        for (int i = 0; i < count; i++)
        {
            Add(new Particle
            {
                Art = Art.Of(address),
                Size = Between(30, 58),
                Life = 2.2f,
                Age = -Between(0, (float)seconds),
                Place = new Vector2(Between(0, (float)Room.Width), -60),
                Speed = new Vector2(Between(-40, 40), Between(60, 260)),
                Gravity = 640,
                Flip = Between(4, 9),
                Angle = Between(-0.4f, 0.4f),
                Spin = Between(-1.5f, 1.5f),
                FadeOut = 0.1f,
            });
        }
    }

    /// <summary>Shot up from a point, it sails down slowly.</summary>
    public void Confetti(Point at, int count = 90, double force = 1)
    {
        for (int i = 0; i < count; i++)
        {
            float angle = Between(-2.5f, -0.64f), speed = (float)force * Between(350, 1500);
            Add(new Particle
            {
                Art = BurstArt.Paper,
                Size = Between(7, 13),
                Life = Between(2.2f, 3.6f),
                Age = -Between(0, 0.08f),
                Place = At(at),
                Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * speed,
                Gravity = 430,
                Drag = 2.6f,
                Angle = Between(0, 6.3f),
                Spin = Between(-4, 4),
                Flip = Between(5, 14),
                Tint = Pick(Party),
                FadeOut = 0.2f,
            });
        }
    }

    /// <summary>Glints here and there on something precious.</summary>
    public void Sparkle(Rect area, int count = 12, double seconds = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Add(new Particle
            {
                Art = BurstArt.Glint,
                Size = Between(18, 46),
                Life = Between(0.45f, 0.8f),
                Age = -Between(0, (float)seconds),
                Angle = Between(-0.3f, 0.3f),
                Spin = Between(0.5f, 1.5f),
                Place = new Vector2(Between((float)area.Left, (float)area.Right), Between((float)area.Top, (float)area.Bottom)),
                FadeIn = 0.4f,
                FadeOut = 0.6f,
                Tint = Pick(Golden),
                IsLight = true,
            });
        }
    }

    /// <summary>Rockets rise and burst over the upper part of the layer.</summary>
    public void Fireworks(int count = 6)
    {
        for (int i = 0; i < count; i++)
        {
            Rocket(new Vector2(Between(0.15f, 0.85f) * (float)Room.Width, Between(0.12f, 0.45f) * (float)Room.Height), i * Between(0.25f, 0.45f));
        }
    }

    /// <summary>A light that swells and fades, once or several times.</summary>
    public void Glow(Point at, double size = 240, int pulses = 1, uint tint = 0xFFFFD35C)
    {
        for (int i = 0; i < pulses; i++)
        {
            Add(new Particle { Art = BurstArt.Glow, Size = (float)size * 0.7f, Grow = 1.5f, Life = 0.7f, Age = -0.55f * i, Place = At(at), FadeIn = 0.3f, FadeOut = 0.7f, Tint = tint, IsLight = true });
        }
    }

    private protected override void Collect(List<Stamp> stamps)
    {
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
        {
            if (particle.Age > 0)
            {
                stamps.Add(particle.Stamp());
            }
        }
    }

    /// <summary>The whole stage until layout has seen the layer.</summary>
    private Size Room => Bounds.Width > 0 ? Bounds.Size : new Size(Stage.StageWidth, Stage.StageHeight);

    private void Rocket(Vector2 top, float wait)
    {
        const float rise = 0.6f;
        uint colour = Pick(Party);
        var start = new Vector2(top.X + Between(-60, 60), (float)Room.Height);
        for (int i = 0; i < 5; i++)
        {
            // A short tail: the same way, a moment later, fainter.
            Add(new Particle { Art = BurstArt.Spark, Size = 16 - (2.4f * i), Life = rise, Age = -wait - (0.018f * i), Place = start, Target = top, Bow = Vector2.Lerp(start, top, 0.9f), Tint = Golden[0], IsLight = true });
        }

        Add(new Particle { Art = BurstArt.Glow, Size = 260, Grow = 1.3f, Life = 0.35f, Age = -wait - rise, Place = top, FadeOut = 0.9f, Tint = colour, IsLight = true });
        for (int i = 0; i < 70; i++)
        {
            // Two shells: an even ring outside, a loose one of another colour inside.
            bool outer = i < 42;
            float angle = outer ? i * MathF.Tau / 42 : Between(0, MathF.Tau), speed = outer ? Between(560, 620) : Between(120, 420);
            Add(new Particle
            {
                Art = BurstArt.Spark,
                Size = outer ? 17 : 13,
                Grow = 0.4f,
                Life = Between(0.9f, 1.5f),
                Age = -wait - rise,
                Place = top,
                Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * speed,
                Gravity = 170,
                Drag = 2.9f,
                FadeOut = 0.6f,
                Tint = outer ? colour : Golden[1],
                IsLight = true,
            });
        }
    }

    private void Add(in Particle particle)
    {
        if (frames == null && life.IsOn)
        {
            frames = Loop.Current.Each(Step);
        }

        if (frames != null)
        {
            particles.Add(particle);
            Loop.Current.Hurry();
        }
    }

    private void Step()
    {
        // After a pause things go on where they were.
        float time = (float)Math.Min(Loop.Current.RealDelta, 0.05);
        var all = CollectionsMarshal.AsSpan(particles);
        int kept = 0;
        for (int i = 0; i < all.Length; i++)
        {
            all[i].Step(time);
            if (!all[i].IsOver)
            {
                all[kept++] = all[i];
            }
        }

        particles.RemoveRange(kept, all.Length - kept);
        Touch();
        if (kept == 0)
        {
            Rest();
        }
        else
        {
            Loop.Current.Hurry();
        }
    }

    private void Rest()
    {
        frames?.Dispose();
        frames = null;
    }

    private void OnLife(bool on)
    {
        if (!on)
        {
            Rest();
            particles.Clear();
        }
    }

    private static Vector2 At(Point point) => new((float)point.X, (float)point.Y);
    private float Between(float low, float high) => low + ((high - low) * random.NextSingle());
    private Vector2 Around(float slow, float fast)
    {
        float angle = Between(0, MathF.Tau);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Between(slow, fast);
    }

    private uint Pick(uint[] colours) => colours[random.Next(colours.Length)];
}
