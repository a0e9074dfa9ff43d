/*
 * Shows the player's trophy balance, the trophy leaderboard and the trophy shop. Opening the popup
 * draws the rows already held in Data.TrophiesMemberDic, then requests the leaderboard and draws
 * again when the request calls back. While it is open, a change of the balance corrects the
 * player's own row and ranks the list locally, without a new request. The scroller reads rankItems
 * by index, so the array is rebuilt before each refresh.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's trophies, who has the most, and the shop that takes them.</summary>
public partial class TrophyRoomPopup : PopupBase
{
    private const int Places = 100;
    private const double CountTime = 0.5;

    private static readonly TutorialChapter Introduce_TrophyRoom = new(TutorialMainStep.Tut_FirstTime_TrophyRoom, new("tutorial_trophy_earn"), new("tutorial_trophy_spend"));

    private SocialTopItem[] rankItems = [];

    public TrophyRoomPopup()
    {
        InitializeComponent();
        trophyShopController.Shop = IngameManager.instance.trophyShopConfigGame;
        rankEnhancedScroller.Setup(static () => new SocialTopItemController(), (row, i) =>
        {
            row.Item = rankItems[i];
            row.IsOwn = rankItems[i].UserId == Me.UserId;
        });
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        textMyTrophy.Value = Me.UserCurrency.Trophy;
        UpdateData();
        // The callback ignores its argument and reads the shared dictionary again.
        LeaderBoardManager.SendRequest_GetLeaderBoard(BoardType.Trophy, 0, Places, "", false, _ => UpdateData());
        tutorial.Offer(Introduce_TrophyRoom);
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.MainScreen);

    public override Control? Counter(CurrencyType currency) => currency == CurrencyType.Trophy ? trophyImg : null;

    protected override void OnEnabled() => Listen(OnUpdateTrophy, h => Me.UserCurrency.OnUpdateTrophy += h, h => Me.UserCurrency.OnUpdateTrophy -= h);

    private void OnUpdateTrophy()
    {
        textMyTrophy.CountTo(Me.UserCurrency.Trophy, CountTime);
        // A player who isn't among the loaded rows has no row to correct, so only the counter
        // moves.
        if (Data.TrophiesMemberDic.TryGetValue(Me.UserId, out var mine))
        {
            mine.Score = Me.UserCurrency.Trophy;
            // SortRows orders by Rank alone, so the ranks must be worked out from the new score
            // first.
            LeaderBoardManager.Rank(Data.TrophiesMemberDic.Values);
            SortRows();
            rankEnhancedScroller.Refresh(rankItems.Length);
        }
    }

    private void UpdateData()
    {
        SortRows();
        rankEnhancedScroller.Refresh(rankItems.Length, 0);
    }

    private void SortRows() => rankItems = [.. Data.TrophiesMemberDic.Values.OrderBy(static row => row.Rank)];
}
