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

    public static string Next(Random random) => $"{Who[random.Next(Who.Length)]} {How[random.Next(How.Length)]}";
}
