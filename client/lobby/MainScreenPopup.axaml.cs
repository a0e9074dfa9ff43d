/*
 * Wires the buttons of the main screen to static press methods, and keeps its badges, offers and
 * tile texts up to date. A press goes through Show, ShowInstead or ShowAlone, which track it and
 * then hand the popup type to PopupManager. What other objects announce arrives through the events
 * joined in OnEnabled; what announces nothing is read again by the Check loop that OnEnabled
 * starts. OnCustomShow runs on each showing and refreshes the board, asks for a rating if one is
 * due and plays the entrance.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The home of the game: from here a player reaches everything, and sees what waits.</summary>
public partial class MainScreenPopup : PopupBase
{
    private const double CheckTime = 0.3;
    private const double EntranceTime = 0.3;
    /// <summary>
    /// Seconds between the starts of neighbouring tiles: the fifth (i = 4) sets off after 0.16 and,
    /// with an EntranceTime of 0.3, stands still at about 0.46.
    /// </summary>
    private const double TileDelay = 0.04;

    /// <summary>From how far outside the sides come in.</summary>
    private const double Way = Stage.StageWidth / 4;
    private readonly ShopNotificationController shopNotification;

    public MainScreenPopup()
    {
        InitializeComponent();
        shopNotification = new(Shop);
        // Each pair ties a control to its method, and the loop gives every button a handler of its
        // own. More has no press method and opens its own context menu instead, so it sends no
        // tracking event here.
        foreach (var (button, press) in ((Button, Action)[])
        [
            (Setting, PressSetting), (Shop, PressShop), (Achievement, PressArchievement), (Chat, PressChat), (PlayNow, PressPlayNow),
            (Tournament, PressPlayTournament), (Ranking, PressPlayRankingRank), (Mail, PressMail), (Friends, PressFriend), (Guild, PressTHG),
            (Announcement, PressAnnouncement), (Vip, PressVip), (LootBox, PressLootBox), (Bundle, PressSpecialBundle), (Calendar, PressCalendar),
            (Trophies, OnHallOfGame), (Tools, PressTools), (More, () => More.ContextMenu!.Open(More)),
        ])
        {
            button.Click += (_, _) => press();
        }

        Guide.Click += static (_, _) => PressNewTutorial();
        Camera.Click += static (_, _) => PressCamera();
        Clan.Click += static (_, _) => PressClan();
    }

    /// <summary>The one there is, shown or not.</summary>
    public static MainScreenPopup? instance => PopupManager.GetPopup(PopupType.MainScreen) as MainScreenPopup;

    private static ApplicationUser Player => Data.applicationUser;

    public static void PressSetting() => Show(PopupType.Setting);

    public static void PressCamera()
    {
        // Called without an argument, so the compiler fills in "PressCamera" as the tracked name.
        Track();
        ShareManager.Share();
    }

    /// <summary>
    /// The name is given by hand because ShowAlone, unlike Show and ShowInstead, does not take it
    /// from the caller. The last two values become the data handed to the shop popup.
    /// </summary>
    public static void PressShop() => ShowAlone(PopupType.Shop, nameof(PressShop), (int)ShopGoods.Anything, 0);
    public static void PressArchievement() => Show(PopupType.Archievement);
    public static void PressChat() => Show(PopupType.Chat);
    public static void PressPlayNow() => ShowInstead(PopupType.ThirteenCardPlayNow);
    public static void PressPlayTournament() => ShowInstead(PopupType.ThirteenCardPlayRank);
    public static void PressPlayRankingRank() => ShowInstead(PopupType.UIPlayRanking);
    public static void PressMail() => Show(PopupType.Mail);
    public static void PressFriend() => Show(PopupType.Friend);
    public static void PressTHG() => ShowInstead(PopupType.THG);
    /// <summary>
    /// The explicit name replaces the caller's, so the event reports "AnnouncementBoard" and not
    /// "PressAnnouncement". Renaming the enum member would change what is tracked.
    /// </summary>
    public static void PressAnnouncement() => Show(PopupType.AnnouncementBoard, nameof(PopupType.AnnouncementBoard));
    public static void PressVip() => ShowInstead(PopupType.Vip, nameof(PopupType.Vip));
    public static void PressLootBox() => ShowAlone(PopupType.LootBox);
    /// <summary>
    /// The empty name has to stand here: data can only follow it by position, and it also means
    /// that no event is sent.
    /// </summary>
    public static void PressSpecialBundle() => ShowAlone(PopupType.Shop, "", (int)ShopGoods.Bundles, 0);
    /// <summary>
    /// The empty string overrides the caller's name, which keeps this press out of the tracking.
    /// </summary>
    public static void PressCalendar() => Show(PopupType.Attendance, "");
    public static void PressNewTutorial() => ShowAlone(PopupType.Tutorial);
    public static void OnHallOfGame() => ShowInstead(PopupType.TrophyRoom, "");
    public static void PressClan() => FloatingTextController.ShowFloatingText("popup_feature_na");
    public static void PressTools() => Show(PopupType.A_ToolAdminManager, "");

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        MusicManager.PlayBGM(MusicType.IntroBGM, true);
        Board.Show();
        LoginPopup.CheckTHGNotify();
        // Does nothing unless NeedRateApp is set, and starts no second routine while an earlier
        // one still waits.
        CheckRateApp();
        Enter();
    }

    /// <summary>The way back from here leads out of the game.</summary>
    public override void OnCustomForceClose() => PopupManager.Ask("popup_application_exit", Game.Quit);

    protected override void OnEnabled()
    {
        // Held in locals so that the unsubscribing lambdas reach the same two objects that were
        // subscribed to, whatever the static instances return by then.
        var (badges, ads) = (NotificationManager.instance, GameManager.instance.adsManager);
        // Every entry names its event twice, once to add the handler and once to remove it. The
        // two must match, or the handler stays on after the screen has let go.
        ListenAndCall(Staff.Show, h => Player.OnUpdateUserRole += h, h => Player.OnUpdateUserRole -= h);
        ListenAndCall(OnUpdateVipLevel, h => Player.UserVip.OnUpdateExp += h, h => Player.UserVip.OnUpdateExp -= h);
        ListenAndCall(OnUpdateAchievementDoneCount, h => badges.OnUpdateAchievementDoneCount += h, h => badges.OnUpdateAchievementDoneCount -= h);
        ListenAndCall(OnUpdateTHGCount, h => badges.OnUpdateTHGCount += h, h => badges.OnUpdateTHGCount -= h);
        ListenAndCall(OnUpdateMailCount, h => badges.OnUpdateMailCount += h, h => badges.OnUpdateMailCount -= h);
        ListenAndCall(OnUpdateAnnouncementCount, h => badges.OnUpdateAnnouncementCount += h, h => badges.OnUpdateAnnouncementCount -= h);
        ListenAndCall(OnUpdateGiftingCount, h => badges.OnUpdateGiftingCount += h, h => badges.OnUpdateGiftingCount -= h);
        ListenAndCall(() => Friends.SetNotify(badges.SocialCount), h => badges.OnUpdateSocialCount += h, h => badges.OnUpdateSocialCount -= h);
        ListenAndCall(OnChageAdStatus, h => ads.onChangedAdStatus += h, h => ads.onChangedAdStatus -= h);
        Run(Check());
    }

    /// <summary>
    /// The default for method is the name of the calling member, so a call from PressMail is
    /// tracked as "PressMail" without writing it out.
    /// </summary>
    private static void Show(PopupType type, [CallerMemberName] string method = "")
    {
        Track(method);
        PopupManager.ShowPopup(type);
    }

    private static void ShowInstead(PopupType type, [CallerMemberName] string method = "")
    {
        Track(method);
        PopupManager.Replace(type);
    }

    /// <summary>
    /// Passes isAll, which ShowInstead leaves at its default. Without a name nothing is tracked, as
    /// for LootBox and Tutorial; without data the popup gets an empty array.
    /// </summary>
    private static void ShowAlone(PopupType type, string method = "", params object?[] data)
    {
        Track(method);
        PopupManager.Replace(type, data, isAll: true);
    }

    private static void Track([CallerMemberName] string method = "")
    {
        // An empty name is the agreed sign for a press that is not to be tracked.
        if (method.Length > 0)
        {
            FabricTrackingManager.CustomEvent(nameof(MainScreenPopup), ("Method", method));
        }
    }

    private void OnUpdateVipLevel()
    {
        // Skin and animation are taken from the same level item, so the two cannot belong to
        // different VIP levels.
        var level = IngameManager.instance.vipConfigGame.GetVipLevelItem(Player.UserVip.Exp);
        (vipSkeletonGraphic.Skin, vipSkeletonGraphic.Animation) = (level.SkeletonSkinKey, level.SkeletonAnimKey);
    }

    private void OnUpdateAchievementDoneCount() => Achievement.SetNotify(NotificationManager.instance.AchievementDontCount);

    private void OnUpdateTHGCount() => Guild.SetNotify(NotificationManager.instance.THGCount);

    /// <summary>Letters and news lie behind the same button.</summary>
    private void OnUpdateMailCount() => Mail.SetNotify(NotificationManager.instance.MailCount + NotificationManager.instance.NewsNotSeeCount);

    /// <summary>
    /// The badge also shows when staff have written something new for the event board. It goes when the board is opened, so without a board there is
    /// none.
    /// </summary>
    private void OnUpdateAnnouncementCount() => Announcement.SetNotify(
        PopupManager.instance?.popupDic.ContainsKey(PopupType.AnnouncementBoard) != true ? 0
        : Preferences.Current.GetInt("AnnouncementVersion") < Config.AnnouncementConfigVersion ? 1
        : NotificationManager.instance.AnnouncementCount);

    /// <summary>
    /// Only a mark without a number, unlike the badges set through SetNotify.
    /// </summary>
    private void OnUpdateGiftingCount() => giftingCountNotify.IsVisible = NotificationManager.instance.GiftingCount > 0;

    /// <summary>The hand opens, and what stands at the sides comes in.</summary>
    private void Enter()
    {
        // The board starts a quarter of the stage to the left of its place, the tiles as far to
        // the right, which is why only the sign of Way differs.
        Fan.Play("open");
        Board.MoveIn(-Way, 0, EntranceTime);
        foreach (var (i, tile) in Tiles.Children.Index())
        {
            tile.MoveIn(Way, 0, EntranceTime).Ease(Ease.OutBack).Delay(i * TileDelay);
        }
    }

    /// <summary>What depends on the time alone.</summary>
    private IEnumerable<Wait> Check()
    {
        for (; ; )
        {
            LoginPopup.CheckAnnouncementNotify();
            LoginPopup.CheckTourmanetNotify();
            LoginPopup.CheckGiftingCountNotify();
            CheckOffers();
            CheckDailyCoin();
            Calendar.SetNotify(IngameManager.instance.attendanceManager.IsGiftWaiting ? 1 : 0);
            WriteTiles();
            // This pause hands control back; without it the endless loop would never let anything
            // else run. Everything above is therefore repeated about three times a second and
            // should stay cheap.
            yield return CheckTime;
        }
    }

    /// <summary>The guild's chest of the day is full again.</summary>
    private static void CheckDailyCoin()
    {
        // Asks only while the badge count is 0 and the bonus time has passed, so a count that is
        // already up does not set off the check on every pass.
        if (NotificationManager.instance.THGDailyCoinBonusCount == 0 && Player.TsDailyCoinBonus < Data.CurrentMillitime)
        {
            LoginPopup.CheckTHGNotify();
        }
    }

    private void CheckOffers()
    {
        // One flag decides both the bundle button and the two offers that must be bought. The
        // weekly and monthly gem packs are claims, so they are marked even while nothing is sold.
        bool isSelling = Bundle.IsVisible = IAPManager.IsSelling;
        shopNotification.IsFirstIAPReady = isSelling && Player.FirstIAPOffer.isCanShowFirstIAPOffer;
        shopNotification.IsWeeklyGemPackReady = Player.WeeklyGemPack.isCanClaim;
        shopNotification.IsMonthlyGemPackReady = Player.MonthlyGemPack.isCanClaim;
        // CurrentId must still point into the table: with three bundles 0 to 2 count, and at 3
        // there is none left to offer.
        shopNotification.IsSpecialBundleReady = isSelling && Data.SpecialBundle.IsRunning && Player.UserSpecialBundle.CurrentId < Config.specialBundleItems.Length;
    }

    /// <summary>
    /// Rewritten on every pass of Check, so changed records, a new phase of the tournament or
    /// another language show up without an event of their own.
    /// </summary>
    private void WriteTiles()
    {
        var rank = Config.GetCurrentRankItem(Player.UserStatistic.OldMMR);
        Ranking.Picture = Runtime.Content.Picture(rank.Spr);
        // The picture follows the rating at once, but the rank's name waits for enough ranked
        // hands. If winAfterMMR were 10, a player with 4 would read "4/10", and the name from the
        // tenth on.
        Ranking.SubText = Player.UserStatistic.RankBattleCount >= Config.winAfterMMR
            ? LocalizationManager.GetText(rank.NameKey)
            : LocalizationManager.GetText("home_ranking_new", ("hands", $"{Player.UserStatistic.RankBattleCount}/{Config.winAfterMMR}"));
        Tournament.SubText = TournamentLine(Data.Tournament);
        Guild.SubText = LocalizationManager.GetText(Config.GetChildHunterGuildItem(Player.UserHunterGuild.PigSkin).TitleKey);
    }

    /// <summary>
    /// The order of the cases matters. A registered player in the announced phase gets the start
    /// time before the open registration is considered. While it runs, an open registration wins
    /// over the plain "runs" line. An announced tournament that the player has not joined and whose
    /// registration is not open falls through to "soon".
    /// </summary>
    private static string TournamentLine(EventWindow tournament) => tournament.Phase switch
    {
        EventPhase.Coming => LocalizationManager.GetText("home_tournament_opens", ("time", TimeOf(tournament.Watch))),
        EventPhase.Announced when Player.UserTournamentInfo.RegisterCount != TournamentRules.NotRegistered =>
            LocalizationManager.GetText("home_tournament_joined", ("time", TimeOf(tournament.Start))),
        EventPhase.Announced or EventPhase.Running when TournamentState.Now.Step == TournamentStep.Register => LocalizationManager.GetText("home_tournament_open"),
        EventPhase.Running => LocalizationManager.GetText("home_tournament_runs"),
        _ => LocalizationManager.GetText("home_tournament_soon"),
    };

    /// <summary>By the player's clock; with the day, if the clock will have shown that time before.</summary>
    private static string TimeOf(long server) =>
        server - Data.CurrentMillitime < TimeSpan.FromDays(1).TotalMilliseconds ? $"{CustomDateTime.HereAt(server):HH:mm}" : TournamentInfoController.Write(server);
}
