using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ten best players by coins or by rating, with the player's own place below. The screen that holds it calls <see cref="Show"/>.</summary>
public partial class MainScreenLeaderboardController : View
{
    public const int Places = 10;

    /// <summary>Seconds after which a board is asked for again.</summary>
    private const double TIME_OUT_GET_API = 900;

    private readonly Dictionary<LeaderboardType, double> leaderboardTypeGetTimers = [];
    private LeaderboardType currentLeaderboardType = LeaderboardType.Coin;
    private string lastUserId = "";
    private List<LeaderboardItem> tempLeaderboardItems = [];

    private static long Coins => Me.UserCurrency.Coin;

    public MainScreenLeaderboardController()
    {
        InitializeComponent();
        selectLeaderboardTypeBtns.SelectionChanged += (_, _) => SelectLeaderboardType((LeaderboardType)selectLeaderboardTypeBtns.SelectedIndex);
        list.Setup(static () => new LeaderboardItemController(), (row, i) =>
        {
            row.Item = tempLeaderboardItems[i];
            row.IsOwn = row.Item.UserId == Data.applicationUser.UserId;
        });
    }

    public void SelectLeaderboardType(LeaderboardType type)
    {
        if (currentLeaderboardType != type)
        {
            currentLeaderboardType = type;
            selectLeaderboardTypeBtns.SelectedIndex = (int)type;
            Show();
        }
    }

    public void Show()
    {
        if (lastUserId != Data.applicationUser.UserId)
        {
            lastUserId = Data.applicationUser.UserId;
            leaderboardTypeGetTimers.Clear();
        }

        ShowData();
        if (lastUserId.Length == 0)
        {
            // Logged out, the server refuses: the next login brings the board.
            return;
        }

        var type = currentLeaderboardType;
        if (Data.mainLeaderboardItemDic.ContainsKey(type))
        {
            // The login has just brought it.
            leaderboardTypeGetTimers.TryAdd(type, Loop.Time + TIME_OUT_GET_API);
        }

        bool isOutdated = type == LeaderboardType.Coin && Data.mainLeaderboardItemDic.GetValueOrDefault(type)?.mineLeaderboardItem is { } mine && mine.Special != Coins;
        if (!isOutdated && leaderboardTypeGetTimers.GetValueOrDefault(type) > Loop.Time)
        {
            return;
        }

        leaderboardTypeGetTimers[type] = Loop.Time + TIME_OUT_GET_API;

        // The Hall of Fame may be showing more of them.
        int places = Math.Max(Places, Data.mainLeaderboardItemDic.GetValueOrDefault(type)?.leaderboardItems.Count ?? 0);
        LeaderBoardManager.SendRequest_GetLeaderBoard((int)type, 0, places, "", false, answer =>
        {
            if (answer == null)
            {
                leaderboardTypeGetTimers.Remove(type);
            }

            ShowData();
        });
    }

    protected override void OnEnabled()
    {
        var wallet = Me.UserCurrency;
        Listen(Show, h => wallet.OnUpdateCoin += h, h => wallet.OnUpdateCoin -= h);
    }

    private void ShowData()
    {
        var board = Data.mainLeaderboardItemDic.GetValueOrDefault(currentLeaderboardType);

        // The Hall of Fame asks for more of them.
        tempLeaderboardItems = [.. board?.leaderboardItems.Take(Places) ?? []];
        mineLeaderboardItemController.Item = board?.mineLeaderboardItem is { } mine ? Own(mine) : null;
        list.Refresh(tempLeaderboardItems.Count, 0);
    }

    /// <summary>
    /// The player's own row, with the place as in the list if the player is in it, and the coins that stand above. There is no place by rating
    /// before enough ranked hands were played.
    /// </summary>
    private LeaderboardItem Own(LeaderboardItem mine)
    {
        bool isCoin = mine.LeaderboardType == LeaderboardType.Coin;
        bool hasPlace = isCoin || Me.UserStatistic.RankBattleCount >= Config.winAfterMMR;
        var row = tempLeaderboardItems.Find(i => i.UserId == mine.UserId) ?? mine;
        return new()
        {
            UserId = mine.UserId,
            UserUnit = mine.UserUnit,
            RankId = hasPlace ? row.RankId : -1,
            LeaderboardType = mine.LeaderboardType,
            Special = isCoin ? Coins : hasPlace ? row.Special : 0,
        };
    }
}
