/*
 * Wires the buttons to static handlers once, when the popup is built: feedback opens its popup
 * through PopupManager, the others go to RepairingPopup, and no state is kept here.
 */
namespace Velmora.Client;

/// <summary>Where players find help and each other.</summary>
public partial class HelpPopup : PopupBase
{
    public HelpPopup()
    {
        InitializeComponent();
        mailBtn.Click += static (_, _) => RepairingPopup.PressEmail();
        feedbackBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.Feedback, [1]);
        surveyBtn.Click += static (_, _) => RepairingPopup.PressKhaoSat();
        fanpageBtn.Click += static (_, _) => RepairingPopup.PressFanpage();
        discordBtn.Click += static (_, _) => RepairingPopup.PressDiscord();
    }
}
