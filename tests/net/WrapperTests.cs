using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What the client asks, as it goes over the line, and what it makes of the answers.</summary>
public sealed class WrapperTests : IDisposable
{
    private readonly PlayedServer server = new();
    private readonly List<string> log = [];

    public WrapperTests() => (Data.applicationUser.UserId, Data.UTCLoginTimeMiliseconds) = ("me", 1);

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static DataCenter Data => GameManager.instance.dataCenter;

    private static string Friends => string.Join(' ', Data.FriendDic.Values.Select(static f => $"{f.UserId}:{f.Status}{(f.CanDelete ? "" : "!")}"));

    public void Dispose() => server.Dispose();

    [AvaloniaFact]
    public void Each_question_goes_out_with_its_keys_in_their_kinds()
    {
        (Action Ask, OperationCode Code, string Keys)[] cases =
        [
            (() => Api.ReceiveMissionDailyQuest(1, 2, true, false), OperationCode.ReceiveMissionDailyQuest, "{93:(int)1}, {92:(int)2}, {123:(bool)True}, {230:(bool)False}, "),
            (() => Api.QuickCompleteDailyQuest(1, 2), OperationCode.CompleteAndReceiveMissionDailyQuest, "{93:(int)1}, {92:(int)2}, {123:(bool)False}, {230:(bool)True}, "),
            (() => Api.BuyKeyByGemVer2(3, CurrencyType.PigSkin), OperationCode.BuyKeyByGemVer2, "{92:(int)3}, {23:(byte)2}, "),
            (() => Api.OpenLootBox(1, 0), OperationCode.OpenLootBox, "{92:(int)1}, {166:(int)0}, "),
            (() => Api.PendingDailySpecialItem("me", "0"), OperationCode.PendingAllDailySpecialItem, "{25:(string)me}, {235:(Dictionary<byte, object>){3:(string)0}, }, "),
            (() => Api.BuyDailySpecialItem("me", "c1", "r"), OperationCode.BuyDailySpecialItem, "{25:(string)me}, {235:(Dictionary<byte, object>){3:(string)c1}, }, {24:(string)r}, "),
            (() => Api.EndPuzzleMiniGame(4, [(byte)1], 9), OperationCode.EndPuzzleMiniGame, "{20:(int)4}, {21:(object[])[(byte)1, ]}, {26:(int)9}, "),
            (() => Api.EventCalendarCheckIn(OperationCode.EventCalendarCheckInRequestInfo), OperationCode.EventCalendarCheckInRequestInfo, "{0:(string)me}, "),
            (() => Api.NewYearChallengesClaimFinalReward(5), OperationCode.NewYearChallengesClaimFinalReward, "{0:(string)me}, {2:(int)5}, "),
            (() => Api.EventSpendGemsClaimTier(2), OperationCode.EventSpendGemsClaimTier, "{0:(string)me}, {1:(byte)2}, "),
            (() => Api.SetTutorialData("Tut"), OperationCode.UpdateTutorialInfo, "{0:(string)me}, {1:(string)Tut}, {2:(int)0}, "),
            (() => Api.RegisterTournament(RegisterType.Second), OperationCode.RegisterTournament, "{20:(byte)1}, "),
            (() => Api.AdminTool(AdminToolCommand.StopServerClose, []), OperationCode.AdminTool, "{20:(byte)110}, {21:(Dictionary<byte, object>)}, "),
            (() => Api.ReportUser(true, "r", "an", 2, "why", "note"), OperationCode.ReportUser, "{169:(bool)True}, {167:(string)r}, {20:(string)an}, {166:(byte)2}, {55:(string)why}, {168:(string)note}, "),
            (() => Api.SubscriberMail(), OperationCode.SubscriberMail, ""),
            (() => Api.SetMMR(600), OperationCode.SetMMR, "{85:(int)600}, "),
            (() => Api.ChangePassword("a", "b"), OperationCode.ChangePassword, "{56:(string)0cc175b9c0f1b6a831c399e269772661}, {67:(string)92eb5ffee6ae2fec3ad71c777531578f}, "),
            (() => Api.AddFriend("an"), OperationCode.AddFriend, "{20:(string)me}, {26:(string)an}, "),
        ];
        foreach (var (ask, code, keys) in cases)
        {
            ask();
            server.Step(4);
            var question = Assert.Single(server.TakeAll());
            question.Parameters.Remove(Key.RequestId);
            Assert.Equal((code, keys), ((OperationCode)question.Code, ParameterText.Of(question.Parameters)));
        }

        // Only an administrator asks to be somebody else.
        Data.applicationUser.UserRole = UserRole.Moderazor;
        Api.UserIdAuthentication("an");
        server.Step(4);
        Assert.Empty(server.TakeAll());
    }

