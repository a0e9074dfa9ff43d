using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A skeleton whose animation carries text: it plays the one of the player's language, also after a switch.</summary>
public sealed class SkeletonGraphicLocalizationComponent : SkeletonView
{
    /// <summary>The animation's name without the language: "Win" plays "VN_Win" or "EN_Win".</summary>
    public string Key { get; set; } = "";

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        LocalizationManager.OnUpdateText += Apply;
        Apply();
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        LocalizationManager.OnUpdateText -= Apply;
        base.OnDetachedFromVisualTree(e);
    }

    private void Apply() => Animation = LocalizationManager.GetAnimationName(Key);
}
