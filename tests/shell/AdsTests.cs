/*
 * Plays reward videos in a client without a real window, and checks that the game goes on, the
 * player is told and the coins arrive. OwnFilms.Supply decides whether there are videos; it is set
 * before the client starts, so that its first search already goes by it. Ads.Watch takes one
 * action for a film seen to its end and a second for one that failed or was refused. Most of the
 * tests run against a whole server and compare with its accounts, while the one about the shut
 * chest writes the server's replies itself.
 */
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>Videos for a reward: whatever becomes of one, the game goes on and the player knows why.</summary>
public class AdsTests
{
    private static AdsManager Ads => GameManager.instance.adsManager;
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>
    /// The last value is either the word noted by the reward action or the key of the text that the
    /// player must see instead.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(VideoSupply.Plenty, false, "earned")]
    [InlineData(VideoSupply.Plenty, true, "popup_noti_ads_notcompleted")]
    [InlineData(VideoSupply.Broken, false, "popup_noti_ads_notcompleted")]
    public void A_video_stops_the_game_and_gives_it_back(VideoSupply supply, bool isClosed, string end)
    {
        using var world = World(supply);
        string heard = "";
        // The second action reads the popup on screen at that moment, so the message has to be
        // open before the action is called.
        Ads.Watch("Test", () => heard = "earned", _ => heard = ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text!);
        var (time, music) = (world.Game.Loop.Time, MusicManager.instance!.musicAudioSource);
        world.Step(1);
        if (supply == VideoSupply.Plenty)
        {
            // After nine seconds of film the game's own time is still what it was when the film
            // was asked for, and the music is silent.
            world.Pass(9);
            Assert.Equal((time, 0f, true), (world.Game.Loop.Time, music.Volume, PopupManager.instance!.loadingController.IsVisible));

            // A second one can't be asked for, and keys go to the film alone.
            Ads.Watch("Test", static () => Assert.Fail("There are two."));
            if (isClosed)
            {
                // Escape must close the film and not reach the game below it. It costs the player
                // the reward.
                world.Window.KeyPress(Key.Escape, RawInputModifiers.None, PhysicalKey.Escape, null);
            }
        }

        world.StepUntil(() => heard.Length > 0, 3);
        Assert.Equal(end == "earned" ? end : LocalizationManager.GetText(end), heard);
        world.Pass(1);
        Assert.Equal((1.0, true, false), (world.Game.Loop.TimeScale, music.Volume > 0, PopupManager.instance!.loadingController.IsVisible));
        Assert.Empty(world.Game.Stage.Top.GetVisualDescendants().OfType<FilmView>());
        world.Pass(2);
        // Two more seconds are enough for the next video to be found, also after a broken or
        // closed one.
        Assert.Equal(AdsManager.AdStatus.ReadyToShow, Ads.adStatus);
    }

    [AvaloniaFact]
    public void Without_videos_the_search_ends_and_begins_again_when_one_is_wanted()
    {
        using var world = World(VideoSupply.None);
        Assert.Equal(AdsManager.AdStatus.Loading, Ads.adStatus);
        // The search was still going after the 2.1 seconds in World; ten more let it give up.
        world.Pass(10);
        Assert.Equal(AdsManager.AdStatus.Empty, Ads.adStatus);
        bool? wasShown = null;
        OwnFilms.Supply = VideoSupply.Plenty;
        // New supply alone changes nothing while the status is Empty. This call is refused at once
        // with false, but it starts the search again, and 2.1 seconds later a video is ready.
        Ads.Watch("Test", static () => { }, shown => wasShown = shown);
        Assert.Equal((false, AdsManager.AdStatus.Loading), (wasShown, Ads.adStatus));
        world.Pass(2.1);
        Assert.Equal(AdsManager.AdStatus.ReadyToShow, Ads.adStatus);
    }

