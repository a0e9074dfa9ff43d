using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The texts of the chosen language: the table that the game ships with, and over it the newer one that was downloaded.</summary>
public sealed class LocalizationManager
{
    public const string VIETNAMESE_KEY = "Vietnamese.xml";
    public const string ENGLISH_KEY = "English.xml";
    public const string LOADING_STR = "loading...";
    public const string NULL_STR = "null ";
    private const string LanguageKey = "LanguageId";

    /// <summary>What lies over the shipped texts now.</summary>
    private string downloaded = "";

    public static LocalizationManager? instance;

    public LocalizationManager()
    {
        localizationLanguageItemDic = localizationLanguageItems.ToDictionary(static i => i.SystemLanguage);
        Texts.Absent = GetText;
    }

    /// <summary>Raised after the table was rebuilt, when <c>{k:Text key}</c> already shows the new texts. Views override OnTexts instead.</summary>
    public static event Action? OnUpdateText;

    public static bool IsInit => instance != null;

    public static SystemLanguage SystemLanguage => instance?.currentLanguage?.SystemLanguage ?? SystemLanguage.Unknown;

    public static SystemLanguageShortCode SystemLanguageShortCode => instance?.currentLanguage?.SystemLanguageShortCode ?? SystemLanguageShortCode.VN;

    /// <summary>The downloaded table, empty when there is none.</summary>
    public static string VietnameseContent
    {
        get => Preferences.Current.GetText(ConfigManager.KeyHere(VIETNAMESE_KEY));
        set => Preferences.Current.Set(ConfigManager.KeyHere(VIETNAMESE_KEY), value);
    }

    public static string EnglishContent
    {
        get => Preferences.Current.GetText(ConfigManager.KeyHere(ENGLISH_KEY));
        set => Preferences.Current.Set(ConfigManager.KeyHere(ENGLISH_KEY), value);
    }

    public LocalizationLanguageItem? currentLanguage { get; private set; }

    public Dictionary<string, string> textLocalizationDic { get; private set; } = [];

    /// <summary>In the order in which the language picker shows them.</summary>
    public LocalizationLanguageItem[] localizationLanguageItems { get; } =
    [
        new(SystemLanguage.Vietnamese, SystemLanguageShortCode.VN, "vi-VN", "text/Vietnamese.xml", "flag/vn.webp"),
        new(SystemLanguage.English, SystemLanguageShortCode.EN, "en-US", "text/English.xml", "flag/gb.webp"),
    ];

    public Dictionary<SystemLanguage, LocalizationLanguageItem> localizationLanguageItemDic { get; }

    public static string GetText(string key)
    {
        if (instance == null)
        {
            return LOADING_STR;
        }

        // Not everything that can have a text has one.
        if (key.Length == 0)
        {
            return "";
        }

        if (instance.textLocalizationDic.TryGetValue(key, out string? text))
        {
            return text;
        }

        return instance.currentLanguage == null ? NULL_STR + key : $"{instance.currentLanguage.SystemLanguage} {key}";
    }

    /// <summary>The text with values where it names them: <c>GetText("popup_ban_reason", ("reason", reason))</c> for "Reason: $reason".</summary>
    public static string GetText(string key, params (string Name, object Value)[] values) => Texts.Fill(GetText(key), values);

    /// <summary>The text of a key; anything else is shown as it is written.</summary>
    public static string Written(string text) => Texts.Has(text) ? GetText(text) : GetNotText(text);

    /// <summary>Marks a text that is shown as it is: a number, a name, what staff wrote.</summary>
    public static string GetNotText(string text) => text;

    public static string GetAnimationName(string key) => $"{SystemLanguageShortCode}_{key}";

    public static string GetSkinName(string key) => $"{SystemLanguageShortCode}_{key}";

    public static LocalizationLanguageItem? GetCurrentLanguage() => instance?.currentLanguage;

    public static LocalizationLanguageItem[]? GetAllLanguageItem() => instance?.localizationLanguageItems;

    /// <summary>The text of a file in the content folder, whatever encoding its byte-order mark tells.</summary>
    public static string GetTextWithoutBOM(string address) => Content.Text(address) ?? "";

    /// <summary>The player's choice, else the device's language; English for whatever is not Vietnamese.</summary>
    public static SystemLanguage StoredLanguage()
    {
        int stored = Preferences.Current.GetInt(LanguageKey, (int)(Device.Language == "vi" ? SystemLanguage.Vietnamese : SystemLanguage.English));
        return stored == (int)SystemLanguage.Vietnamese ? SystemLanguage.Vietnamese : SystemLanguage.English;
    }

    public static void StoreLanguage(SystemLanguage language) => Preferences.Current.Set(LanguageKey, (int)language);

    /// <summary>Loads the stored language, with what has been downloaded over it.</summary>
    public static void UpdateLocalizationFromAssetBundle()
    {
        var language = StoredLanguage();
        if (ChooseLanguage(language))
        {
            Log.Info($"ChooseLanguage {language}");
        }
    }

    /// <summary>Switches the texts at the end of the frame. Storing the choice is the picker's business.</summary>
    public static bool ChooseLanguage(SystemLanguage language)
    {
        if (instance == null || !instance.localizationLanguageItemDic.TryGetValue(language, out var item))
        {
            return false;
        }

        Loop.Current.Start(instance.Reload(item));
        return true;
    }

    /// <summary>Loads the language again if another server, or another stage, has other texts.</summary>
    public static void FollowServer()
    {
        if (instance?.currentLanguage is { } item && instance.downloaded != DownloadedOf(item))
        {
            ChooseLanguage(item.SystemLanguage);
        }
    }

    /// <summary>For a control that is no view: shows what it has for the language when it appears, and at each switch while it is there.</summary>
    internal static void FollowLanguage(Control control, Action show)
    {
        control.AttachedToVisualTree += (_, _) =>
        {
            OnUpdateText += show;
            show();
        };
        control.DetachedFromVisualTree += (_, _) => OnUpdateText -= show;
    }

    private static string DownloadedOf(LocalizationLanguageItem item) => item.SystemLanguage == SystemLanguage.Vietnamese ? VietnameseContent : EnglishContent;

    private IEnumerable<Wait> Reload(LocalizationLanguageItem item)
    {
        yield return Wait.EndOfFrame;
        var table = new Dictionary<string, string>();
        if (!StringTable.Add(table, GetTextWithoutBOM(item.HardXML)))
        {
            Log.Warn($"String table is damaged: {item.HardXML}");
            yield break;
        }

        downloaded = DownloadedOf(item);
        if (downloaded.Length > 0 && !StringTable.Add(table, downloaded))
        {
            Log.Warn($"Downloaded string table is damaged: {item.SystemLanguage}");
        }

        textLocalizationDic = table;
        currentLanguage = item;
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo(item.Culture);
        Texts.Use(table);
        OnUpdateText?.Invoke();
    }
}
