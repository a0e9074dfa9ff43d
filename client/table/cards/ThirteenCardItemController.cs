using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One card face on the table: in the player's hand, in a play or revealed at the end.</summary>
public sealed class ThirteenCardItemController
{
    /// <summary>How far a selected card stands out.</summary>
    private const double Selecting = 38;
    private const double Quick = 0.09;
    private static readonly Color Dark = Color.FromRgb(0x82, 0x88, 0x92);
    private readonly Sprite sprite;
    private (double X, double Y, double Rotation) home;

    public ThirteenCardItemController(SpriteLayer layer, double width, double z)
    {
        sprite = layer.Add(new Sprite(Art.Of(CustomCard.All[0].AddressFor(0))) { Width = width, Z = z, IsVisible = false, Tag = this });
    }

    /// <summary>The shown card.</summary>
    public CustomCard? item { get; private set; }

    public bool IsShown => sprite.IsVisible;

    /// <summary>Raised.</summary>
    public bool IsSelected
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Stand(Quick);
            }
        }
    }

    public Avalonia.Point Place => new(sprite.X, sprite.Y);

    public double Z { set => sprite.Z = value; }

    /// <summary>Shows a card, lowered and lit.</summary>
    public CustomCard Item
    {
        set
        {
            item = value;
            sprite.IsVisible = true;
            Sharpen();
            sprite.Opacity = 1;
            IsSelected = false;
            SetBlack(false);
            Stand(0);
        }
    }

    /// <summary>Takes the picture for the size in which the card is seen now.</summary>
    public void Sharpen()
    {
        if (IsShown && item != null)
        {
            sprite.Art = Art.Of(item.AddressFor(sprite.Width * (sprite.Layer?.FindStage()?.Scale ?? 1)));
        }
    }

    /// <summary>Where it lies when it is not selected.</summary>
    public void Lie((double X, double Y, double Rotation) place, double seconds = 0)
    {
        home = place;
        Stand(seconds);
    }

    public void Hide()
    {
        IsSelected = false;
        Tween.Kill(sprite);
        sprite.IsVisible = false;
    }

    public void SetBlack(bool isBlack) => sprite.Tint = isBlack ? Dark : Colors.White;

    /// <summary>Puts it somewhere without a way there.</summary>
    public void Put(double x, double y, double rotation, double scale = 1)
    {
        Tween.Kill(sprite);
        (sprite.X, sprite.Y, sprite.Rotation, sprite.Scale) = (x, y, rotation, scale);
    }

    /// <summary>Flies home, as a dealt card does.</summary>
    public void FlyHome(double seconds)
    {
        sprite.MoveTo(home.X, home.Y, seconds).Real();
        sprite.RotateTo(home.Rotation, seconds).Real();
        sprite.ScaleTo(1, seconds).Real();
    }

    /// <summary>Comes round from its edge, as the hand does when it is sorted.</summary>
    public void Turn(double seconds)
    {
        sprite.ScaleX = 0;
        sprite.ScaleXTo(1, seconds).Real();
    }

    private void Stand(double seconds)
    {
        double angle = home.Rotation * Math.PI / 180;
        double up = IsSelected ? Selecting : 0;
        var (x, y) = (home.X + (Math.Sin(angle) * up), home.Y - (Math.Cos(angle) * up));
        Tween.Kill(sprite);
        if (seconds > 0)
        {
            sprite.MoveTo(x, y, seconds).Real();
        }
        else
        {
            (sprite.X, sprite.Y) = (x, y);
        }

        (sprite.Rotation, sprite.Scale) = (home.Rotation, 1);
    }
}
