using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A picture that carries text, one for each language: <c>Pictures="logo/vn.webp logo/en.webp"</c>.</summary>
public sealed class ImageLocalizationComponent : Image
{
    public ImageLocalizationComponent() => LocalizationManager.FollowLanguage(this, Apply);

    /// <summary>Addresses by <see cref="SystemLanguageShortCode"/>.</summary>
    public string[] imgSprs { get; private set; } = [];

    public string Pictures
    {
        get => string.Join(' ', imgSprs);
        set
        {
            imgSprs = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            Apply();
        }
    }

    protected override Type StyleKeyOverride => typeof(Image);

    /// <summary>Called at a language switch, and when a newer picture of the same address was downloaded.</summary>
    public void Apply()
    {
        int language = (int)LocalizationManager.SystemLanguageShortCode;
        Source = language < imgSprs.Length ? Content.Picture(imgSprs[language]) : null;
    }
}
