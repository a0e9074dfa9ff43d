/*
 * Names the byte keys under which a player's data travels in the maps of requests, replies and
 * events; there are only constants here, with no state and no calls. Sender and receiver must
 * agree on the numbers, since a key travels as its bare value. A number has to be unique only
 * within one map, so a nested record, or a key class such as RoomKey or ShopKey, can use it again
 * with another meaning. The compiler copies constants into the code that uses them, so whatever
 * refers to a changed number must be built again.
 */
namespace Velmora.Protocol;

/// <summary>The keys of a player's record in replies and events; a nested record travels as a map under its own key.</summary>
public static class PlayerParameterCode
{
    /// <summary>The result of the feature in every reply: 0 is success.</summary>
    public const byte Result = 0;

    /// <summary>
    /// The record starts at 20 and leaves 1 to 19 unnamed. PuzzleKey relies on that: its Time,
    /// Best, OwnBest and Place, 1 to 4, stand beside the player's records in one answer without a
    /// clash.
    /// </summary>
    public const byte UserId = 20;
    public const byte DisplayName = 21;
    public const byte UserAvatar = 22;
    public const byte UserCurrency = 23;
    /// <summary>
    /// Inside this class the plain name means this constant, not the enum UserRole. An absent entry
    /// must not be read as the enum's default, because 0 is Administrator.
    /// </summary>
    public const byte UserRole = 24;
    public const byte UserTitle = 25;
    public const byte UserVip = 26;
    public const byte UserSex = 27;
    public const byte TsBirthday = 28;
    public const byte Bio = 29;
    public const byte City = 30;
    public const byte Username = 31;
    public const byte UserExternal = 32;
    public const byte UserPhoneNumber = 33;
    public const byte UserEmail = 34;
    public const byte TsLastUpdate = 36;
    public const byte UserBan = 38;
    /// <summary>
    /// A chat line carries its portrait under ChatKey.AvatarType and ChatKey.AvatarValue, 43 and
    /// 44, which are Exp and GoldCard here, so the two sets of keys can't be exchanged.
    /// </summary>
    public const byte AvatarType = 39;
    public const byte Value = 40;
    /// <summary>
    /// The key of a balance can't be computed from CurrencyType. Adding 41 works for Coin (0) and
    /// Gem (1), but PigSkin (2) would give 43, which is Exp, while its key is 45.
    /// </summary>
    public const byte Coin = 41;
    public const byte Gem = 42;
    public const byte Exp = 43;
    public const byte GoldCard = 44;
    public const byte PigSkin = 45;
    public const byte TsExpired = 46;
    public const byte GoogleId = 47;
    public const byte FacebookId = 48;
    public const byte DeviceId = 49;
    public const byte IsConfirmed = 50;
    public const byte PinCode = 51;
    public const byte BanNormal = 52;
    public const byte BanChat = 53;
    public const byte IsBan = 54;
    /// <summary>
    /// Same number as ReportKey.Reason, but not as RoomKey.Reason: that is 56, which is Password in
    /// this class.
    /// </summary>
    public const byte Reason = 55;
    public const byte Password = 56;
    public const byte Token = 57;
    public const byte Platform = 61;
    public const byte AppVersion = 62;
    public const byte Device = 65;
    public const byte LoginType = 66;
    public const byte NewPassword = 67;
    public const byte Fullname = 74;
    public const byte TsDailyCoinBonus = 75;
    public const byte UserStatistic = 76;
    public const byte VessokCount = 77;
    public const byte HoldPigCount = 78;
    public const byte WinCount = 79;
    public const byte LoseCount = 80;
    public const byte MMR = 81;
    public const byte RankMMR = 82;
    public const byte OldRoomId = 83;
    public const byte CurrentMillitime = 84;
    public const byte OldMMR = 85;
    public const byte UserAchievement = 86;
    public const byte Vessok = 87;
    public const byte CatchPig = 88;
    public const byte GoWhite = 89;
    public const byte BattleCount = 90;
    public const byte FirstWin = 91;
    public const byte ChildId = 92;
    public const byte MainId = 93;
    public const byte UserHunterGuild = 94;
    public const byte UserDailyQuest = 95;
    /// <summary>
    /// From here to 115 the quests go in pairs: an even key, and the next odd one for its IsDone.
    /// LoginD0 has 96 and 97, WinTournamentW2 has 114 and 115. The pattern stops there, as
    /// AllDIsDone at 117 has no partner.
    /// </summary>
    public const byte LoginD0 = 96;
    public const byte LoginD0IsDone = 97;
    public const byte RewardVideoD0 = 98;
    public const byte RewardVideoD0IsDone = 99;
    public const byte CardCountD0 = 100;
    public const byte CardCountD0IsDone = 101;
    public const byte BasicD0 = 102;
    public const byte BasicD0IsDone = 103;
    public const byte FirstWinW0 = 104;
    public const byte FirstWinW0IsDone = 105;
    public const byte WinRankD1 = 106;
    public const byte WinRankD1IsDone = 107;
    public const byte GoWhiteW1 = 108;
    public const byte GoWhiteW1IsDone = 109;
    public const byte VessokD2 = 110;
    public const byte VessokD2IsDone = 111;
    public const byte CatchPigD2 = 112;
    public const byte CatchPigD2IsDone = 113;
    public const byte WinTournamentW2 = 114;
    public const byte WinTournamentW2IsDone = 115;
    public const byte AllDIsDone = 117;
    public const byte TsNextDaily = 118;
    public const byte TsNextWeekly = 119;
    public const byte AchievementProgress = 120;
    public const byte OwnedEmoji = 121;
    public const byte AvatarFrame = 122;
    public const byte X2 = 123;
    public const byte GainCoin = 124;

