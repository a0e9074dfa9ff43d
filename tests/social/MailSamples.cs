/*
 * Registers samples of the mailbox, each of which fills the shared GameManager data through Open
 * and shows the mail popup. Open writes four letters in a fixed order, and Read opens one by its
 * index, so the order of the letters decides what samples 2 to 5 show. Write makes the localized
 * letters, and the one from a player is added directly. Times count back from the constant Now.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The mailbox with its news and letters.</summary>
internal static class MailSamples
{
    /// <summary>Wednesday evening, by the server's clock.</summary>
    private const long Now = 1_772_659_200_000;
    private const long Hour = 3_600_000;

    private static DataCenter Data => GameManager.instance.dataCenter;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("mail-1-news", static _ => Open()) { Large = true },
        new("mail-2-letter", static _ => Read(0)),
        new("mail-3-all-gifts", static _ => Read(1)),
        new("mail-4-taken", static _ => Read(2)),
        new("mail-5-from-player", static _ => Read(3)),
        new("mail-6-empty", static w =>
        {
            // The popup is opened with its letters first and emptied afterwards. The two callbacks
            // then tell it of the change; they are called without a null check, so they must have
            // been set by then.
            Open();
            w.Step();
            Data.MailItems.Clear();
            Data.NewsMessageItemLst.Clear();
            Data.OnUpdateMailItems!();
            Data.OnUpdateNewsMessageItem!();
        }),
        new("mail-7-staff", static _ => Open(UserRole.Administrator)));

    private static MailPopup Open(UserRole role = UserRole.User)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        Data.applicationUser.UserRole = role;
        // The cached player has the same id as the UserId of the fourth letter, which carries no
        // name or portrait of its own.
        var sender = GameManager.instance.gameCache.EntryOf("48210573").Data!;
        (sender.DisplayName, sender.UserAvatar.Value, sender.UserRole) = ("Hoàng Hữu Thủy", "12", UserRole.Moderazor);
        Gift[] welcome = [new(GiftType.Coin, 50_000), new(GiftType.Gem, 20), new(GiftType.Key, 3), new(GiftType.AvatarItem, 8)];
        // One gift of each GiftType, so a new type joins this letter by itself: 12,500 where the
        // kind is an amount, otherwise 4.
        Gift[] all = [.. Enum.GetValues<GiftType>().Select(static type => new Gift(type, GiftKind.All[type].IsAmount ? 12_500 : 4))];
        Write("mailbox_welcome", welcome);
        Write("mailbox_seasonfinale", all, """["$season","7"]""", """["&rank","rank_rookie_1"]""");
        Write("mailbox_seasonfinale", welcome[..2], """["$season","6"]""", """["&rank","rank_rookie_2"]""");
        (Data.MailItems[2].IsRecv, Data.MailItems[2].IsRead) = (true, true);
        Data.MailItems.Add(new MailItem
        {
            MailId = "9",
            UserId = "48210573",
            TsSend = Now - (50 * Hour),
            Title = "Về báo cáo của bạn",
            IsRecv = true,
            IsRead = true,
            Content = "Chào bạn, cảm ơn bạn đã báo cáo. Chúng mình đã xem lại ván bài và nhắc nhở người chơi kia rồi nhé.",
        });
        foreach (var line in Velmora.Server.FirstNews.Lines(Now))
        {
            Data.NewsMessageItemLst.Add(new NewsMessageItem
            {
                NewsId = $"{Data.NewsMessageItemLst.Count}",
                Name = line.Name,
                Message = line.Message,
                TsCreate = line.Ts,
                LanguageShow = (SystemLanguageShortCode)line.Language,
                EmojiAvatarItem = IngameManager.instance.configGame.GetEmojiItem(line.EmojiSet, line.Emoji),
            });
        }

        return (MailPopup)PopupManager.ShowPopup(PopupType.Mail)!;
    }

    /// <summary>
    /// Id and time both come from the number of letters already there: the first is sent at Now,
    /// the second 9 hours before, the third 18. The player's letter, 50 hours old, thus stays the
    /// oldest.
    /// </summary>
    private static void Write(string text, Gift[] gifts, params string[] replaces)
    {
        var mail = new MailItem
        {
            MailId = $"{Data.MailItems.Count}",
            TsSend = Now - (Data.MailItems.Count * 9 * Hour),
            IsLocalization = true,
            Title = $"{text}_title",
            Content = $"{text}_context",
            Replaces = replaces,
        };
        mail.Gifts.AddRange(gifts);
        Data.MailItems.Add(mail);
    }

    /// <summary>
    /// C# evaluates Open() before the argument, so the list is filled by the time it is indexed.
    /// </summary>
    private static void Read(int mail) => Open().OnPressMailItem(Data.MailItems[mail]);
}
