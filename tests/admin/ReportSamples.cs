/*
 * Registers samples that open the staff's list screens and fill them with made-up rows, so that
 * the screens can be shown without a server. Add runs when the module loads and merely hands over
 * descriptions; a sample does its work later, when it is run with its world. Most go through List,
 * which opens the popup, lets a moment pass and gives the screen rows built from a player id and
 * an index. The payments sample differs: its screen asks over HTTP, so a local answer is put in
 * place before it opens. Ts and Money work out times and amounts from the index alone.
 */
using System.Net;
using System.Runtime.CompilerServices;
using System.Text;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The lists of the staff's reports, filled.</summary>
internal static class ReportSamples
{
    /// <summary>5 March 2026, in the evening.</summary>
    private const long Now = 1_772_735_709_123;
    private const long Hour = 3_600_000;

    /// <summary>
    /// Rows pick from these by index: % 5 runs through all five, % 4 leaves out the long last one,
    /// and [4] takes that one to show how a screen wraps it. The feedback list uses (i + 4) % 5, so
    /// its row 0 gets text 4 and row 1 gets text 0. A change in the number of texts has to be
    /// carried into these remainders.
    /// </summary>
    private static readonly string[] Words =
    [
        "Hai người này ngồi chung bàn suốt, toàn nhường bài cho nhau", "Nói tục, trong bàn có cả em nhỏ", "Three accounts, one person", "Rao bán tài khoản VIP trong bàn",
        "Xem video xong mà chưa thấy cộng xu. Mình đã thử lại ba lần, lần nào cũng chờ hết video rồi mà số xu vẫn đứng yên, mong cả nhà kiểm tra giúp!",
    ];

