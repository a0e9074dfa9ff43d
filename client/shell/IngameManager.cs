using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The HUD, the player's switches and the configuration tables. A feature adds its table as a property in a part of this class
/// in its own folder.
/// </summary>
public sealed partial class IngameManager
{
    private readonly Stage stage;

    public IngameManager(Stage stage)
    {
        this.stage = stage;
        stage.Hud.Children.Add(hud);
    }

    /// <summary>There from the start of a game to its end.</summary>
    public static IngameManager instance = null!;

    /// <summary>A full screen was shown: whether it has the bottom bar, and which screen it is.</summary>
    public Action<bool, PopupType>? onActiveBottomBar;

    public HudView hud { get; } = new();

    public BanChatSetting configBanChat { get; } = new();

    public ButtonBackController buttonBackController => hud.Back;

    public bool ShowAvatar { set => hud.Avatar.IsVisible = value; }
    public bool ShowButtonChat { set => hud.Chat.IsVisible = value; }
    public bool ShowButtonBack { set => hud.Back.IsVisible = value; }
    public bool ShowBgDefault { set => stage.Back.IsVisible = value; }

    /// <summary>A screen that shows the currency bar brings its own background.</summary>
    public bool ShowTopBarCurrency
    {
        set
        {
            hud.TopBar.IsVisible = value;
            if (value)
            {
                ShowBgDefault = false;
            }
        }
    }

    /// <summary>The player wants no words from others at the table.</summary>
    public bool IsMuteChatInroom
    {
        get => Preferences.Current.GetInt("MuteChatInroom") > 0;
        set => Preferences.Current.Set("MuteChatInroom", value ? 1 : 0);
    }

    /// <summary>True until the player has ticked the warning away; that is for good.</summary>
    public bool IsWarningWTA
    {
        get => !Preferences.Current.Has("WarningWTA");
        set => Preferences.Current.Set("WarningWTA", 1);
    }

    public bool IsWarning1234
    {
        get => !Preferences.Current.Has("Warning1234");
        set => Preferences.Current.Set("Warning1234", 1);
    }

    /// <summary>Where the game begins once it has loaded.</summary>
    public void OnStart() => PopupManager.ShowPopup(PopupType.SelectLogin);

    /// <summary>Gives a full screen the HUD that it asks for.</summary>
    internal void Show(PopupBase view)
    {
        var parts = view.item!.hud;
        ShowAvatar = parts.HasFlag(Hud.Avatar);
        ShowTopBarCurrency = parts.HasFlag(Hud.TopBar);
        onActiveBottomBar?.Invoke(parts.HasFlag(Hud.BottomBar), view.popupType);
        ShowButtonChat = parts.HasFlag(Hud.Chat);
        ShowButtonBack = parts.HasFlag(Hud.Back);
        if (parts.HasFlag(Hud.Back))
        {
            // Only for the screen on top: others may lie below it.
            hud.Back.onBack = view.GoBack;
        }
    }

    /// <summary>Takes back what a full screen had asked for; the bottom bar and the background wait for the next screen.</summary>
    internal void Leave(PopupBase view)
    {
        var parts = view.item!.hud;
        hud.Avatar.IsVisible &= !parts.HasFlag(Hud.Avatar);
        hud.TopBar.IsVisible &= !parts.HasFlag(Hud.TopBar);
        hud.Chat.IsVisible &= !parts.HasFlag(Hud.Chat);
        if (parts.HasFlag(Hud.Back))
        {
            hud.Back.IsVisible = false;
            hud.Back.onBack -= view.GoBack;
        }
    }

    /// <summary>How many hands a player must have played before they may write, unless the server tells other numbers.</summary>
    public sealed class BanChatSetting
    {
        public int minHandsForChatWorld { get; private set; } = 100;
        public int minHandsForChatInRoom { get; private set; } = 100;
        public int minHandsForLookerChat { get; private set; } = 100;

        public void Set(IEnumerable<BanChatSettingData> settings)
        {
            foreach (var (name, value) in settings)
            {
                switch (name)
                {
                    case nameof(minHandsForChatWorld):
                        minHandsForChatWorld = value;
                        break;
                    case nameof(minHandsForChatInRoom):
                        minHandsForChatInRoom = value;
                        break;
                    case nameof(minHandsForLookerChat):
                        minHandsForLookerChat = value;
                        break;
                }
            }
        }
    }

    public readonly record struct BanChatSettingData(string Name, int Value);
}