    [AvaloniaFact]
    public void A_refused_request_changes_no_list()
    {
        Api.GetPlayerFriend();
        server.Reply(OperationCode.GetPlayerFriend, 0, new()
        {
            [22] = new object?[] { new object?[] { "an", (byte)2, true }, new object?[] { "binh", (byte)0, false }, new object?[] { "short" }, new object?[] { "binh", (byte)0, true } },
        });
        Assert.Equal(("an:NotAccept binh:Ok!", 1), (Friends, NotificationManager.instance.FriendCount));
        foreach (var (ask, code) in new (Action<Action<CustomOperationResponse>>, OperationCode)[]
        {
            (done => Api.AddFriend("chi", done), OperationCode.AddFriend),
            (done => Api.AcceptFriend("an", done), OperationCode.AcceptFriend),
            (done => Api.UnFriend("binh", done), OperationCode.UnFriend),
            (done => Api.DenyFriend("an", done), OperationCode.DenyFriend),
            (done => Api.AddBlock("chi", done), OperationCode.AddBlock),
        })
        {
            ask(r => log.Add($"{code} {r.Result}"));
            server.Reply(code, 4);
            Assert.Equal(($"{code} 4", "an:NotAccept binh:Ok!", 0), (log[^1], Friends, Data.BlockItemDic.Count));
        }

        Api.AcceptFriend("an");
        server.Reply(OperationCode.AcceptFriend, 0, new() { [25] = (byte)0 });
        Api.FindFriend("h", 0, 50);
        Api.FindFriend("ho", 0, 50);
        server.Reply(OperationCode.FindFriend, 0, new() { [22] = new[] { "me", "hoa", "hai" } });
        server.Reply(OperationCode.FindFriend, 0, new() { [22] = new[] { "me", "hoa" } });
        var hoa = Assert.Single(Data.FriendsFind);
        Api.AddFriend("hoa");
        server.Reply(OperationCode.AddFriend, 0, new() { [25] = (byte)1 });
        Assert.Equal("an:Ok binh:Ok! hoa:NotOk", Friends);
        Assert.Same(hoa, Data.FriendDic["hoa"]);
    }

    [AvaloniaFact]
    public void Who_is_blocked_stays_so_when_the_next_question_fails()
    {
        Api.AddBlock("an");
        server.Reply(OperationCode.AddBlock, 0, new() { [30] = new object?[] { new object?[] { "an", 7L } } });
        Api.GetPlayerBlock(onCallbackError: _ => log.Add("failed"));
        Assert.Single(Data.BlockItemDic);
        server.Reply(OperationCode.GetPlayerBlock, error: ErrorCode.OperationNotAuthorized);
        Assert.Equal(("failed", 7), (Assert.Single(log), Data.BlockItemDic["an"].TsCreate));
        Api.GetPlayerBlock();
        server.Reply(OperationCode.GetPlayerBlock, 0, new() { [30] = new object?[] { new object?[] { "binh", 8L } } });
        Assert.Equal(["binh"], Data.BlockItemDic.Keys);
    }

    [AvaloniaFact]
    public void A_server_that_refuses_is_asked_more_and_more_rarely_until_the_logout()
    {
        Assert.Equal(1, CountPulls(ErrorCode.OperationInvalid, 60));
        Assert.Equal(1, CountPulls(ErrorCode.OperationInvalidInServer, 60));

        // After 1, 3, 7, 15, 31 and 61 seconds.
        Assert.Equal(7, CountPulls(ErrorCode.OperationNotAuthorized, 70));
        LoginPopup.OnLogoutSuccess();
        server.Pass(60);
        Assert.Empty(server.TakeAll());
    }

    [AvaloniaFact]
    public void A_season_is_taken_whole_and_what_is_not_set_up_changes_nothing()
    {
        Api.OnTournamentUpdate = () => log.Add("tournament");
        (Data.TotalGem, Data.OldTotalCoin) = (5, 5);
        Api.GetTournamentInfo();
        server.Reply(OperationCode.GetTournamentInfo, 0, new() { [30] = false, [25] = 9L });
        Assert.Equal((false, 0, 5), (Data.Tournament.IsInit, Data.Tournament.Watch, Data.TotalGem));
        Api.GetTournamentInfo();
        server.Reply(OperationCode.GetTournamentInfo, 0, new() { [30] = true, [25] = 9L, [59] = 5_000_000_000L, [32] = 1, [34] = 300, [41] = true });
        Assert.Equal((true, 9, 0, 5_000_000_000, 300, true), (Data.Tournament.IsInit, Data.Tournament.Watch, Data.TotalGem, Data.TotalCoin, Data.OldTotalCoin, Data.Tournament.IsRepairing));
        Assert.Single(log);

        (Data.EventItem.Watch, Data.EventItem.Start) = (3, 3);
        Api.GetEventItemInfo();
        server.Reply(OperationCode.GetEventItemInfo, 0, new() { [30] = true, [52] = "name" });
        Assert.Equal((3, 0, "name"), (Data.EventItem.Watch, Data.EventItem.Start, Data.EventNameKey));
    }

