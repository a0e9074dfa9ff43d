using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What surrounds each screen of the staff's console.</summary>
public partial class AdminFrame : View
{
    private string caption = "";
    private string userId = "";

    public AdminFrame()
    {
        InitializeComponent();
        who.Click += (_, _) => Profile.Open(userId);
    }

    /// <param name="title">The key of the title.</param>
    /// <param name="about">The player whom the screen is about.</param>
    public void Show(string title, UserUnit? about)
    {
        (caption, userId) = (title, about?.UserId ?? "");
        (who.IsVisible, userIdTxt.Text) = (about != null, userId);
        if (about != null)
        {
            uIAvatar.Init(about);
        }

        OnTexts();
    }

    protected override void OnTexts() => titleTxt.Text = caption.Length > 0 ? LocalizationManager.Written(caption) : "";
}
