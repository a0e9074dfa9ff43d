using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// How the player looks to others, and the tables to the player. Portraits and frames are tried on first: see <see cref="TriedOn{T}"/>.
/// Whatever closes the screen, what was not put on for good goes back.
/// </summary>
public partial class ChangeAvatarPopup : PopupBase
{
    private const int AvatarTab = 0;
    private const int FrameTab = 1;

    public ChangeAvatarPopup()
    {
        InitializeComponent();
        tabs.SelectionChanged += (_, _) => OnUpdate();
        mainSelectAvatarController.OnChange += OnUpdate;
        mainSelectAvatarFrameController.OnChange += OnUpdate;
        chooseBtn.Click += (_, _) => PressChooseAvatar();
        renameBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.ChangeDisplayName);
        buttonEquip.Click += (_, _) => Picker?.Equip();
        okBtn.Click += (_, _) => PressOk();
    }

    private static TriedOn<AvatarChoice> Avatar => Data.TriedAvatar;
    private static TriedOn<int> Frame => Data.TriedFrame;

    /// <summary>A picture of the player's own can be looked at, and nothing else.</summary>
    private static bool IsOwnPicture => Avatar.Shown.AvatarType == UserAvatarType.Firebase;

    private SelectLookController? Picker => tabs.SelectedIndex switch
    {
        AvatarTab => mainSelectAvatarController,
        FrameTab => mainSelectAvatarFrameController,
        _ => null,
    };

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Avatar.Begin();
        Frame.Begin();
        uIAvatar.Init();
        tabs.SelectedIndex = AvatarTab;
        mainSelectAvatarController.Setup();
        mainSelectAvatarFrameController.Setup();
        OnUpdate();
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        Avatar.TakeOff();
        Frame.TakeOff();
    }

    public override void OnCustomForceClose() => PressCancel();

    protected override void OnTexts()
    {
        Picker?.Refresh();
        OnUpdate();
    }

    /// <summary>Back to the profile, which need not ask for its numbers again.</summary>
    private static void PressCancel() => PopupManager.Replace(PopupType.PlayerInfomation, [false]);

    private void OnUpdate()
    {
        goInfoPlayer.IsVisible = Picker != null;
        chooseBtn.IsVisible = tabs.SelectedIndex == AvatarTab;
        if (Picker is not { } picker)
        {
            return;
        }

        // A frame round the player's own picture can't be put on either: it would look as if the picture were, too.
        bool isOwned = picker.Current?.Owned == true;
        goEquipped.IsVisible = !IsOwnPicture && picker.IsWorn;
        buttonEquip.IsVisible = !IsOwnPicture && !picker.IsWorn && isOwned;
        goLockEquip.IsVisible = !goEquipped.IsVisible && !buttonEquip.IsVisible;
        goLockEquip.Content = LocalizationManager.GetText(IsOwnPicture ? "look_try_txt" : "look_locked_txt");
        okBtn.IsEnabled = !IsOwnPicture;
        descriptionTxt.Text = LocalizationManager.GetText(IsOwnPicture ? "look_picture_txt" : picker.Current?.DescriptionKey ?? "");
        rarity.IsVisible = !IsOwnPicture && picker.Current != null;
        if (picker.Current is { } shown)
        {
            RarityLook.Paint(rarity, shown.Rarity);
            rarityTxt.Text = LocalizationManager.GetText(RarityLook.NameOf(shown.Rarity));
        }
    }

    /// <summary>Puts on what is tried on, and leaves.</summary>
    private void PressOk()
    {
        bool hasFrame = Frame.IsTrying && CanWear(mainSelectAvatarFrameController);
        if (Avatar.IsTrying ? !CanWear(mainSelectAvatarController) : !hasFrame)
        {
            PressCancel();
            return;
        }

        var leave = LeaveLater();
        if (Avatar.IsTrying)
        {
            mainSelectAvatarController.Equip(leave);
            leave = null;
        }

        if (hasFrame)
        {
            mainSelectAvatarFrameController.Equip(leave);
        }
    }

    private static bool CanWear(SelectLookController picker) => picker.Current?.Owned == true || Data.applicationUser.UserRole == UserRole.Administrator;

    /// <summary>Closes the screen when an answer comes, unless the player has already left it.</summary>
    private Action LeaveLater()
    {
        var isOpen = WatchOnTop();
        return () =>
        {
            if (isOpen())
            {
                PressCancel();
            }
        };
    }

    private void PressChooseAvatar() => ChoosePictureManager.ChoosePicture(this, TryOnPicture);

    internal void TryOnPicture(Bitmap picture)
    {
        var avatar = Data.applicationUser.UserAvatar;

        // It becomes a picture from elsewhere only when it has its picture, or the game would begin to download one.
        (avatar.AvatarType, avatar.Value) = (UserAvatarType.Basic, "");
        (avatar.AvatarType, avatar.Spr) = (UserAvatarType.Firebase, picture);
        mainSelectAvatarController.Refresh();
        OnUpdate();
    }
}
