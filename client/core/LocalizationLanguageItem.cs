using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A language that the player can choose.</summary>
public sealed class LocalizationLanguageItem(SystemLanguage language, SystemLanguageShortCode shortCode, string culture, string hardXml, string flag)
{
    private IImage? flagSpr;

    public SystemLanguage SystemLanguage { get; } = language;

    public IImage FlagSpr
    {
        get => flagSpr ??= Content.Picture(flag);
        set => flagSpr = value;
    }

    public SystemLanguageShortCode SystemLanguageShortCode { get; } = shortCode;

    /// <summary>Address of the string table that the game ships with.</summary>
    public string HardXML { get; set; } = hardXml;

    /// <summary>How numbers and dates are written in this language.</summary>
    public string Culture { get; } = culture;
}
