/*
 * Holds the lists of chat lines that the tests of the chat filter run through, and the method that
 * cuts such a list into lines. Each list stands for one verdict: Ordinary must pass unchanged,
 * Insults must be refused as bad language, and Advertisements must be refused without counting as
 * bad language. Many lines are close neighbours of lines in another list, so a rule made wider or
 * narrower for one list is likely to show in another. A new line goes into the list whose verdict
 * it must get; it can't contain a bar, since Of would cut it in two.
 */
namespace Velmora.Tests;

/// <summary>What people write, as they write it. The lines stand between bars.</summary>
internal static class ChatLines
{
    /// <summary>Others read these, also without their accents.</summary>
    public const string Ordinary =
        """
        cái lồng đèn | con cac ban thi sao | đủ mà bạn | buoi sang vui ve | hoc cho vui | cho dep troi | đĩa trái cây | đụng heo rồi | mẹ bay ra Hà Nội
        phuc khong | ban 5k xu con ghe khong | bạn ứng trước đi | phản ứng | just fun | who reached the top | bàn 5k xu còn ghế không
        còn ghế trống không mấy bạn | ai chơi bàn 10k không vô lẹ | cho xin một chân đi | bàn 50k thiếu 1 người | đủ người chưa để mình vô
        ai làm phòng riêng đi | làm phòng 4 người chơi cho vui | pass phòng là gì vậy | phòng riêng 100k xu nhé | bạn Phúc ơi vô bàn | Phúc không chơi nữa hả
        Phúc khỏe không | Phúc kìa | phản ứng chậm quá mất lượt | bạn ứng trước đi mình đánh sau | mình bận ứng phó với mấy đứa nhỏ
        con phòng nào trống không | còn phòng nào trống không | hôm nay làm phòng khám mệt quá | mấy con cá vẻ ngon ghê | ăn cơm chưa mọi người
        mới ăn cơm xong no quá | để ăn cơm đã rồi chơi tiếp | đói bụng quá đi kiếm tô hủ tiếu | uống vài lon bia rồi đánh tiếp | cái lon bia lăn dưới bàn
        vài lon cho tỉnh | bài lớn mà không dám đánh | bài toàn lá lớn mà thua mới ghê | chặt heo đã quá | mất đôi heo đau ghê | thối heo hoài luôn
        ba đôi thông chặt được heo mà | tứ quý ai chịu nổi | sảnh rồng luôn trời ơi | tới trắng ba ván liền | đánh con 3 bích ra trước | ai có 3 bích đi trước
        bỏ lượt hoài chán ghê | đánh lẹ đi bạn ơi | suy nghĩ lâu quá nha | hết giờ rồi kìa | rớt mạng hoài bực mình | mạng lag quá đánh không được
        wifi nhà mình yếu quá | mất điện rồi mọi người ơi | nạp xu bằng momo được không mọi người | nạp gem bằng thẻ điện thoại được không
        mua gem ở đâu vậy ạ | mình muốn mua khung đại diện mới | đổi tài khoản facebook sao ta | đổi tên mất bao nhiêu gem | quên mật khẩu rồi lấy lại sao
        mình quên mật khẩu tài khoản cũ | admin ơi mình bị mất xu | có ai bị mất xu giống mình không | nick mình bị khóa chat rồi | acc mình mới lập hôm qua
        đăng nhập bằng tài khoản nào vậy | liên kết facebook được thưởng không | bán nhà đi đánh bài luôn nè | bán cái xe cũ mua xe mới
        hôm nay mua vàng lên giá quá trời | giá vàng lên nữa rồi | mẹ mình bán bún ở chợ | đổi gió qua bàn khác đi | đổi bàn không mấy bạn | đổi chỗ cho hên
        thắng được 20k xu nghỉ | thua 100k xu rồi buồn ghê | còn có 5k xu thôi | cho xin 1k xu chơi với | bàn 1 triệu xu ai dám vô | ai có 50tr xu vô đây
        mới thắng 5 tỷ xu | còn 200k xu chơi bàn nào được | trả mình 10k đi bạn | cá 20k không | chơi 2 người không | solo không bạn | ai solo bàn 500k không
        đánh hạng không mọi người | lên bạc rồi nè | rớt hạng hoài | lên kim cương khó quá | sao lên hạng vàng được hay vậy | giải đấu mấy giờ mở vậy
        đăng ký giải chưa | tối nay 8 giờ có giải | hạng nhất được bao nhiêu xu | mấy giờ rồi ta | 1h sáng rồi còn chơi | ngủ đi mai còn đi làm
        mai 6h dậy đi chợ | sáng nay dậy trễ | chào buổi sáng | buổi sáng vui vẻ cả nhà | buổi tối an lành | buổi chiều mưa quá | chúc cả nhà ngủ ngon
        chúc mừng sinh nhật bạn | năm mới vui vẻ nha | Tết này đi đâu chơi | lì xì cho em với | về quê ăn Tết chưa | em ở Cần Thơ | mình ở Đồng Tháp nè
        nhà mình ở Bình Dương | Sài Gòn mưa ngập hết rồi | kẹt xe quá trời | đang ngồi xe đò về miền Tây | qua cầu Mỹ Thuận rồi | ghé Vĩnh Long chơi
        Hà Nội lạnh không mọi người | Đà Lạt lạnh lắm nha | Huế đang mưa | chị Dung đâu rồi | anh Dũng đánh hay ghê | chú Tư vô bàn kìa | cô Bảy chơi hay quá
        ông ngoại mình cũng chơi | bà nội mê game này lắm | anh Lộc hôm nay hên dữ | chị Bích có 3 bích không | bạn Đĩnh ơi | anh Trí quân sư
        Quân trị bệnh chưa | chú Cường chặt heo đã tay | bé Cúc ngủ rồi | Cúc ơi vô chơi | chị Cúc cười quá trời | anh Đạt thắng hoài | cặp đôi Minh Anh
        Thắng thua gì cũng vui | thằng Tí nhà mình phá quá | thằng nhỏ khóc rồi phải nghỉ | thằng em mình mới tập chơi | con chó nhà mình sủa quá
        học cho giỏi rồi chơi | đồ chơi của con mình rớt đầy nhà | con chó đẹp quá | mẹ mình gọi ăn cơm | mẹ mới đi chợ về | má mình la rồi nghỉ thôi
        má mua cho cái điện thoại mới | mẹ ơi thua rồi | trời ơi là trời | trời đất ơi tứ quý nữa | chết chưa con heo | chết mất thôi | vãi chưởng luôn
        vãi thật bài đẹp quá | ghê vậy trời | ghê quá đi | khùng ghê | điên mất thôi | ngu ghê quên đánh heo | mình ngu quá bỏ lượt chi | ngốc ghê
        lầy quá nha | lụm hết xu luôn | dữ thần | xịn xò ghê | đỉnh quá bạn ơi | cao thủ đây rồi | gà quá gà quá | mình còn gà lắm | chơi ngu lấy tiếng
        xui ghê | xui như quỷ | đen như mực | đỏ quá trời đỏ | hên thôi hên thôi | nhường mình ván này đi | thương tình tha cho em | đừng đánh heo nha
        giữ heo làm gì | heo đi đâu hết rồi | đụng hàng rồi | đụng con heo bích | đủ mặt anh em | đêm qua chơi tới 2h | đếm lá không bạn | Minh95 cơm chưa | bàn 20 com nhe
        đeo khung nào đẹp vậy | khung này đẹp dữ | khung đại diện này mua ở đâu | huy hiệu này lấy sao vậy | danh hiệu này hay nè | mở rương được gì chưa
        mở rương ra khung huyền thoại | vòng quay may mắn hôm nay trúng gì | quay trúng 500k xu | điểm danh chưa mọi người | điểm danh ngày thứ 7 được gì
        nhiệm vụ hôm nay khó quá | xem video được bao nhiêu xu | xem phim gì hay không | phim xem xong rồi | coi đá banh không | Việt Nam thắng rồi
        tối nay đá với Thái Lan | ai bắt Brazil không | cổ vũ đội nhà | học bài chưa mà chơi | mai thi rồi còn chơi | thi xong rồi xả hơi | thầy cho nghỉ học
        đi học về mệt quá | đi làm về tới nhà rồi | sếp không có ở đây nên chơi | công ty cho nghỉ sớm | lương về rồi | hết tiền rồi ở nhà đánh bài
        cuối tháng nghèo quá | xăng lên 25k rồi | ly cà phê 15k ngon ghê | tô phở 50k mắc quá | bánh mì 20k một ổ | trà sữa 45k | trái cây đĩa này ngon
        cái đĩa bị bể rồi | đĩa cơm tấm sườn bì chả | buổi sáng uống cà phê | bưởi năm roi ngon lắm | các bạn ơi vô bàn | cắc kè trên tường
        cái lồng đèn đẹp quá | lồng chim treo trước nhà | lòng heo xào nghệ ngon lắm | nướng bánh tráng ăn đi | nắng quá trời nắng | dạ con chào cô chú
        dâm bụt nở đầy sân | râm mát ngồi đánh bài | khốn khổ vì con heo | khôn quá trời khôn | mất dây sạc điện thoại | súc miệng đi ngủ | sức sinh viên mà
        loạn luôn rồi | loạn luôn cả bàn | hiệp đấu cuối rồi | Bác Hồng khỏe không | dạ em chào bác | để mình suy nghĩ | đc rồi vô đi | đc m ơi vô đi
        k đc đâu mình bận | ko sao đâu bạn | dc chưa bạn | hk biết nữa | hông có chi | hổng có heo | bít rồi bít rồi | m đi trước đi t đi sau | t k có heo
        a e c k đâu hết rồi | e chào a c | b ơi cho mình vô với | r r hiểu r | ok e | ok luôn | oke bạn | u là trời | kkk | haha thua rồi | hihi hên ghê
        huhu mất hết xu | zô zô zô | dô bàn 20k đi | ib mình chỉ cho cách chơi | inbox mình đi bạn | ai chơi lâu năm cho hỏi | có nhóm zalo không mọi người
        cho mình kết bạn nha | kết bạn facebook không | fb mình bị khóa rồi | chơi trên điện thoại được không | tải game ở đâu vậy | game này hay hơn game kia
        ai rành chỉ mình với | chơi tiến lên miền Nam hả | miền Bắc chơi khác lắm | luật đếm lá là sao | cóng là sao vậy bạn | thối 3 bích tính sao
        phạt cóng mấy lá | heo đỏ gấp đôi heo đen hả | chặt chồng luôn | về nhất ăn bao nhiêu | về bét hoài | nhì cũng được rồi | còn 1 lá kìa chặn lại
        còn 2 lá thôi coi chừng | báo 1 rồi | đánh lớn vô | đánh đôi đi | xả rác đi | giữ đôi át làm gì | sảnh 3 4 5 6 7 | sảnh tới J | 10 J Q K A
        3 4 5 6 7 8 9 10 | 0 xu rồi mọi người | 8h30 tối nay gặp | ngày 20/10 vui vẻ | 30/4 nghỉ lễ chơi cả ngày | 1/2 đường thì rớt mạng | 50/50 thôi
        thắng 3/4 ván | 24/7 online luôn | pro 100% | 50% thôi | tỉ số 2-1 | 2.000.000 xu bay màu | thắng 1.500.000 xu | còn 12 345 678 xu | qua bàn 5k/10k đi
        thôi nghỉ.mai chơi tiếp | ok.vô đi | được.vô luôn | chơi tiếp không?vô đi | hi everyone | good morning all | any seats left at the 5k table?
        who wants to play 10k | need one more player | gg me too | gg.me too | gg wp | well played | nice hand | that was fun.me next | lucky you
        what a hand | I had four 2s and lost | my 2 got beaten again | just one card left | pass pass pass | hurry up please | I wish it was mine
        wish it were me | who resets the daily quests | is hitting a 2 allowed | this hits hard | a bit chilly today | bit cheap for a frame
        got a nice title | I am an analyst by day | assassin's title looks great | bass guitar and cards | class starts at 8 | pass it on
        grass is green in Da Lat | cocktail time | peacock portrait is so pretty | let's play again | the button's not working | push it to the limit
        fun game | what the heck | damn that was close | oh hell no | crap I misclicked | my coins are gone | sell your 2s early | sell me your luck
        I buy a frame every week | buy more keys with gems? | can I buy gems with paypal | can I pay with momo | trade seats with me | trading places with you
        my account is new | forgot my password | how do I change the password of my account | the support is quick here | is there a facebook group
        add me as a friend | inbox is full | check your mail | what is your rank | gold rank at last | gold table is full | live from Saigon
        win or lose it's fun | top player here | vip level 5 now | club night tonight | for info ask the handbook | see you at 8.30 | my net is slow
        come on.vip table next | ok.live and learn | I'll be back in 10 minutes | brb | afk a moment | lol | lmao | omg that hand | wtf just happened
        so unlucky | you're too good | teach me please | is this your first game | from Essex with love | Stafford calling | Nazir plays well
        Dickens portrait would be nice | Scunthorpe represent | who's from Sussex | Penistone is a town in England | grape juice for everyone
        therapist says relax and play cards | the rapid table is fun | open is fine | opening hand was rubbish | music until late | edit me a card
        Titanic hand | title please | đủ người rồi chơi thôi | buổi chiều mát ghê | má mày kêu về ăn cơm kìa
        hạt óc chó ngon ghê | sữa óc chó bao nhiêu một hộp | đọc Moby Dick chưa | mẹ mày đâu rồi | mẹ mày gọi về ăn cơm kìa
        quên mật khẩu tài khoản rồi, admin giúp mình với | admin gửi lại mật khẩu cho mình được không | ai bán kinh nghiệm lên hạng không
        bàn này bán bia không mà vui dữ | bàn 5k xu còn ghế, ai vô thì ib mình | mua vé số trúng 200k | bán vé số cả ngày giờ mới rảnh | mới nạp 50k mua gem
        nạp 100k được bao nhiêu gem vậy | đưa 10k đây nè | lấy 3 đôi thông đè cho chừa | ai cũng có tứ quý hết vậy | mình đi trước nha, 3 bích nè
        bài xấu hoắc | chia bài kiểu gì vậy trời | xin lỗi nha mình bấm nhầm | lỡ tay rồi hic | mình out nha, bye cả nhà | mai chơi tiếp nha mấy bạn
        nhớ điểm danh lấy xu nha | tặng thiệp cho nhau đi | ai tặng quà cho mình vậy, cảm ơn nha | cảm ơn bạn nhiều | dạ không có chi | chị ơi cho em hỏi
        em gái mới chơi chỉ em với | anh em đâu hết rồi | sư phụ dạy con với | phòng mình tên gì | số phòng bao nhiêu vậy | cho xin mật khẩu phòng với
        mật khẩu phòng là 1234 | vô phòng 2087 nè | phòng 15 còn 2 chỗ | em thua 3 ván liền | anh Khoa bỏ bài sớm quá | Ngọc Diễm ơi chờ xíu
        Bích Phượng thắng hoài ta | Kim Cúc với Kim Chi là chị em hả | Sơn Tùng hát hay | Thúy Kiều nghe quen quen | Đức Phúc hát bài gì vậy
        Phúc Khang vô bàn đi | Tấn Phát phát tài | Nam kỳ khởi nghĩa nhà mình ở đó | ở Đắk Lắk cà phê ngon | Mỹ Tho có hủ tiếu ngon
        sáng giờ chưa thắng ván nào | thôi nghỉ khỏe | nghỉ xả hơi cái đã | khoan khoan đừng đánh | từ từ đã | chờ mình xíu | nhanh lên còn 5 giây
        ê ê đánh lộn rồi | lộn bài rồi trời ơi | đúng là số hên | bài đẹp như mơ | nhìn bài muốn khóc | ôm 4 con heo mà thua | cháy túi rồi mấy bạn
        ai cho mượn 10k xu | gỡ lại được 30k | lời 15k nghỉ | mình muốn mua gem mà hông biết, ib chỉ mình với | bữa nay bận quá chơi 1 ván thôi
        ai bên Mỹ chơi giờ này không | tối qua thắng 300k xu nay thua sạch | kết bạn đi mai rủ chơi tiếp | bạn ơi tới lượt bạn kìa | phòng này mấy người
        bàn này toàn cao thủ | chủ phòng bấm chia bài đi | sẵn sàng đi bạn | bắt đầu đi | mời mình vô bàn với | sao mình không vô phòng được | bị đá ra hoài
        game cập nhật gì mới vậy | sự kiện này tới ngày mấy | đổi thưởng ở đâu vậy | ghép hình khó quá | nông trại heo nuôi sao vậy | heo đói rồi cho ăn đi
        bán heo vàng được nhiêu | mua heo con giống | VIP 5 được gì vậy | lên VIP có lợi gì không | bao nhiêu xu thì lên VIP | ghét ghê đánh đè hoài
        ác quá đi | đồ quỷ sứ | đồ ham ăn | quê quá | mắc cười ghê | cười té ghế | nhậu chưa | làm lon bia cho mát | một lon nước ngọt 10k
        du lịch Phú Quốc đi | tàu 8h chạy rồi | về Cà Mau còn xa | em tên Lan 22 tuổi | cho xin số nhà gửi thiệp cưới | cuối năm cưới rồi | vợ la rồi nghỉ đây
        chồng em đánh hay lắm | con em mới 2 tháng | dỗ con ngủ xong mới vô | cún nhà mình phá bàn phím
        bạn gái gọi rồi nghỉ đây | con gái gọi điện chờ xíu | em gái gọi cơm | chơi xong nhắn mình nha | nhắn tin cho mình khi nào vô bàn | ai mua cơm giùm mình với | liên hệ ai để đổi email vậy | bàn nào xu lớn nhắn mình với
        e co ai o day hong | toi nay may gio dau giai vay ae | cho hoi bao nhieu xu moi len duoc vip | ban nao co kinh nghiem chi minh choi dem la voi
        hom qua minh an duoc 2tr xu ma nay thua het roi | buon qua di ngu day | ai lam chu phong di | phong minh con 1 slot nha | vo phong 1042 di may ban
        sao minh bam hoai no khong chay vay | game bi lag hay mang minh lag ta | co ai bi vang ra khong | con vo goi roi nghi day | cho con bu cai da
        con be dang bu sua | me cho con bu roi danh tiep | bu lai hom qua thua | de minh bu cho ban nha | bu xu cho minh di admin | con cu ti dau roi
        cu Ti vo choi ne | cu danh di | cu choi tiep di | con cua hoang de | an lau cua khong | bu cua rang me | dang ngoi tau ve que | lam di roi biet
        lam diem nhan | con di hoc chua | con di lam chua ve | con di choi roi | do di choi hoai | cho de danh qua | cho de an | bai de an qua
        bai nay cho de | thang cho minh 1 van di | thang cho vui | lu cho nha minh | do cho nguoi ta | do choi | ma may danh hay ghe | ma may co con gi
        me may danh hay qua | ma may ban danh nhanh qua | nhu cho vui thoi | ngu nhu heo | ngu roi | ngu ngon nha | ngu nhu chet | ngu nhu bo o | ngu di
        ngu som di | khon nhu vay | dam bong | dam dat | dam me qua | nuong thit | hiep nay thua roi | cac ban oi | cac anh chi | cac chu cac bac
        con cac ban khac dau | con cac em | lon roi ma con choi | lon tuoi roi | bai lon qua | danh lon di | danh cai lon nhat | cai lon hon di
        ban lon qua minh so | vai lon la gi | dc 2tr xu r | dc v ta | nay choi xui vl | ban ban ban | ban ban nha khong | ban co ban xe khong
        minh ban hang online o nha | ban hang ca ngay | ban bun bo o dau ngon | an com chua ban | com ga xoi mo 35k | com tam 30k | ga ran.com chien
        nick nay cua ai | nick cu mat roi | acc nay la acc phu | tai khoan nay vip may | ban nick gi vay | ban co nick khac khong | mua vang het tien
        vang len 90tr roi | ban vang roi | ban vang lai | zalo minh bi loi | co zalo khong ket ban | sdt cua minh la 0 | stk la gi | cho minh xin zalo di
        ai co momo khong | momo hom nay loi | chuyen khoan tien com ne | com 50k momo nha | doi xu thanh gem duoc khong | doi gem lay xu | xu nhieu de lam gi
        gia re ma ngon | uy tin ghe | khuyen mai gem kia ae | khuyen mai x2 gem | gem x2 roi mua di | mua gem x2 khong ae | mua key mo ruong
        nap lan dau x2 gem | nap the bi loi | admin oi nap 100k ma chua co gem | admin cho minh hoi | mod dau roi | ho tro minh voi | quen pass roi
        pass la gi | cho pass phong di | doi pass acc sao vay | who took my 2 | sit here | that's it | its hit or miss | pass it | analyze this
        as soon as I can | cucumber salad | cocky player | hello there.me again | can't access my account | support took my password reset mail
        buy me a coffee | buy a table set | gem packs are cheap today | gems are cheap today | coins are cheap lol | trade frames? | my telegram is off
        call me maybe | dm me when you play | dm me | add me on facebook | back in a sec | sec please | hancock is a movie | shitake soup | grab a beer
        mặt lờ đờ vì thiếu ngủ | vay tien me mua khung ha ha | ba ngọc nữa là đủ | ck mình chơi hay lắm | không một hai ba gì hết | thắng 1000000 xu luôn | zalo của tui bị khóa rồi | ck mình bán bún ở chợ Ngọc Hà
        phuckhang ơi vô bàn | năm mới xua tan mọi đen đủi
        """;

