/*
 * Plays through the settings and the dialogs around them with a real client and server in one
 * World. The constructor starts the game and waits for the main screen, so each test begins with a
 * logged-in player. Tests press the controls, let the world run through Wait or Pass, and then
 * compare both sides: Me is the account as the client sees it, player the same account on the
 * server. Dispose ends the world after each test.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class SettingTests : IDisposable
{
    private readonly World world = new();
    private readonly Account player;

    public SettingTests()
    {
        // Has to be there before the start: without this entry the game asks for the terms first,
        // and the wait for the main screen would not end.
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Wait(static () => PopupManager.currentPopup is MainScreenPopup);
        // The user id is read after the main screen is there, because the account on the server is
        // looked up by it.
        player = world.Server.Game.Accounts.Find(Me.UserId)!;
        world.Pass(3);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void A_gift_code_pays_once_and_says_so()
    {
        var settings = (NewSettingPopup)PopupManager.ShowPopup(PopupType.Setting)!;
        long coins = Me.UserCurrency.Coin;
        Use("VELMORA2026", "popup_referralcode_success");
        // Server and client must agree: the code adds 100,000 to both balances, counted from what
        // the player had before.
        Assert.Equal((coins + 100_000, coins + 100_000), (player[CurrencyType.Coin], Me.UserCurrency.Coin));
        // The same code in small letters counts as used, so the spelling can't be used to cash it
        // twice.
        Use("velmora2026", "popup_giftcode_used");
        Use("NOSUCHCODE", "popup_ganeral_invalid_giftcode");
        // Neither the used nor the unknown code has moved a coin on either side.
        Assert.Equal((coins + 100_000, coins + 100_000), (player[CurrencyType.Coin], Me.UserCurrency.Coin));
        Assert.Same(settings, PopupManager.currentPopup);

        // Without the settings: the dialog that a notification opens.
        world.Server.Game.Post(() => new ServerConsole(world.Server.Game).Run("giftcode TWOPLAYERS 500 0 0 2"));
        PopupManager.HideCurrentPopup();
        var dialog = (EnterGiftcodePopup)PopupManager.ShowPopup(PopupType.Giftcode, ["TWOPLAYERS"])!;
        world.Click(dialog.giftCode.buttonSendGiftCode);
        Wait(static () => PopupManager.currentPopup is MainScreenPopup);
        // 100,000 from the first code and 500 from this one. The dialog was opened with the code
        // filled in, so a press was enough.
        Assert.Equal(coins + 100_500, Me.UserCurrency.Coin);

        // Sends a code from the settings and waits until the first visible floating text is the
        // expected one, in the present language.
        void Use(string code, string told)
        {
            settings.giftCode.giftCodeField.Text = code;
            world.Click(settings.giftCode.buttonSendGiftCode);
            Wait(() => FloatingTextController.instance!.listFloatingText.Find(static t => t.IsVisible)?.text.Text == LocalizationManager.GetText(told));

            // The next one has to wait, and the button shows it.
            Assert.False(settings.giftCode.buttonSendGiftCode.IsEnabled);
            world.Pass(8);
            // After the pause the button depends on the field alone: enabled with text in it,
            // disabled if it is empty. This holds for accepted and refused codes alike.
            Assert.Equal(settings.giftCode.giftCodeField.Text!.Length > 0, settings.giftCode.buttonSendGiftCode.IsEnabled);
        }
    }

    [AvaloniaFact]
    public void Switches_and_language_hold_at_once_and_the_server_knows_the_language()
    {
        var settings = (NewSettingPopup)PopupManager.ShowPopup(PopupType.Setting)!;
        Assert.Equal((true, true, true), (settings.soundToggle.IsOn, settings.musicToggle.IsOn, settings.notifyToggle.IsOn));
        world.Click(settings.soundToggle);
        // The switch was on before the click, so this 1 belongs to the state after it, whatever
        // the name of the key suggests.
        Assert.Equal(1, Preferences.Current.GetInt("IsSoundOn"));
        var other = settings.languages.Children.OfType<ChooseLanguageItemController>().First(static r => r.Item!.SystemLanguage != LocalizationManager.SystemLanguage);
        world.Click(other.Main);
        Wait(() => LocalizationManager.SystemLanguage == other.Item!.SystemLanguage);
        // The client changes at once, while the server's profile follows later, so it gets a wait
        // of its own.
        Wait(() => player.Read(PlayerRecords.Profile).Language == (int)other.Item!.SystemLanguage);
        Assert.Equal(LocalizationManager.SystemLanguage, LocalizationManager.StoredLanguage());

        // There and back again within a moment.
        var first = settings.languages.Children.OfType<ChooseLanguageItemController>().First(r => r != other);
        // Each change is awaited on the server before the next click, so one that never arrives
        // can't be hidden by a later one.
        foreach (var row in new[] { first, other, first })
        {
            world.Click(row.Main);
            Wait(() => player.Read(PlayerRecords.Profile).Language == (int)row.Item!.SystemLanguage);
        }
    }

    /// <summary>Good hands on a day on which the player was asked already leave the other times for later.</summary>
    [AvaloniaFact]
    public void A_rating_is_asked_for_once_a_day_and_only_what_was_asked_counts()
    {
        // A record that counts as a good run, so nothing but the daily limit can hold the question
        // back in the later rounds.
        Preferences.Current.Set("Data_RateApp_PointPlayingSession", "W_W_W_W_");
        foreach (bool isAsked in new[] { true, false, false, false, false })
        {
            DataRateAppController.CalculatePointPlayingSession();
            Assert.Equal(isAsked, PopupManager.currentPopup is RatePopup);
            PopupManager.HideCurrentPopup();
        }

        // Five good runs, one question: the four that were held back have not used up any of the
        // permitted times.
        Assert.Equal(1, Preferences.Current.GetInt("Data_RateApp_MaxTimesShowPlayingSession"));
    }

    [AvaloniaFact]
    public void Feedback_arrives_with_its_player_and_without_one_during_a_repair()
    {
        Write("Bàn chơi rất đẹp!");
        // Puts the end of the repair a minute ahead and spoils the credential, so the second
        // message has to arrive without a login.
        GameManager.instance.dataCenter.TsRepairing = GameManager.instance.dataCenter.CurrentMillitime + 60_000;
        AWSManager.Instance.Credential = "ended";
        Write("Bao giờ sửa xong vậy?");
        // The empty account marks feedback without a player. Ordering by id gives the order of
        // arrival, and the filter leaves out other accounts.
        Assert.Equal([(player.Id, "Bàn chơi rất đẹp!"), ("", "Bao giờ sửa xong vậy?")], world.Server.Store.Read("SELECT account, message FROM feedback WHERE account IN (?1, '') ORDER BY id", static r => (r.GetString(0), r.GetString(1)), player.Id));

        void Write(string message)
        {
            var form = (FeedbackPopup)PopupManager.ShowPopup(PopupType.Feedback)!;
            form.contentField.Text = message;
            world.Click(form.sendBtn);
            // The form gives way once the message is sent, so the next step can't overtake it.
            Wait(() => PopupManager.currentPopup != form);
        }
    }

    private void Wait(Func<bool> done) => world.WaitUntil(done);
}
