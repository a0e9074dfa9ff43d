namespace Velmora.Protocol;

/// <summary>Something to reach in an event, and what it pays: a quest, a number of spent gems, a milestone of the hunt.</summary>
/// <param name="Type">What is counted, where that differs from goal to goal.</param>
/// <param name="Description">The key of a text with "$quantity".</param>
public sealed record EventGoal(string Id, string Type, string Description, string Icon, int GoalCount, Gift[] Rewards)
{
    /// <summary>The quests of the new year's day.</summary>
    public static EventGoal[] ReadQuests(ConfigJson document) =>
    [
        .. document.Rows("CommonQuests").Select(static q =>
            new EventGoal(q.Text("id", isNeeded: true) ?? "", q.Text("type", isNeeded: true) ?? "", q.Text("description", isNeeded: true) ?? "", q.Text("nameIcon") ?? "", q.Int("goalCount", least: 1) ?? 0, ReadGifts(q.Rows("rewards"), "type", "amount"))),
    ];

    /// <param name="type">What all of them count.</param>
    public static EventGoal[] ReadTiers(ConfigJson document, string type) =>
    [
        .. document.Rows("Content").Select(t => new EventGoal(
            $"{t.Int("Tier") ?? throw new InvalidDataException("A tier has no number.")}",
            type,
            t.Text("Description", isNeeded: true) ?? "",
            t.Text("NameIcon") ?? "",
            t.Int("GoalCount", least: 1) ?? 0,
            ReadGifts(t.Rows("Rewards"), "Type", "Amount"))),
    ];

    public static EventGoal[] ReadMilestones(ConfigJson document) =>
    [
        .. document.Rows("Content").Select(static m =>
            new EventGoal($"{m.Int("Id") ?? 0}", "pigs", "krostel_rewards_txt", "object/pig.webp", m.Int("EarnPoint", least: 1) ?? 0, ReadGifts(m.Rows("Rewards"), "Type", "Amount"))),
    ];

    /// <summary>What the days of the new year pay whose quests were all done, by their number from 1.</summary>
    public static (int Day, Gift[] Rewards)[] ReadDays(ConfigJson document) =>
        [.. document.Rows("FinalRewards").Select(static d => (d.Int("Day", least: 1) ?? 0, d.HasNeeded("Reward") ? ReadGifts(d.Rows("Reward"), "type", "amount") : []))];

    /// <summary>What can lie in an envelope of the calendar, and how likely it is against the sum of all.</summary>
    public static (int Weight, Gift Gift)[] ReadEnvelopes(ConfigJson document) => [.. document.Rows("Rewards").Select(static r => (r.Int("Weight") ?? 0, r.Gift("Type", "Amount")))];

    private static Gift[] ReadGifts(ConfigJson[] rows, string type, string amount) =>
        [.. rows.Select(r => new Gift(r.Kind<GiftType>(type) ?? GiftType.Coin, r.HasNeeded(amount) ? (int)Math.Min(int.MaxValue, r.Long(amount) ?? 0) : 0))];
}
