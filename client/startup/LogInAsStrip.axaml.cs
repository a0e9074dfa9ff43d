using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Tells staff as whom they look at the game, and leads back to their own account.</summary>
public partial class LogInAsStrip : View
{
    public LogInAsStrip()
    {
        InitializeComponent();
        backBtn.Click += static (_, _) => Return();
    }

    /// <summary>Staff play as themselves again: what opens their account still lies on this device.</summary>
    public static void Return() => LoginPopup.PressLogout(nameof(LogInAsStrip));

    /// <summary>The server doesn't do it: only the player himself may.</summary>
    /// <param name="isWaitedFor">Somebody has pressed for it.</param>
    internal static void OnRefused(bool isWaitedFor)
    {
        if (isWaitedFor)
        {
            Explain();
        }
    }

    /// <summary>Where the player would read that something went wrong, staff read why nothing happens.</summary>
    /// <returns>Whether staff are here, and not the player.</returns>
    internal static bool Explain()
    {
        if (Data.IsLogInAs)
        {
            PopupManager.Tell("log_in_as_only_looks");
        }

        return Data.IsLogInAs;
    }

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(Show, h => data.OnUpdateSession += h, h => data.OnUpdateSession -= h);
    }

    private void Show()
    {
        plate.IsVisible = Data.IsLogInAs;
        displayNameTxt.Text = Me.DisplayName;
    }
}
