/*
 * Registers sample screens of the social popup by name, each with a function that brings a given
 * world into the state to be looked at. Each sample goes through Open, which sets up the player,
 * fills the world chat and then shows the popup; Board and Befriend build on it with ranked
 * members or with friends. The data lives in static managers and their dictionaries, so order
 * counts: a sample that wants something other than what Open writes has to change it after Open
 * has returned.
 */
using System.Runtime.CompilerServices;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The social screen over the main screen: the world chat as players and staff see it, the emoji, and the boards beside it.</summary>
internal static class ChatSamples
{
    private const int Minute = 60_000;

    /// <summary>
    /// The position of a line matters: Open makes it the sender's user id, and the numbers given to
    /// Befriend and the MMR entries "4" and "5" refer to it, so a line put in between shifts them.
    /// Portrait "7" marks the player's own line and an empty portrait one without a sender. The
    /// texts also try a long line, emoji next to each other, and &lt;b&gt; tags typed by a player.
    /// </summary>
    private static readonly (string Name, string Portrait, int Vip, UserRole Role, string Vi, string En)[] Lines =
    [
        ("Trà Đá 3K", "12", 0, UserRole.User, "Tối nay ai leo hạng với mình không?", "Anyone up for ranked tonight?"),
        ("Ngọc Sơn", "33", 6, UserRole.User, "Mình nè, đợi xíu pha ly cà phê {emoji:5,1}", "Me! Let me get a coffee first {emoji:5,1}"),
        ("Quản trị viên", "28", 2, UserRole.Administrator, "Giải đấu cuối tuần mở đăng ký lúc 19:00, mọi người nhớ nhé!", "Sign-up for the weekend tournament opens at 19:00, don't miss it!"),
        ("Bánh Mì Sốt", "41", 0, UserRole.User, "Vừa bị chặt đôi heo, đau lòng {emoji:0,3}{emoji:0,4}", "Just lost a pair of 2s to a bomb, ouch {emoji:0,3}{emoji:0,4}"),
        ("Phương Nam", "52", 11, UserRole.User, "Giữ tứ quý tới cuối là chân lý đó bạn ơi, mình cũng từng vội đánh đôi heo rồi ôm hận cả buổi tối.", "Always keep your four of a kind for the end. I once played my 2s too early and regretted it for a whole evening."),
        ("Hải Yến 92", "60", 14, UserRole.User, "Chúc mừng cả bàn mình nha {emoji:3,0} ván nào cũng kịch tính", "Congrats to our whole table {emoji:3,0} every game was a thriller"),
        ("Thủy Tiên", "7", 3, UserRole.User, "Cảm ơn cả nhà, mai chơi tiếp <b>nhé</b> {emoji:2,0}", "Thanks everybody, same time <b>tomorrow</b>? {emoji:2,0}"),
        ("", "", 0, UserRole.Administrator, "Vòng quay may mắn mở lại lúc 20:00 tối nay!", "The lucky wheel opens again at 20:00 tonight!"),
        ("Út Cà Mau", "19", 0, UserRole.User, "Tặng mọi người chút quà {gifting:123456789012345678901234567890123456}", "A little gift for you all {gifting:123456789012345678901234567890123456}"),
    ];

    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>
    /// The runtime calls this when the module is initialized, before a test can ask for a sample.
    /// It must therefore do no more than register: the lambdas touch the game's managers later,
    /// when they are run with a world.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("social-1-chat", static w => Open(w)) { Large = true },
        new("social-2-emoji", static w =>
        {
            EliminateAccountSpamManager.Instance.delayTimer = Loop.Current.Time + 5;
            var chat = Find<SocialChatController>(Open(w));
            Find<Field>(chat).Text = $"Hay quá {AnimationText.SignOf(0, 0)}{AnimationText.SignOf(3, 2)} chơi nữa đi";
            // Done before the press, so that the emoji open with two sets the player does not own.
            IngameManager.instance.configGame.setEmojiItems[3].Owned = IngameManager.instance.configGame.setEmojiItems[5].Owned = false;
            chat.GetVisualDescendants().OfType<GameButton>().First(static b => b.Name == "emojiBtn").Press();
        }),
        new("social-3-trophies", static w => Board(w, 0)),
        new("social-4-gifting", static w => Board(w, 1)),
        new("social-4-richest", static w =>
        {
            Board(w, 2);
            // Gives each user on the board the coins that the row shows as Special, so that both
            // places agree on the amount.
            foreach (var row in Data.mainLeaderboardItemDic[LeaderboardType.Coin].leaderboardItems)
            {
                PhotonNetworkAPI.instance.GetUserUnitFromUserId(row.UserId).UserCurrency.Coin = row.Special;
            }
        }),
        new("social-5-boards-info", static w => Board(w, 3)),
        new("social-6-staff", static w =>
        {
            var screen = Open(w, UserRole.Administrator);
            Find<RowList>(screen).ScrollTo(0);
        }),
        new("social-7-empty", static w =>
        {
            Open(w);
            // Has to follow Open, which itself adds the lines to this channel.
            ChatManager.worldChatChannel.Clear();
        }),
        new("social-8-friends", static w => Befriend(w, 0, 1, 3, 4, 5, 8)),
        new("social-9-friend", static w => Befriend(w, 1, 4).PressChatItem(PhotonNetworkAPI.instance.GetUserUnitFromUserId("4"))));

    /// <summary>
    /// Takes the first match in the order of the visual tree and throws if there is none, so the
    /// screen must already have been built.
    /// </summary>
    private static T Find<T>(Avalonia.Visual screen) => screen.GetVisualDescendants().OfType<T>().First();

    private static SocialPopup Open(World world, UserRole role = UserRole.User)
    {
        MainScreenSamples.Be("Thủy Tiên", "7", 900, 2_450_000, 310);
        MainScreenSamples.FillBoards();
        // Set before the first popup is shown, so that the screens are built for this role.
        Data.applicationUser.UserRole = role;
        PopupManager.ShowPopup(PopupType.MainScreen);
        bool isVietnamese = LocalizationManager.SystemLanguage == SystemLanguage.Vietnamese;
        foreach (var (i, line) in Lines.Index())
        {
            ChatManager.worldChatChannel.Add(new()
            {
                UserId = line.Portrait switch { "7" => "me", "" => "", _ => $"{i}" },
                displayName = line.Name,
                Message = isVietnamese ? line.Vi : line.En,
                TsSend = world.Time.GetUtcNow().ToUnixTimeMilliseconds() - ((Lines.Length - i) * Minute),
                avatarValue = line.Portrait,
                vipExp = IngameManager.instance.vipConfigGame.GetVipLevelItemByLevel(line.Vip).TotalExp,
                userRole = line.Role,
            });
        }

        // The keys are the ids that the lines at index 4 and 5 got above; "4" is also the friend
        // whose chat item social-9-friend presses.
        Data.MMRMemberDic["4"] = new() { UserId = "4", RankId = 11, OldMMR = 2_450 };
        Data.MMRMemberDic["5"] = new() { UserId = "5", RankId = 0, OldMMR = 2_950 };
        var screen = PopupManager.ShowPopup(PopupType.Chat)!;
        world.Pass(1);
        return (SocialPopup)screen;
    }

    /// <summary>
    /// Makes friends of the senders of the given lines. The samples leave out 2, 6 and 7: the
    /// administrator, the player and the line without a sender.
    /// </summary>
    private static SocialChatController Befriend(World world, params int[] lines)
    {
        var screen = Open(world);
        foreach (int line in lines)
        {
            Data.FriendDic[$"{line}"] = new() { UserId = $"{line}", Status = FriendStatus.Ok };
        }

        // Writing to the dictionary tells nobody, so the update is raised by hand.
        Data.OnUpdateFriendDic!();
        world.Pass(1);
        return Find<SocialChatController>(screen);
    }

    /// <summary>
    /// The page is the index of the board to press: 0 trophies, 1 gifting, 2 richest, 3 the info.
    /// </summary>
    private static void Board(World world, int page)
    {
        var screen = Open(world);
        for (int i = 0; i < 100; i++)
        {
            var line = Lines[i % Lines.Length];
            var unit = GameManager.instance.gameCache.EntryOf($"{i}").Data!;
            (unit.DisplayName, unit.UserAvatar.Value) = (line.Name, line.Portrait);
            int rank = i;
            // Picks the last band that starts at or before the rank. This needs bands in rising
            // order of From and one that covers rank 0, since Last throws when nothing matches.
            string? picture = LeaderBoardManager.Bands.Last(b => b.From <= rank).Picture;
            // Scores fall with the rank and stay above zero: the last member, rank 99, has 1,250 -
            // 1,089 = 161 trophies and, below, 9,600 - 8,415 = 1,185 for gifts.
            Data.TrophiesMemberDic[$"{i}"] = new() { UserId = $"{i}", Rank = i, Score = 1_250 - (i * 11), IconSpr = Content.Picture(picture), SubIconSpr = Content.Picture("object/trophy.webp") };
            Data.GiftingMemberDic[$"{i}"] = new() { UserId = $"{i}", Rank = i, Score = 9_600 - (i * 85), IconSpr = Content.Picture(picture) };
        }

        (Data.MineTrophiesMember.Rank, Data.MineTrophiesMember.Score, Data.MineTrophiesMember.SubIconSpr) = (212, 18, Content.Picture("object/trophy.webp"));
        Data.MineGiftingMember.Rank = 1000;
        var boards = Find<SocialTopContentController>(screen);
        boards.Show();
        boards.PressSelectType(page);
    }
}
