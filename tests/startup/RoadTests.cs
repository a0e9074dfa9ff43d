/*
 * Runs whole starts of the game against a game server inside one World and checks which screen the
 * player ends up with. A test begins a start with world.Game.Start, lets time go by through
 * world.Pass or Until, and compares Ground.Seen with a text such as "MessageBox over MainScreen".
 * The server is disturbed through world.IsServerDown, world.Link and the console commands that Run
 * posts; buttons are found by their localized text. The popups and GameManager are reached through
 * static members, so the constructor installs new popups for each test, and a test that starts the
 * game again hides the old ones first.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Microsoft.Extensions.Time.Testing;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>From the first picture into the game, with the game's own server.</summary>
public sealed class RoadTests : IDisposable
{
    /// <summary>
    /// world.Pass counts in seconds, while the console commands count in minutes: "close 1.5 1"
    /// shows 00:01:30 on the banner.
    /// </summary>
    private const double Minute = 60;

    /// <summary>At the second login a player is asked to make the account safe.</summary>
    private const string Offered = "CreateDorvikAccount over MainScreen";
    private readonly World world = new();

    public RoadTests() => Ground.Use(world.Game.Stage);

    private static string UserId => GameManager.instance.dataCenter.applicationUser.UserId;

    /// <summary>
    /// Without a LoadingPopup the left side is null and equals no text, so a wait on this simply
    /// goes on.
    /// </summary>
    private static bool IsLoadingTables => LoadingPopup.instance?.downloadTxt.Text == LocalizationManager.GetText("loading_launch");

    private Closure Closure => world.Server.Game.Get<Closure>();

    /// <summary>
    /// TermOfPolicy is not set here, so the start halts at the agree button, and five more seconds
    /// change nothing. The second start needs no press, and the equal id shows that the stored
    /// account was used again.
    /// </summary>
    [AvaloniaFact]
    public void A_new_player_agrees_once_and_is_the_same_one_at_the_next_start()
    {
        world.Game.Start();
        UntilButton("general_agree_btn");
        world.Pass(5);
        Assert.Equal("Loading", Ground.Seen);
        Press("popup_tos_head_txt");
        Until("WebView over Loading");
        // Reading the terms is not agreeing to them: the page is closed and the start still waits
        // for the button.
        PopupManager.HideCurrentPopup();
        Press("general_agree_btn");
        Until("MainScreen");
        string id = UserId;
        Assert.Equal(8, id.Length);

        // Ground.Seen names whichever screen is visible, so the one from the first start has to go
        // before the second can be judged.
        PopupManager.HideAllPopup();
        world.Game.Start();
        Until(Offered);
        Assert.Equal(id, UserId);
    }

    /// <summary>
    /// Nothing is pressed after the link is lost. Reaching Offered, which belongs to a second
    /// login, proves that the game logged in again by itself.
    /// </summary>
    [AvaloniaFact]
    public void When_the_server_comes_back_the_player_is_back_without_a_tap()
    {
        world.Game.Start();
        UntilButton("general_agree_btn");
        Press("general_agree_btn");
        Until("MainScreen");
        // Down first, then the link: the other way round the game could connect again at once and
        // the box might not appear.
        world.IsServerDown = true;
        world.Link!.Dispose();
        Until("MessageBox over MainScreen");
        world.Pass(60);
        world.IsServerDown = false;
        Until(Offered);
    }

    /// <summary>
    /// The first half presses retry while the server is still down, then lets it come up without a
    /// further press. The second half brings the server up first and needs the press to get in.
    /// </summary>
    [AvaloniaFact]
    public void A_server_that_comes_up_late_is_found_by_another_try_or_by_itself()
    {
        // Counts as having agreed to the terms, so the start does not wait for the agree button.
        Preferences.Current.Set("TermOfPolicy", 1);
        world.IsServerDown = true;
        world.Game.Start();
        UntilButton("general_retry_btn");
        Press("general_retry_btn");
        UntilButton("general_retry_btn");
        world.IsServerDown = false;
        Until("MainScreen");

        PopupManager.HideAllPopup();
        world.IsServerDown = true;
        world.Link!.Dispose();
        world.Game.Start();
        UntilButton("general_retry_btn");
        world.IsServerDown = false;
        Press("general_retry_btn");
        Until(Offered);
    }

    /// <summary>
    /// Pins the patience of the game between two bounds: after four minutes without a server there
    /// is still no retry button, after six there is one.
    /// </summary>
    [AvaloniaFact]
    public void A_link_that_is_lost_while_the_tables_load_may_take_minutes_to_come_back()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        // The cut must fall into the loading of the tables, so this waits for the text on the
        // loading screen and not for a popup.
        Until(static () => IsLoadingTables);
        (world.Link!.IsCut, world.IsServerDown) = (true, true);
        world.Pass(4 * Minute);
        Assert.Equal(("Loading", null), (Ground.Seen, Find("general_retry_btn")));
        world.IsServerDown = false;
        Until("MainScreen");

        PopupManager.HideAllPopup();
        world.Game.Start();
        Until(static () => IsLoadingTables);
        (world.Link!.IsCut, world.IsServerDown) = (true, true);
        world.Pass(6 * Minute);
        Assert.NotNull(Find("general_retry_btn"));
    }

    /// <summary>
    /// "close 0.1" gives no length, so the popup shows its shutdown text. A retry while the server
    /// is still closed leads to the login screen under the same popup, and one after Closure.Open
    /// leads in.
    /// </summary>
    [AvaloniaFact]
    public void A_server_that_closes_without_an_end_says_so_and_lets_the_player_ask_again()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Until("MainScreen");
        Run("close 0.1");
        // 0.2 minutes are 12 seconds, enough for a closing that begins after 6.
        world.Pass(0.2 * Minute);
        Assert.Equal("MaintenancePopup over MainScreen", Ground.Seen);
        Assert.True(((MaintenancePopup)PopupManager.currentPopup!).textContentServerShutDown.IsVisible);
        Press("general_retry_btn");
        Until("MaintenancePopup over SelectLogin");
        Assert.True(((MaintenancePopup)PopupManager.currentPopup!).textContentServerShutDown.IsVisible);
        Closure.Open();
        Press("general_retry_btn");
        Until(Offered);
    }

    /// <summary>
    /// "close 20 30" moves the beginning 20 minutes away, "open" cancels the closing. The screen
    /// afterwards is plain MainScreen and not Offered, so the player went on without a second
    /// login.
    /// </summary>
    [AvaloniaFact]
    public void Who_is_still_here_when_the_server_opens_sooner_than_thought_or_closes_later_plays_on()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Until("MainScreen");
        foreach (string command in new[] { "close 20 30", "open" })
        {
            Run("close 0.1 30");
            world.Pass(0.2 * Minute);
            Assert.Equal("MaintenancePopup over MainScreen", Ground.Seen);
            Run(command);
            world.Pass(2);
            Assert.Equal("MainScreen", Ground.Seen);
        }
    }

    [AvaloniaFact]
    public void Who_waits_outside_follows_a_closing_that_changes_and_comes_in_when_the_server_opens()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        Run("close 0 30");
        world.Game.Start();
        Until("MaintenancePopup over Loading");
        Follow();
        Until("MainScreen");

        // Who was in the game loses the link, as the server is started anew meanwhile.
        foreach (var (isSilent, seen) in new[] { (false, Offered), (true, "MainScreen") })
        {
            // The first round ends in the player's second login, where the offer appears; the next
            // one is a later login and ends on the plain MainScreen.
            Run("close 0 30");
            Assert.Equal("MaintenancePopup over MainScreen", Ground.Seen);
            if (isSilent)
            {
                world.Link!.IsCut = true;
            }
            else
            {
                world.Link!.Dispose();
            }

            world.IsServerDown = true;
            world.Pass(2 * Minute);
            Assert.Equal("MaintenancePopup over MainScreen", Ground.Seen);
            world.IsServerDown = false;
            Follow();
            Until(seen);
            // Clears away the offer and puts the main screen back, so that the next round also
            // begins inside the game.
            PopupManager.HideAllPopup();
            PopupManager.ShowPopup(PopupType.MainScreen);
        }

        // Needs the MaintenancePopup on top when called. It is fetched once, so the checks also
        // require that this same popup follows each change.
        void Follow()
        {
            var screen = (MaintenancePopup)PopupManager.currentPopup!;
            // The check comes about 36 seconds after each command, so 60 minutes read "00 : 59"
            // and 9 read "00 : 08". A null stands for a closing without an end, where the shutdown
            // text takes the place of the time.
            foreach (var (command, left) in new[] { ("close 0 60", "00 : 59"), ("close 0", null), ("close 0 9", "00 : 08") })
            {
                Run(command);
                world.Pass(0.6 * Minute);
                Assert.Equal((left == null, left != null), (screen.textContentServerShutDown.IsVisible, screen.remainTimeTxt.IsVisible));
                Assert.StartsWith(left ?? "", screen.remainTimeTxt.Text, StringComparison.Ordinal);
            }

            Run("open");
        }
    }

    [AvaloniaFact]
    public void Maintenance_keeps_players_out_until_it_is_over_and_staff_may_pass()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        Closure.Close(TimeSpan.Zero, TimeSpan.FromMinutes(3));
        world.Game.Start();
        Until("MaintenancePopup over Loading");
        var screen = (MaintenancePopup)PopupManager.currentPopup!;
        Assert.StartsWith("00 : 03 : 00", screen.remainTimeTxt.Text, StringComparison.Ordinal);
        world.Pass(3 * Minute);
        Until("MainScreen");

        Closure.Close(TimeSpan.Zero, null);
        PopupManager.HideAllPopup();
        // The role must be in the cache before the start, since the popup is checked before any
        // login has succeeded.
        CachedRole.Value = UserRole.Moderazor;
        world.Game.Start();
        Until("MaintenancePopup over Loading");
        // screen was fetched during the first start, so this relies on the same popup object being
        // shown again.
        Assert.True(screen.textContentServerShutDown.IsVisible && screen.goButtonRefresh.IsVisible);

        Closure.Close(TimeSpan.Zero, TimeSpan.FromMinutes(3));
        Press("general_retry_btn");
        Until("Repairing over SelectLogin");
    }

    [AvaloniaFact]
    public void Whose_clock_is_ahead_plays_until_the_server_closes()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        // By this clock the closing is long over, though by the server's it begins in 30 minutes.
        // The game must go by the server's.
        CustomDateTime.Clock = new FakeTimeProvider(DateTimeOffset.UtcNow.AddYears(100));
        try
        {
            Closure.Close(TimeSpan.FromMinutes(30), TimeSpan.FromMinutes(10));
            world.Game.Start();
            Until("MainScreen");
            world.Link!.Dispose();
            Until(Offered);
            world.Pass(2);
            Assert.Equal(Offered, Ground.Seen);
        }
        finally
        {
            // The clock is static and would otherwise stay a century ahead for the tests that
            // follow.
            CustomDateTime.Clock = TimeProvider.System;
        }
    }

    /// <summary>
    /// The server stays up for the whole minute, so only the message about the other login keeps
    /// the game from connecting again. The empty Online list shows that no login happened behind
    /// the box.
    /// </summary>
    [AvaloniaFact]
    public void Who_was_logged_in_elsewhere_does_not_come_back_by_himself()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Until("MainScreen");
        Run($"elsewhere {UserId}");
        world.Link!.Dispose();
        world.Pass(Minute);
        Assert.Equal("MessageBox over MainScreen", Ground.Seen);
        Assert.Equal(LocalizationManager.GetText("popup_account_kickedout"), ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text);
        Assert.Empty(world.Server.Game.Online);
    }

    [AvaloniaFact]
    public void Players_are_warned_before_the_server_closes_and_stay_out_of_repairs()
    {
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Until("MainScreen");
        var banner = world.Game.Stage.GetVisualDescendants().OfType<ServerCloseManager>().Single();
        Assert.False(banner.serverCloseTransf.IsVisible);
        Run("close 1.5 1");
        Assert.Equal((true, "00:01:30"), (banner.serverCloseTransf.IsVisible, banner.remainTimeTxt.Text));
        // With the half second that Run lets pass, this ends just after the 90 seconds of warning.
        world.Pass(1.5 * Minute);
        Assert.Equal((false, "MaintenancePopup over MainScreen"), (banner.serverCloseTransf.IsVisible, Ground.Seen));

        // Something came over it meanwhile: whoever has read that plays on.
        PopupManager.Tell("popup_error_occur");
        Run("open");
        PopupManager.HideCurrentPopup();
        world.Pass(0.5);
        Assert.Equal("MainScreen", Ground.Seen);

        foreach (var (minutes, isEarly, seen) in new[] { (2, false, Offered), (200, true, "MainScreen") })
        {
            // Each round puts the player into a room first, so the repair has to take him out of
            // it.
            PhotonNetworkAPI.instance.JoinOrCreateRoom("", "", 4, true, true, 2000, new() { [0] = (byte)0, [1] = (byte)0, [2] = false }, GameRoomType.Velmora);
            Until(static () => PhotonNetworkAPI.instance.InRoom);
            Run($"repair {minutes}");
            Assert.Equal("Repairing over SelectLogin", Ground.Seen);

            // The server is started anew in it.
            world.Link!.Dispose();
            // 1.9 minutes keep within the repair of 2. The later 0.6 carry the first round past
            // its end, while the second, with 200 minutes, is ended by "open".
            world.Pass(1.9 * Minute);
            Assert.Equal("Repairing over SelectLogin", Ground.Seen);
            Run(isEarly ? "open" : "");
            world.Pass(0.6 * Minute);
            Press("popup_maintenance_pressplay");
            Until(seen);
        }

        Run($"ban {UserId} ever Cheating");
        Assert.Equal("Ban over MainScreen", Ground.Seen);
        // Logging out changes only the screen beneath; the ban stays on top.
        Press("popup_ban_logout_btn");
        Until("Ban over SelectLogin");
        Run($"unban {UserId}");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Posts the command to the server's game, then passes half a second so that its effect can
    /// reach the client before the caller looks.
    /// </summary>
    private void Run(string command)
    {
        world.Server.Game.Post(() => new ServerConsole(world.Server.Game).Run(command));
        world.Pass(0.5);
    }

    private void Until(Func<bool> isThere) => world.WaitUntil(isThere);

    private void Until(string seen)
    {
        try
        {
            Until(() => Ground.Seen == seen);
        }
        catch (Xunit.Sdk.TrueException)
        {
            // A failed wait alone says only that a condition was false; this comparison names the
            // screen wanted and the one shown.
            Assert.Equal(seen, Ground.Seen);
        }
    }

    private void UntilButton(string textKey) => Until(() => Find(textKey) != null);

    /// <summary>
    /// Throws when no such button is visible, so a button that may take time needs UntilButton
    /// first.
    /// </summary>
    private void Press(string textKey) => Find(textKey)!.Press();

    /// <summary>
    /// Buttons inside a hidden popup do not count, and of several with the same text the first in
    /// the visual tree is taken.
    /// </summary>
    private GameButton? Find(string textKey) =>
        world.Game.Stage.GetVisualDescendants().OfType<GameButton>().FirstOrDefault(b => b.IsEffectivelyVisible && b.Content as string == LocalizationManager.GetText(textKey));
}
