/*
 * Shows one showcase item in an avatar view that it owns: a frame goes before a portrait, and
 * without either the avatar is cleared.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A frame without anybody in it, or a portrait.</summary>
public sealed class SpecialItemView : View
{
    private readonly UIAvatar uIAvatar = new() { Width = double.NaN, Height = double.NaN };

    public SpecialItemView() => Content = uIAvatar;

    public void Show(SpecialItem? item)
    {
        if (((ILookItem?)item?.FrameItem ?? item?.AvatarItem) is { } shown)
        {
            uIAvatar.Init(shown.Gift);
        }
        else
        {
            uIAvatar.Clear();
        }
    }
}
