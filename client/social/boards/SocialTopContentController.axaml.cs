/*
 * Switches between two score boards, a coin board and a page of explanations by the selected index
 * of titles. Show and the title clicks go through PressSelectType, which sets what is visible and
 * then has OnUpdateData fill the list. While the view is enabled, change events refill it too, but
 * only for the board that is selected.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The hundred best by trophies, by gifts and by coins, with the player's own place below, and a page that explains the first two.</summary>
public partial class SocialTopContentController : View
{
    private const int Trophies = 0;
    private const int Gifting = 1;
    private const int Coins = 2;
    private SocialTopItem[] tempSocialTopItemLst = [];

    public SocialTopContentController()
    {
        InitializeComponent();
        titles.SelectionChanged += (_, _) => PressSelectType(titles.SelectedIndex);
        TitlePanel.CloseWith(panel, Hide);
        list.Setup(static () => new SocialTopItemController(), (row, i) =>
        {
            row.Item = tempSocialTopItemLst[i];
            row.IsOwn = row.Item.UserId == Data.applicationUser.UserId;
        });
    }

    public void Show()
    {
        IsVisible = true;
        PressSelectType(Trophies);
    }

    public void Hide() => IsVisible = false;

    /// <param name="type">0 trophies, 1 gifts, 2 coins, 3 the explanations.</param>
    public void PressSelectType(int type)
    {
        // Setting the index raises SelectionChanged, which calls this method again; the inner call
        // sets the same index, so it ends there. A cleared selection of -1 becomes 0.
        titles.SelectedIndex = Math.Clamp(type, 0, titles.ItemCount - 1);
        scrollTransf.IsVisible = titles.SelectedIndex <= Gifting;
        coinTransf.IsVisible = titles.SelectedIndex == Coins;
        infoTransf.IsVisible = titles.SelectedIndex > Coins;
        infoTransf.ScrollTo(0);
        OnUpdateData();
    }

    protected override void OnCreated()
    {
        // Each band is paired with its successor, whose zero-based From is also this band's last
        // place counted from one. From 3 followed by 10 gives 4 – 10, and 0 followed by 1 gives
        // just 1. The last band only closes the one before it.
        foreach (var (band, next) in LeaderBoardManager.Bands.Zip(LeaderBoardManager.Bands.Skip(1)))
        {
            string places = next.From == band.From + 1 ? $"{next.From}" : $"{band.From + 1} – {next.From}";
            bands.Children.Add(new StackPanel
            {
                Orientation = Orientation.Horizontal,
                Spacing = 8,
                Width = 112,
                Margin = new Thickness(0, 0, 0, 8),
                Children =
                {
                    new Image { Source = Runtime.Content.Picture(band.Picture), Width = 32, Height = 32 },
                    new TextBlock { Text = places, Classes = { "strong" }, VerticalAlignment = VerticalAlignment.Center },
                },
            });
        }
    }

    protected override void OnEnabled()
    {
        // Held in a local so that the handlers are removed from the same object they were added
        // to.
        var data = Data;
        Listen(OnUpdateTrophies, h => data.OnUpdateTrophiesMemberDic += h, h => data.OnUpdateTrophiesMemberDic -= h);
        Listen(OnUpdateGifting, h => data.OnUpdateGiftingMemberDic += h, h => data.OnUpdateGiftingMemberDic -= h);
        OnUpdateData();
    }

    private void OnUpdateTrophies() => OnUpdate(Trophies);

    private void OnUpdateGifting() => OnUpdate(Gifting);

    private void OnUpdate(int type)
    {
        if (titles.SelectedIndex == type)
        {
            OnUpdateData();
        }
    }

    private void OnUpdateData()
    {
        var (mine, board) = titles.SelectedIndex == Gifting ? (Data.MineGiftingMember, Data.GiftingMemberDic) : (Data.MineTrophiesMember, Data.TrophiesMemberDic);
        // Must come before Item is set, since the row looks up the avatar by UserId.
        mine.UserId = Data.applicationUser.UserId;
        mineSocialTopItemController.Item = mine;
        // The row callback reads this array by index, so it has to be replaced before Refresh gets
        // its length.
        tempSocialTopItemLst = [.. board.Values.OrderBy(static row => row.Rank)];
        list.Refresh(tempSocialTopItemLst.Length, 0);
    }
}
