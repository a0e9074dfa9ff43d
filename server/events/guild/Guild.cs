/*
 * Takes pig skins for the guild and pays by rank. TurnIn adds the skins to the total in the quest
 * record and pays for the ranks reached by it, PayDay pays the coins of the present rank once a
 * day, and Total answers with what the top lists have counted. The rank is not stored here: both
 * paying methods ask Privileges for it.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The hunter guild: pig skins that are turned in raise the rank, and each rank pays once, and more a day.</summary>
internal sealed class Guild(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.TurnInPigSkin, TurnIn),
        new(OperationCode.ReceiveDailyCoinBonus, PayDay),
        new(OperationCode.GetStats, Total, IsForViewers: true),
    ];

    private void TurnIn(Request request)
    {
        var (account, privileges) = (request.Account, Server.Get<Privileges>());
        var ranks = Server.Get<Configuration>().Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys).SelectMany(static t => t.ChildHunterGuildItems).ToArray();

        // What the last rank does not need stays with the player.
        int left = ranks.Max(static r => r.TotalPsRequireToTurnIn) - account.Read(PlayerRecords.Quest).GuildPigSkin;
        // With 1000 needed for the last rank and 980 turned in, a request for 50 takes 20. At 1000
        // nothing is left, and the request is refused.
        int amount = Math.Min(request.Int(Key.PigSkin, 1, SharedRules.MostTurnedIn), left);
        if (amount <= 0)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        }

        // Read before the total grows, since the ranks to be paid are those above this one, up to
        // the rank read afterwards.
        int before = privileges.HunterRankOf(account).HunterRankLevel;
        if (!account.Pay(CurrencyType.PigSkin, amount, "Guild"))
        {
            // The client thought that there was enough.
            request.Answer((short)PlayerInfomationErrorCode.UserNotEnoughtPigSkin, OwnRecord.Parts(account, Key.UserCurrency, Key.UserHunterGuild));
            return;
        }

        account.Edit(PlayerRecords.Quest).GuildPigSkin += amount;
        account.TellParts(Key.PigSkin, Key.UserHunterGuild);
        int after = privileges.HunterRankOf(account).HunterRankLevel;
        foreach (var rank in ranks)
        {
            // One turn-in can pass several ranks, and each of them is paid: going from 3 to 5 pays
            // 4 and 5.
            if (rank.HunterRankLevel > before && rank.HunterRankLevel <= after)
            {
                Server.Get<Gifts>().Give(account, RewardsOf(rank), $"GuildRank {rank.HunterRankLevel}");
            }
        }

        privileges.Update(account);

        // All that the client reads there; the rest follows.
        request.Answer(0, account.Changes.ToFly(Key.PigSkin, Key.UserHunterGuild, Key.UserEnergy));
    }

    private static IEnumerable<Gift> RewardsOf(ChildHunterGuildItem rank) =>
    [
        new(GiftType.Coin, rank.CoinReward), new(GiftType.Gem, rank.GemReward), new(GiftType.PigSkin, rank.PigSkinReward),
        .. rank.AvatarFrameItemsReward.Select(static id => new Gift(GiftType.AvatarFrame, id)), .. rank.SelectAvatarItemsReward.Select(static id => new Gift(GiftType.AvatarItem, id)),
    ];

    private void PayDay(Request request)
    {
        var account = request.Account;
        // The field holds the time until which the bonus is used up, not when it was taken. It is
        // set to the start of tomorrow below, and the hours command moves it back.
        if (account.Read(PlayerRecords.Reward).TsDailyCoinBonus >= Server.Clock.Now)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.TimeInvalid);
        }

        account.Edit(PlayerRecords.Reward).TsDailyCoinBonus = Server.Clock.Tomorrow;
        account.TellParts(Key.TsDailyCoinBonus);
        // A rank with a negative number pays 0 instead of taking coins away.
        Server.Get<Gifts>().AddCurrency(account, CurrencyType.Coin, Math.Max(0, Server.Get<Privileges>().HunterRankOf(account).DailyGoldRefresh), "GuildDay");
        request.Answer(0, account.Changes.ToFly());
    }

    /// <summary>How many pig skins and coins the player has ever won.</summary>
    private void Total(Request request)
    {
        var won = Server.Get<TopLists>();
        request.Answer(0, new() { [Key.TotalPigSkin] = won.PigSkinsOf(request.Account), [Key.GainCoin] = won.CoinsOf(request.Account) });
    }
}