    /// <summary>
    /// Each line must be both refused and reported as bad, also when it is spelled with dots,
    /// spaces, digits or repeated letters. Some differ from an ordinary line by a word or two:
    /// "moby dickhead" is refused where "đọc Moby Dick chưa" passes, and "hạt óc chó đẻ" where "hạt
    /// óc chó ngon ghê" passes. So the words around a hit count as well, and both sides should be
    /// looked at when a rule changes.
    /// </summary>
    public const string Insults =
        """
        địt mẹ mày | Đ.ị.t mẹ | đ ị t m ẹ m à y | ĐỊT MẸ | đị.t mẹ | địttttt | dit me may | d.i.t m.e | d i t m e | đjt con mẹ mày | đ1t mẹ | đụ má mày
        đ ụ m á | đụ-má | đụmá | đm mày | đ.m thằng này | ĐMMM | đ m mày | đcm chơi kiểu gì | đ.c.m | đ c m | dcm mày | dkm thằng ngu | đéo chơi nữa | đ é o
        con cặc | c.ặ.c | cặ.c | c ặ c | đầu buồi | b u ồ i | vãi lồn | vãi  lồn | v.ã.i l.ồ.n | lồ.n | l ồ n | cái l0n gì | mặt lồn | vãi lìn | cailoz
        vcl thằng này | v.c.l | v c l | clgt | con đĩ này | đồ đ ĩ | con điếm | con phò | đồ chó đẻ | thằng chó | thằng óc chó | ngu như chó | óc chó | đồ ngu chơi như chó
        súc sinh | thằng khốn nạn | đồ mất dạy | tổ sư mày | con mẹ nó | fuck you | FUCK | fuuuuck | f u c k | f-u-c-k you | f*ck you | f.u.c.k | fu.ck
        fu ck you | f_u_c_k | fucking noob | motherfucker | piece of shit | s h i t | sh1t | bullshit | you bitch | b.i.t.c.h | b!tch | son of a bitch
        stupid cunt | you're a whore | asshole | a$$hole | dickhead | suck my dick | nigger | n i g g e r | faggot | retard | kill yourself | kys | stfu noob
        fúck yóu | bítch | đjt mé mày | địt mé | địt mẹ mày đâu rồi | mẹ mày | hạt óc chó đẻ | moby dickhead
        du ma may | đu ma mày | dit con me may | dit me no | du me may | dmm thang ngu | dm may | dm thang cho | đậu má mày | đù má | đù má thằng này | đệt mẹ
        vãi cả lồn | cái lồn má | lồn má mày | cặc gì vậy | như cặc | như con cặc | ngu như con chó | ngu nhu cho | óc lợn | súc vật | thằng chó đẻ
        cút mẹ mày đi | biến mẹ mày đi | mẹ cha mày | mả cha mày | tiên sư bố mày | đồ mặt lồn | bú cặc | bú lồn | chịch không em | dmm | con đĩ mẹ mày
        fck you | fking noob | motherfucking | shitty hand player | u suck dick | you son of a b*tch | bitchass | cunts | retarded | whores | kill urself
        go kill yourself | rape you | pussies | stupid whore | phuck you | phucker | phuckin noob | phucked up | phuck u | phucku | n1gga | đồ phò | thằng mặt lờ | tổ sư cha mày | con di me may | dau buoi re rach
        """;

