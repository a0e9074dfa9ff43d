/*
 * Keeps the friends, mails, gifts and news in Data, and the cached records of other players, in
 * step with what the server tells. Mails, gifts and news arrive as rows of values, which the Read
 * methods turn into objects or pending changes before anything is stored; a row that cannot be
 * read therefore changes nothing. After a change to one of the lists in Data, its OnUpdate
 * callback tells the screens. Mails and gifts are known by their ids and taken in once, while a
 * news row with a known id overwrites the older one.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What the server tells about other players, and what they and the staff send.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Rows of gifts have grown longer since.</summary>
    private const int ShortestGift = 12;

    /// <summary>
    /// Picks the keys of UserUnit that OtherRecord takes over; the rest are left out of that map.
    /// Static fields get their values in the order they are written, so this one has to stay above
    /// OtherRecord, whose filter reads it.
    /// </summary>
    private static readonly byte[] Shown = [Code.UserAvatar, Code.DisplayName, Code.AvatarFrame, Code.UserTitle, Code.UserRole, Code.UserBadgeEquip];

    /// <summary>What can change of another player while one looks at him.</summary>
    private static readonly RecordMap<UserUnit> OtherRecord = new RecordMap<UserUnit>()
        .And(UserUnit.Keys.Where(static k => Shown.Contains(k.Key)))
        .Bool(Code.IsOnline, static u => u.IsOnline, static (u, v) =>
        {
            // Going offline stamps the present server time, coming online keeps the old stamp. At
            // 5000, false sets TsLastSeen to 5000; a later true leaves it there.
            u.TsLastSeen = v ? u.TsLastSeen : Data.CurrentMillitime;
            u.IsOnline = v;
        });

    /// <summary>
    /// Changes only a record that is already in the cache and has its data. For anyone else the
    /// event is ignored, and nothing is fetched.
    /// </summary>
    private static void ChangeOtherRecord(CustomParameter e)
    {
        if (e.GetString(Code.UserId) is { } id && Cache.userUnitCache.TryGetValue(id, out var entry) && entry.Data is { } unit)
        {
            OtherRecord.Merge(unit, e.Parameters);
        }
    }

    /// <summary>
    /// Status and id are both read before anything changes. The status Who ends a relation: it
    /// touches only a friend already listed and does not raise FriendCount, which every other
    /// status does, even a repeated one. The screens are told in each case, also when the id was
    /// unknown.
    /// </summary>
    private void ChangeFriend(CustomParameter e)
    {
        var (status, id) = ((FriendStatus)e.Need<byte>(FriendKey.Status), e.Need<string>(FriendKey.OtherId));
        if (status != FriendStatus.Who)
        {
            NotificationManager.instance.FriendCount++;
            // Must be asked before SetFriend, which adds the id; afterwards it would always be
            // false and the online status would never be requested.
            bool isNew = !Data.FriendDic.ContainsKey(id);
            SetFriend(id, status);
            if (isNew && status == FriendStatus.Ok)
            {
                GetUserOnlineStatus([id]);
            }
        }
        else if (Data.FriendDic.TryGetValue(id, out var friend))
        {
            friend.Status = status;
            // Rows that SetFriend added carry CanDelete and go; a row without it stays listed with
            // the status Who.
            if (friend.CanDelete)
            {
                Data.FriendDic.Remove(id);
            }
        }

        Data.OnUpdateFriendDic?.Invoke();
    }

    /// <summary>The player and this one now stand so to each other. Who was just found keeps the row that the screen shows.</summary>
    private static void SetFriend(string id, FriendStatus status)
    {
        if (!Data.FriendDic.TryGetValue(id, out var friend))
        {
            friend = Data.FriendsFind.Find(f => f.UserId == id) ?? new FriendItem { UserId = id };
            // Lets a later Who event take this row out of the dictionary again.
            friend.CanDelete = true;
            Data.FriendDic[id] = friend;
        }

        friend.Status = status;
    }

    private static void TakeMail(CustomParameter e)
    {
        var mail = ReadMail(e.Need<object?[]>(SocialKey.Mail));
        // A mail that comes twice is kept as first stored, with no second notice to the screens.
        if (Data.MailItems.Exists(m => m.MailId == mail.MailId))
        {
            return;
        }

        Data.MailItems.Add(mail);
        LoginPopup.CheckMailNotify();
        Data.OnUpdateMailItems?.Invoke();
    }

    /// <summary>Older mails are shorter: they hold their text as it is.</summary>
    private static MailItem ReadMail(object?[] row)
    {
        // Indexes 0 to 8 are needed in each row. The two newer values count only together: a row
        // of 9 or 10 gives IsLocalization false and an empty Replaces, a row of 11 is read in
        // full.
        WireValue.Row(row, 9);
        var mail = new MailItem
        {
            MailId = WireValue.Of<string>(row[0]),
            IsLocalization = row.Length > 10 && WireValue.Of<bool>(row[9]),
            Replaces = row.Length > 10 ? WireValue.List(row[10], WireValue.Of<string>) : [],
            UserId = WireValue.Of<string>(row[1]),
            IsRead = WireValue.Of<bool>(row[2]),
            IsDelete = WireValue.Of<bool>(row[3]),
            IsRecv = WireValue.Of<bool>(row[4]),
            TsSend = WireValue.Long(row[5]),
            Content = WireValue.Of<string>(row[6]),
            Title = WireValue.Of<string>(row[8]),
        };
        mail.Gifts.AddRange(WireValue.List(row[7], ReadReward));
        return mail;
    }

    private static void TakeGift(CustomParameter e)
    {
        var gift = ReadGift(e.Need<object?[]>(SocialKey.Gift));
        if (Data.GiftingItems.Exists(g => g.GiftOId == gift.GiftOId))
        {
            return;
        }

        Data.GiftingItems.Add(gift);
        Data.OnUpdateGiftingItems?.Invoke();
        LoginPopup.CheckGiftingCountNotify();
    }

    /// <summary>A card with gifts, as it comes alone and in the list of all. Texts may be missing.</summary>
    private static GiftingItem ReadGift(object?[] row)
    {
        // The minimum of 12 covers indexes 0 to 11. The card names at 12 and 13 are optional, so a
        // row of 12 gives two empty strings. The other texts become empty too when they are null
        // or not a string.
        WireValue.Row(row, ShortestGift);
        var gift = new GiftingItem
        {
            GiftOId = WireValue.Of<string>(row[0]),
            GiftId = WireValue.Int(row[1]),
            FriendUserId = row[2] as string ?? "",
            Message = row[3] as string ?? "",
            Season = WireValue.Int(row[4]),
            TsSend = WireValue.Long(row[5]),
            IsDelete = WireValue.Of<bool>(row[6]),
            IsRecv = WireValue.Of<bool>(row[7]),
            ItemName = row[8] as string ?? "",
            Name = row[9] as string ?? "",
            BundleName = row[10] as string ?? "",
            CardName = row.ElementAtOrDefault(12) as string ?? "",
            SmallCardName = row.ElementAtOrDefault(13) as string ?? "",
        };
        gift.Gifts.AddRange(WireValue.List(row[11], ReadReward));
        return gift;
    }

    /// <summary>
    /// Serves the gifts of mails and of cards alike: a pair of numbers, the type first.
    /// </summary>
    private static Gift ReadReward(object? value)
    {
        var row = WireValue.Row(value, 2);
        return new((GiftType)WireValue.Int(row[0]), WireValue.Int(row[1]));
    }

    private static void TakeNews(CustomParameter e)
    {
        if (!e.ContainsKey(SocialKey.News))
        {
            return;
        }

        // ToArray reads all rows before the first change is run. If the third of three rows is
        // malformed, the first two are not applied either. Null rows are skipped.
        var changes = e.Need<object?[]>(SocialKey.News).Where(static row => row != null).Select(ReadNews).ToArray();
        if (changes.Length == 0)
        {
            return;
        }

        Array.ForEach(changes, static change => change());
        LoginPopup.CheckNewsNotSeeCountNotify();
        Data.OnUpdateNewsMessageItem?.Invoke();
    }

    /// <summary>Gives what takes the row over into the list.</summary>
    private static Action ReadNews(object? value)
    {
        var row = WireValue.Row(value, 8);
        var (id, name, message) = (WireValue.Of<string>(row[0]), WireValue.Of<string>(row[1]), WireValue.Of<string>(row[2]));
        var (set, emoji, language) = (WireValue.Int(row[3]), WireValue.Int(row[4]), (SystemLanguageShortCode)WireValue.Int(row[5]));
        var (isRemove, tsCreate) = (WireValue.Of<bool>(row[6]), WireValue.Long(row[7]));
        return () =>
        {
            // Looked up when the change runs, not when the row is read. If one event brings the
            // same new id twice, the second change finds the item that the first added, and its
            // values win. IsRemove is only stored on the item, which stays in the list here.
            var item = Data.NewsMessageItemLst.Find(n => n.NewsId == id);
            if (item == null)
            {
                Data.NewsMessageItemLst.Add(item = new NewsMessageItem { NewsId = id });
            }

            (item.Name, item.Message, item.EmojiAvatarItem) = (name, message, IngameManager.instance.configGame.GetEmojiItem(set, emoji));
            (item.LanguageShow, item.IsRemove, item.TsCreate) = (language, isRemove, tsCreate);
        };
    }
}
