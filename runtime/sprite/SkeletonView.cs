using System.Numerics;
using Avalonia;

namespace Velmora.Runtime;

/// <summary>
/// Shows a skeleton of content/skel and plays its animations. What is missing is told once in the log and tolerated: without the file a placeholder
/// shows, without the skin or the animation the set-up pose.
/// </summary>
public class SkeletonView : StampLayer
{
    public static readonly StyledProperty<string?> SkeletonProperty = AvaloniaProperty.Register<SkeletonView, string?>(nameof(Skeleton));
    public static readonly StyledProperty<string?> AnimationProperty = AvaloniaProperty.Register<SkeletonView, string?>(nameof(Animation));
    public static readonly StyledProperty<string?> SkinProperty = AvaloniaProperty.Register<SkeletonView, string?>(nameof(Skin));
    private static readonly HashSet<string> Told = [];
    private readonly Life life;
    private Skeleton? bones;
    private SkeletonAnimation? playing;
    private PartPose[] poses = [];
    private Routine? routine;
    private double time;
    private double steppedAt;
    private double told;
    private double timeScale = 1;
    private bool loops;

    public SkeletonView() => life = new Life(this, isShown =>
    {
        if (isShown && Animation != null && Animation == Playing)
        {
            time = 0;
            UpdateNow();
        }

        Go();
    });

    /// <summary>The name of the file, without folder and ending.</summary>
    public string? Skeleton { get => GetValue(SkeletonProperty); set => SetValue(SkeletonProperty, value); }

    /// <summary>Plays without end as soon as it is set, and from its start whenever the view appears; <see cref="Play"/> has more to say.</summary>
    public string? Animation { get => GetValue(AnimationProperty); set => SetValue(AnimationProperty, value); }

    public string? Skin { get => GetValue(SkinProperty); set => SetValue(SkinProperty, value); }

    /// <summary>2 plays twice as fast, 0 stands still.</summary>
    public double TimeScale
    {
        get => timeScale;
        set
        {
            timeScale = value;
            Go();
        }
    }

    /// <summary>The animation that plays, or has played to its end.</summary>
    public string? Playing { get; private set; }

    /// <summary>An animation that does not loop has reached its end.</summary>
    public event Action<string>? Ended;

    /// <summary>The animation has come to one of its marks, such as "open".</summary>
    public event Action<string>? Happened;

    protected override double Reach => 400;

    /// <summary>Seconds at time scale 1; 0 where there is no such animation.</summary>
    public double LengthOf(string animation) => bones?.Animation(animation)?.Length ?? 0;

    public bool Has(string animation) => LengthOf(animation) > 0;

    /// <summary>From its start. False, and the set-up pose, if there is no such animation.</summary>
    public bool Play(string animation, bool loop = false)
    {
        (playing, Playing, loops, time, told) = (bones?.Animation(animation), animation, loop, 0, -1);
        if (playing == null && bones != null)
        {
            TellOnce($"Skeleton {Skeleton} has no animation {animation}.");
        }

        UpdateNow();
        Go();
        return playing != null;
    }

    /// <summary>False, and the set-up clothes, if there is no such skin.</summary>
    public bool SetSkin(string? skin)
    {
        Skin = skin;
        bool known = skin == null || bones?.Skins.ContainsKey(skin) == true;
        if (!known && bones != null)
        {
            TellOnce($"Skeleton {Skeleton} has no skin {skin}.");
        }

        return known;
    }

    /// <summary>Stops, and stands as it was drawn.</summary>
    public void SetToSetupPose()
    {
        (playing, Playing, time) = (null, null, 0);
        routine?.Dispose();
        UpdateNow();
    }

    /// <summary>Shows the pose of this moment.</summary>
    public void UpdateNow()
    {
        bones?.Pose(poses, Skin, playing, time);
        Touch();
    }

    private protected override void Collect(List<Stamp> stamps)
    {
        if (bones != null)
        {
            bones.Draw(poses, ViewOf(bones.Size), stamps);
        }
        else if (!string.IsNullOrEmpty(Skeleton))
        {
            var art = Art.Of($"skel/{Skeleton}.json");
            stamps.Add(new Stamp(art, Matrix3x2.CreateTranslation(-art.Width / 2f, -art.Height / 2f) * ViewOf(new Size(art.Width, art.Height)), 1));
        }
    }

    protected override Size MeasureOverride(Size availableSize)
    {
        var size = bones?.Size ?? default;
        double scale = size == default ? 1 : Math.Min(1, Math.Min(availableSize.Width / size.Width, availableSize.Height / size.Height));
        return size * scale;
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == SkeletonProperty)
        {
            bones = string.IsNullOrEmpty(Skeleton) ? null : Runtime.Skeleton.Find(Skeleton);
            poses = new PartPose[bones?.PartCount ?? 0];
            InvalidateMeasure();
            if (Animation is { } animation)
            {
                Play(animation, loop: true);
            }
            else
            {
                SetToSetupPose();
            }
        }
        else if (change.Property == AnimationProperty && Animation is { } next && bones != null)
        {
            Play(next, loop: true);
        }
        else if (change.Property == SkinProperty)
        {
            UpdateNow();
        }
    }

    /// <summary>From units round the middle to the control, as large as fits.</summary>
    private Matrix3x2 ViewOf(Size size)
    {
        float scale = (float)Math.Min(Bounds.Width / size.Width, Bounds.Height / size.Height);
        return Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation((float)Bounds.Width / 2, (float)Bounds.Height / 2);
    }

    private void Go()
    {
        routine?.Dispose();
        if (life.IsOn && playing != null && timeScale > 0 && (loops || time < playing.Length))
        {
            steppedAt = Loop.Current.Time;
            routine = Loop.Current.Start(Run(playing));
        }
    }

    /// <summary>Looks every frame while something moves, and not before its time where all stands still.</summary>
    private IEnumerable<Wait> Run(SkeletonAnimation animation)
    {
        Tell(animation, time);
        while (playing == animation)
        {
            double rest = animation.RestAfter(time) / timeScale;
            yield return rest > 0.001 ? rest : Wait.Frame;
            time += (Loop.Current.Time - steppedAt) * timeScale;
            steppedAt = Loop.Current.Time;
            if (time >= animation.Length && !loops)
            {
                time = animation.Length;
                UpdateNow();
                Tell(animation, time);
                Ended?.Invoke(Playing ?? "");
                yield break;
            }

            if (time >= animation.Length)
            {
                Tell(animation, animation.Length);
                (time, told) = (time % animation.Length, -1);
            }

            UpdateNow();
            Tell(animation, time);
        }
    }

    private void Tell(SkeletonAnimation animation, double upTo)
    {
        double after = told;
        told = upTo;
        if (Happened != null)
        {
            animation.TellHappenings(after, upTo, Happened);
        }
    }

    private static void TellOnce(string text)
    {
        if (Told.Add(text))
        {
            Log.Warn(text);
        }
    }
}
