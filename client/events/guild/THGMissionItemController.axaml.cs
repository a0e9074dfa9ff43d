using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A quest of the day: how far it is, what it pays, and the way to the reward, also with a video.</summary>
public partial class THGMissionItemController : View
{
    private static readonly Dictionary<string, string> Icons = new()
    {
        ["thg_dailyq_title_00_00"] = "object/coin.webp",
        ["thg_dailyq_title_00_01"] = "object/camera.webp",
        ["thg_dailyq_title_00_02"] = "object/cards.webp",
        ["thg_dailyq_title_00_03"] = "object/trophy.webp",
        ["thg_dailyq_title_01_00"] = "object/medal-gold.webp",
        ["thg_dailyq_title_02_00"] = "object/bomb.webp",
        ["thg_dailyq_title_02_01"] = "object/pig.webp",
        ["thg_dailyq_title_all"] = "object/gift.webp",
    };

    public THGMissionItemController()
    {
        InitializeComponent();
        claimBtn.Click += (_, _) => Claim(Item!, claimBtn, hasWatched: false);
        doubleBtn.Click += (_, _) => Watch(quest => Claim(quest, doubleBtn, hasWatched: true));
        quickBtn.Click += (_, _) => Watch(Complete);
    }

    /// <summary>A reward was taken, or a quest completed: the list is in another order now.</summary>
    public event Action? Changed;

    public THGMissionItem? Item
    {
        get;
        set
        {
            field = value;
            Draw();
        }
    }

    private static int Bonus => Config.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin).DailyQuestPsBonus;

    /// <summary>How much of a quest is done.</summary>
    public static int GetCurrentValue(THGMissionItem item) => Me.UserDailyQuest.Of(item)?.Count ?? 0;

    protected override void OnTexts() => Draw();

    private static (int Tier, int Id) NumberOf(THGMissionItem quest) => quest.IsAll ? (-1, -1) : (quest.MainHunterGuildType, quest.Id);

    /// <summary>By the end of the video the row may show another quest: the one that was pressed counts.</summary>
    private void Watch(Action<THGMissionItem> onEarned)
    {
        var quest = Item!;
        GameManager.instance.adsManager.Watch(nameof(THGMissionItemController), () => onEarned(quest));
    }

    private void Draw()
    {
        if (Item is not { } quest)
        {
            return;
        }

        // The quest to complete all others has nothing left to do once they are done.
        bool isAllDone = quest is { IsAll: true, ValueToDone: 0 };
        int wanted = Math.Max(1, quest.ValueToDone), value = isAllDone ? 1 : Math.Min(wanted, GetCurrentValue(quest));
        bool isReceived = quest.IsDoneNormalReward || quest.IsDoneBonusReward;
        imageIcon.Source = Runtime.Content.Picture(Icons.GetValueOrDefault(quest.MissionNameKey, "object/target.webp"));
        missionNameTxt.Text = LocalizationManager.GetText(quest.MissionNameKey);
        descriptionTxt.Text = LocalizationManager.GetText(quest.DescriptionKey, ("quantity", $"{quest.ValueToDone:N0}"));
        value = isReceived ? wanted : value;
        (progressImg.Value, progressImg.Text) = (value / (double)wanted, $"{value:N0} / {wanted:N0}");
        bool isReached = value >= wanted;
        hasRecvPanel.IsVisible = isReceived;
        claimBtn.IsVisible = !isReceived && (isReached || quest.IsAll);
        claimBtn.IsEnabled = isReached;
        doubleBtn.IsVisible = !isReceived && isReached && quest.PigSkinReward > 0;
        quickBtn.IsVisible = !isReceived && !isReached && !quest.IsAll;
        DrawRewards(quest);
    }

    private void DrawRewards(THGMissionItem quest)
    {
        coinPanel.IsVisible = quest.CoinReward != -1;
        coinTxt.Text = CommonHelper.CoinToString(quest.CoinReward);
        textBonusCoin.Text = More(quest.CoinReward);
        gemPanel.IsVisible = quest.GemReward != -1;
        gemTxt.Text = $"{quest.GemReward:N0}";
        pigSkinPanel.IsVisible = quest.PigSkinReward > 0;
        pigSkinTxt.Text = CommonHelper.CoinToString(quest.PigSkinReward);
        textBonusPigSkin.Text = More(quest.PigSkinReward);

        static string More(int reward) => (long)reward * Bonus / 100 is > 0 and var more ? "+" + CommonHelper.CoinToString(more) : "";
    }

    /// <summary>
    /// After a video the claim is sent twice. The server pays everything at the first one that arrives, so nothing is lost if the other one is.
    /// </summary>
    private void Claim(THGMissionItem quest, GameButton pressed, bool hasWatched)
    {
        var (tier, id) = NumberOf(quest);
        Deal.Claim(pressed, (ok, error) => Api.ReceiveMissionDailyQuest(tier, id, hasWatched, hasWatched, ok, error), won =>
        {
            MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);
            won.Fly(imageIcon);
            LoginPopup.CheckTHGNotify();
            Changed?.Invoke();
        });
        if (hasWatched)
        {
            Api.ReceiveMissionDailyQuest(tier, id, x2: false, isWatchAds: true);
        }
    }

    private void Complete(THGMissionItem quest)
    {
        var (tier, id) = NumberOf(quest);
        Deal.Claim(quickBtn, (ok, error) => Api.QuickCompleteDailyQuest(tier, id, ok, error), _ =>
        {
            LoginPopup.CheckTHGNotify();
            Changed?.Invoke();
        });
    }
}
