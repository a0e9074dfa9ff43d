/*
 * Shows the player's own record at once from Me and, when opened without arguments, asks the
 * server for the profile with its rank. TakeRanked then copies the pig skin and rank numbers into
 * Me and refreshes the pig skin display if the popup is still live.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's own profile. Leads to all that changes how the player looks.</summary>
public partial class PlayerInfomationPopup : PopupBase
{
    public PlayerInfomationPopup()
    {
        InitializeComponent();
        face.Pressed += PressAvatar;
        changeBtn.Click += (_, _) => PressAvatar();
        copyBtn.Click += (_, _) => PressCopyToClipboardReferralCode();
        buttonScreenShot.Click += static (_, _) => PopupManager.ShowPopup(PopupType.ScreenShot);
        toolAdminPersionalBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.A_ToolAdminPersionalManager, [Me]);
    }

    /// <summary>Any argument says that the numbers need not be asked for, as on the way back from changing the looks.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        face.Show(Me);
        deeds.Show(Me, Me);
        idTxt.Text = $"ID: {Me.ReferralCode}";
        toolAdminPersionalBtn.IsVisible = ToolAdmin.IsAdmin(UserRole.Moderazor);
        // Hidden only while a room popup exists and is visible; a missing or hidden one leaves the
        // button shown.
        buttonScreenShot.IsVisible = PopupManager.GetPopup(PopupType.ThirteenCardRoom) is not { IsVisible: true };
        if (data.Length == 0)
        {
            // The callback runs only for Result 0, so otherwise the numbers drawn above stay.
            Api.GetUserBaseFromUserId(Me.UserId, getRankMMR: true, TakeRanked);
        }
    }

    private void TakeRanked(UserBase told)
    {
        // Me is updated even if the popup has closed meanwhile; only the drawing below needs a
        // live view.
        Me.UserHunterGuild.PigSkin = told.UserHunterGuild.PigSkin;
        Me.UserStatistic.TakeRank(told.UserStatistic);
        if (IsLive)
        {
            deeds.OnUpdateHunterGuildPigSkin(Me.UserHunterGuild);
        }
    }

    private void PressCopyToClipboardReferralCode()
    {
        Device.Copy(this, Me.ReferralCode);
        FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
    }

    private static void PressAvatar() => PopupManager.Replace(PopupType.ChangeAvatar);
}