    [AvaloniaFact]
    public void After_the_last_one_of_the_day_nobody_watches_for_nothing()
    {
        using var world = World(VideoSupply.Plenty);
        world.LogIn();
        world.Pass(3);
        // The count is changed in the server's turn, and the half second lets the client hear of
        // it before the player asks for a video.
        world.Server.Do(() => new Velmora.Server.ServerConsole(world.Server.Game).Run($"videos {Me.UserId} 20"));
        world.Pass(0.5);
        bool? wasShown = null;
        Ads.Watch("Test", static () => { }, shown => wasShown = shown);
        // A video could be had, but the limit of the day comes first: the player is refused before
        // watching, and told why.
        Assert.Equal((false, LocalizationManager.GetText("popup_ads_reachlimit")), (wasShown, ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text));
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(0.5)]
    [InlineData(2.7)]
    [InlineData(6)]
    public void What_lay_in_the_chest_counts_whenever_the_player_leaves_the_main_screen(double seconds)
    {
        using var world = World(VideoSupply.Plenty);
        // The count of 1 at the end needs a player who has watched nothing yet, so no stored
        // identity may be used for the login.
        StoredIdentity.Clear();
        world.LogIn();
        long coins = Me.UserCurrency.Coin;
        var chest = MainScreenPopup.instance!.buttonRewardAds;
        chest.IsVisible = true;
        world.Step(2);
        chest.PressWatchAd();
        world.StepUntil(static () => Ads.adStatus != AdsManager.AdStatus.Showing, 15);
        world.Pass(seconds);
        // At 0, 0.5 and 2.7 seconds the player leaves while the chest is still opening, at 6 when
        // it is done.
        Assert.Equal(seconds < 6, chest.isOpening);
        PopupManager.HideAllPopup();
        world.Pass(1);
        var account = world.Server.Game.Accounts.Find(Me.UserId)!;
        Assert.True(account[CurrencyType.Coin] > coins);
        // The client must show what the server has booked, with one video counted, however early
        // the chest was left.
        Assert.Equal((account[CurrencyType.Coin], (int)account[CurrencyType.Gem], 1), (Me.UserCurrency.Coin, Me.UserCurrency.Gem, Me.UserDailyQuest.RewardVideoD0.Count));
    }

    /// <summary>While it runs the game stands still, and doesn't notice.</summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_film_is_paid_also_when_the_link_was_lost_in_it_or_the_server_has_closed(bool isClosed)
    {
        using var world = World(VideoSupply.Plenty);
        StoredIdentity.Clear();
        world.LogIn();
        long coins = Me.UserCurrency.Coin;
        Ads.Watch("Test", static () => PhotonNetworkAPI.instance.ReceiveRewardVideoCoinBonus());
        // Three seconds in, the film is still running, so the link is lost before the reward can
        // be asked for.
        world.Pass(3);
        if (isClosed)
        {
            world.Server.Do(() => new Velmora.Server.ServerConsole(world.Server.Game).Run("close 0"));
        }
        else
        {
            world.Link!.Dispose();
        }

        // Leaves time for the film to end and for the client to come back and claim the reward.
        // The server's account is what counts, not the client's own figure.
        world.Pass(30);
        Assert.True(world.Server.Game.Accounts.Find(Me.UserId)![CurrencyType.Coin] > coins);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chest_that_the_server_keeps_shut_goes_with_a_word(bool isAnswered)
    {
        OwnFilms.Supply = VideoSupply.Plenty;
        using var server = new PlayedServer();
        PopupManager.ShowPopup(PopupType.MainScreen);
        server.Pass(2.1);
        var chest = MainScreenPopup.instance!.buttonRewardAds;
        chest.IsVisible = true;
        server.Step(2);
        chest.PressWatchAd();
        // The film is over by now and the chest waits for the server, which says nothing until the
        // test replies.
        server.Pass(11.5);
        if (isAnswered)
        {
            server.Reply(OperationCode.ReceiveRewardVideoBonusInHome, (short)PlayerInfomationErrorCode.TimeInvalid);
        }
        else
        {
            // With no reply at all the client has to give up by itself within 21 seconds, and end
            // just as it does after a refusal.
            server.Pass(21);
        }

        Assert.Equal((false, false), (chest.isOpening, chest.IsVisible));
        Assert.Equal(LocalizationManager.GetText("popup_error_occur"), ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text);
    }

    [AvaloniaFact]
    public void Who_has_lost_all_coins_watches_a_video_and_plays_on()
    {
        OwnFilms.Supply = VideoSupply.Plenty;
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        string id = Me.UserId;
        table.PlayHand();
        var game = table.World.Server.Game;
        // The sum is far more than the player owns, so nothing is left. It is only posted here and
        // runs as the table is stepped.
        game.Post(() => game.Get<Velmora.Server.Gifts>().AddCurrency(game.Accounts.Find(id)!, CurrencyType.Coin, -1_000_000, "Test"));
        table.StepUntil(static () => PopupManager.currentPopup is GetCoinPopup, 300);
        var offer = (GetCoinPopup)PopupManager.currentPopup!;
        offer.videoCoinBtn.Press();
        table.StepUntil(static () => Me.UserCurrency.Coin == 10_000, 20);
        Assert.IsType<ThirteenCardPlayNowPopup>(PopupManager.currentPopup);
        table.SitDown();
        table.Begin();
    }

    private static World World(VideoSupply supply)
    {
        // The supply has to be set before the client starts. After 2.1 seconds a video is ready if
        // there are any; with none the search is still going.
        OwnFilms.Supply = supply;
        var world = new World();
        world.Pass(2.1);
        return world;
    }
}
