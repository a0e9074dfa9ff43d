using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Settings, the account, and what there is to know about the game. Also over a running hand.</summary>
public partial class NewSettingPopup : PopupBase
{
    private const string SoundKey = "IsSoundOn";
    private const string MusicKey = "IsMusicOn";
    private const int AccountTab = 1;

    public NewSettingPopup()
    {
        InitializeComponent();
        soundToggle.OnValueChange += static isOn => Switch(() => IS_SOUND_ON = isOn);
        musicToggle.OnValueChange += static isOn => Switch(() => IS_MUSIC_ON = isOn);
        notifyToggle.OnValueChange += static isOn => IS_NOTIFY_ON = isOn;
        helpBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.Help);
        feedbackBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.Feedback);
        surveyBtn.Click += static (_, _) => RepairingPopup.PressKhaoSat();
        mailBtn.Click += static (_, _) => RepairingPopup.PressEmail();
        fanpageBtn.Click += static (_, _) => RepairingPopup.PressFanpage();
        termsBtn.Click += static (_, _) => WebPages.Open("terms");
        textPrivacyPolicy.Click += static (_, _) => WebPages.Open("privacy");
    }

    // The preference stores "off", so that a new player hears everything.
    public static bool IS_SOUND_ON
    {
        get => Preferences.Current.GetInt(SoundKey) == 0;
        set => Preferences.Current.Set(SoundKey, value ? 0 : 1);
    }

    public static bool IS_MUSIC_ON
    {
        get => Preferences.Current.GetInt(MusicKey) == 0;
        set => Preferences.Current.Set(MusicKey, value ? 0 : 1);
    }

    /// <summary>Whether the desktop reminds a player who is away. Without a choice it does, although the switch shows "off".</summary>
    public static bool IS_NOTIFY_ON
    {
        get => Reminders.IsOn;
        set => Preferences.Current.Set(Reminders.SwitchKey, value ? 1 : 0);
    }

    public static bool IsValidEmail(string email) => AccountRules.IsEmail(email);

    public override Control currencyEffectPoint => startTransformEffect;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        soundToggle.InOnNoneInvoke = IS_SOUND_ON;
        musicToggle.InOnNoneInvoke = IS_MUSIC_ON;
        notifyToggle.InOnNoneInvoke = IS_NOTIFY_ON;
        languages.Show();
        giftCode.Clear();
        tabs.SelectedIndex = 0;
        if (IngameManager.instance?.configGame is { } config)
        {
            void Offer() => giftCodeTransf.IsVisible = config.GiftCodeEnable;
            ListenAndCall(Offer, h => config.OnUpdateEnableConfig += h, h => config.OnUpdateEnableConfig -= h);
        }

        goContentAccount.Begin();
        OnTexts();
    }

    /// <summary>Leads straight to the account, as from the ban screen.</summary>
    public void ShowAccount() => tabs.SelectedIndex = AccountTab;

    protected override void OnTexts()
    {
        // The news of another language is unread.
        LoginPopup.CheckNewsNotSeeCountNotify();
        var version = GameManager.instance.serverConfig;
        textDesVerCurUser.Text = LocalizationManager.GetText("settings_popup_content_txt", ("storeversion", version.appVersionAtString), ("appversion", version.appVersion));
    }

    private static void Switch(Action store)
    {
        store();
        IngameManager.instance?.configGame.UpdateSound();
    }
}
