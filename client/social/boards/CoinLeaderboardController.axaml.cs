using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The hundred richest players, with the player's own place below. It follows how they stand while it is open.</summary>
public partial class CoinLeaderboardController : View
{
    private const int Places = 100;

    /// <summary>Seconds after which the board is asked for again: the others win and lose too.</summary>
    private const double Pause = 30;
    private List<LeaderboardItem> tempLeaderboardItems = [];

    public CoinLeaderboardController()
    {
        InitializeComponent();
        list.Setup(static () => new CoinLeaderboardItemController(), (row, i) =>
        {
            row.Item = tempLeaderboardItems[i];
            row.IsOwn = row.Item.UserId == Data.applicationUser.UserId;
        });
    }

    protected override void OnEnabled()
    {
        // Who gets richer meanwhile sees to which place that leads.
        var wallet = Me.UserCurrency;
        Listen(Ask, h => wallet.OnUpdateCoin += h, h => wallet.OnUpdateCoin -= h);
        ShowData();
        list.ScrollTo(0);
        RunEvery(Pause, Ask);
    }

    private void Ask() => LeaderBoardManager.SendRequest_GetLeaderBoard(BoardType.Coin, 0, Places, "", false, _ =>
    {
        if (IsLive)
        {
            ShowData();
        }
    });

    private void ShowData()
    {
        var board = Data.mainLeaderboardItemDic.GetValueOrDefault(LeaderboardType.Coin);
        tempLeaderboardItems = [.. board?.leaderboardItems ?? []];
        mineCoinLeaderboardItemController.Item = tempLeaderboardItems.Find(static i => i.UserId == Data.applicationUser.UserId) ?? board?.mineLeaderboardItem;
        list.Refresh(tempLeaderboardItems.Count);
    }
}
