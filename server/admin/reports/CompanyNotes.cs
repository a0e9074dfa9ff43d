/*
 * Invents former names, reports, feedback and held chat lines for computer players. GivePast gives
 * one account a history, and OnMinute now and then lets a player who is online add something at
 * the present time. Both go through Write, which draws the language and the kind of note, picks a
 * text and hands it to Reports, Feedback or Chat. The random source is passed along, so a past
 * depends on the one that GivePast is given, while OnMinute uses the server's.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// What staff find of the computer players in their lists: how they were called before, what they have told of each other and to the
/// makers of the game, and lines that nobody else got to see. Each has a past of some weeks, and now and then something new comes.
/// </summary>
internal sealed class CompanyNotes(GameServer server) : Feature(server)
{
    private const int Weeks = 4;

    /// <summary>Minutes between two notes.</summary>
    private const int Pause = 45;

    /// <summary>So many out of ten write in English.</summary>
    private const int Foreign = 2;

    /// <summary>A letter for the kind, then the text in Vietnamese and English.</summary>
    private const string All =
        """
        F Hôm qua mình bị văng ra giữa ván, vào lại thì hết ván rồi | I was thrown out in the middle of a hand yesterday, and it was over when I got back
        F Bấm nút xếp bài hai lần thì lá heo nhảy ra ngoài | When I press “Sort” twice my 2 jumps out of place
        F Xem video xong mà chưa thấy cộng xu | I watched the video but got no coins
        F Nhạc vẫn phát dù mình đã tắt tiếng | The music goes on although I’ve turned the sound off
        F Tên mình có dấu mà bạn bè tìm không ra | My name has accents and my friends can’t find me
        F Đang gõ thì khung trò chuyện tự đóng lại | The chat closed by itself while I was typing
        I Thêm bàn tối màu cho đỡ chói mắt buổi đêm được không? | Could you add a darker table for late evenings?
        I Cho mình xem lại ván vừa đánh với, tiếc ghê | Please let me see the last hand again
        I Nên có giải đấu cuối tuần cho người mới | A weekend tournament for beginners would be nice
        I Game đẹp, đánh mượt, cảm ơn cả nhà làm game! | Lovely game, runs smoothly, thank you all!
        I Cho đổi thứ tự bạn bè trong danh sách nha | Let me change the order of my friends list
        I Thêm biểu cảm con mèo đi ạ | More cat emoji please
        I Mỗi ngày nên có thêm một nhiệm vụ đếm lá | One more card count quest a day, please

        C Hai người này ngồi chung bàn suốt, toàn nhường bài cho nhau | These two always sit together and let each other win
        C Biết trước bài của mình hay sao ấy, ván nào cũng chặt đúng lúc | Seems to know my cards, beats my 2s every single time
        C Ba tài khoản cùng một người, cứ thua là đổi | Three accounts, one person, changes whenever one is losing
        C Cố tình để hết giờ khi sắp thua | Lets the time run out whenever a loss is near
        B Nhắn riêng rủ mua xu giá rẻ ở ngoài | Offers cheap coins outside the game
        B Rao bán tài khoản VIP trong bàn | Sells VIP accounts at the table
        B Xin số điện thoại để chuyển xu | Asks for phone numbers to transfer coins
        P Thua một ván là chửi cả bàn | Loses one hand and insults the whole table
        P Nói tục, trong bàn có cả em nhỏ | Swears although there are kids at the table
        P Chê bai người mới, nghe rất khó chịu | Makes fun of beginners, really unpleasant
        P Ném trứng liên tục rồi còn cười nhạo | Keeps throwing eggs and laughing at people
        O Ảnh đại diện không phù hợp | Unsuitable portrait
        O Đặt tên giả làm nhân viên của game | The name pretends to be staff
        O Cứ vào bàn rồi bỏ ra ngay, phá không cho ai chơi | Sits down and leaves at once so that nobody can play

        L Đánh ngu như bò vậy trời | You play like an idiot
        L Im mồm đi đồ gà | Shut up, you loser
        L Cái đồ mất dạy, thua mà còn cãi | What trash, loses and still argues
        L Khùng hả, đánh vậy cũng đánh | Are you nuts, who plays like that
        L Biến khỏi bàn này đi, đồ chó | Get lost, you dog
        S Bán xu giá rẻ, 1 triệu xu 10k, ai cần nhắn mình | Cheap coins, a million for half a dollar, write to me
        S Cần bán nick VIP 6, đầy đủ khung | Selling a VIP 6 account with all frames
        S Mua xu liên hệ 09xx xxx 212 nhé | Coins for sale, call 09xx xxx 212
        S Nạp kim cương nửa giá, uy tín 100% | Gems at half price, 100% safe
        S Ai bán xu không, mình mua lại giá cao | Anyone selling coins? I pay well
        """;

    /// <summary>
    /// The first letter is the key, and from the third character on the line is split into
    /// Vietnamese at 0 and English at 1. A line without " | " would have no English text and fail
    /// when that is asked for. Empty lines must be dropped, since line[0] would fail on them.
    /// </summary>
    private static readonly ILookup<char, string[]> Texts =
        All.Split('\n', StringSplitOptions.RemoveEmptyEntries).ToLookup(static line => line[0], static line => line[2..].Split(" | "));

    /// <summary>
    /// Profanity stands here twice, so it makes up two in five of the reports. Each kind needs at
    /// least one line in All.
    /// </summary>
    private static readonly (char Kind, ReportType Type)[] Faults =
        [('C', ReportType.Cheating), ('B', ReportType.Buying), ('P', ReportType.Profanity), ('P', ReportType.Profanity), ('O', ReportType.Other)];

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<Outfit> Outfits => [new("notes", GivePast)];

    private Account[] Company => [.. Server.Get<Tables>().Computers.All];

    public override void OnMinute()
    {
        // The draw comes first, so in 44 of 45 calls nobody's presence is looked up. When no
        // computer player is online, nothing is written and the chance is gone.
        if (Server.Random.Next(Pause) == 0 && Array.FindAll(Company, Server.Get<Presence>().IsOnline) is { Length: > 0 } there)
        {
            Write(there[Server.Random.Next(there.Length)], Server.Random, Server.Clock.Now);
        }
    }

    private void GivePast(Account account, Random random)
    {
        long now = Server.Clock.Now;
        // One in three has had one to three other names.
        if (random.Next(3) == 0)
        {
            var names = account.Edit(FormerNames.Document).Names;
            // They go before the names already in the list, the earliest first.
            names.InsertRange(0, Enumerable.Range(0, random.Next(1, 4)).Select(_ => new FormerName(GuestNames.Next(random), Earlier())).OrderBy(static n => n.TsCreate));
        }

        // None, one or two notes, in no order of time.
        for (int i = random.Next(3); i > 0; i--)
        {
            Write(account, random, Earlier());
        }

        // Goes back between 0.01 and 1.01 times 28 days, so a past note is at least about 6.7
        // hours old and never seems to be written just now.
        long Earlier() => now - (long)((0.01 + random.NextDouble()) * Weeks * 7 * Clock.Day);
    }

    /// <summary>Most tell of somebody else, some of the game, and some say what they shouldn't.</summary>
    private void Write(Account account, Random random, long ts)
    {
        // This is the index into the pair of texts: 0 and 1 of the ten draws give English, the
        // rest Vietnamese.
        int language = random.Next(10) < Foreign ? 1 : 0;
        // Of ten draws, 0 to 4 make a report, 5 and 6 feedback, and 7 to 9 a held chat line.
        switch (random.Next(10))
        {
            case < 5:
                var (kind, type) = Faults[random.Next(Faults.Length)];
                // The order of this array decides who is reported often. The draw is cubed, so 0.5
                // becomes 0.125, and half of all reports go to the first eighth: of 40 players,
                // those at 0 to 4. The draw stays below 1, so the index stays within the array.
                var others = Company;

                // A few players are reported far more often than the others.
                var other = others[(int)(Math.Pow(random.NextDouble(), 3) * others.Length)];
                // A player can draw themselves. Then nothing is written, and there is no second
                // draw.
                if (other != account)
                {
                    Server.Get<Reports>().KeepReport(other, type, Any(kind), "", account, ts);
                }

                break;
            case < 7:
                int isIdea = random.Next(2);
                Server.Get<Feedback>().KeepFeedback(account, Any("FI"[isIdea]), isIdea, "", ts);
                break;
            default:
                // One in three held lines sells something, the others are insults. Hold gets the
                // time as UTC, unlike the reports and feedback, which take ts by the server's
                // clock.
                bool isSelling = random.Next(3) == 0;
                Server.Get<Chat>().Hold(account, Any(isSelling ? 'S' : 'L'), !isSelling, Clock.ToUtc(ts));
                break;
        }

        // A letter without lines gives an empty group, on which ElementAt fails, so each letter
        // used above must occur in All.
        string Any(char kind) => Texts[kind].ElementAt(random.Next(Texts[kind].Count()))[language];
    }
}
