using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How a portrait, a frame on the player or a table set looks, in any size.</summary>
public partial class CosmeticPicture : View
{
    private static readonly string[] PortraitMoods = ["Idle", "Victory", "Sad", "Laugh", "Angry"];
    private static readonly bool?[] FrameMoods = [null, true, false];

    public CosmeticPicture()
    {
        InitializeComponent();

        // A table is as wide as the stage is.
        SizeChanged += (_, e) => tableSet.Height = e.NewSize.Width / Stage.StageWidth * Stage.StageHeight;
    }

    /// <summary>With the title that a frame brings.</summary>
    public bool HasTitle { get => uIAvatar.HasTitle; set => uIAvatar.HasTitle = value; }

    public void Show(CosmeticItem item)
    {
        var set = new Ware(item).TableSet;
        (uIAvatar.IsVisible, tableSet.IsVisible) = (item.Worn != null, set != null);
        if (item.Worn is { _GiftType: GiftType.AvatarFrame } frame)
        {
            uIAvatar.TryOn(frame);
        }
        else if (item.Worn is { } portrait)
        {
            uIAvatar.Init(portrait);
        }
        else
        {
            (scene.Address, scene.Inlay, cardBackImg.Asset) = (set?.spriteTable, set?.spriteCenter, set?.spriteCardBack);
        }
    }

    /// <param name="mood">Among those that the thing has.</param>
    public void Play(CosmeticItem item, int mood)
    {
        if (item.itemType == CosmeticItem.Avatar)
        {
            uIAvatar.ChangeStateAnimAvatar(PortraitMoods[mood]);
        }
        else
        {
            uIAvatar.ChangeStateAnim(FrameMoods[mood]);
        }
    }
}
