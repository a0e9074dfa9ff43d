/*
 * Lets the player set the mode, stake, number of players and visibility of a new table and sends
 * the request to create it. The slider holds an index into stakes, not an amount, and that list
 * depends on the mode and on the player's coins. So each change of mode runs OnUpdate, which
 * rebuilds the list, the slider's end and the texts. PressOk then reads what the controls hold at
 * that moment.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Opens a table of the player's own. What was chosen stays for the next time.</summary>
public partial class ThirteenCardCreateRoomPopup : PopupBase
{
    private const int Modes = 3;

    private ThirteenCardGameMode thirteenCardGameMode;

    /// <summary>What the player may choose with the coins of the moment.</summary>
    private List<long> stakes = [];

    public ThirteenCardCreateRoomPopup()
    {
        InitializeComponent();
        playerCountBtns.SelectedIndex = 1;
        // Two steps forward in a ring of three are one step back: from mode 0, (0 + 2) % 3 gives
        // 2. Turn(-1) would give -1 there, as % keeps the sign in C#.
        previousBtn.Click += (_, _) => Turn(Modes - 1);
        nextBtn.Click += (_, _) => Turn(1);
        visibleBtns.SelectionChanged += (_, _) => TellVisible();
        wagerSlider.ValueChanged += (_, _) => OnSliderValueChange();
        okBtn.Click += (_, _) => PressOk();
    }

    public bool isVisible => visibleBtns.SelectedIndex == 0;
    public byte playerCount => playerCountBtns.SelectedIndex == 0 ? (byte)2 : (byte)4;

    /// <summary>The place of the chosen stake.</summary>
    public int wagerId => Math.Clamp((int)wagerSlider.Value, 0, Math.Max(0, stakes.Count - 1));

    private static UserCurrency Purse => Data.applicationUser.UserCurrency;

    public void PressOk()
    {
        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        // wagerId is 0 for an empty list too, so the count comes first. CanPay is asked because
        // the slider stands on index 0 even when no stake can be paid.
        if (stakes.Count == 0 || !CanPay(stakes[wagerId]))
        {
            PopupManager.Tell("popup_game_gold_cantcreateroom");
            return;
        }

        long stake = stakes[wagerId];
        Api.CreateRoom(
            "Create", "", playerCount, isVisible, true, stake, RoomBase.Wish(thirteenCardGameMode, isRank: false), GameRoomType.Velmora, JoinResults.On(JoinRoad.Create));
        FabricTrackingManager.CustomEvent(
            nameof(ThirteenCardCreateRoomPopup), ("GameMode", thirteenCardGameMode.ToString()), ("RoomCoin", stake), ("Coin", Purse.Coin), ("Gem", Purse.Gem));
    }

    /// <summary>The chosen stake stays. When the operator has taken it back, the next lower one takes its place, if there is one.</summary>
    protected override void OnTexts()
    {
        // Read before OnUpdate, which replaces the list that wagerId points into. An empty list
        // gives 0.
        long chosen = stakes.ElementAtOrDefault(wagerId);
        OnUpdate();
        // Relies on stakes rising. With 200 chosen and a new list of 100 and 500, index 0 is
        // taken, which is 100.
        wagerSlider.Value = stakes.FindLastIndex(s => s <= chosen);
    }

    private void Turn(int steps)
    {
        thirteenCardGameMode = (ThirteenCardGameMode)(((int)thirteenCardGameMode + steps) % Modes);
        OnUpdate();
    }

    private void OnUpdate()
    {
        var mode = ModeLook.Of(thirteenCardGameMode);
        modeImg.Source = Runtime.Content.Picture(mode.Picture);
        gameModeTxt.Text = LocalizationManager.GetText(mode.Name);
        description2Txt.Text = LocalizationManager.GetText(mode.Description);
        TellVisible();
        bool isDuel = thirteenCardGameMode == ThirteenCardGameMode.AnnihilationMode;
        fourPlayersBtn.IsVisible = !isDuel;
        if (isDuel)
        {
            playerCountBtns.SelectedIndex = 0;
        }

        UpdateSliderValue();
    }

    private void TellVisible() => descriptionTxt.Text = LocalizationManager.GetText(isVisible ? "playnow_public_tooltips" : "playnow_private_tooltips");

    /// <summary>The slider ends at the highest stake that the player can pay.</summary>
    private void UpdateSliderValue()
    {
        var level = Config.GetCurrentWagerLevel(Purse.Coin, thirteenCardGameMode);
        stakes = Config.GetWagers(level.LowestCuoc, level.HighestCuoc, thirteenCardGameMode);
        wagerSlider.Maximum = Math.Max(0, stakes.FindLastIndex(CanPay));
        // Called directly, because ValueChanged stays silent when the new list leaves the slider
        // at the same index.
        OnSliderValueChange();
    }

    private void OnSliderValueChange() => wagerSliderTxt.Text = stakes.Count > 0 ? ThirteenCardRoomPopup.ConvertIntToString(stakes[wagerId]) : "";

    /// <summary>
    /// The purse must cover a multiple of the stake: at a factor of 10, a stake of 500 needs 5,000
    /// coins.
    /// </summary>
    private bool CanPay(long stake) => Purse.Coin >= stake * Config.GetCuocRequireLevelCardCount(stake, thirteenCardGameMode);
}
