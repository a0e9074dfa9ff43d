using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where players meet: the world chat and the friends on a board that slides in, and beside it, when asked for, the best players. Opens at the chat, unless a button promises the friends.</summary>
public partial class SocialPopup : PopupBase
{
    public const int FriendsTab = 1;

    public SocialPopup()
    {
        InitializeComponent();
        topBtn.Click += (_, _) => PressTop();
        TitlePanel.CloseWith(panel, Close);
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        if (data is [FriendsTab])
        {
            PressFriend();
        }
        else
        {
            PressChat();
            TypeInto(socialChatController.chatField);
        }

        socialTopContentController.Hide();
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();

        // Else the friends would stand there for a moment at the next show, and whoever has asked to be one would count as seen.
        PressChat();
    }

    /// <summary>The back key closes the emoji, then the best players, then all.</summary>
    public override void OnCustomForceClose()
    {
        if (socialChatController.emojiPanel.IsEffectivelyVisible)
        {
            socialChatController.emojiPanel.IsVisible = false;
        }
        else if (socialTopContentController.IsVisible)
        {
            socialTopContentController.Hide();
        }
        else
        {
            Close();
        }
    }

    public void PressChat() => tabs.SelectedIndex = 0;

    public void PressFriend() => tabs.SelectedIndex = FriendsTab;

    protected override void OnEnabled()
    {
        var badges = NotificationManager.instance;
        ListenAndCall(OnUpdateSocialCount, h => badges.OnUpdateSocialCount += h, h => badges.OnUpdateSocialCount -= h);
        Run(SlideIn());
    }

    /// <summary>The first frames, in which chat and friends are made, take long: the board would jump through them.</summary>
    private IEnumerable<Wait> SlideIn()
    {
        yield return Wait.For(WaitFor.Frames(2));
        board.ShowEffect();
    }

    private void OnUpdateSocialCount() => transButtonFriends.SetNotify(NotificationManager.instance.FriendCount);

    private void PressTop()
    {
        if (socialTopContentController.IsVisible)
        {
            socialTopContentController.Hide();
        }
        else
        {
            socialTopContentController.Show();
        }
    }
}
