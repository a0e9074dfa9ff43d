using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A language in a picker, named as those who speak it do. What a press does is the picker's business.</summary>
public partial class ChooseLanguageItemController : View
{
    public ChooseLanguageItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Pressed?.Invoke(this);
        Highlight(false);
    }

    public event Action<ChooseLanguageItemController>? Pressed;

    /// <summary>None hides the row.</summary>
    public LocalizationLanguageItem? Item
    {
        get;
        set
        {
            field = value;
            IsVisible = value != null;
            flagImg.Source = value?.FlagSpr;
            languageTxt.Text = value == null ? "" : NameOf(value.SystemLanguage);
        }
    }

    internal static string NameOf(SystemLanguage language) => language == SystemLanguage.Vietnamese ? "Tiếng Việt" : $"{language}";

    public void Highlight(bool isChosen)
    {
        highlightImg.IsVisible = isChosen;
        Row.Classes.Set("own", isChosen);
    }
}
