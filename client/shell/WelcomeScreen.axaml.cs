/*
 * The language button goes by the system's language: a Vietnamese system gets English, one in
 * another language gets Vietnamese.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The first thing that a player sees.</summary>
public partial class WelcomeScreen : View
{
    public WelcomeScreen()
    {
        InitializeComponent();
        Language.Click += static (_, _) => LocalizationManager.ChooseLanguage(
            LocalizationManager.SystemLanguage == SystemLanguage.Vietnamese ? SystemLanguage.English : SystemLanguage.Vietnamese);
    }
}
