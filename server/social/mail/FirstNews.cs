/*
 * Supplies the news lines for a server that has none of its own yet. Lines turns each entry of
 * Texts into two, one in Vietnamese with language 0 and one in English with language 1, which
 * share date and emoji. The dates are counted back from the given time by place in the list: 2.5
 * days for each step, so the first entry is dated now and the eighth 17.5 days ago.
 */
namespace Velmora.Server;

/// <summary>What there is to read on a new server, the newest first: each line in both languages.</summary>
internal static class FirstNews
{
    /// <summary>
    /// The order sets the dates, so an entry put in at the top makes those below it 2.5 days older,
    /// and one added at the end becomes the oldest. Set and Emoji are kept once per entry and go
    /// into both languages, while marks such as {emoji:1,3} stand in the texts themselves and have
    /// to be written in both.
    /// </summary>
    private static readonly (byte Set, byte Emoji, string Vietnamese, string English)[] Texts =
    [
        (4, 4, "Chào mừng bạn đến với Velmora! {emoji:1,3} Bấm “Chơi ngay” để chọn bàn. Chưa rành luật thì mở “Học chơi” trong menu, Heo Con chỉ cho.",
            "Welcome to Velmora! {emoji:1,3} Press “Play now” and pick a table. New to the rules? Open “Tutorial” in the menu, and Pip explains it all."),
        (3, 8, "Mùa đấu hạng mới đang diễn ra! Hạng càng cao, quà cuối mùa càng lớn. Hết mùa, quà tự bay vào hộp thư của bạn. {emoji:3,4}",
            "A new ranked season is on! The higher you climb, the bigger the reward, and it comes to your mailbox by itself. {emoji:3,4}"),
        (1, 13, "Có bạn chơi vui hơn nhiều! Tìm bạn theo tên, xem bạn đang ngồi bàn nào rồi rủ nhau làm một ván. {emoji:1,9}",
            "It’s more fun with friends! Find them by name, see where they play, and ask them to your table. {emoji:1,9}"),
        (3, 9, "Quà nhỏ cho người chăm đọc tin: nhập mã VELMORA2026 trong phần Cài đặt. Mỗi người một lần thôi nhé! {emoji:0,2}",
            "A little something for those who read the news: enter the code VELMORA2026 in the settings. Once per player! {emoji:0,2}"),
        (2, 1, "Tám bộ bàn đã lên kệ: khăn trải, viền gỗ, hình giữa bàn và lưng bài đều đổi theo. Bạn hợp với bộ nào?",
            "Eight table sets are here: felt, rail, the middle of the table and the backs of the cards. Which one is yours?"),
        (3, 3, "Hết xu giữa chừng? Đừng lo! Ghé rương ở sảnh và xem video ngắn để nhận xu miễn phí mỗi ngày.",
            "Out of coins? No worries! Open the chest on the main screen and watch short videos: free coins, every day."),
        (4, 1, "Ảnh đại diện, khung và bộ biểu cảm mới đang chờ trong rương báu. Khoe với cả bàn thôi! {emoji:0,3}",
            "New portraits, frames and emoji sets are waiting in the loot boxes. Show them off at the table! {emoji:0,3}"),
        (0, 7, "Nhắc nhỏ: Velmora không bao giờ hỏi mật khẩu của bạn. Ai hỏi thì đừng cho, và báo cho chúng mình nhé.",
            "A small reminder: Velmora will never ask for your password. If somebody does, keep it to yourself and report it."),
    ];

    /// <summary>They came out over the last weeks.</summary>
    public static NewsLine[] Lines(long now) =>
    [
        .. Texts.SelectMany((t, i) => (NewsLine[])
        [
            new(0, now - (i * 5 * Clock.Day / 2), "Đội ngũ Velmora", t.Vietnamese, t.Set, t.Emoji, 0, false),
            new(0, now - (i * 5 * Clock.Day / 2), "Team Velmora", t.English, t.Set, t.Emoji, 1, false),
        ]),
    ];
}
