/*
 * Shows the quests through a GoalList and the days as a row of cells, each a reward slot with a
 * claim button over it. OnEnabled listens to progress before it asks the server for news, and Draw
 * runs again on progress and on new texts. Days and quests are claimed through the same
 * GoalList.Claim.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The challenges of the new year: the quests of the day, and above them the days on which all of them were done.</summary>
public partial class NewYearPage : View
{
    /// <summary>A week has room beside each other.</summary>
    private const double DayWidth = 122;

    public NewYearPage()
    {
        InitializeComponent();
        period.Window = resets.Window = Data.NewYearChallenges;
        period.Explain(rest, goInfo);
        containerQuest.Content = new GoalList { Window = period.Window, Goals = static () => Goals.Quests, Send = static (id, ok, error) => Api.NewYearChallengesClaimDailyQuest(id, ok, error) };
    }

    private static EventGoals Goals => IngameManager.instance.eventGoals;

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(Draw, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
        Api.NewYearChallengesRequestInfo();
    }

    protected override void OnTexts() => Draw();

    private void Draw()
    {
        var (days, done) = (Goals.Days, Data.playerDataNewYear?.DailyHistory ?? []);
        // Cells are made once and reused, so each button gets a single Click handler; cells beyond
        // the number of days are hidden below.
        while (containerFinalReward.Children.Count < days.Length)
        {
            var made = new UIAttendanceDayRewardSlot { Height = 128 };
            var claim = new GameButton { Classes = { "green", "small" }, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Bottom, Margin = new(4) };
            // The day is read from the slot when pressed, because Draw may have given the cell
            // another day since it was made.
            claim.Click += (_, _) => GoalList.Claim(claim, made, (ok, error) => Api.NewYearChallengesClaimFinalReward(made.baseData.day, ok, error), period.Window);
            containerFinalReward.Children.Add(new Panel { Width = DayWidth, Children = { made, claim } });
        }

        foreach (var (i, cell) in containerFinalReward.Children.Cast<Panel>().Index())
        {
            cell.IsVisible = i < days.Length;
            if (cell.IsVisible)
            {
                var (slot, claim, day) = ((UIAttendanceDayRewardSlot)cell.Children[0], (GameButton)cell.Children[1], done.Find(d => d.day == days[i].Day));
                slot.baseData = new() { day = days[i].Day, rewards = days[i].Rewards };
                // A day without an entry in the history gives null, which is neither received nor
                // due. An entry with false is due and shows the button; one with true is received.
                slot.Mark(isReceived: day?.isClaimedLastReward == true, isDue: day?.isClaimedLastReward == false);
                (claim.IsVisible, claim.Content) = (day?.isClaimedLastReward == false, LocalizationManager.GetText("mailbox_claim_txt"));
                slot.Classes.Set("claimable", claim.IsVisible);
            }
        }

        // Counts days in the history, claimed or not: 3 of 7 gives about 0.43. With no days the
        // divisor is 1, and the bar stops at full.
        imageProgressFinalReward.Value = Math.Min(1, done.Count / (double)Math.Max(1, days.Length));
    }
}
