/*
 * Holds the fixed list of display names from which ComputerPlayers makes its accounts. Its Open
 * walks the numbers from 1 to the length of this list and takes the stored account with that
 * number, or creates one under the name at that place, so the length also decides how many
 * computer players there are.
 */
namespace Velmora.Server;

/// <summary>What the computer players call themselves. Their place here is their number in the store: names are only added at the end.</summary>
internal static class CompanyNames
{
    /// <summary>
    /// Number n stands at index n - 1: number 11 is the first name of the second row. A name put in
    /// earlier would shift all behind it, and accounts stored without a number, which are looked up
    /// here by display name, would get a wrong one. Names must differ, since that lookup returns
    /// the first match. A name added at the end gets its account when Open next runs.
    /// </summary>
    public static readonly string[] All =
    [
        "Khánh An", "Tú Lém", "Hải Yến 92", "Minh Anh", "Thanh Cà Phê", "Bảo Châu", "Giang Hồ Tứ Xứ", "Phương Nam", "Linh Ốc", "Dương Quá",
        "An Bình", "Hà Thành", "Ngọc Sơn", "Châu Đốc", "Khải Hoàn", "Vy Vy", "Nguyên Khang", "Bánh Mì Sốt", "Tâm An", "Lam Giang",
        "Thiên Ân", "Sáu Nhà Bè", "Trúc Lâm", "Hoài Thương", "Cam Sành", "Kim Long", "Phúc Lộc", "Xuân Mai 88", "Nhật Hạ", "Út Cà Mau",
        "Quỳnh Lưu", "Gia Bảo", "Mộc Miên", "Ba Gia 79", "Hạnh Phúc", "Trà Đá 3K", "Đông Triều", "Mai Vàng", "Gió Bờ Hồ", "Thảo Nguyên",
        "hungvt88", "Cú Đêm", "Bé Na", "Ba Bích", "Quang Huy 90", "Hai Lúa", "nam_hp", "Thùy Dương", "Một Ván Nữa", "Cơm Tấm",
        "Diệu Linh", "Tuấn Béo", "Sài Gòn 59", "Trốn Vợ", "Hoàng Nam", "linhxinh", "Lệnh Hồ Xung", "Bích Phượng", "Dế Mèn", "Chú Sáu",
        "Heo Cơ", "Đức Thịnh", "thao2k1", "Kẹo Dừa", "Tony Bùi", "Yến Nhi", "Chơi Cho Vui", "Tài Xế Đêm", "Ngọc Hân", "Sảnh Rồng",
        "Phở Bò", "ku_ti_95", "Trung Kiên", "Dì Năm", "Cao Thủ Xóm", "Bảo Ngọc", "Nắng Quảng", "LongDino", "Cẩm Tú", "Bạc Xỉu",
        "Vua Tứ Quý", "Hải Phòng 15", "Thu Hà", "Mèo Mun", "Việt Hưng", "Lan Rừng", "Ba Đôi Thông", "Jenny Lê", "Thợ Hồ", "Gia Hân",
        "Đen Thôi", "quynhnhu_", "Tiểu Long Nữ", "Văn Lâm", "Bún Đậu", "Long Râu", "Kiều Oanh", "Vợ Gọi Về", "Tấn Tài", "Cá Lóc",
        "Đà Nẵng 43", "Hồng Nhung", "Mr Tùng", "Về Nhất", "Sinh Viên K62", "Bác Ba Phi", "Trâm Anh", "phuocloi79", "Thối Heo", "Hoa Sữa",
        "Duy Mạnh", "Bia Hơi", "Tuyết Mai", "Lão Hạc", "Tay Mơ", "Minh Quân", "be_heo_99", "Ớt Hiểm", "Kiều Phong", "Chị Tư Bến Tre",
        "Quốc Bảo", "Gió Lào", "Hiền Còi", "Ken Trần", "Ngủ Sớm", "Thế Vinh", "Trà Sữa", "Ông Già Gân", "Mỹ Duyên", "Bảy Cần Thơ",
        "Tới Trắng", "dungsg77", "Chí Phèo", "Thanh Trúc", "Vận Đỏ", "Nghệ An 37", "Bánh Tráng", "Hữu Nghĩa", "Cóng Hoài", "Thím Tư",
        "Hương Giang", "Mực Một Nắng", "Sơn Tinh", "Thị Nở", "T.Phong", "Phố Núi", "Xe Ôm 52", "Kim Ngân", "Từ Từ Thôi", "Đồng Tháp 66",
    ];
}
