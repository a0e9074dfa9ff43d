/*
 * Holds the script for the world chat as two plain texts, which Talk parses once, when its static
 * fields are set up. Talk.Read cuts them at empty lines and then at line ends, so the line breaks
 * here must be bare \n, and a second empty line in a row would leave a line too short for
 * Words.Read. That method takes the first character as speaker, skips the next, and splits the
 * rest at " | ", so a text cannot contain that separator itself. Plan queues whole conversations;
 * Hear picks one greeting, uses its first line and puts the player's name in.
 */
namespace Velmora.Server;

/// <summary>
/// What computer players talk about in the world chat, as players read it in their own language. A letter for each speaker, the same
/// line in Vietnamese and English; a number in braces is one of the faces that everybody has. An empty line ends the conversation.
/// What is only said at some hours names them at the end of its first line. Anybody may be the speaker, also who is rich and has played
/// for long: nobody says what his profile belies.
/// </summary>
internal static class TalkLines
{
    /// <summary>
    /// The first line "A ... {1} | Good morning everyone {1} | 5-10" becomes speaker 0, both texts
    /// with {emoji:0,1}, and hours 5 and 10: it may start from 5:00 until just before 10:00. 23-4
    /// runs past midnight, covering hours 23 and 0 to 3. Plan checks only the first line's hours,
    /// and draws until a conversation fits, so at each hour at least one must fit or it would loop
    /// forever. Shuffle knows a conversation as recently said by its first Vietnamese text, so
    /// openings should differ. $name is not replaced here, only in Greetings.
    /// </summary>
    public const string Conversations =
        """
        A Ai rảnh vào làm vài ván không cả nhà? | Anyone up for a few hands?
        B Có mình nè, bàn nào vậy? | Me! Which table?
        A Bàn 5.000 còn một ghế đó | The 5,000 one, there's one seat left

        A Bàn mình vừa có người tới trắng {13} | Someone at my table just got an instant win {13}
        B Ghê vậy, bộ gì thế? | Wow, with what?
        A Sáu đôi, chia xong là ngửa bài luôn | Six pairs, just laid them down
        C Có người hên quá trời {1} | Some people have all the luck {1}

        A Cầm ba đôi thông mà nhà kế đánh đôi heo, tiếc ghê | Three pairs in a row, and then someone plays a pair of 2s
        B Ba đôi thông chỉ chặt được một con heo thôi | What a pity, those only beat a single 2
        B Muốn chặt đôi heo phải tứ quý hoặc bốn đôi thông | For a pair of 2s you need four of a kind or four pairs in a row
        A Biết vậy nên đành ngồi nhìn {8} | I know, so I just sat and watched {8}

        A Vừa bị chặt đôi heo, đau tim thật sự {9} | Just got my pair of 2s beaten, my heart {9}
        B Haha ai biểu đánh sớm | Haha, you played them too early
        A Tưởng hết hàng rồi chứ | I thought nobody had anything left

        A Chào buổi sáng cả nhà {1} | Good morning everyone {1} | 5-10
        B Chào bạn, cà phê chưa? | Morning! Had your coffee yet?
        A Đang cầm ly trên tay đây, vừa uống vừa đánh | Got a cup in my hand while I play

        A Có ai thua năm ván liên tiếp như mình không? | Anyone else lost five hands in a row?
        B Mình bảy ván rồi nè bạn {8} | Seven here {8}
        C Đổi bàn đi hai bạn ơi, đổi gió cái là lên à | Switch tables, you two, that always helps me

        A Bài toàn rác mà vẫn về nhì, tự hào ghê | Terrible cards and still second, so proud
        B Vậy mới gọi là cao thủ {3} | That's what I call skill {3}

        A Mọi người xếp bài theo kiểu nào vậy? | How do you all sort your cards?
        B Mình xếp theo bộ, nhìn sảnh dễ hơn | By sets, straights are easier to see
        C Mình cứ để từ nhỏ tới lớn cho quen mắt | Low to high, I'm just used to it

        A Nãy có bạn đánh hay quá, cầm mỗi con heo mà về nhất | Someone played so well just now, one 2 and still came first
        B Ai vậy, để mình né bàn đó {0} | Who? So I can avoid that table {0}

        A Mưa to quá, ở nhà đánh bài là nhất | It's pouring, best day to stay in and play cards | 8-17
        B Bên mình nắng chang chang nè | Blazing sun over here
        A Đổi cho nhau miếng đi {0} | Want to trade a bit? {0}

        A Lên hạng rồi anh em ơi! | I ranked up, guys!
        B Chúc mừng bạn nha {1} | Congrats {1}
        C Hay quá, cày bao lâu vậy? | Nice! How long did it take?
        A Cả tuần nay tối nào cũng đánh vài ván | A few hands every evening this week

        A Chơi đếm lá có bí quyết gì không mọi người? | Any tips for card count mode?
        B Xả rác trước, giữ bài to để giành lượt | Dump the small singles first, keep the big ones to take the lead
        B Với lại để ý nhà kế còn mấy lá | And watch how many cards the next player has left

        A Cóng rồi, chưa đánh được lá nào luôn {12} | Locked! Didn't get to play a single card {12}
        B Chia buồn nha, ván sau gỡ lại | Ouch. You'll win it back next hand

        A Có ai tên giống tui không ta? | Is there anyone here with the same name as me?
        B Tên bạn độc quá sao mà trùng được {0} | With a name like yours? No chance {0}

        A Em mình mới chơi hôm nay, mọi người chỉ giáo nhé | It's my sister's first day here, any tips for her?
        B Chào mừng em nha, vào bàn nhỏ đánh cho quen tay | Tell her welcome! Start at the small tables to get the feel
        C Có gì không hiểu cứ hỏi ở đây, ai cũng chỉ hết | Ask here anytime, people are happy to help
        A Cảm ơn cả nhà, để mình nhắn lại | Thank you all, I'll tell her

        A Ai có tứ quý mà để dành tới cuối rồi thua chưa {7} | Ever saved four of a kind till the end and lost? {7}
        B Rồi, mới hồi nãy luôn | Yes, about a minute ago
        C Tui có nguyên bộ sưu tập cảnh đó | I have a whole collection of those

        A Ăn tối chưa cả nhà ơi | Had dinner yet, everyone? | 18-21
        B Cơm xong rồi, giờ tới giờ lên bàn | All done, now it's card time

        A Đánh với mấy bạn bàn nãy vui ghê, hẹn tối mai nha | That last table was fun, see you all tomorrow night
        B Ok luôn, tối mai 8 giờ | Deal, tomorrow at 8

        A Hôm nay toàn được 3 bích mà chẳng thắng nổi | I keep getting the 3 of spades today and still can't win
        B Được đi trước mà còn than {4} | You get to lead and still complain {4}

        A Ván vừa rồi bốn người còn đúng một lá {12} | Last hand, all four of us were down to one card {12}
        B Hồi hộp dữ, rồi ai về nhất? | The suspense! Who won?
        A Không phải tui {9} | Not me {9}

        A Có khi nào nên bỏ lượt dù đỡ được không nhỉ? | Do you ever pass even when you could beat it?
        B Có chứ, nhất là lúc phải xé sảnh | Sure, especially if it breaks a straight
        C Nhưng nhà kế còn ít lá thì ráng chặn nha | But if the next player is nearly out, block them

        A Nhà hàng xóm hát karaoke mà mình vẫn thắng ba ván | Neighbours singing karaoke and I still won three hands
        B Tập trung cỡ đó là đỉnh rồi {3} | Now that's focus {3}

        A Ai thức khuya giống mình không? | Any other night owls here? | 23-4
        B Có nè, ván cuối ván cuối hoài | Here. "One last hand", over and over
        A Y chang, nói ván cuối từ lúc 10 giờ {0} | Same, I've been saying that since 10 {0}

        A Vừa kết bạn được với một bạn đánh siêu hay | Just added a friend who plays so well
        B Rủ vô bàn chung cho vui đi | Invite them to a table, the more the merrier

        A Nhà kế vừa được chia sảnh từ 3 tới át | The next player was just dealt a straight from 3 to ace
        B Sảnh rồng đó, tới trắng luôn | That's a dragon, an instant win
        A Ừ, mình chưa kịp đánh lá nào đã hết ván {13} | Yes, it was over before I played a card {13}

        A Chị em nào đánh bài không điểm danh cái coi | Ladies who play cards, raise your hands
        B Có mặt {2} | Here {2}
        C Có luôn, đang thắng nữa nha | Here too, and winning

        A Hôm nay hên, mở ván nào thắng ván đó | Lucky day, I win every hand I open
        B Cho xin chút vía với {1} | Share some of that luck {1}
        C Xin vía chung với ạ | Me too please

        A Wifi chập chờn quá, rớt mạng giữa ván | My wifi keeps dropping mid-hand
        B Vô lại nhanh là còn ghế đó bạn | Come back quickly and your seat is still there
        A May quá, vô lại vẫn kịp đánh | Phew, I made it back in time to play

        A Đánh heo đầu hay giữ lại về cuối vậy anh em? | Do you play your 2s early or keep them?
        B Tùy bài, có đường về thì xả sớm | Depends. If I can see the way out, early
        C Mình nhát nên giữ hoài, rồi thối {8} | I'm a chicken, I keep them and get stuck {8}

        A Bàn mình còn đúng một ghế trống, ai vô không? | One seat left at my table, who wants it?
        B Mình vô liền | Coming
        C Chậm tay mất rồi, thôi ván khác | Too slow, next time then

        A Đi làm về mệt, đánh vài ván cho thư giãn | Long day at work, a few hands to unwind | 17-22
        B Chuẩn, khỏi cần nghĩ gì | Exactly, no thinking required
        C Khỏi nghĩ nên nãy giờ toàn về bét nè {0} | No thinking, which is why I've come last all evening {0}

        A Có ai chơi cùng ba mẹ không? Ba mình ghiền luôn rồi | Anyone play with their parents? My dad is hooked
        B Mẹ mình đánh hay hơn mình nữa | My mum is better than me
        A Vậy ráp một bàn phụ huynh đi {0} | Let's set up a parents' table {0}

        A Được bốn đôi thông mà không ai đánh heo | Four pairs in a row and nobody plays a 2
        B Người ta thấy mặt bạn cười nên sợ đó {6} | They saw you grinning {6}

        A Mới được thêm một huy hiệu, đẹp quá trời | Just got another badge, so pretty
        B Chúc mừng nha, làm sao có vậy? | Nice! How did you get it?
        A Đánh chăm là có à | Just keep playing

        A Ván này xin thề là ván cuối | I swear this is the last hand
        B Câu này nghe quen quen {7} | Where have I heard that before {7}

        A Bạn nào ở Đà Nẵng không, chào đồng hương | Anyone from Da Nang? Hello from home
        B Mình ở Huế nè, gần xịt | Hue here, right next door
        C Cần Thơ điểm danh | Can Tho here

        A Mấy bạn đánh nhanh quá, mình già rồi nhìn không kịp | You all play so fast, my old eyes can't keep up
        B Từ từ thôi bác, còn đồng hồ mà | Take your time, there's a clock for that

        A Vừa thắng lại hết chỗ thua hôm qua | Just won back everything I lost yesterday
        B Nghỉ sớm cho chắc bạn ơi | Quit while you're ahead
        A Nghe lời bạn, đánh đúng một ván nữa thôi {4} | Good advice, just one more hand {4}

        A Đố cả nhà bài có mấy lá heo? | Quiz: how many 2s are in the deck?
        B Bốn, mà ván nào cũng ở nhà người khác | Four, and they're always in someone else's hand
        C Chuẩn không cần chỉnh {0} | So true {0}

        A Chặt heo bằng tứ quý 3, cảm giác khó tả | Beat a 2 with four 3s, what a feeling
        B Người bị chặt là mình đây {11} | I was the one with the 2 {11}
        A Ủa xin lỗi bạn, lỡ tay {4} | Oops, sorry, my hand slipped {4}

        A Bàn bốn người hay hai người vui hơn? | Four players or two, which is more fun?
        B Bốn người chứ, đông mới vui | Four, the more the merrier
        C Hai người căng não hơn, mình thích | Two is more of a mind game, I like it

        A Có ai giống mình, thắng là phải chụp màn hình | Anyone else take a screenshot of every win?
        B Mình chụp lúc thua cho nhớ đời | I take them when I lose, as a lesson

        A Cuối tuần này cả nhà có kèo gì chưa? | Any plans for the weekend, everyone?
        B Cà phê sáng, đánh bài chiều | Coffee in the morning, cards in the afternoon
        C Kèo này chất lượng {3} | Quality plans {3}

        A Đôi át mà bị đôi heo đè, tức ghê | My pair of aces got beaten by a pair of 2s, argh
        B Ván sau trả đũa bạn ơi | Get them back next hand

        A Bỏ lượt xong mới thấy mình đỡ được {12} | I passed, and only then saw that I could have beaten it {12}
        B Thôi ráng chờ, hết vòng đó lại được đánh | Hang on, you can play again when that round is over
        A Ừ, mà ngồi nhìn sốt ruột ghê | I know, but just sitting there is so hard

        A Con mèo nhà mình vừa đạp bàn phím bỏ lượt giùm | My cat just stepped on the keyboard and passed for me
        B Rồi có thắng không? {0} | Did you win? {0}
        A Thắng mới ghê, từ nay cho nó đánh luôn | I did! The cat plays from now on

        A Nãy giờ thua hoài nhưng mà vui | I've been losing all this time but it's fun
        B Tinh thần vậy mới đúng {1} | That's the spirit {1}

        A Đang về nhất thì cơm chín, mẹ gọi | About to win and Mum calls me for dinner | 17-20
        B Cơm là trên hết, đi đi bạn | Dinner comes first, go

        A Tính bỏ cuộc rồi mà được chia hai con heo {1} | I was about to give up, then got dealt two 2s {1}
        B Vậy đánh tiếp chứ sao, bài đang lên đó | Then keep going, your luck is turning

        A Mấy bạn có nghe nhạc lúc đánh bài không? | Do you listen to music while you play?
        B Bolero cho nó tình cảm | Old love songs, always
        C Mình để nhạc sôi động, đánh sung hơn | Something upbeat, I play braver

        A Bàn mình ai cũng lịch sự, thua vẫn chúc mừng | Everyone at my table is so nice, they cheer even when they lose
        B Gặp bàn vậy là ở tới khuya luôn | With a table like that I'd stay all night

        A Còn đúng con heo cuối cùng mà tim đập thình thịch | Only a 2 left in my hand, and my heart was pounding
        B Đánh ra được là hết bài thôi, lo gì | Why worry? If it goes through you're out
        A Lỡ có người cầm tứ quý thì sao {8} | And if someone has four of a kind? {8}

        A Ai đi ngủ thì ngủ ngon nha {14} | Good night to everyone who's off to bed {14} | 21-3
        B Ngủ ngon nha, nhớ mơ thấy tứ quý | Night! Dream of four of a kind
        """;

    /// <summary>To who greets everybody; $name is the player's.</summary>
    public const string Greetings =
        """
        A Chào $name nha {1} | Hi $name {1}

        A $name khỏe không, hôm nay đỏ không? | Hey $name, feeling lucky today?

        A Chào bạn, vô làm vài ván đi | Hello! Come play a few hands

        A Hello $name, hôm nay đông vui ghê | Hi $name, nice to see so many people today

        A Chào $name, chúc may mắn nhé {2} | Hello $name, good luck {2}

        A $name tới rồi kìa, đủ đội hình luôn {3} | $name is here, now we're complete {3}
        """;
}
