/*
 * Shows the player's rank and the progress to the next, and announces a rise. Enabling draws the
 * present total at once; later changes come through OnUpdate, which counts up to the new total
 * with a tween. lastTurnInPigSkin ties this together: Draw writes it, OnUpdate starts from it, and
 * Count compares with it to notice a new rank. OnFrame hides the announcement when its time is
 * over.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's rank in the hunter guild and the way to the next one. Pig skins that are turned in count up here, and a new rank is told.</summary>
public partial class HunterRankController : View
{
    private const double CountTime = 0.5;

    /// <summary>Seconds until the pig skins that fly here land.</summary>
    private const double CountDelay = 0.4;
    private const double RankUpTime = 9;
    /// <summary>
    /// Stands for no total drawn yet. 0 would not do, as it is a total that can be shown.
    /// </summary>
    private const int Nothing = -1;

    /// <summary>The total of pig skins that is shown now.</summary>
    private int lastTurnInPigSkin = Nothing;
    /// <summary>
    /// A moment on Loop.Time and not a duration, so setting it to 0 hides the announcement in the
    /// next frame.
    /// </summary>
    private double timerHide;
    private Tween? counting;

    public HunterRankController()
    {
        InitializeComponent();
        levelRankUpTransf.PointerPressed += (_, _) => timerHide = 0;
    }

    /// <summary>The player has risen.</summary>
    public event Action? RankedUp;

    private static UserHunterGuild Guild => Me.UserHunterGuild;

    /// <summary>The emblem of a rank, which is also a badge.</summary>
    public static string? EmblemOf(ChildHunterGuildItem rank) => IngameManager.instance.badgeConfigGame.GetBadgeItem(rank.BadgeId)?.Name;

    protected override void OnEnabled()
    {
        // Held in a local, so that the handler is removed from the same object it was added to.
        var guild = Guild;
        levelRankUpTransf.IsVisible = false;
        Listen(OnUpdate, h => guild.OnUpdatePigSkin += h, h => guild.OnUpdatePigSkin -= h);
        Draw(guild.PigSkin);
    }

    /// <summary>
    /// With the total forgotten, OnTexts draws nothing until the view is enabled again.
    /// </summary>
    protected override void OnDisabled() => (lastTurnInPigSkin, timerHide) = (Nothing, 0);

    protected override void OnTexts()
    {
        if (lastTurnInPigSkin != Nothing)
        {
            Draw(lastTurnInPigSkin);
        }
    }

    protected override void OnFrame()
    {
        if (levelRankUpTransf.IsVisible && Loop.Time > timerHide)
        {
            levelRankUpTransf.IsVisible = false;
        }
    }

    private void OnUpdate()
    {
        // A count still under way ends where it is, and the next one starts from the total shown:
        // stopped at 150 on the way to 200, it goes on from 150 to 250. A total that is equal or
        // lower is drawn at once, without a count.
        counting?.Kill();
        int from = lastTurnInPigSkin, to = Guild.PigSkin;
        if (to <= from)
        {
            Draw(to);
            return;
        }

        counting = this.Tween(CountTime, part => Count(from + (int)((to - from) * part))).Delay(CountDelay);
    }

    private void Count(int pigSkins)
    {
        // Both ranks are looked up before Draw, which overwrites lastTurnInPigSkin. Afterwards
        // they would be equal, and no rise would be noticed. As each step is compared with the one
        // before, a rank is told once, and a step across two ranks gives one announcement.
        var (old, rank) = (Config.GetChildHunterGuildItem(lastTurnInPigSkin), Config.GetChildHunterGuildItem(pigSkins));
        Draw(pigSkins);
        if (rank.HunterRankLevel > old.HunterRankLevel)
        {
            MusicManager.PlaySFS(MusicType.RankUp);
            ShowLevelRankUp(old, rank);
            RankedUp?.Invoke();
        }
    }

    internal void ShowLevelRankUp(ChildHunterGuildItem old, ChildHunterGuildItem rank)
    {
        timerHide = Loop.Time + RankUpTime;
        levelRankUpTransf.IsVisible = true;
        rankUpImg.Source = EmblemOf(rank) is { } emblem ? Runtime.Content.Picture(emblem) : null;
        levelRankUpLevelTxt.Text = LocalizationManager.GetText(rank.TitleKey);
        levelRankUpCoinTxt.Text = $"{CommonHelper.CoinToString(old.DailyGoldRefresh)} → {CommonHelper.CoinToString(rank.DailyGoldRefresh)}";
        levelRankUpPigSkinTxt.Text = $"+{old.DailyQuestPsBonus}% → +{rank.DailyQuestPsBonus}%";
    }

    private void Draw(int pigSkins)
    {
        lastTurnInPigSkin = pigSkins;
        var rank = Config.GetChildHunterGuildItem(pigSkins);
        iconImg.Source = EmblemOf(rank) is { } emblem ? Runtime.Content.Picture(emblem) : null;
        // Names the main guild after the present one, and the last one stays itself: of 5, type 1
        // gives index 2, and type 4 gives 4.
        tierTxt.Text = LocalizationManager.GetText(Config.mainHunterGuildItems[Math.Min(rank.MainHunterGuildType + 1, Config.mainHunterGuildItems.Length - 1)].NameKey);
        hunterRankTxt.Text = LocalizationManager.GetText(rank.TitleKey);
        levelTxt.Text = LocalizationManager.GetText("thg_rank_number", ("rank", rank.HunterRankLevel));
        // The last rank has no next one to count towards, so the bar is full and the division
        // below is not reached.
        if (rank.HunterRankLevel >= ChildHunterGuildItem.LastLevel)
        {
            (hunterRankProgressImg.Value, hunterRankProgressImg.Text) = (1, LocalizationManager.GetText("thg_max_bar_text"));
            return;
        }

        // Counted from where this rank begins: if it begins at 300 and asks for 200 more, 350 pig
        // skins show 50 / 200 and a bar of 0.25. The cast keeps the division from being cut to
        // whole numbers.
        int done = pigSkins - rank.TotalPsRequireToTurnIn;
        (hunterRankProgressImg.Value, hunterRankProgressImg.Text) = (done / (double)rank.PsRequireToTurnIn, $"{done:N0} / {rank.PsRequireToTurnIn:N0}");
    }
}