    /// <summary>
    /// The runtime calls this once, before other code of the module is used, so no game exists yet.
    /// What needs one, such as Player, is therefore passed as a function and not as a value.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        List("online", PopupType.A_GetCCU, static (id, i) => new OnlineRow(id, i % 3 == 0 ? null : new((ThirteenCardGameMode)(i % 3), ThirteenCardGamePlayMode.Normal, i % 5 == 1))),
        List("lookers", PopupType.A_GetLookerRoom, static (id, _) => id),
        List("stuck", PopupType.A_GetStuckedRoom, static (_, i) => new StuckRoomRow(1040 + i, i % 4, 0, $"260305_{i}", true, "Random", 4 - (i % 2), Now, "")),
        new("admin-destroy", static _ => AdminSamples.Open(PopupType.A_DestroyRoom, 1042)),
        List("roles", PopupType.A_GetAdminUser, static (id, i) => new RoleRow(id, "BV-102938", i % 2 == 0 ? "Moderazor" : "User", i % 2 == 0 ? "Giúp trông phòng cuối tuần" : "Hết nhiệm vụ", Ts(i))),
        List("staff", PopupType.A_GetAdminPlayer, static (id, i) => new StaffMemberRow(id, i == 0 ? "Administrator" : "Moderazor")),
        List("mails", PopupType.A_GetAdminSendMail, static (id, i) => new SentMailRow(
            i % 3 == 0 ? "" : id, i % 4 == 0 ? [] : [.. AdminSamples.Players(i % 4 == 1 ? 1 : 5 * i)], false, Ts(i), Words[4], "Quà cuối tuần", [new(GiftType.Coin, 50_000), new(GiftType.Gem, 20), new(GiftType.AvatarFrame, 3)], [], id, i % 8 == 0)),
        List("staff-money", PopupType.A_GetAdminCurrencyUserLog, static (id, i) => new StaffCurrencyLogRow(Money(i), "BV-102938", id)),
        List("ticked", PopupType.A_GetTickList, static (id, i) => new TickRow(id, "BV-102938", Ts(i))),
        List("names", PopupType.A_GetHistoryChangeDisplayNameUser, static (_, i) => new FormerNameRow($"Heo May Mắn {i}", Ts(i)), Player),
        List("feedback", PopupType.A_GetFeedback, static (id, i) => new FeedbackRow(i == 2 ? "" : id, Words[(i + 4) % 5], i % 2, Ts(i))),
        List("reports", PopupType.A_GetAllReport, static (id, i) => new ReportRow($"{i}", id, (ReportType)(i % 4 == 3 ? 255 : i % 4), Words[i % 5], "", "BV-102975", Ts(i))),
        List("top-reports", PopupType.A_GetTopReport, static (id, i) => new TopRow(id, 90 / (i + 1))),
        List("hands", PopupType.A_GetUserHandLog, static (_, i) => new PlayedHandRow($"260305_{1840 - i}", Ts(i)), Player),
        List("money", PopupType.A_GetCurrencyLog, static (_, i) => Money(i), Player, () => false, () => "2603"),
        List("chips", PopupType.A_TournamentCurrencyPopup, static (_, i) => Money(i) with { CurrencyType = i % 3 == 0 ? CurrencyType.Point : CurrencyType.Chip }, Player),
        List("receipts", PopupType.A_GetIAPReceipt, static (id, i) => new ReceiptRow(id, (IAPProductType)i, $"5f1c{i}a9e-77b2", i % 3 == 2 ? "ReceiptInvalid" : "Ok", i % 3 == 2 ? 0 : 60 * (i + 1), Ts(i))),
        new("admin-payments", static world =>
        {
            // The status runs through 0, 1 and 2, so that three states show up among the 24 rows.
            var rows = AdminSamples.Players(24).Select(static (id, i) =>
                $$"""{"userId":"{{id}}","token":"5f1c{{i}}a9e-77b2","bankTransId":"{{912 - i}}","gemPackId":"gems499usd","gemPackName":"_499usd","amount":499,"gem":330,"tsCreated":{{Ts(i)}},"status":{{i % 3}}}""");
            // Built once, so that a repeated request gets the same bytes.
            byte[] answer = Encoding.UTF8.GetBytes($$"""{"statusCode":0,"data":[{{string.Join(',', rows)}}]}""");
            // Read before Http.Local is replaced. Read inside the new handler, it would be that
            // handler itself, and any other address would call it without end.
            var others = Http.Local!;
            // Only addresses with "transaction" in their path are answered here; the rest go on to
            // the former handler.
            Http.Local = (method, address, body, options) => address.AbsolutePath.Contains("transaction", StringComparison.Ordinal)
                ? Task.FromResult(new HttpReply(HttpStatusCode.OK, answer))
                : others(method, address, body, options);
            world.Game.Loop.Enter(static () => AdminSamples.Open(PopupType.A_GetTransactionHistory));
        })
        { Wait = 30 },
        List("codes", PopupType.A_GetGiftCode, static (id, i) => new GiftCodeRow($"{i}", $"VELMORA{2026 + i}", 0, id, i % 2 == 0 ? long.MaxValue : Ts(-700), Ts(i), Ts(i), 100_000, 20, 0, 1_204 / (i + 1), i % 2 == 0 ? Words[4] : "", [.. AdminSamples.Players(i + 1)])),
        List("cards", PopupType.A_GetGiftingUser, static (id, i) => new GivenCardRow(id, (byte)(i % 10), Ts(i)), () => AdminToolCommand.GetGiftingUserSend, static () => "BV-102938"),
        List("top-cards", PopupType.A_GetGiftingUserLeaderboard, static (id, i) => new CardCountRow(id, 120 / (i + 1)), () => AdminToolCommand.GetGiftingUserRecvLeaderboard),
        List("ban-ips", PopupType.A_GetAllBanIP, static (_, i) => new AddressBanRow($"100.64.{i}.7", Words[i % 4], "BV-102938", i % 4 != 3, Ts(i))),
        List("ban-devices", PopupType.A_GetAllBanDeviceInfo, static (_, i) => new DeviceBanRow($"Android_5f1c{i}a9e77b2", Words[i % 4], "BV-102938", true, Ts(i), i % 2 == 0 ? -1 : Ts(-i)), static () => AdminToolCommand.GetAllBanChatDeviceInfo),
        List("devices", PopupType.A_GetDeviceInfoUserPopup, static (_, i) => $"Android_5f1c{i}a9e77b2", Player),
        List("same-ip", PopupType.A_GetAllSparkIPSameIP, static (id, i) => new SharedOriginRow(id, i % 2 == 0 ? ["100.64.3.7"] : ["100.64.3.7", "100.71.0.19"]), Player, static () => AdminToolCommand.GetAllSparkIPSameIP),
        List("blocked", PopupType.A_GetAllBlockMessage, static (id, i) => new BlockedLineRow(id, i % 3 == 0 ? ChatType.Room : ChatType.All, Words[i % 5], Ts(i), i % 2 == 0), static () => 0),
        List("top-blocked", PopupType.A_GetTopBlockMessage, static (id, i) => new TopRow(id, 60 / (i + 1)), static () => 1),
        List("first-buys", PopupType.A_GetFTBUser, static (_, i) => new BoughtPackRow(i, i + 1), Player));

    /// <summary>
    /// Makes a sample from a row builder that gets a player's id and the row's index. T has to be
    /// the row type of the screen that belongs to the popup type, or the cast to AdminList&lt;T&gt;
    /// fails when the sample is run. The arguments are called only then, in their order, and become
    /// the arguments of the popup.
    /// </summary>
    private static Sample List<T>(string name, PopupType type, Func<string, int, T> row, params Func<object>[] arguments) =>
        new($"admin-{name}", world =>
        {
            var screen = (AdminList<T>)AdminSamples.Open(type, [.. arguments.Select(static a => a())]);

            // Nobody answers here, and that is told first.
            world.Pass(0.2);
            // The first purchases get 4 rows and the other lists 24. The loading sign is taken
            // away by hand afterwards, as no answer comes that would end it.
            screen.TakeRows(AdminSamples.Players(type == PopupType.A_GetFTBUser ? 4 : 24).Select(row));
            PopupManager.ShowLoading(false);
        });

    private static UserUnit Player() => PhotonNetworkAPI.instance.GetUserUnitFromUserId(AdminSamples.Players(1)[0]);

    /// <summary>
    /// Goes back in steps of seven hours, whatever the parameter's name suggests: Ts(1) is
    /// 25,200,000 milliseconds before Now. A negative step lies ahead, so Ts(-700) is 4,900 hours
    /// after Now.
    /// </summary>
    private static long Ts(int hours) => Now - (hours * 7 * Hour);

    /// <summary>
    /// Each row adds up in itself, but the rows do not follow from one another. For i = 1 the
    /// amount is -20,000, the balance before is 1,993,000 and the one after is 1,973,000.
    /// </summary>
    private static CurrencyLogRow Money(int i)
    {
        long amount = i % 4 == 1 ? -20_000 : 35_500;
        // Goes in step with the texts below: the same i % 4 picks from both, so a new kind needs a
        // text at the same place.
        CurrencyType[] kinds = [CurrencyType.Coin, CurrencyType.Coin, CurrencyType.MMR, CurrencyType.Gem];
        string[] texts = [$"Ván 260305_{1840 - i} (1 2 3 4)", $"Chặt heo ở ván 260305_{1840 - i} (đếm lá)", $"Điểm hạng của ván 260305_{1840 - i} (1 2 3 4)", "Mua gói xu 3"];
        return new(amount, 2_000_000 - (i * 7_000), 2_000_000 - (i * 7_000) + amount, texts[i % 4], kinds[i % 4], Ts(i));
    }
}
