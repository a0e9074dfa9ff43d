/*
 * Plays a logged-in player's mailbox and news through the headless client, with a server in the
 * same process. A test starts with Enter, which logs in, then Open, which shows the mail popup,
 * and uses Run to make the server send letters or news. Results are read from the static
 * GameManager, NotificationManager and PopupManager, so what one test leaves there could reach the
 * next; each test has its own World and disposes of it. Nothing sent or posted has arrived when
 * the call returns, so the World has to be stepped before a result is checked.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>A player's mailbox and news, with the server behind them.</summary>
public sealed class MailboxTests : IDisposable
{
    private readonly World world = new();

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;
    /// <summary>
    /// Looked up anew at each use. A popup that is not there passes the cast as null and fails only
    /// at the member access behind it, so Open has to come first.
    /// </summary>
    private static MailPopup Screen => (MailPopup)PopupManager.GetPopup(PopupType.Mail)!;

    public void Dispose() => world.Dispose();

    /// <summary>What was in the letter is counted in the bar when it has flown there; another letter comes while the mailbox is open.</summary>
    [AvaloniaFact]
    public void A_new_player_finds_a_welcome_and_takes_its_gifts_once()
    {
        Enter();
        world.StepUntil(static () => NotificationManager.instance.MailCount == 1);
        Assert.True(NotificationManager.instance.NewsNotSeeCount > 0);
        Open();
        world.StepUntil(static () => Data.MailItems.Count == 1);
        // Opening the mailbox makes the letter seen but not dealt with: MailCount stays 1 until
        // the gifts are taken, while MailNotSeeCount falls to 0.
        Assert.Equal((1, 0), (NotificationManager.instance.MailCount, NotificationManager.instance.MailNotSeeCount));

        var welcome = Data.MailItems[0];
        Screen.OnPressMailItem(welcome);
        world.Step(2);
        Assert.True(welcome.IsRead);
        var (coins, portrait) = (Me.UserCurrency.Coin, IngameManager.instance.avatarConfigGame.selectAvatarItems[OwnedRecord.FreePortraits]);
        Screen.mailDisplayController.recvBtn.Press();
        // Pressed again with no step between. The balance is then awaited as exactly one gift
        // more, coins + 50,000 and not + 100,000.
        Screen.mailDisplayController.recvBtn.Press();
        world.StepUntil(() => welcome.IsRecv);
        world.StepUntil(() => Me.UserCurrency.Coin == coins + 50_000, 5);
        Assert.True(portrait.Owned);
        Assert.Equal((0, false), (NotificationManager.instance.MailCount, Screen.mailDisplayController.recvBtn.IsVisible));

        Run($"mail {Me.UserId} Bạn ơi");
        world.StepUntil(static () => Data.MailItems.Count == 2);
        // Deletes the letter on display, the welcome. The one that is left must then be chosen and
        // shown without a press, and Single also fails if more than one is left.
        Screen.mailDisplayController.deleteBtn.Press();
        world.Step(2);
        Assert.Equal(Data.MailItems.Single(), IngameManager.instance.mailManager.Item);
        Assert.Equal("Bạn ơi", Screen.mailDisplayController.contentTxt.Text);

        // Staff may take their own words for a key.
        var plain = new MailItem { IsLocalization = true, Title = "Chúc mừng $name", Replaces = ["""["$name","Lan"]"""] };
        // Each entry of Replaces is a JSON pair of placeholder and value, so $name becomes Lan.
        // The letter has no Content, and that comes out as an empty string.
        Assert.Equal(("Chúc mừng Lan", ""), (MailTexts.Title(plain), MailTexts.Content(plain)));

        // A score is written as the reader's language does, a code as it is.
        var scored = new MailItem { IsLocalization = true, Title = "$score $code", Replaces = ["""["$score","1234567"]""", """["$code","0901234"]"""] };
        // N0 groups 1234567 by the current culture, as 1.234.567 in Vietnamese. The code would
        // lose its leading zero if it were treated as a number.
        Assert.Equal($"{1_234_567:N0} 0901234", MailTexts.Title(scored));
    }

    [AvaloniaFact]
    public void Long_news_can_be_read_to_its_end_below_a_short_one()
    {
        Enter();
        // Twenty greetings make a line of 379 characters, which has to wrap. It is sent first
        // because the newest line stands on top: the short one becomes row 0 and this one row 1.
        Run($"news vi {string.Join(' ', Enumerable.Repeat("Chúc mừng năm mới!", 20))}");
        world.Pass(1);
        Run("news vi Chào!");
        world.Pass(1);
        Open();
        double[] heights = [.. Enumerable.Range(0, 2).Select(static i => Screen.newsContentController.rows.RowOf(i)!.Bounds.Height)];
        // Rows must be as high as their own text. If row 1 took its height from row 0, the end of
        // the long line would be cut off.
        Assert.True(heights[1] > heights[0] + 40, string.Join(' ', heights));
    }

    /// <summary>A player for whom the mailbox could not be read finds the mail at the next look.</summary>
    [AvaloniaFact]
    public void A_mailbox_that_could_not_be_read_is_read_at_the_next_look()
    {
        Enter();
        // The server goes down before the popup opens, so the request made by opening it fails.
        world.IsServerDown = true;
        Open();
        world.Pass(6);
        Assert.Empty(Data.MailItems);
        world.IsServerDown = false;
        // Closing and opening again is what asks anew. The server coming back does not fill the
        // list of a popup that stays open in this test.
        PopupManager.HideCurrentPopup();
        Open();
        world.StepUntil(static () => Data.MailItems.Count == 1);
    }

    /// <summary>The answer to a claim comes for a login that is over, or not at all.</summary>
    [AvaloniaFact]
    public void Gifts_can_be_taken_though_the_link_was_lost_while_they_were_asked_for()
    {
        Enter();
        Open();
        world.StepUntil(static () => Data.MailItems.Count == 1);
        Screen.OnPressMailItem(Data.MailItems[0]);
        var web = Http.Local!;
        var late = new TaskCompletionSource<HttpReply>();
        // The claim gets a task that is never completed, as if its answer were lost on the way.
        // The real handler is put back after the press, so later requests reach the server again.
        Http.Local = (_, _, _, _) => late.Task;
        Screen.mailDisplayController.recvBtn.Press();
        world.Step(2);
        Http.Local = web;
        // A new login replaces SessionStart, so a changed value shows that the client has come
        // back by itself after the link was cut.
        var login = Data.SessionStart;
        world.Link!.Dispose();
        world.StepUntil(() => Data.SessionStart != login, 20);
        world.Pass(6);
        Open();
        Screen.OnPressMailItem(Data.MailItems[0]);
        Screen.mailDisplayController.recvBtn.Press();
        // The claim still waiting from the old login must not keep the button from asking again.
        world.StepUntil(static () => Data.MailItems[0].IsRecv, 5);
        world.Pass(2);
    }

    [AvaloniaFact]
    public void News_is_read_in_the_players_language_and_goes_when_staff_takes_it_away()
    {
        Enter();
        Open();
        // Eight lines are there from the start. Of the two sent next only the Vietnamese one may
        // be listed, which makes 9 and not 10.
        world.StepUntil(static () => Screen.newsContentController.rows.Count == 8);
        Run("news en Only for you");
        Run("news vi Tin nóng đây");
        world.StepUntil(static () => Screen.newsContentController.rows.Count == 9);
        var top = (NewsMessageItemController)Screen.newsContentController.rows.RowOf(0)!;
        Assert.Equal(("Tin nóng đây", false), (top.Item!.Message, top.deleteBtn.IsVisible));

        Run($"role {Me.UserId} Administrator");
        // The row already on screen has to follow the change of role; the popup is not opened
        // again.
        world.StepUntil(() => top.deleteBtn.IsVisible);
        top.deleteBtn.Press();
        world.Step(2);
        ((GameButton)((MessageBoxPopup)PopupManager.currentPopup!).Options.Children[0]).Press();
        world.StepUntil(static () => Screen.newsContentController.rows.Count == 8);
    }

    /// <summary>Whatever else happens to the news meanwhile. What is written in another language is nothing new.</summary>
    [AvaloniaFact]
    public void A_new_line_is_new_until_the_player_looks()
    {
        Enter();
        Run($"role {Me.UserId} Administrator");
        Open();
        world.StepUntil(static () => Screen.newsContentController.rows.Count == 8);
        PopupManager.HideCurrentPopup();
        world.Step(2);
        // Taken as a baseline after one look at the news, so the checks below count only what
        // comes later.
        int unseen = NotificationManager.instance.NewsNotSeeCount;
        Run("news vi Tin nóng đây");
        Run("news en Only for you");
        world.Pass(1);
        Assert.Equal(unseen + 1, NotificationManager.instance.NewsNotSeeCount);

        var other = Data.NewsMessageItemLst.First(static n => n.LanguageShow == SystemLanguageShortCode.VN);
        // The values go by position: the text is second and the news id, which picks the line to
        // change, is last.
        object?[] row = [other.Name, "Tin cũ", (byte)0, (byte)0, (byte)other.LanguageShow, false, other.NewsId];
        PhotonNetworkAPI.instance.AdminTool(AdminToolCommand.EditNewsMessage, new() { [AdminKey.News] = new object?[] { row } }, static _ => { }, static _ => { });
        world.StepUntil(() => other.Message == "Tin cũ");
        // An edited old line is not a new one, so the count stays at one above the baseline.
        Assert.Equal(unseen + 1, NotificationManager.instance.NewsNotSeeCount);
        Open();
        world.StepUntil(static () => Screen.newsContentController.rows.Count == 9);
        Assert.Equal("Tin nóng đây", ((NewsMessageItemController)Screen.newsContentController.rows.RowOf(0)!).Item!.Message);
        PopupManager.HideCurrentPopup();

        var settings = (NewSettingPopup)PopupManager.ShowPopup(PopupType.Setting)!;
        world.Step(2);
        world.Click(settings.languages.Children.OfType<ChooseLanguageItemController>().Single(static r => r.Item!.SystemLanguage == SystemLanguage.English).Main);
        world.StepUntil(static () => LocalizationManager.SystemLanguage == SystemLanguage.English, 5);
        // After a change of language the whole English list counts as not seen. The number is
        // taken from the data, since it includes the line sent above.
        Assert.Equal(Data.NewsMessageItemLst.Count(static n => n.LanguageShow == SystemLanguageShortCode.EN), NotificationManager.instance.NewsNotSeeCount);
    }

    private void Open()
    {
        PopupManager.ShowPopup(PopupType.Mail);
        world.Step(2);
    }

    /// <summary>
    /// The language is chosen before the login, so mail and news come for a Vietnamese reader.
    /// Returns once the rank data is there and some more time has passed for what follows a login.
    /// </summary>
    private void Enter()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => Data.Rank.IsInit, 20);
        world.Pass(6);
    }

    /// <summary>
    /// The command runs on the game's own queue, not here. Its effect can be seen only after the
    /// World has been stepped.
    /// </summary>
    private void Run(string line) => world.Server.Game.Post(() => new ServerConsole(world.Server.Game).Run(line));
}