    /// <summary>All that the player has ever won.</summary>
    public const byte TotalPigSkin = 151;
    /// <summary>
    /// The count goes on from 124, as 151 above stands out of order. Look through the whole list
    /// before taking a number: the compiler accepts two constants of equal value.
    /// </summary>
    public const byte SpendGem = 125;
    public const byte ReferralCode = 128;
    public const byte UserReferralCode = 129;
    public const byte TopWin = 130;
    public const byte TopCoinWin = 131;
    public const byte UserTournamentStatistic = 132;
    public const byte UserTournamentInfo = 133;
    public const byte TsLastRegister = 134;
    public const byte RegisterCount = 135;
    public const byte Chip = 136;
    public const byte Point = 137;

    /// <summary>How often a gem pack was bought.</summary>
    public const byte IAPCount = 138;
    public const byte TsNextTimeRewardVideoCoin = 139;
    public const byte TsNextTimeRewardVideoGem = 140;
    public const byte TournamentWin = 141;
    public const byte HighestMMR = 142;
    public const byte GemPackPurchaseCounts = 143;
    public const byte IsOnline = 144;
    public const byte TsLastSeen = 145;
    public const byte UserIds = 146;
    /// <summary>
    /// ShopKey.Results is 147 too, so one map can't hold both these statuses and what was drawn.
    /// </summary>
    public const byte OnlineStatuses = 147;
    public const byte SystemLanguage = 148;
    public const byte IsRate = 149;
    public const byte Repairing = 150;
    public const byte RankBattleCount = 152;

    // Ranked hands by place and number of players: Rank23 is the second place of three.
    public const byte Rank12 = 154;
    public const byte Rank22 = 155;
    /// <summary>
    /// The keys run on by number of players, then by place: 153 + place + 0, 2 or 5 for two, three
    /// or four players. Rank34 is 153 + 3 + 5 = 161.
    /// </summary>
    public const byte Rank13 = 156;
    public const byte Rank23 = 157;
    public const byte Rank33 = 158;
    public const byte Rank14 = 159;
    public const byte Rank24 = 160;
    public const byte Rank34 = 161;
    public const byte Rank44 = 162;
    public const byte RankGoWhite = 163;
    public const byte RankWinCount = 164;
    public const byte Key = 165;
    /// <summary>
    /// The numbers skipped before this one are in use elsewhere: 166 is ShopKey.LootBoxType and
    /// ReportKey.Type, and 167 to 169 are further keys of ReportKey.
    /// </summary>
    public const byte UserEnergy = 170;
    public const byte MaxEnergy = 171;
    public const byte BonusEnergy = 172;
    public const byte TsNextTimeRewardVideoEnergy = 173;
    public const byte BonusMaxEnergy = 174;
    public const byte BonusRefill = 175;
    public const byte ResetBonusEnergy = 176;
    public const byte TsNextTimeReset = 177;
    public const byte BonusCount = 178;
    public const byte OwnedBadges = 179;
    public const byte TsCoinRefill = 180;

