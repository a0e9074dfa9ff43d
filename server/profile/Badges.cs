using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Gives players the badges that they have earned, those of their ranks in the hunter guild and those for what they have done, and lets them wear some.</summary>
internal sealed class Badges(GameServer server) : Feature(server)
{
    /// <summary>By number in the catalogue; its texts tell the players the same. The others are rewards of events.</summary>
    private static readonly (int Badge, Func<AchievementRecord, bool> IsEarned)[] Deeds =
    [
        (15, static a => a.FirstWin >= 1),
        (16, static a => a.FirstWin >= 10),
        (17, static a => a.FirstWin >= 100),
        (18, static a => a.TournamentWin >= 20),
        (19, static a => a.CatchPig >= 20),
        (20, static a => a.Vessok >= 50),
        (21, static a => a.GoWhite >= 1),
        (22, static a => a.HighestMMR >= 1_240),
        (23, static a => a.BattleCount >= 100),
        (24, static a => a.GainCoin >= 1_000_000),
        (25, static a => a.GainCoin >= 10_000_000),
        (26, static a => a.GainCoin >= 100_000_000),
        (27, static a => a.GainCoin >= 300_000),
        (28, static a => a.GainCoin >= 1_000_000_000),
        (29, static a => a.SpendGem >= 500),
        (33, static a => a.HighestMMR >= 2_010),
        (34, static a => a.BattleCount >= 2_000),
    ];

    /// <summary>The numbers of all badges for deeds.</summary>
    internal static IEnumerable<int> ForDeeds => Deeds.Select(static d => d.Badge);

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.EquipUserBadge, Equip)];

    /// <summary>Computer players have earned some badges, and wear those that they like best.</summary>
    public override IReadOnlyList<Outfit> Outfits =>
    [
        // Most are somewhere at the beginning of the guild, few have come far.
        new("guild", (account, random) =>
        {
            var guild = Guild;
            int rank = (int)(guild.Length * Math.Pow(random.NextDouble(), 2));
            account.Edit(PlayerRecords.Quest).GuildPigSkin = Math.Max(account.Read(PlayerRecords.Quest).GuildPigSkin, guild[rank].TotalPsRequireToTurnIn);
            Award(account, guild);
        }),

        // Nobody has turned in more pig skins than were ever won.
        new("guild_won", (account, _) =>
        {
            long missing = account.Read(PlayerRecords.Quest).GuildPigSkin + account[CurrencyType.PigSkin] - Server.Get<TopLists>().PigSkinsOf(account);
            if (missing > 0)
            {
                account.ChangeBalance(CurrencyType.PigSkin, missing, "Outfit");
                account.Pay(CurrencyType.PigSkin, missing, "Guild");
            }
        }),
        new("badges", static (account, random) =>
        {
            Award(account, []);
            int[] earned = [.. account.Read(PlayerRecords.Owned).Badges];
            random.Shuffle(earned);
            int[] worn = account.Edit(PlayerRecords.Profile).Badges;
            earned.AsSpan(0, random.Next(Math.Min(earned.Length, worn.Length) + 1)).CopyTo(worn);
        }),
    ];

    private ChildHunterGuildItem[] Guild =>
        [.. Server.Get<Configuration>().Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys).SelectMany(static tier => tier.ChildHunterGuildItems)];

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (Award(account, Guild))
        {
            reply[PlayerParameterCode.OwnedBadges] = OwnRecord.Parts(account, PlayerParameterCode.OwnedBadges)[PlayerParameterCode.OwnedBadges];
        }
    }

    public override void OnMinute()
    {
        var guild = Guild;
        foreach (var account in Server.Online.Where(a => Award(a, guild)))
        {
            account.TellParts(PlayerParameterCode.OwnedBadges);
        }
    }

    /// <summary>A badge that is worn in another slot moves here.</summary>
    private void Equip(Request request)
    {
        var (slot, badge) = (request.Get<byte>(PlayerParameterCode.BadgeSlot), request.Get<int>(PlayerParameterCode.ChildId));
        if (slot >= BadgeSlot.Count)
        {
            throw Request.Malformed();
        }

        if (badge != BadgeSlot.Empty && !CanWear(request.Account, badge))
        {
            request.Answer((short)PlayerInfomationErrorCode.ItemInvalid);
            return;
        }

        var profile = request.Account.Edit(PlayerRecords.Profile);
        profile.Badges = [.. profile.Badges.Select((worn, i) => i == slot ? badge : worn == badge ? BadgeSlot.Empty : worn)];
        request.Answer(0, OwnRecord.Parts(request.Account, PlayerParameterCode.UserBadgeEquip));
        Server.Get<Presence>().TellOthers(request.Account, OwnRecord.Parts(request.Account, PlayerParameterCode.UserBadgeEquip));
    }

    private bool CanWear(Account account, int badge) => Server.Get<Configuration>().Read(ConfigGameType.BadgeItemConfigVersion2, document => document.Rows("Content").Any(r =>
        r.Int("Id") == badge && r.Bool("IsRepairing") != true && (r.Bool("IsFree") == true || Looks.Owns(account, o => o.Badges.Contains(badge)))));

    private static bool Award(Account account, ChildHunterGuildItem[] guild)
    {
        var deeds = account.Read(PlayerRecords.Achievement);
        int skins = account.Read(PlayerRecords.Quest).GuildPigSkin;

        // The first rank is everybody's, and worth no badge.
        var ranks = guild.Where(rank => rank.TotalPsRequireToTurnIn > 0 && rank.TotalPsRequireToTurnIn <= skins).Select(static rank => rank.BadgeId);
        int[] earned = [.. Deeds.Where(d => d.IsEarned(deeds)).Select(static d => d.Badge).Concat(ranks).Except(account.Read(PlayerRecords.Owned).Badges)];
        if (earned.Length == 0)
        {
            return false;
        }

        account.Edit(PlayerRecords.Owned).Badges.UnionWith(earned);
        return true;
    }
}
