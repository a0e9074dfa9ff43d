using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What the client shows about other players.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Seconds for which a record counts as fresh.</summary>
    private const double RecordLife = 1800;

    private static readonly byte[] KeptWhenAbsent = [Code.UserRole, Code.AvatarFrame, Code.UserBadgeEquip];

    /// <summary>The keys of the shared record that a profile changes only when it has them.</summary>
    private static readonly RecordMap<UserUnit> ProfileExtras = new RecordMap<UserUnit>()
        .And(UserUnit.Keys.Where(static k => KeptWhenAbsent.Contains(k.Key)))
        .Record(Code.UserCurrency, static u => u.UserCurrency, new RecordMap<UserCurrency>().And(UserCurrency.Keys.Where(static k => k.Key is Code.Gem or Code.PigSkin)));

    /// <summary>Asks where these players are; friends among them take it over.</summary>
    public void GetUserOnlineStatus(
        IReadOnlyList<string> userIdLst,
        AnswerCallback? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1,
        int window = DoubleTaps.UsualWindow) =>
        SendOperationRequest(
            new(OperationCode.GetUserOnlineStatus, new() { [Code.UserIds] = userIdLst.ToArray() }),
            false,
            response =>
            {
                TakeOnlineStatus(userIdLst, response.ScriptData?.GetObjects(Code.OnlineStatuses) ?? []);
                onCallbackSuccess?.Invoke(response);
            },
            onCallbackError,
            retryTime,
            window);

    /// <summary>
    /// The record of a player, which everybody shares: at once, if need be with nothing but the id, and complete when the answer
    /// comes. Ask as often as you like, a fresh record costs no request.
    /// </summary>
    public UserUnit GetUserUnitFromUserId(string userId, int retryTime = 1)
    {
        var entry = Cache.EntryOf(userId);
        var unit = entry.Data!;
        if (entry.IsExpire())
        {
            entry.SetTimeOut(RecordLife);
            Send(new(OperationCode.GetUserUnitByUserId, new() { [Code.UserId] = userId })
            {
                RetryTime = retryTime,
                Apply = r => TakeRecord(r, entry, unit),

                // The next call tries again and fills the same record, because rows may be following it.
                OnError = _ => entry.SetTimeOut(-1),
            });
        }

        return unit;
    }

    /// <summary>A player's profile; nobody is called when there is none.</summary>
    public void GetUserBaseFromUserId(string userId, bool getRankMMR = false, Action<UserBase>? callback = null, int retryTime = 1) => SendOperationRequest(
        new(OperationCode.GetUserBaseByUserId, new() { [Code.UserId] = userId, [Code.RankMMR] = getRankMMR }),
        false,
        response =>
        {
            if (response.Result == 0)
            {
                var profile = new UserBase { UserId = userId };
                UserBase.Keys.Merge(profile, response.ScriptData!.Parameters);
                TakeProfile(profile, response.ScriptData);
                callback?.Invoke(profile);
            }
        },
        retryTime: retryTime);

    private static void TakeRecord(CustomOperationResponse response, CacheItem<UserUnit> entry, UserUnit unit)
    {
        if (response.Result == 0)
        {
            UserUnit.Keys.Merge(unit, response.ScriptData!.Parameters);
            entry.SetTimeOut(RecordLife);
            ChangeBlockedRole(unit);
        }
    }

    private static void TakeProfile(UserBase profile, CustomParameter told)
    {
        if (told.ContainsKey(Code.UserRole))
        {
            ChangeBlockedRole(profile);
        }

        if (!Cache.userUnitCache.TryGetValue(profile.UserId, out var entry) || entry.Data is not { } unit)
        {
            return;
        }

        entry.SetTimeOut(RecordLife);
        (unit.DisplayName, unit.UserAvatar.AvatarType, unit.UserAvatar.Value) = (profile.DisplayName, profile.UserAvatar.AvatarType, profile.UserAvatar.Value);
        (unit.UserCurrency.Coin, unit.UserTournamentInfo.Chip, unit.UserSex) = (profile.UserCurrency.Coin, profile.UserTournamentInfo.Chip, profile.UserSex);
        (unit.UserVip.Exp, unit.UserVip.TsExpired, unit.UserTitle) = (profile.UserVip.Exp, profile.UserVip.TsExpired, profile.UserTitle);
        (unit.TsLastSeen, unit.IsOnline) = (profile.TsLastSeen, profile.IsOnline);
        ProfileExtras.Merge(unit, told.Parameters);
    }

    /// <summary>Staff can't be silenced, so the list of blocked players has to know the roles.</summary>
    private static void ChangeBlockedRole(UserUnit unit)
    {
        if (Data.BlockItemDic.TryGetValue(unit.UserId, out var blocked) && blocked.UserRole != unit.UserRole)
        {
            blocked.UserRole = unit.UserRole;
            Data.OnUpdateBlockDic?.Invoke();
        }
    }

    private static void TakeOnlineStatus(IReadOnlyList<string> ids, object?[] rows)
    {
        foreach (var (id, row) in ids.Zip(rows))
        {
            if (Data.FriendDic.TryGetValue(id, out var friend))
            {
                ReadOnlineStatus(friend.UserOnlineStatus, WireValue.Row(row, 1));
                friend.OnUpdateUserOnlineStatus?.Invoke();
            }
        }
    }

    internal static void ReadOnlineStatus(UserOnlineStatus status, object?[] row)
    {
        var place = (OnlineStatus)WireValue.Int(row[0]);
        if (place == OnlineStatus.Offline)
        {
            status.TsLastSeen = WireValue.Long(WireValue.Row(row, 2)[1]);
        }
        else if (place is OnlineStatus.OnlineInRoomAsPlayer or OnlineStatus.OnlineInRoomAsLooker)
        {
            WireValue.Row(row, 6);
            (status.RoomId, status.Password, status.GameMode, status.GamePlayMode, status.Coin, status.IsRank) = (
                WireValue.Int(row[1]),
                row[2] as string ?? "",
                (ThirteenCardGameMode)WireValue.Int(row[3]),
                (ThirteenCardGamePlayMode)WireValue.Int(row[4]),
                WireValue.Long(row[5]),
                row.Length > 6 ? WireValue.Of<bool>(row[6]) : status.IsRank);
        }

        status.OnlineStatus = place;
    }

    private static readonly byte[] Shown = [Code.UserAvatar, Code.DisplayName, Code.AvatarFrame, Code.UserTitle, Code.UserRole, Code.UserBadgeEquip, Code.UserTournamentInfo];

    /// <summary>What can change of another player while one looks at him.</summary>
    private static readonly RecordMap<UserUnit> OtherRecord = new RecordMap<UserUnit>()
        .And(UserUnit.Keys.Where(static k => Shown.Contains(k.Key)))
        .Bool(Code.IsOnline, static u => u.IsOnline, static (u, v) =>
        {
            u.TsLastSeen = v ? u.TsLastSeen : Data.CurrentMillitime;
            u.IsOnline = v;
        });

    private static void ChangeOtherRecord(CustomParameter e)
    {
        if (e.GetString(Code.UserId) is { } id && Cache.userUnitCache.TryGetValue(id, out var entry) && entry.Data is { } unit)
        {
            OtherRecord.Merge(unit, e.Parameters);
        }
    }
}
