/*
 * Answers two look-ups of a player by id: a small card, and a profile that starts as that card and
 * gains more entries. Both operations go through Answer, which finds the account and hands it to
 * the builder it was given. The builders take ready entries from OwnRecord.Parts and then add or
 * replace some by key, so the later write to a key wins.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What players see of each other.</summary>
internal sealed class Profiles(GameServer server) : Feature(server)
{
    private const int NoPlace = -1;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.GetUserUnitByUserId, r => Answer(r, Card), IsForViewers: true),
        new(OperationCode.GetUserBaseByUserId, r => Answer(r, a => Profile(a, r.Get(Key.RankMMR, false))), IsForViewers: true),
    ];

    /// <summary>
    /// The request is answered on either path, with the map under code 0 or with an error alone.
    /// The account is found first, so tell never gets null.
    /// </summary>
    private void Answer(Request request, Func<Account, Dictionary<byte, object?>> tell)
    {
        if (Server.Accounts.Find(request.PlayerId(Key.UserId)) is { } account)
        {
            request.Answer(0, tell(account));
            return;
        }

        request.Answer((short)FriendErrorCode.UserDoesNotExists);
    }

    /// <summary>What stands beside a player's portrait.</summary>
    private Dictionary<byte, object?> Card(Account account)
    {
        var presence = Server.Get<Presence>();
        var card = OwnRecord.Parts(account, Key.DisplayName, Key.UserAvatar, Key.UserRole, Key.UserTitle, Key.UserBadgeEquip);
        card[Key.UserCurrency] = new Dictionary<byte, object?> { [Key.Coin] = account[CurrencyType.Coin] };
        var tournament = account.Read(PlayerRecords.Tournament);
        card[Key.UserTournamentInfo] = new Dictionary<byte, object?> { [Key.Chip] = tournament.Chip, [Key.Point] = tournament.Point };
        card[Key.UserVip] = new Dictionary<byte, object?> { [Key.Exp] = (int)account[CurrencyType.VipExp] };

        // A byte here, unlike in a player's own record.
        card[Key.AvatarFrame] = (byte)account.Read(PlayerRecords.Profile).AvatarFrame;
        card[Key.IsOnline] = presence.IsOnline(account);
        card[Key.TsLastSeen] = presence.LastSeen(account);
        return card;
    }

    private Dictionary<byte, object?> Profile(Account account, bool hasPlace)
    {
        var profile = Card(account);
        // Card put this map there, so the cast holds, and writing to it changes the profile in
        // place. Its Coin entry stays beside the two new ones.
        var currency = (Dictionary<byte, object?>)profile[Key.UserCurrency]!;
        (currency[Key.Gem], currency[Key.PigSkin]) = ((int)account[CurrencyType.Gem], (int)account[CurrencyType.PigSkin]);
        foreach (var (key, value) in OwnRecord.Parts(account, Key.UserStatistic, Key.UserHunterGuild))
        {
            profile[key] = value;
        }

        // A place of -1 goes out both when the request didn't ask for one and when PlaceOf finds
        // no rating above 0.
        var statistic = (Dictionary<byte, object?>)profile[Key.UserStatistic]!;
        (statistic[Key.OldMMR], statistic[Key.RankMMR]) = (account.Read(PlayerRecords.Statistic).OldMMR, hasPlace ? PlaceOf(account) : NoPlace);
        return profile;
    }

    /// <summary>On the board of ratings, from 0; -1 without a rating.</summary>
    public int PlaceOf(Account account) => account[CurrencyType.MMR] <= 0 ? NoPlace : Server.Get<Boards>().PlaceOf(account, BoardType.MMR);
}
