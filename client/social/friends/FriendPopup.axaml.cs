using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Friends, the search for more, who has asked, and the player's own code to hand on. Opens at a tab if one is told.</summary>
public partial class FriendPopup : PopupBase
{
    private const int FindTab = 1;

    public FriendPopup()
    {
        InitializeComponent();
        friendTabController.FindPressed += () => tabs.SelectedIndex = FindTab;
        copyBtn.Click += (_, _) => PressCopy();
    }

    private static string Code => Me.ReferralCode;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        referralCodeTxt.Text = Code;
        if (data is [int tab, ..] && tab >= 0 && tab < tabs.ItemCount)
        {
            tabs.SelectedIndex = tab;
        }
    }

    protected override void OnEnabled() => SocialFriendController.MarkRequests(this, requestTab);

    private void PressCopy()
    {
        Device.Copy(this, Code);
        FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
    }
}