    /// <summary>Of the day, beside <see cref="BonusCount"/>.</summary>
    public const byte VideoCount = 181;
    /// <summary>
    /// Hides the class BadgeSlot within this one; its Count and Empty would need the namespace in
    /// front here.
    /// </summary>
    public const byte BadgeSlot = 184;
    public const byte UserBadgeEquip = 185;
    public const byte UserEventItem = 186;
    public const byte Item = 187;
    public const byte RewardUserEventItems = 188;
    public const byte ItemToday = 189;
    public const byte RewardUserSpecialBundles = 190;
    public const byte UserSpecialBundle = 191;
    public const byte CurrentId = 192;
    public const byte TotalItem = 193;
    public const byte IsShowAnnihilation = 194;
    public const byte UserGifting = 195;
    public const byte GiftingPoint = 196;
    public const byte BanChatDevice = 197;
    public const byte UserLuckyWheel = 198;
    public const byte TsNextTimeFreeSpin = 199;
    /// <summary>
    /// Shares 200 with IsRewardVideo, which belongs to requests. A switch over keys can't have a
    /// case for both, and a log that turns numbers into names must know the direction.
    /// </summary>
    public const byte TsNextTimeRewardSpin = 200;

    /// <summary>In a request: the player has watched a video to its end.</summary>
    public const byte IsRewardVideo = 200;

    public const byte UserPuzzle = 201;
    public const byte TsClose = 202;
    public const byte Trophy = 203;
    public const byte VipCoin = 204;
    /// <summary>
    /// The VIP wheel's keys are split between two classes: ShopKey.WheelField is 205 and
    /// ShopKey.WheelCounters 207, so neither gap around this key is free.
    /// </summary>
    public const byte FreeSpinAmountVipWheel = 206;
    public const byte VipWheel = 208;
    public const byte Attandance = 209;
    public const byte TableSet = 211;
    public const byte UserCurrencyJson = 212;
    public const byte UserSelectAvatarItemJson = 213;
    public const byte UserAvatarFrameItemJson = 214;
    public const byte EventCalendarCheckIn = 215;
    public const byte UTCTimeMilliseconds = 216;
    public const byte NewYearChallenges = 217;
    public const byte SigningKey = 218;
    public const byte EventSpendGems = 219;
    /// <summary>
    /// The features number their results differently: 3 is PlayerDataNull in
    /// MilestoneRewardsReturnCode but Expired in SpendGemsReturnCode. Read key 0 with the enum of
    /// the feature that was asked.
    /// </summary>
    public const byte MilestoneRewards = 220;
    public const byte IsExitsDorvikAccount = 221;
    public const byte TsNextTimeRewardVideoCoinInLobby = 222;
    public const byte AppleId = 223;
    public const byte GoogleUserId = 224;
    public const byte TsNextTimeRewardVideoInHome = 225;
    public const byte IsCanShowFirstIAPOffer = 226;
    public const byte LastTimePurchase = 229;
    public const byte IsWatchAds = 230;
    public const byte WeeklyGemPack = 232;
    public const byte MonthlyGemPack = 234;
    public const byte DailyChest = 235;
    public const byte EstimateMaintenanceTime = 238;

    /// <summary>When an account that was deleted is gone for good, in true UTC.</summary>
    public const byte TsDeletion = 239;

    /// <summary>The server knows made-up accounts from elsewhere, with which the sign-in there can be tried.</summary>
    public const byte HasTestIdentities = 248;

    /// <summary>Proves that the player owns the account elsewhere whose id is sent along.</summary>
    public const byte SignInProof = 249;

    /// <summary>Proves who asks on the web; for one login.</summary>
    public const byte WebCredential = 250;
    /// <summary>
    /// A byte ends at 255, so only one number is left above this one.
    /// </summary>
    public const byte RequestId = 254;
}
