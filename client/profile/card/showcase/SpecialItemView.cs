using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A frame without anybody in it, or a portrait.</summary>
public sealed class SpecialItemView : View
{
    private readonly UIAvatar uIAvatar = new() { Width = double.NaN, Height = double.NaN };
    private Latest draws;

    public SpecialItemView() => Content = uIAvatar;

    public void Show(SpecialItem? item)
    {
        int draw = draws.Next();
        uIAvatar.Clear();
        uIAvatar.Classes.Set("empty", item?.FrameItem != null);
        if (item != null)
        {
            Loop.Enter(async () => await Draw(item, draw));
        }
    }

    private async Task Draw(SpecialItem item, int draw)
    {
        if (item.FrameItem is { } frame)
        {
            await frame.LoadAsync();
            if (draws.Is(draw))
            {
                uIAvatar.InitFrame(frame);
            }
        }
        else if (item.AvatarItem is { } avatar)
        {
            var picture = await avatar.GetSprite();
            if (draws.Is(draw))
            {
                uIAvatar.InitAvatar(picture, avatar.NameSkinAnimation, avatar.SpineFileName);
            }
        }
    }
}
