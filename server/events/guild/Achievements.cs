/*
 * Pays one achievement level per claim: Claim finds the first level of the group that is not in
 * the player's Done list, checks it against the group's number from Counters, notes it and gives
 * the reward.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Pays the levels of the achievements, one after the other.</summary>
internal sealed class Achievements(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [new(OperationCode.ReceiveAchievementGift, Claim)];

    /// <summary>In the order of the table.</summary>
    private long[] Counters(Account account)
    {
        var (done, statistic) = (account.Read(PlayerRecords.Achievement), account.Read(PlayerRecords.Statistic));
        // The position is the achievement's id, so the order must follow the rows of the table; an
        // id past the end counts as 0.
        return [done.Vessok, done.CatchPig, done.GoWhite, done.BattleCount, done.FirstWin, done.GainCoin, done.SpendGem, done.TournamentWin, statistic.IsPlaced ? done.HighestMMR : 0];
    }

    private void Claim(Request request)
    {
        var (account, id, level, hasWatched) = (request.Account, request.Get<int>(Key.MainId), request.Get<int>(Key.ChildId), request.Get<bool>(Key.X2));
        var group = Server.Get<Configuration>().Rows(ConfigGameType.AchievementConfigVersion, MainAchievementItem.Keys).ElementAtOrDefault(id);
        var done = account.Edit(PlayerRecords.Achievement).Done;
        // Done holds pairs of id and ChildId, and the second is compared with the position here,
        // so the table must number the children from 0 in order. With [2, 0] and [2, 1] done,
        // group 2 offers its third child.
        var next = group?.ChildAchievementItems.Where((_, i) => !done.Exists(d => d[0] == id && d[1] == i)).FirstOrDefault();
        // With no group, or all its levels done, next is null and never equals the level.
        if (group is not { IsRepairing: false } || next?.ChildId != level || Counters(account).ElementAtOrDefault(id) < next.ValueToDone)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        }

        done.Add([id, level]);
        int times = hasWatched ? 2 : 1;
        if (hasWatched)
        {
            Server.Get<Videos>().CountWatched(account);
        }

        // A video doubles coins, gems and skins, but not frames and avatar items.
        Server.Get<Gifts>().Give(
            account,
            [
                new(GiftType.Coin, next.CoinReward * times), new(GiftType.Gem, next.GemReward * times), new(GiftType.PigSkin, next.PigSkinReward * times),
                .. next.AvatarFrameItemsReward.Select(static f => new Gift(GiftType.AvatarFrame, f)), .. next.SelectAvatarItemsReward.Select(static a => new Gift(GiftType.AvatarItem, a)),
            ],
            $"Achievement {id}-{level}");
        account.TellParts(Key.UserAchievement);
        request.Answer(0, account.Changes.ToFly());
    }
}
