namespace Velmora.Server;

/// <summary>Friendly names for players who have not chosen one yet, short enough for every label.</summary>
public static class GuestNames
{
    private static readonly string[] Who =
    [
        "Mèo", "Cáo", "Thỏ", "Gấu", "Sóc", "Hổ", "Voi", "Nai", "Rùa", "Vịt", "Gà", "Cún", "Heo", "Khỉ", "Ong", "Cua", "Ếch", "Nhím", "Trâu", "Rồng",
    ];

    private static readonly string[] How =
    [
        "Vui Vẻ", "Tinh Anh", "Lém Lỉnh", "Hiền", "May Mắn", "Ham Chơi", "Lanh Lợi", "Chăm Chỉ", "Mơ Màng", "Hào Hiệp", "Tí Hon", "Bảnh Bao", "Dũng Cảm", "Hay Cười", "Mê Bài", "Đáng Yêu",
    ];

    private static readonly string[] EnglishWho =
    [
        "Cat", "Fox", "Rabbit", "Bear", "Otter", "Tiger", "Koala", "Deer", "Turtle", "Duck", "Robin", "Puppy", "Panda", "Monkey", "Bee", "Crab", "Frog", "Owl", "Seal", "Dragon",
    ];

    private static readonly string[] EnglishHow =
    [
        "Merry", "Clever", "Cheeky", "Gentle", "Lucky", "Playful", "Nimble", "Busy", "Dreamy", "Noble", "Tiny", "Dapper", "Brave", "Smiling", "Sunny", "Lovely",
    ];

    public static string Next(Random random, bool isEnglish = false)
    {
        int who = random.Next(Who.Length), how = random.Next(How.Length);
        return isEnglish ? $"{EnglishHow[how]} {EnglishWho[who]}" : $"{Who[who]} {How[how]}";
    }
}
