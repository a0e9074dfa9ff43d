using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's card, with favourite frames and portraits, to take a picture of and show around.</summary>
public partial class ScreenShotPopup : PopupBase
{
    private Showcase showcase = null!;

    public ScreenShotPopup()
    {
        InitializeComponent();
        for (int i = 0; i < Showcase.Most; i++)
        {
            var place = new ItemEquipped();
            place.OnAdd += () => ShowListItem(true);
            place.OnDelete += Remove;
            listItemEquipped.Children.Add(place);
        }

        specialItemsController.OnConfirm += item => showcase.Add(item);
        specialItemsController.OnHide += () => ShowListItem(false);
        buttonBack.Click += (_, _) => Close();
        buttonScreenShot.Click += (_, _) => OnClickScreenShot();
        cancelBtn.Click += (_, _) => SetStateTakeScreenShot(false);
        shareBtn.Click += static (_, _) => ShareManager.Share(ScreenshotManager.GetFullPath());
    }

    /// <summary>The numbers stand as they are now: it is a picture.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        var me = Me;
        face.Show(me);
        deeds.Show(me, me);
        deeds.ShowTotal(me.UserAchievement.BattleCount);
        idTxt.Text = $"ID: {me.ReferralCode}";
        showcase = new Showcase(me.UserId);
        SetStateTakeScreenShot(false);
        ShowListItem(false);
    }

    /// <summary>The back key does nothing here: only the screen's own buttons lead out.</summary>
    public override void OnCustomForceClose()
    {
    }

    private void Remove(SpecialItem item)
    {
        showcase.Remove(item);
        SetStateListItemEquipped(true);
    }

    /// <summary>What can be added takes the place of the player's deeds.</summary>
    private void ShowListItem(bool isShown)
    {
        deeds.IsVisible = buttonScreenShot.IsVisible = !isShown;
        specialItemsController.IsVisible = isShown;
        SetStateListItemEquipped(!isShown);
        if (isShown)
        {
            specialItemsController.Show(showcase.Others);
        }
    }

    /// <summary>The favourites fill the first places, and the next one adds more.</summary>
    private void SetStateListItemEquipped(bool canChange)
    {
        foreach (var (i, place) in listItemEquipped.Children.Cast<ItemEquipped>().Index())
        {
            place.Show(showcase.Shown.ElementAtOrDefault(i), canChange && i <= showcase.Shown.Count);
        }
    }

    private void SetStateTakeScreenShot(bool isTaking)
    {
        goShadowCorner.IsVisible = isTaking;
        buttonBack.IsVisible = buttonScreenShot.IsVisible = !isTaking;
        groupPictureHolder.IsVisible = false;
        SetStateListItemEquipped(!isTaking);
    }

    private void OnClickScreenShot()
    {
        SetStateTakeScreenShot(true);
        MusicManager.PlaySFS(MusicType.TakeScreenshotSFX);
        pictureHolder.Source = ScreenshotManager.CaptureScreenshot(card);
        groupPictureHolder.IsVisible = pictureHolder.Source != null;
        if (!groupPictureHolder.IsVisible)
        {
            SetStateTakeScreenShot(false);
            FloatingTextController.ShowFloatingText("share_failed_txt");
        }
    }
}
