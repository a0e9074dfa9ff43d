/*
 * Turns the coded reasons of the log into Vietnamese or English text for staff. Read translates a
 * whole reason, calling itself through Translate for what was bought and for each word behind a
 * code; Write fills the text of one code with finished words. Both end in Fill, which puts values
 * into placeholders, and Begin, which sets the capital. The table of texts is parsed once, when
 * the class is first used, and only read after that.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The log tells with a few words of code why a balance has changed, as "CoinPack 3": this is what staff read there.</summary>
internal static class Reasons
{
    /// <summary>Begins the reason of all that was bought.</summary>
    public const string Sale = "Buy ";

    /// <summary>What stands behind a code goes into its text. Staff look for the modes by their Vietnamese names.</summary>
    private const string All =
        """
        Buy | mua {0} | bought: {0}
        Hand | ván {0} ({1}) | hand {0} ({1})
        TwoBeaten | chặt heo ở ván {0} ({1}) | 2s beaten in hand {0} ({1})
        Ranked | điểm hạng của ván {0} ({1}) | rating of hand {0} ({1})
        BasicMode | 1 2 3 4 | 1 2 3 4
        CardCountMode | đếm lá | card count, đếm lá
        AnnihilationMode | truy sát | duel

        Welcome | quà người chơi mới | gift for a new player
        Create | số dư ban đầu | first balance
        Outfit | số dư ban đầu | first balance
        Refill | nạp thêm xu | more coins
        Opening | số dư đầu kỳ | opening balance
        Console | người vận hành máy chủ | the server’s operator
        Tutorial | học chơi xong | finished the first lesson
        Store | {0} bằng tiền | {0} for money
        Staff | nhân viên tặng | given by the staff
        GiftCode | mã quà {0} (do {1} tạo) | gift code {0} (made by {1})
        StaffMail | thư của nhân viên “{0}” (do {1} gửi) | letter of the staff “{0}” (sent by {1})
        GiftCard | thiệp quà {0} | gift card {0}
        Gifting | thưởng tặng thiệp, mùa {0} | reward for given cards, season {0}
        DisplayName | tên mới | new name
        Attendance | điểm danh ngày {0} | check-in, day {0}

        CoinPack | gói xu {0} | coin pack {0}
        GemPack | gói kim cương {0} | gem pack {0}
        SpecialBundle | gói đặc biệt {0} | bundle {0}
        PuzzleBundle | lượt ghép tranh {0} | puzzle {0}
        FirstOffer | quà nạp lần đầu {0} | first-purchase gift {0}
        WeeklyPack | gói 7 ngày {0} | 7-day pack {0}
        MonthlyPack | gói 30 ngày {0} | 30-day pack {0}
        DailyChest | rương ngày {0} | daily chest {0}
        KeyPack | gói chìa khóa {0} | key pack {0}
        EnergyPack | gói năng lượng {0} | energy pack {0}
        VipExpPack | gói điểm VIP {0} | VIP point pack {0}
        EmojiSet | bộ biểu cảm {0} | set of emoji {0}
        TrophyShop | {0} trong Phòng cúp | {0} in the trophy room
        VipCoinShop | {0} trong cửa hàng VIP | {0} in the VIP shop
        LootBox | rương báu | loot box
        VipWheel | vòng quay VIP | VIP wheel
        VipLevel | lên cấp VIP {0} | VIP level {0}
        ClaimWeeklyGemPack | kim cương của gói tuần | gems of the weekly pack
        ClaimMonthlyGemPack | kim cương của gói tháng | gems of the monthly pack
        ReceiveRewardVideo | xem video nhận quà | reward for a video
        RefillCoin | xu cứu trợ | coins for who has run out

        FirstRank | xếp hạng lần đầu | first rank
        Rank | lên hạng | reached a rank
        RankSeason | thưởng mùa đấu hạng {0} | reward of ranked season {0}
        Quest | nhiệm vụ {0} | quest {0}
        Achievement | thành tựu {0} | achievement {0}
        Guild | nộp da heo cho Hội thợ săn | pig skins for the guild
        GuildRank | lên hạng {0} của Hội thợ săn | hunter’s rank {0}
        GuildDay | xu hằng ngày của Hội thợ săn | daily coins of the guild
        PigFarm | thu hoạch trại heo | harvest of the pig farm
        Pen | chuồng heo {0} | pen {0}
        FarmVisit | thăm trại heo của bạn bè | visit of a friend’s pig farm
        Piglet | heo con | piglet
        PenRepair | sửa chuồng heo | repair of a pen

        Tournament | giải đấu {0} | tournament {0}
        Over | giải đấu đã kết thúc | the tournament is over
        Found | nhặt được trên bàn | found at the table
        NewSeason | bắt đầu mùa mới | a new season begins
        EventItem | đổi quà sự kiện {0} | event exchange {0}
        EventItem season | thưởng mùa sự kiện {0} | reward of event season {0}
        Hunt | mốc săn heo {0} | goal {0} of the hunt
        Hunt season | thưởng mùa săn heo {0} | reward of hunt season {0}
        Hunt milestones | các mốc chưa nhận của mùa săn heo {0} | unclaimed milestones of hunt season {0}
        LuckyWheel | vòng quay may mắn | lucky wheel
        Envelope | lì xì | lucky envelope
        newyear | thử thách năm mới {0} | new year’s challenge {0}
        newyear hands | thử thách năm mới: chơi ván | new year’s challenge: hands played
        newyear wins | thử thách năm mới: thắng ván | new year’s challenge: hands won
        newyear pigs | thử thách năm mới: bắt heo | new year’s challenge: caught 2s
        newyear ranked | thử thách năm mới: nhất ván đấu hạng | new year’s challenge: ranked wins
        newyear videos | thử thách năm mới: xem video | new year’s challenge: videos
        newyear day | thử thách năm mới, ngày {0} | new year’s challenges, day {0}
        newyear rest | thử thách năm mới: quà chưa nhận | new year’s challenges: unclaimed rewards
        gems rest | tiêu kim cương: quà chưa nhận | spent gems: unclaimed rewards
        gems | thưởng tiêu kim cương {0} | reward {0} for spent gems
        Puzzle | ghép tranh {0} | puzzle {0}
        """;

    /// <summary>
    /// Each line splits at " | " into key, Vietnamese and English, so index 0 is Vietnamese and 1
    /// English in every lookup. A key listed twice makes ToDictionary throw, and then nothing in
    /// this class works. The source needs plain \n line ends: with \r\n the blank lines would no
    /// longer be empty, and the second of them would be a duplicate key.
    /// </summary>
    private static readonly Dictionary<string, string[]> Texts =
        All.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split(" | ")).ToDictionary(static texts => texts[0], static texts => texts[1..]);

    /// <summary>What the store sells, by the names that the log has.</summary>
    private static readonly Dictionary<string, IAPProductItem> Products = ReceiptDesk.Sold.ToDictionary(static p => p.iapProductType.ToString());

    /// <summary>What is no code was written by somebody, and stays.</summary>
    public static string Read(string reason, bool isEnglish) => Begin(Translate(reason, isEnglish ? 1 : 0));

    /// <summary>For a code whose values are words themselves, and no codes.</summary>
    public static string Write(string code, bool isEnglish, params string[] values) => Begin(Fill(Texts[code][isEnglish ? 1 : 0], values));

    /// <summary>
    /// Runs once on the finished text, so the parts within stay small: "Buy CoinPack 3" becomes
    /// "Bought: coin pack 3". An empty reason comes through empty.
    /// </summary>
    private static string Begin(string text) => text.Length == 0 ? text : char.ToUpper(text[0], CultureInfo.InvariantCulture) + text[1..];

    private static string Translate(string reason, int language)
    {
        // What was bought is translated as one piece. Word by word, "Buy CoinPack 3" would fill
        // {0} with "coin pack" alone and lose the 3.
        if (reason.StartsWith(Sale, StringComparison.Ordinal))
        {
            return Fill(Texts["Buy"][language], [Translate(reason[Sale.Length..], language)]);
        }

        string[] words = reason.Split(' ');
        // A single word may be the type of a store product, which is told by the text of its class
        // and its price tag. This goes before the search for keys, so a product wins over a code
        // of the same name. Each class on sale needs a key of its own in the table, or the lookup
        // throws.
        if (words is [_] && Products.GetValueOrDefault(reason) is { } product)
        {
            return Fill(Texts[product.Class.ToString()][language], [product.PriceTag]);
        }

        // Tries two words before one, so "Hunt season 4" finds "Hunt season" and gives "reward of
        // hunt season 4"; with "Hunt" first it would be "goal season of the hunt". A key of three
        // words would never be found unless this limit grows.
        int length = Math.Min(2, words.Length);
        while (length > 0 && !Texts.ContainsKey(string.Join(' ', words[..length])))
        {
            length--;
        }

        // The remaining words are translated one at a time, since they can be codes themselves:
        // "Hand 812 BasicMode" gives "hand 812 (1 2 3 4)". A word that is neither code nor
        // product, such as 812, comes back unchanged, and so does a whole reason whose beginning
        // is unknown. The video code is also accepted with something attached directly to it.
        return length > 0 ? Fill(Texts[string.Join(' ', words[..length])][language], [.. words[length..].Select(w => Translate(w, language))])
            : reason.StartsWith("ReceiveRewardVideo", StringComparison.Ordinal) ? Texts["ReceiveRewardVideo"][language]
            : reason;
    }

    /// <summary>Entries of old stores tell less: there the text ends where more would follow.</summary>
    private static string Fill(string text, string[] values)
    {
        for (int i = 0; i < values.Length; i++)
        {
            // The doubled braces stand for real ones, so for i = 0 this looks for "{0}". A value
            // without a placeholder is dropped without an error.
            text = text.Replace($"{{{i}}}", values[i], StringComparison.Ordinal);
        }

        // Cuts at the first placeholder left and trims what led up to it: "hand {0} ({1})" with
        // only 812 ends as "hand 812", and "bought: {0}" without a value as "bought".
        return text.IndexOf('{', StringComparison.Ordinal) is >= 0 and int end ? text[..end].TrimEnd(' ', '(', ',', ':', '“') : text;
    }
}
