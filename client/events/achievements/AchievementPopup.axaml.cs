/*
 * Lists the achievement groups, those with a reward to take first, and claims their rewards.
 * OnUpdateItem sorts the groups into shown and refreshes the list, which gets its rows from
 * MakeRow and has them filled by their index in shown. A press on a row goes to PressDone, which
 * checks the goal and may put a video first, then to ReceiveGift, which marks the level done in
 * the shared Config. After a claim only that row is filled again; the order stays until
 * OnUpdateItem next runs.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a player has achieved: the rank in the hunter guild, the quests of the day, and goals that last for months.</summary>
public partial class AchievementPopup : PopupBase
{
    private const int AchievementTab = 2;
    private static readonly string[] Titles = ["home_guild", "thg_dailyquest_title", "general_achievement_txt"];

    /// <summary>As they stand in the list.</summary>
    private MainAchievementItem[] shown = [];

    public AchievementPopup()
    {
        InitializeComponent();
        // The lambda reads the field shown at each call, so shown has to be replaced before
        // Refresh, or rows get the old groups.
        achievementItemControllers.Setup(MakeRow, (row, i) => Fill(row, shown[i]));
        tabs.SelectionChanged += (_, _) => ShowTab();
        rank.RankedUp += ranks.ShowOwn;
        turnIn.endTransf = rank.iconImg;
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Selecting the tab that is already selected raises no SelectionChanged, hence the direct
        // ShowTab after it.
        tabs.SelectedIndex = AchievementTab;
        ShowTab();
    }

    /// <summary>The first level whose reward was not taken; the last one when all were.</summary>
    internal static ChildAchievementItem LevelOf(MainAchievementItem group) => Array.Find(group.ChildAchievementItems, static l => !l.IsDone) ?? group.ChildAchievementItems[^1];

    protected override void OnEnabled()
    {
        // Kept in a local so that the handlers are removed from the same instance they were added
        // to.
        var badges = NotificationManager.instance;
        Listen(ShowBadges, h => badges.OnUpdateTHGCount += h, h => badges.OnUpdateTHGCount -= h);
        Listen(ShowBadges, h => badges.OnUpdateAchievementDoneCount += h, h => badges.OnUpdateAchievementDoneCount -= h);
        ShowBadges();
    }

    protected override void OnTexts()
    {
        // SelectedIndex is -1 while no tab is selected; Math.Max then picks the first title.
        textTitle.Text = LocalizationManager.GetText(Titles[Math.Max(0, tabs.SelectedIndex)]);
        if (tabs.SelectedIndex == AchievementTab)
        {
            OnUpdateItem();
        }
    }

    /// <summary>
    /// A MainId beyond the end of the counts gives 0 instead of an exception.
    /// </summary>
    private static long ValueOf(MainAchievementItem group) => LoginPopup.AchievementCounts.ElementAtOrDefault(group.MainId);

    private static void Fill(AchievementItemController row, MainAchievementItem group) => (row.Item, row.ValueCurrent) = (LevelOf(group), ValueOf(group));

    private void ShowBadges() => (questTab.Badge, achievementTab.Badge) = (NotificationManager.instance.THGCount, NotificationManager.instance.AchievementDontCount);

    private AchievementItemController MakeRow()
    {
        var row = new AchievementItemController();
        row.Pressed += x2 => PressDone(row, x2);
        return row;
    }

    private void ShowTab()
    {
        OnTexts();
        achievementItemControllers.ScrollTo(0);
    }

    /// <summary>What can be taken comes first, what is finished last.</summary>
    private void OnUpdateItem()
    {
        // IsDone is asked first, because a finished group has usually reached its goal too and
        // would else rank as claimable. An open level with 120 of 100 ranks 0, one with 40 of 100
        // ranks 1. OrderBy is stable, so equal ranks keep the order of the config.
        shown = [.. Config.mainAchievementItems.Where(static g => !g.IsRepairing).OrderBy(static g => LevelOf(g) is { IsDone: true } ? 2 : ValueOf(g) >= LevelOf(g).ValueToDone ? 0 : 1)];
        achievementItemControllers.Refresh(shown.Length);
    }

    private void PressDone(AchievementItemController row, bool x2)
    {
        // Holds on to the level of this moment: the row may be filled with another one while the
        // video or the request runs.
        if (row.Item is { IsDone: false } level && row.ValueCurrent >= level.ValueToDone)
        {
            if (x2)
            {
                GameManager.instance.adsManager.Watch(nameof(AchievementPopup), () => ReceiveGift(row, level, x2));
            }
            else
            {
                ReceiveGift(row, level, x2);
            }
        }
    }

    private void ReceiveGift(AchievementItemController row, ChildAchievementItem level, bool x2) => Deal.Claim(
        x2 ? row.doubleBtn : row.claimBtn,
        (ok, error) => Api.ReceiveAchievementGift(level.MainId, level.ChildId, x2, x2, ok, error),
        won =>
        {
            // IsDone has to be set before Fill, since LevelOf looks for the first level not done:
            // when the first of three is taken, the row moves on to the second.
            var group = Config.mainAchievementItems[level.MainId];
            (level.IsDone, group.HasNotifyGame) = (true, false);
            MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);

            // The list may have moved, or show another level, since the button was pressed.
            won.Fly(row.Item == level ? row.iconImg : this);
            LoginPopup.CheckAchievementNotify();
            if (row.Item == level)
            {
                Fill(row, group);
            }
        });
}
