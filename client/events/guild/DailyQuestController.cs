using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The quests of the day, those first whose reward waits.</summary>
public sealed class DailyQuestController : View
{
    private readonly RowList list = new() { RowHeight = 88, Gap = 8 };
    private readonly DailyCoinController dailyCoin = new() { Margin = new(0, 0, 0, 8) };
    private THGMissionItem[] shown = [];

    public DailyQuestController()
    {
        list.Setup(MakeRow, (row, i) => row.Item = shown[i]);
        Avalonia.Controls.DockPanel.SetDock(dailyCoin, Avalonia.Controls.Dock.Top);
        Content = new Avalonia.Controls.DockPanel { Children = { dailyCoin, list } };
    }

    /// <summary>Shows the guild's coins of the day above the quests. Off on screens that show them elsewhere.</summary>
    public bool HasDailyCoin { get => dailyCoin.IsVisible; set => dailyCoin.IsVisible = value; }

    protected override void OnEnabled()
    {
        var badges = NotificationManager.instance;

        // What counts for a quest also changes its badge.
        ListenAndCall(Setup, h => badges.OnUpdateTHGCount += h, h => badges.OnUpdateTHGCount -= h);
        list.ScrollTo(0);
    }

    private THGMissionItemController MakeRow()
    {
        var row = new THGMissionItemController();
        row.Changed += Setup;
        return row;
    }

    private void Setup()
    {
        var config = Config;
        shown = [.. config.DailyMissions().Append(config.allTHGMissionItem).OrderBy(Order)];
        list.Refresh(shown.Length);
    }

    private static int Order(THGMissionItem quest) =>
        quest.IsDoneNormalReward || quest.IsDoneBonusReward ? 2 : THGMissionItemController.GetCurrentValue(quest) >= quest.ValueToDone ? 0 : 1;
}
