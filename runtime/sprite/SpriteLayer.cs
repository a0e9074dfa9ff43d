using Avalonia;
using Avalonia.Rendering;

namespace Velmora.Runtime;

/// <summary>
/// The layer of cards and flying things. Pointer events reach it where a sprite is and go through it elsewhere;
/// <see cref="SpriteAt"/> tells which one.
/// </summary>
public sealed class SpriteLayer : StampLayer, ICustomHitTest
{
    private readonly List<Sprite> sprites = [];
    private bool inOrder = true;

    /// <summary>From the undermost to the one in front.</summary>
    public IReadOnlyList<Sprite> Sprites
    {
        get
        {
            Sort();
            return sprites;
        }
    }

    protected override double Reach => 200;

    public Sprite Add(string address) => Add(new Sprite(Art.Of(address)));

    public T Add<T>(T sprite)
        where T : Sprite
    {
        sprite.Layer?.Remove(sprite);
        sprite.Layer = this;
        sprites.Add(sprite);
        Reorder();
        return sprite;
    }

    public void Remove(Sprite sprite)
    {
        if (sprites.Remove(sprite))
        {
            sprite.Layer = null;
            Touch();
        }
    }

    public void Clear()
    {
        sprites.ForEach(static s => s.Layer = null);
        sprites.Clear();
        Touch();
    }

    /// <summary>The foremost visible sprite at a point of the layer.</summary>
    public Sprite? SpriteAt(Point point)
    {
        Sort();
        for (int i = sprites.Count - 1; i >= 0; i--)
        {
            if (sprites[i].IsVisible && sprites[i].Opacity > 0 && sprites[i].Contains(point))
            {
                return sprites[i];
            }
        }

        return null;
    }

    public bool HitTest(Point point) => SpriteAt(point) != null;

    internal void Changed() => Touch();

    internal void Reorder()
    {
        inOrder = false;
        Touch();
    }

    private protected override void Collect(List<Stamp> stamps)
    {
        Sort();
        foreach (var sprite in sprites)
        {
            if (sprite.IsVisible && sprite.Opacity > 0)
            {
                stamps.Add(new Stamp(sprite.Art, sprite.Place, (float)sprite.Opacity, sprite.Tint.ToUInt32()));
            }
        }
    }

    /// <summary>Keeps the order of equals, which List.Sort does not.</summary>
    private void Sort()
    {
        for (int i = 1; i < sprites.Count && !inOrder; i++)
        {
            var sprite = sprites[i];
            int at = i;
            for (; at > 0 && sprites[at - 1].Z > sprite.Z; at--)
            {
                sprites[at] = sprites[at - 1];
            }

            sprites[at] = sprite;
        }

        inOrder = true;
    }
}
