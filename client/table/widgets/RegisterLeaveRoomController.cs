using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One line over the table that goes by itself.</summary>
public sealed class RegisterLeaveRoomController : View
{
    private readonly TextBlock txt = new();
    private double hideTimer;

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
        hideTimer = Loop.Time + disableTimer;
        IsVisible = true;
    }

    /// <summary>Leaving after this hand is noted, or called off.</summary>
    public void SetState(bool isLeaveRoom, ThirteenCardGameMode gameMode, double disableTimer) => SetMsg(
        LocalizationManager.GetText(
            !isLeaveRoom ? "inroom_cancel_leaveroom_txt"
            : gameMode == ThirteenCardGameMode.AnnihilationMode ? "inroom_register_leaveroom_annihilation_txt"
            : "inroom_register_leaveroom_txt"),
        disableTimer);

    /// <summary>By the clock: the first notice of a table comes before the view is live.</summary>
    protected override void OnFrame() => IsVisible = Loop.Time < hideTimer;
}
