using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a player has reached: the rank, the three numbers that all are proud of or not, the place in the hunter guild, and the badges that are worn.</summary>
public partial class ProfileDeeds : View
{
    private const string NotKnown = "--";
    private readonly BadgeEquipItemController[] badgeEquipItemControllers;

    public ProfileDeeds()
    {
        InitializeComponent();
        badgeEquipItemControllers = [.. badges.Children.OfType<BadgeEquipItemController>().Where(static b => b.equipId >= 0)];
        foreach (var badge in badgeEquipItemControllers.Prepend(thgBadgeItem))
        {
            badge.OnPressInfo += PressShowBadgeInfo;
            badge.OnPressMain += slot => PressSelectBadgeController(slot.equipId);
        }

        selectBadgeController.OnHide += () => Select(-1);
    }

    /// <summary>The slots can be filled from here.</summary>
    public bool IsOwn { set => Array.ForEach(badgeEquipItemControllers, slot => slot.IsOwn = value); }

    private UserBadgeEquip? worn
    {
        get;
        set => Observable.Follow(ref field, value, w => w.OnUpdateUserBadgeEquip += OnUpdateUserBadgeEquip, w => w.OnUpdateUserBadgeEquip -= OnUpdateUserBadgeEquip);
    }

    private UserStatistic? statistic
    {
        get;
        set => Observable.Follow(
            ref field,
            value,
            s =>
            {
                s.OnUpdateVessokCount += OnUpdateCounts;
                s.OnUpdateHoldPigCount += OnUpdateCounts;
                s.OnUpdateWinCount += OnUpdateCounts;
            },
            s =>
            {
                s.OnUpdateVessokCount -= OnUpdateCounts;
                s.OnUpdateHoldPigCount -= OnUpdateCounts;
                s.OnUpdateWinCount -= OnUpdateCounts;
            });
    }

    /// <param name="user">Whose badges are shown.</param>
    /// <param name="profile">The numbers; none as long as they have not come.</param>
    public void Show(UserUnit user, UserBase? profile)
    {
        (worn, statistic) = (user.UserBadgeEquip, profile?.UserStatistic);
        rankTransf.Statistic = profile?.UserStatistic;
        rankTransf.IsVisible = profile != null;
        unrankedTransf.IsVisible = profile == null;
        OnUpdateCounts();
        OnUpdateUserBadgeEquip();
        OnUpdateHunterGuildPigSkin(profile?.UserHunterGuild);
        PressHideInfoBadge();
        selectBadgeController.Hide();
    }

    /// <summary>Shows how many games the player has played, too.</summary>
    public void ShowTotal(int count) => (total.IsVisible, totalMatchTxt.Text) = (true, $"{count:N0}");

    /// <summary>The badge that comes with the rank in the guild.</summary>
    public void OnUpdateHunterGuildPigSkin(UserHunterGuild? guild) => thgBadgeItem.Item = guild == null ? null
        : IngameManager.instance.badgeConfigGame.GetBadgeItem(Config.GetChildHunterGuildItem(guild.PigSkin).BadgeId);

    public void PressHideInfoBadge() => badgeInfoController.Hide();

    /// <summary>Offers badges for a slot. Slots fill from the left: behind the first empty one, that is meant.</summary>
    private void PressSelectBadgeController(int equipId)
    {
        int slot = worn!.NextSlot < 0 ? equipId : Math.Min(equipId, worn.NextSlot);
        Select(slot);
        selectBadgeController.Show(slot);
    }

    /// <summary>Marks the slot that is being filled; none for -1.</summary>
    private void Select(int equipId) => Array.ForEach(badgeEquipItemControllers, slot => slot.SetSelect(slot.equipId == equipId));

    protected override void OnDisabled() => (worn, statistic) = (null, null);

    private void PressShowBadgeInfo(BadgeEquipItemController slot) => badgeInfoController.Show(slot.Item!, slot.equipId);

    private void OnUpdateCounts() => (vessokCountTxt.Text, holdPigCountTxt.Text, winCountTxt.Text) = statistic is { } known
        ? ($"{known.VessokCount:N0}", $"{known.HoldPigCount:N0}", $"{known.WinCount:N0}")
        : (NotKnown, NotKnown, NotKnown);

    private void OnUpdateUserBadgeEquip()
    {
        foreach (var (slot, badge) in badgeEquipItemControllers.Zip(worn!.ChildIds))
        {
            slot.Item = IngameManager.instance.badgeConfigGame.GetBadgeItem(badge);
        }

        Select(-1);
    }
}