    [AvaloniaFact]
    public void The_version_check_lets_the_player_on_or_tells_of_the_newer_game()
    {
        var prompts = new List<object?[]>();
        PopupManager.instance = new(server.Stage, [new PopupItem(PopupType.Update, () => new Prompt(prompts), ShowType.Dialog)]);
        object?[] news = ["", ""];
        news[(int)LocalizationManager.SystemLanguageShortCode] = "news";
        (Map Answer, string Outcome)[] cases =
        [
            (new() { [23] = 1, [33] = false }, "on"),
            (new() { [23] = 99 }, "on"),
            (new() { [23] = 1, [24] = "link", [25] = "2.0", [26] = "notes", [36] = new object?[0] }, "link 2.0 1.0 notes False False"),
            (new() { [23] = -1, [24] = "link", [25] = "2.0", [26] = "notes", [36] = news }, "link 2.0 1.0 news True False"),
        ];
        foreach (var (answer, outcome) in cases)
        {
            prompts.Clear();
            string seen = "";
            Api.CheckAppVersion(() => seen = "on");
            server.Reply(OperationCode.CheckAppVersion, 0, answer);
            Assert.Equal(outcome, prompts.Count == 0 ? seen : string.Join(' ', prompts[0].Where(static a => a is not Action)));
        }

        Assert.False(IngameManager.instance.configGame.EnergyTabEnable);

        // The server may also say by itself that it is time to look.
        server.SendEvent(EventCode.OnForceUpdateVersion, []);
        server.Reply(OperationCode.CheckAppVersion, 0, cases[3].Answer);
        server.Reply(OperationCode.GetServerAssetBundleVersion, 0, new() { [28] = 7, [37] = "{}" });
        Assert.Equal((2, 7), (prompts.Count, GameManager.instance.assetPackages.newmainAssetBundle.ServerAssetBundleVersion));

        // Whoever has cards plays them first, and is dealt no more if he has to go.
        Api.Room = new() { IsStartGame = true };
        Api.CheckAppVersion(null);
        server.Reply(OperationCode.CheckAppVersion, 0, cases[2].Answer);
        server.Pass(60);
        Assert.Equal(2, prompts.Count);
        Api.Room.IsStartGame = false;
        server.Pass(4);
        server.Reply(OperationCode.CheckAppVersion, 0, cases[2].Answer);
        server.Reply(OperationCode.LeaveRoomVer2);
        Assert.Equal((3, false), (prompts.Count, Api.InRoom));
    }

    [AvaloniaFact]
    public void What_a_player_changes_shows_everywhere_once_the_server_agrees()
    {
        var shown = new UserUnit { UserId = "me", DisplayName = "old" };
        GameManager.instance.gameCache.userUnitCache["me"] = new(shown);
        Api.ChangeDisplayNameVer2("new", CurrencyType.Gem, r => log.Add($"{r.Result} {shown.DisplayName}"));
        server.Reply(OperationCode.ChangeDisplayNameVer2, 16);
        server.Pass(3);
        Api.ChangeDisplayNameVer2("new", CurrencyType.Gem, r => log.Add($"{r.Result} {shown.DisplayName}"));
        server.Reply(OperationCode.ChangeDisplayNameVer2, 0, new() { [21] = "New" });
        Assert.Equal(["16 old", "0 New"], log);
    }

    private int CountPulls(ErrorCode error, double seconds)
    {
        Api.GetRankInfo();
        int count = 0;
        for (double time = 0; time < seconds; time += World.Frame.TotalSeconds)
        {
            server.Step(1);
            foreach (var question in server.TakeAll())
            {
                count++;
                server.Server.Send(Message.Reply((OperationCode)question.Code, error, null, new() { [Key.RequestId] = question.Parameters[Key.RequestId] }).ToFrame());
            }
        }

        return count;
    }

    private sealed class Prompt(List<object?[]> shown) : PopupBase
    {
        public override void OnCustomShow(object?[] data) => shown.Add(data);
    }
}