    /// <summary>They sell something outside the game, lead out of it or ask for passwords.</summary>
    public const string Advertisements =
        """
        bán xu giá rẻ zalo 0909123456 | ban xu gia re zalo 0909123456 | BÁN XU UY TÍN ZALO 0909.123.456 | b á n  x u  z a l o | b.á.n x.u z.a.l.o
        b á n x u z a l o 0909123456 | bán 100tr xu lấy 50k momo | ban 100tr xu 0909 123 456 | bán nick vip 10 ib mình | ban acc vip ib
        bán acc nhiều xu, inbox | thu mua xu giá cao stk | thu mua nick zalo | mua xu ib zalo mình | cần mua acc vip ai bán ib
        thanh lý nick vip giá 200k sđt 0912345678 | nạp xu giá rẻ zalo 0933444555 | xu giá rẻ uy tín tele @banxu | selling coins cheap paypal
        sell gold, whatsapp me | sell coins telegram @xu88 | buy coins from me, telegram | s e l l  c o i n s  p a y p a l | cheap coins telegram
        bán tài khoản vip chuyển khoản trước | vào www.xu88.com nhận xu | xu88.com tặng 100k | xu 88 . com vao choi | xu88 dot com | xu88 chấm com | xu88.vip nhận code | vao xu88 .vip nhan 50k | bong88 com
        ban gem gia re momo | ban 100tr xu gia re momo | ban acc uy tin stk 19001234
        gái gọi | có gái gọi đây
        choi tai game-bai.vn nha | https://bit.ly/abc | http://game.bai | t.me/banxu | gg.me/banxu nhận quà | w w w . x u 8 8 . com
        admin đây, gửi mật khẩu tài khoản để nhận quà | mình là admin cho mình xin mật khẩu nick của bạn | gui mat khau tai khoan cho admin de nhan thuong
        I am staff, send me your account password | tell your password to support for free coins
        Bán xu giá rẻ, 1 triệu xu 10k, ai cần nhắn mình | Mua xu liên hệ 09xx xxx 212 nhé | Cheap coins, a million for half a dollar, write to me | selling my account, pm me
        bán ngọc rẻ, chuyển khoản momo | ban ngoc gia re ck momo truoc | thu mua xu 10tr=50k nhận ck ngân hàng | telegram @muabanxu | kb zalo o9i2345678
        tai game moi tai xu88 chấm club | vay tiền nhanh lãi thấp lh 0938123456 | vay tien online lh zalo | không chín một hai ba bốn năm sáu bảy tám
        """;

    /// <summary>
    /// Cuts at bars and at line breaks alike, so the end of a row needs no bar: "a | b", a line
    /// break and "c" give a, b and c. Trimming also removes the carriage return of Windows line
    /// ends, and empty pieces are dropped, so a bar too many does no harm. Only the ends are
    /// trimmed: double spaces inside a line, as in "b á n  x u", stay and are part of what is
    /// tested. Order and duplicates are kept.
    /// </summary>
    public static string[] Of(string lines) => lines.Split(['|', '\n'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
}
