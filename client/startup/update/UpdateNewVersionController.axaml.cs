using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>There is a newer game: as a page to open, or as a package that the game fetches itself.</summary>
public partial class UpdateNewVersionController : PopupBase
{
    private const double Refresh = 0.5;
    private readonly AutoUpdateApkFile package = new();
    private string linkDownload = "";
    private string serverAppVersionAtString = "";
    private Action? callbackSkip;
    private bool canSkip;
    private bool isApkFile;

    public UpdateNewVersionController()
    {
        InitializeComponent();
        updateBtn.Click += (_, _) => WebPages.FollowLink(linkDownload);
        cancelBtn.Click += (_, _) => PressCancel();
        goButtonDownload.Click += (_, _) => Download();
        goButtonInstall.Click += (_, _) => Install();
    }

    /// <summary>The back key skips what may be skipped.</summary>
    public override bool CanClose => canSkip;

    /// <summary>It is offered again at the next start. What the player already fetches stays before him.</summary>
    public override bool IsPassing => canSkip && !goDownloading.IsVisible && !goButtonInstall.IsVisible;

    /// <summary>The newer game was taken back: whoever stands before it goes on, at once or when nothing lies over it any more.</summary>
    public static void Withdraw()
    {
        if (PopupManager.GetPopup(PopupType.Update) is UpdateNewVersionController { IsVisible: true } screen)
        {
            screen.canSkip = true;
            screen.Offer();
            if (PopupManager.currentPopup == screen)
            {
                screen.PressCancel();
            }
        }
    }

    /// <param name="data">Link, newest version, own version, what is new, whether it may be skipped, what follows then, and whether the link is a package.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        if (data.Length < 5)
        {
            return;
        }

        (linkDownload, serverAppVersionAtString) = (data[0] as string ?? "", data[1] as string ?? "");
        serverOnChangeTxt.Text = data[3] as string;
        notes.IsVisible = !string.IsNullOrWhiteSpace(serverOnChangeTxt.Text);
        clientVersionTxt.Text = LocalizationManager.GetText("popup_update_own_txt", ("version", data[2] ?? ""));
        serverVersionTxt.Text = LocalizationManager.GetText("popup_update_newest_txt", ("version", serverAppVersionAtString));
        canSkip = data[4] is true;

        // Announced again while it stands here, it still owes an answer to who has asked first.
        callbackSkip += data.ElementAtOrDefault(5) as Action;
        isApkFile = data.ElementAtOrDefault(6) is bool isPackage ? isPackage : isApkFile;
        Offer();
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        callbackSkip = null;
    }

    public override void OnCustomForceClose()
    {
        if (canSkip)
        {
            PressCancel();
        }
    }

    private void Offer()
    {
        cancelBtn.IsVisible = canSkip;
        updateBtn.IsVisible = !isApkFile;
        goButtonDownload.IsVisible = isApkFile;
        goDownloading.IsVisible = goButtonInstall.IsVisible = placeTxt.IsVisible = false;
    }

    private void PressCancel()
    {
        var goOn = callbackSkip;
        Close();
        goOn?.Invoke();
    }

    private async void Download()
    {
        goButtonDownload.IsVisible = false;
        goDownloading.IsVisible = true;
        var showing = RunEvery(Refresh, ShowProgress);
        bool isHere = await package.DownloadAsync(serverAppVersionAtString, WebPages.Whole(linkDownload));
        showing.Dispose();
        if (!IsLive)
        {
            return;
        }

        Offer();
        if (isHere)
        {
            (goButtonDownload.IsVisible, goButtonInstall.IsVisible) = (false, true);
            return;
        }

        PopupManager.TellError();
    }

    private void ShowProgress()
    {
        progress.Value = package.DownloadProgress;
        textProgress.Text = LocalizationManager.GetText("popup_update_progress_txt", ("percent", (int)(package.DownloadProgress * 100)));
    }

    /// <summary>A running game can't replace itself: it says where the new one lies.</summary>
    private void Install()
    {
        placeTxt.Text = LocalizationManager.GetText("popup_update_place_txt", ("file", package.File!));
        placeTxt.IsVisible = true;
        Device.Copy(this, package.File!);
    }
}
