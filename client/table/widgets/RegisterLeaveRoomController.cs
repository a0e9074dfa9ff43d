using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One line over the table that goes by itself.</summary>
public sealed class RegisterLeaveRoomController : View
{
    private readonly TextBlock txt = new();
    private Routine? hiding;

    public RegisterLeaveRoomController()
    {
        Content = new Border { Classes = { "glass" }, Padding = new(20, 8), Child = txt };
        txt.Classes.Add("strong");
        IsVisible = false;
        IsHitTestVisible = false;
    }

    public void SetMsg(string msg, double disableTimer)
    {
        txt.Text = msg;
        IsVisible = true;
        hiding?.Dispose();
        if (IsLive)
        {
            hiding = Run(HideLater(disableTimer));
        }
    }

    /// <summary>Leaving after this hand is noted, or called off.</summary>
    public void SetState(bool isLeaveRoom, ThirteenCardGameMode gameMode, double disableTimer) => SetMsg(
        LocalizationManager.GetText(
            !isLeaveRoom ? "inroom_cancel_leaveroom_txt"
            : gameMode == ThirteenCardGameMode.AnnihilationMode ? "inroom_register_leaveroom_annihilation_txt"
            : "inroom_register_leaveroom_txt"),
        disableTimer);

    private IEnumerable<Wait> HideLater(double seconds)
    {
        yield return seconds;
        IsVisible = false;
    }
}
