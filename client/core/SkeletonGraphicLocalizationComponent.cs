using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A skeleton with words in it, drawn as skins or as animations of their own: it shows those of the player's language, also after a switch.</summary>
public sealed class SkeletonGraphicLocalizationComponent : SkeletonView
{
    public SkeletonGraphicLocalizationComponent() => LocalizationManager.FollowLanguage(this, Apply);

    /// <summary>The name without the language: "win" is "VN_win" or "EN_win".</summary>
    public string Key
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = "";

    private void Apply()
    {
        Skin = LocalizationManager.GetSkinName(Key);
        string words = LocalizationManager.GetAnimationName(Key);
        if (Has(words))
        {
            Animation = words;
        }
    }
}
