using System.Numerics;
using Avalonia;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>A picture on a <see cref="SpriteLayer"/>: a card, a chip, a thrown thing. It stands, turns and scales about its pivot.</summary>
public class Sprite : IPose
{
    private double z;

    public Sprite(Art art) => (Art, Width) = (art, art.Width);

    /// <summary>The layer that shows it.</summary>
    public SpriteLayer? Layer { get; internal set; }

    public Art Art { get; set => Set(ref field, value); }

    /// <summary>In the layer's units at scale 1; the height follows from the picture.</summary>
    public double Width { get; set => Set(ref field, value); }
    public double Height => Width * Art.Height / Art.Width;

    public double X { get; set => Set(ref field, value); }
    public double Y { get; set => Set(ref field, value); }
    public double ScaleX { get; set => Set(ref field, value); } = 1;
    public double ScaleY { get; set => Set(ref field, value); } = 1;
    public double Rotation { get; set => Set(ref field, value); }
    public double Opacity { get; set => Set(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>Multiplies the picture's colours: grey darkens it.</summary>
    public Color Tint { get; set => Set(ref field, value); } = Colors.White;

    /// <summary>The point of the picture that stands at X, Y: 0.5, 0.5 is its middle.</summary>
    public Point Pivot { get; set => Set(ref field, value); } = new(0.5, 0.5);

    public bool IsVisible { get; set => Set(ref field, value); } = true;

    /// <summary>Free for the owner: the card, the seat.</summary>
    public object? Tag { get; set; }

    /// <summary>The higher, the more in front; among equals the one added or brought to front last.</summary>
    public double Z
    {
        get => z;
        set
        {
            if (z != value)
            {
                z = value;
                Layer?.Reorder();
            }
        }
    }

    public double Scale
    {
        get => ScaleX;
        set => (ScaleX, ScaleY) = (value, value);
    }

    public Tween MoveTo(double x, double y, double seconds) => Run(seconds, Ways.Move(this, x, y));
    public Tween ScaleTo(double scale, double seconds) => Run(seconds, Ways.Scale(this, scale, scale));
    public Tween ScaleXTo(double scale, double seconds) => Run(seconds, Ways.ScaleX(this, scale));
    public Tween RotateTo(double degrees, double seconds) => Run(seconds, Ways.Rotate(this, degrees));

    /// <summary>Any tween of it; ends with the view that holds its layer.</summary>
    public Tween Run(double seconds, Action<double> step)
    {
        var tween = Tween.Run(this, seconds, step);
        Layer?.FindAncestorOfType<View>()?.Own(tween);
        return tween;
    }

    /// <summary>Whether it covers a point of the layer.</summary>
    public bool Contains(Point point)
    {
        if (!Matrix3x2.Invert(Place, out var back))
        {
            return false;
        }

        var at = Vector2.Transform(new Vector2((float)point.X, (float)point.Y), back);
        return at.X >= 0 && at.Y >= 0 && at.X <= Art.Width && at.Y <= Art.Height;
    }

    /// <summary>From pixels of the picture to units of the layer.</summary>
    internal Matrix3x2 Place => Placing(Art, Width / Art.Width, this, Pivot);

    internal static Matrix3x2 Placing(Art art, double unit, IPose pose, Point pivot) =>
        Matrix3x2.CreateTranslation((float)(-pivot.X * art.Width), (float)(-pivot.Y * art.Height))
        * Matrix3x2.CreateScale((float)(unit * pose.ScaleX), (float)(unit * pose.ScaleY))
        * Matrix3x2.CreateRotation((float)(pose.Rotation * Math.PI / 180))
        * Matrix3x2.CreateTranslation((float)pose.X, (float)pose.Y);

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            Layer?.Changed();
        }
    }
}
