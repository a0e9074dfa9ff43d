using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Friends, requests to become one, and blocked players. What the client holds changes only when the server has agreed.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>The old lists of friends and blocked players stay until the answer comes. Blocked players must not be heard meanwhile.</summary>
    public void GetPlayerFriend(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        AskFriends(OperationCode.GetPlayerFriend, new() { [FriendKey.UserId] = Me.UserId }, TakeFriends, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void GetPlayerBlock(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        AskFriends(OperationCode.GetPlayerBlock, new() { [FriendKey.UserId] = Me.UserId }, TakeBlocked, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void AddFriend(string friendUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Relate(OperationCode.AddFriend, friendUserId, r => SetFriend(friendUserId, StatusIn(r)), onCallbackSuccess, onCallbackError, retryTime);

    public void AcceptFriend(string friendUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Relate(OperationCode.AcceptFriend, friendUserId, r => SetFriend(friendUserId, StatusIn(r)), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>Also takes back the player's own request.</summary>
    public void UnFriend(string friendUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Relate(OperationCode.UnFriend, friendUserId, _ => RemoveFriend(friendUserId), onCallbackSuccess, onCallbackError, retryTime);

    public void DenyFriend(string friendUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Relate(OperationCode.DenyFriend, friendUserId, _ => RemoveFriend(friendUserId), onCallbackSuccess, onCallbackError, retryTime);

    public void AddBlock(string blockUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Relate(OperationCode.AddBlock, blockUserId, r => Block(ReadBlocked(r, blockUserId)), onCallbackSuccess, onCallbackError, retryTime);

    public void UnBlock(string blockUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Relate(
        OperationCode.UnBlock,
        blockUserId,
        _ =>
        {
            Data.BlockItemDic.Remove(blockUserId);
            Data.OnUpdateBlockDic?.Invoke();
        },
        onCallbackSuccess,
        onCallbackError,
        retryTime);

    /// <summary>Fills <see cref="DataCenter.FriendsFind"/> with players whose name has the keyword in it.</summary>
    public void FindFriend(string keyword, int skip, int limit, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Data.FriendsFind.Clear();
        var wish = new Dictionary<byte, object?> { [FriendKey.Keyword] = keyword, [FriendKey.Skip] = skip, [FriendKey.Limit] = limit };
        AskFriends(OperationCode.FindFriend, wish, TakeFound, onCallbackSuccess, onCallbackError, retryTime);
        FabricTrackingManager.CustomEvent(nameof(FindFriend), ("KeyWord", keyword));
    }

    private void Relate(
        OperationCode code, string otherId, AnswerCallback apply, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime)
    {
        AskFriends(code, new() { [FriendKey.UserId] = Me.UserId, [FriendKey.OtherId] = otherId }, apply, onSuccess, onError, retryTime);
        FabricTrackingManager.CustomEvent(code.ToString(), ("UserId", Me.UserId));
    }

    /// <param name="apply">Runs only when the feature has agreed: a refused request must not show as a friend.</param>
    private void AskFriends(
        OperationCode code, Dictionary<byte, object?> parameters, AnswerCallback apply, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime, bool isShowLoading = true) =>
        Send(new(code, parameters)
        {
            IsShowLoading = isShowLoading,
            RetryTime = retryTime,
            Apply = r =>
            {
                if (r.Result == 0)
                {
                    apply(r);
                }
            },
            OnSuccess = onSuccess,
            OnError = onError ?? NobodyHears,
        });

    private static FriendStatus StatusIn(CustomOperationResponse response) => (FriendStatus)response.ScriptData!.GetByte(FriendKey.Status);

    private static void RemoveFriend(string id)
    {
        if (Data.FriendDic.Remove(id, out var friend))
        {
            friend.Status = FriendStatus.Who;
        }
    }

    private static void TakeFriends(CustomOperationResponse response)
    {
        var rows = (response.ScriptData!.GetObjects(FriendKey.Players) ?? []).OfType<object?[]>().Where(static r => r.Length > 2)
            .Select(static r => (Id: WireValue.Of<string>(r[0]), Status: (FriendStatus)WireValue.Of<byte>(r[1]), CanDelete: WireValue.Of<bool>(r[2]))).ToArray();
        Data.FriendDic.Clear();

        // Who was found before a lost link still stands in the search.
        Data.FriendsFind.ForEach(static f => f.Status = FriendStatus.Who);
        foreach (var (id, status, canDelete) in rows)
        {
            SetFriend(id, status, canDelete);
        }

        NotificationManager.instance.FriendCount = rows.Count(static r => r.Status == FriendStatus.NotAccept);
        Data.OnUpdateFriendDic?.Invoke();
    }

    private static void TakeFound(CustomOperationResponse response)
    {
        // While the player types, several searches can be under way: each answer replaces the whole list.
        Data.FriendsFind.Clear();
        foreach (string id in (response.ScriptData!.GetObjects(FriendKey.Players) ?? []).OfType<string>().Where(static id => id != Me.UserId))
        {
            // A friend who is found keeps the row that the list of friends has.
            var found = Data.FriendDic.GetValueOrDefault(id) ?? new FriendItem { UserId = id, Status = FriendStatus.Who };
            found.UserUnit ??= Cache.userUnitCache.GetValueOrDefault(id)?.Data;
            Data.FriendsFind.Add(found);
        }

        Data.OnUpdateFriendsFind?.Invoke();
    }

    private static void TakeBlocked(CustomOperationResponse response)
    {
        var rows = ReadBlocked(response);
        Data.BlockItemDic.Clear();
        Block(rows);
    }

    /// <summary>Rows of id and time. An older server tells only the ids, or nothing of the one that was just blocked.</summary>
    private static (string Id, long TsCreate)[] ReadBlocked(CustomOperationResponse response, params string[] usual)
    {
        var rows = response.ScriptData!.GetObjects(FriendKey.Blocked) ?? response.ScriptData.GetObjects(FriendKey.Players) ?? usual;
        return [.. rows.Select(static r => r switch
        {
            string id => (id, 0L),
            object?[] { Length: > 1 } row => (WireValue.Of<string>(row[0]), WireValue.Long(row[1])),
            _ => ("", 0L),
        }).Where(static r => r.Item1.Length > 0)];
    }

    private static void Block((string Id, long TsCreate)[] rows)
    {
        foreach (var (id, tsCreate) in rows.Where(static r => r.TsCreate > 0 || !Data.BlockItemDic.ContainsKey(r.Id)))
        {
            var role = Cache.userUnitCache.GetValueOrDefault(id)?.Data?.UserRole;
            Data.BlockItemDic[id] = new BlockItem { UserId = id, TsCreate = tsCreate, UserRole = role ?? UserRole.User };
        }

        Data.OnUpdateBlockDic?.Invoke();
    }

    private void ChangeFriend(CustomParameter e)
    {
        var (status, id) = ((FriendStatus)e.Need<byte>(FriendKey.Status), e.Need<string>(FriendKey.OtherId));
        if (status != FriendStatus.Who)
        {
            NotificationManager.instance.FriendCount++;
            bool isNew = !Data.FriendDic.TryGetValue(id, out var known);
            if (known?.Status == FriendStatus.NotOk && status == FriendStatus.Ok)
            {
                // The other one agreed, or had asked too, while the player still reads of the request.
                FloatingTextController.Correct("popup_add_friend", "popup_accept_request");
            }

            SetFriend(id, status);
            if (isNew && status == FriendStatus.Ok)
            {
                GetUserOnlineStatus([id]);
            }
        }
        else if (Data.FriendDic.TryGetValue(id, out var friend))
        {
            friend.Status = status;
            if (friend.CanDelete)
            {
                Data.FriendDic.Remove(id);
            }
        }

        Data.OnUpdateFriendDic?.Invoke();
    }

    /// <summary>Notes how the player and another one now stand to each other. A player who was just found keeps the row that the screen shows.</summary>
    private static void SetFriend(string id, FriendStatus status, bool canDelete = true)
    {
        if (!Data.FriendDic.TryGetValue(id, out var friend))
        {
            friend = Data.FriendsFind.Find(f => f.UserId == id) ?? new FriendItem { UserId = id };
            friend.CanDelete = true;
            Data.FriendDic[id] = friend;
        }

        friend.CanDelete &= canDelete;
        friend.Status = status;
    }
}
