using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>What a layer shows turned and scaled, from one painting to the next: what stands still between moving things is computed once and then copied.</summary>
internal sealed class Stills
{
    /// <summary>In pixels. Larger pictures are not kept.</summary>
    private const int Largest = 300 * 300;

    private Dictionary<Stamp, SKImage?> before = [];
    private Dictionary<Stamp, SKImage?> drawn = [];

    /// <summary>
    /// True: it stood here in the last painting too, and is worth keeping if it isn't kept already. Where several lie on each other, as cards
    /// on a pile do, one is kept for all.
    /// </summary>
    public bool Find(in Stamp stamp, SKSizeI size, out SKImage? image) =>
        (drawn.TryGetValue(stamp, out image) && image != null) || (before.Remove(stamp, out image) && size.Width * size.Height <= Largest);

    public void Keep(in Stamp stamp, SKImage? image) => drawn[stamp] = image;

    /// <summary>A painting is done: forgets what was not seen in it.</summary>
    public void Finish()
    {
        foreach (var image in before.Values)
        {
            image?.Dispose();
        }

        before.Clear();
        (before, drawn) = (drawn, before);
    }
}
