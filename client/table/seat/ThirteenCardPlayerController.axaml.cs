using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A seat at the table: who sits there, what they have, and how their hand goes. It shows what the table tells it and keeps no state of the game.</summary>
public partial class ThirteenCardPlayerController : View
{
    private const double ResultTime = 6.3;
    private const double BlockTwoTime = 4;
    private const double CountTime = 0.5;
    private ThirteenCardItemController[] thirteenCardItemControllers = [];
    private Action? removeOldAction;
    private bool isDrawn;
    private int screenSeat;

    public ThirteenCardPlayerController()
    {
        InitializeComponent();
        IsVisible = false;
        uIAvatar.PointerPressed += (_, _) => PressAvatar();
        kickBtn.Click += (_, _) => PressKickPlayer();
    }

    private enum Outcome
    {
        None, Win, Lose, Tie,
    }

    /// <summary>Who sits here; an empty seat is hidden.</summary>
    public PhotonPlayer? Item
    {
        get;
        set
        {
            RemoveOldAction();
            field = value;
            OnChangeValue();
        }
    }

    /// <summary>Only watches the hand that runs.</summary>
    public bool IsLooker { get; private set; }

    /// <summary>Whether the player has won or lost the last hand; neither in a tie, and for other seats.</summary>
    public bool? IsWon { get; private set; }

    public SeatMark? Result => skeletonGraphic.Mark;
    public SeatMark? EndTurn => endTurnSkeletonGraphic.Mark;

    /// <summary>How many cards the seat shows to be left; none when it shows none.</summary>
    public int? RemainCard => remainCardPanel.IsVisible ? int.Parse(remainCardTxt.Text!, CultureInfo.InvariantCulture) : null;

    /// <summary>The cards that the player still held, of which some are lit.</summary>
    public IEnumerable<ThirteenCardItemController> Revealed => thirteenCardItemControllers.Where(static c => c.IsShown);

    public Control AvatarEndTransf => uIAvatar;
    public Control CoinEndTransf => coinIconTransf;
    public Control PigSkinEndTransf => pigSkinRegionTransf.IsVisible ? pigSkinRegionTransf : uIAvatar;
    public Control ChipEndTransf => chipRegionTransf;

    private static ApplicationUser Own => Me;
    private bool IsOwn => Item?.UserUnit.UserId == Own.UserId;
    private bool IsLocalSeat => Api.InRoom && !Api.IsLooker && Item != null && Api.LocalPlayer?.PlayerId == Item.PlayerId;

    /// <summary>Whether the logged-in player does not want to hear from this one.</summary>
    private bool IsBlocked => Item != null && Data.IsSilenced(Item.UserUnit.UserId);

    /// <summary>Gives the seat its cards on the table's layer.</summary>
    public void Place(SpriteLayer layer, int screenSeat)
    {
        Classes.AddRange(screenSeat switch { 1 => ["right"], 2 => ["top"], _ => [] });
        thirteenCardItemControllers = [.. Enumerable.Range(0, Deck.HandSize).Select(i => new ThirteenCardItemController(layer, TablePlaces.RemainWidth(screenSeat), 60 + i))];
        this.screenSeat = screenSeat;
    }

    public void OnMasterClientSwitch(
        PhotonPlayer? masterClient, ThirteenCardGameMode gameMode, byte handCount, ThirteenCardGamePlayMode gamePlayMode, bool isRank, bool isHideKickButton)
    {
        bool isMaster = Item != null && masterClient?.UserUnit.UserId == Item.UserUnit.UserId;
        bool isKickTable = gameMode == ThirteenCardGameMode.AnnihilationMode || (gamePlayMode == ThirteenCardGamePlayMode.Normal && Api.Room?.IsVisible == false && !isRank);
        masterClientImg.IsVisible = isMaster;
        kickBtn.IsVisible = Item != null && masterClient != null && !isMaster && Api.IsMasterClient && isKickTable && handCount == 0 && !isHideKickButton;
    }

    public void OnPlayerReady(ThirteenCardGameMode gameMode, byte handCount) =>
        readySkeletonGraphic.Show(handCount == 0 && Item?.IsReady == true && gameMode == ThirteenCardGameMode.AnnihilationMode ? SeatMark.Ready : null);

    /// <summary>What the seat counts: coins, or chips and points.</summary>
    public void SetTournament(bool isTournament)
    {
        coinRegionTransf.IsVisible = !isTournament;
        chipRegionTransf.IsVisible = isTournament;
        pointRegionTransf.IsVisible = isTournament && !Api.IsLooker && IsOwn;
    }

    /// <summary>The seat at the bottom is the player's own, or that of somebody who is watched.</summary>
    public void SetIsLooker(bool isLooker)
    {
        pigSkinRegionTransf.IsVisible = !isLooker;

        // The player sees the own cards themselves.
        remainCardPanel.Opacity = isLooker ? 1 : 0;
    }

    /// <summary>The part of the turn that is left; 0 when it is not this player's.</summary>
    public void SetTimeBar(double value) => timeBarImg.Value = value;

    public void ShowRemainCard(int remainCard)
    {
        remainCardTxt.Text = remainCard.ToString(CultureInfo.InvariantCulture);
        SetActiveRemainCard(true);
    }

    public void SetActiveRemainCard(bool isTrue) => remainCardPanel.IsVisible = isTrue;

    public void HideRemainCard() => SetActiveRemainCard(false);

    /// <summary>Lays open what the player still held, in order, with special combinations and 2s lit; without cards it takes them away.</summary>
    public void SetRemainCard(CustomCard[]? customCards)
    {
        if (customCards != null)
        {
            HideRemainCard();
        }

        CustomCard[] cards = [.. (customCards ?? []).OrderBy(static c => c.CardType).OrderBy(static c => c.CardValue).Take(Deck.HandSize)];
        var lit = SpecialCards(cards);
        for (int i = 0; i < thirteenCardItemControllers.Length; i++)
        {
            if (i < cards.Length)
            {
                thirteenCardItemControllers[i].Lie(TablePlaces.Revealed(screenSeat, i, cards.Length));
                thirteenCardItemControllers[i].Item = cards[i];
                thirteenCardItemControllers[i].SetBlack(!cards[i].IsTwo && !lit.Contains(cards[i]));
            }
            else
            {
                thirteenCardItemControllers[i].Hide();
            }
        }
    }

    public void SetEndTurnState(EndTurnState state, int playerCountInThisGame, ThirteenCardGameMode gameMode)
    {
        IsLooker = state == EndTurnState.DANGXEM;
        endTurnSkeletonGraphic.Show(SeatBadge.Of(state));
        switch (state)
        {
            case EndTurnState.NHAT:
                Feel(isWin: true);
                break;
            case EndTurnState.NHI:
                Feel(isWin: playerCountInThisGame != 3 || gameMode != ThirteenCardGameMode.BasicMode);
                break;
            case EndTurnState.BA or EndTurnState.CONG:
                Feel(isWin: false);
                break;
        }
    }

    /// <summary>How the hand ended for this seat.</summary>
    /// <param name="pos">From 0; <see cref="HandPlace.Unplaced"/> and above did not place.</param>
    /// <param name="number5">How many seats were locked.</param>
    public void SetPosition(int pos, int numberInGame, long coinRecv, bool isGoWhite, int number5, int? mmrAdd, int? energyAdd, ThirteenCardGameMode gameMode)
    {
        mmrRecvShowController.ShowGain("table_gain_rating", Api.IsLooker ? null : mmrAdd, ResultTime);
        energyRecvShowController.ShowGain("table_gain_energy", Api.IsLooker || !IsOwn || energyAdd == 0 ? null : energyAdd, ResultTime);
        coinRecvShowController.ShowCoins(coinRecv, ResultTime);

        bool isPlaced = pos < HandPlace.Unplaced;
        bool isLast = isPlaced && pos == numberInGame - 1;
        var mark = SeatBadge.Of(pos, numberInGame, isGoWhite);
        skeletonGraphic.Show(mark);
        bool isSecondOfThree = isPlaced && !isLast && !isGoWhite && pos == 1 && numberInGame == 3 && gameMode == ThirteenCardGameMode.BasicMode;
        if (!isSecondOfThree || coinRecv != 0)
        {
            Feel(isSecondOfThree ? coinRecv > 0 : mark is SeatMark.First or SeatMark.Second or SeatMark.InstantWin);
        }

        IsWon = null;
        if (IsLocalSeat)
        {
            var outcome = !isPlaced || isLast ? Outcome.Lose : OwnOutcome(pos, numberInGame, coinRecv, number5);
            IsWon = outcome switch { Outcome.Win => true, Outcome.Lose => false, _ => null };

            // The last of two or three goes without a sound.
            Tell(isLast && numberInGame != 4 ? Outcome.None : outcome, counts: isPlaced);
        }
    }

    /// <summary>Between hands nothing is said about the last one.</summary>
    public void HidePosition()
    {
        skeletonGraphic.Show(null);
        uIAvatar.ChangeStateAnim(null);
        foreach (var gain in (CoinShowController[])[mmrRecvShowController, energyRecvShowController, coinBlockTwoShowController, coinRecvShowController])
        {
            gain.Hide();
        }
    }

    /// <summary>What a beaten 2 brought or cost. A moving portrait shows what its owner feels.</summary>
    public void SetCoinBlockHeo(long coin)
    {
        coinBlockTwoShowController.ShowCoins(coin, BlockTwoTime);
        uIAvatar.ChangeStateAnimAvatar(coin < 0 ? "Angry" : "Laugh", BlockTwoTime);
    }

    public void SetChatContent(string chatMsg)
    {
        if (!IsBlocked)
        {
            chatTextController.Show(chatMsg, true);
        }
    }

    public void SetEmoji(byte emojiType, short id)
    {
        if (!IsBlocked)
        {
            emojiShowController.SetEmoji(Config.GetEmojiItem(emojiType, id));
        }
    }

    /// <summary>A moving portrait answers by itself.</summary>
    public void SetEmojiAnimatedAvatar(short id)
    {
        var (mood, seconds) = id switch { 2 => ("Laugh", 2), 5 => ("Angry", 2.6), 8 => ("Sad", 3), 12 => ("Nope", 2.4), _ => ("", 0d) };
        if (mood.Length > 0)
        {
            uIAvatar.ChangeStateAnimAvatar(mood, seconds);
        }
    }

    public void SetThrow(short id, Point endPos)
    {
        if (!IsBlocked)
        {
            tomatoShowController.Show(id, endPos);
        }
    }

    protected override void OnDisabled()
    {
        isDrawn = false;
        RemoveOldAction();
        HidePosition();
    }

    /// <summary>The first special combination that is found.</summary>
    private static List<CustomCard> SpecialCards(CustomCard[] cards) =>
        IsDragonStraight(cards, out var lit)
        || HasSixNormalPairs(cards, out lit)
        || HasThreeTriples(cards, out lit)
        || HasFivePipePairs(cards, out lit)
        || HasFourPipePairs(cards, out lit)
        || HasComborFourAndThreePipePairs(cards, out lit)
        || HasComboFour(cards, out lit)
        || HasThreePipePairs(cards, out lit) ? lit : [];

    private static Outcome OwnOutcome(int pos, int numberInGame, long coinRecv, int number5) => (numberInGame, pos) switch
    {
        (4, 1) when number5 == 2 => Outcome.Tie,
        (3, 1) when number5 == 1 => Outcome.Tie,
        (3, 1) => coinRecv > 0 ? Outcome.Win : coinRecv < 0 ? Outcome.Lose : Outcome.None,
        (4, 1) or (2 or 3 or 4, 0) => Outcome.Win,
        (2 or 3 or 4, _) => Outcome.Lose,
        _ => Outcome.None,
    };

    private void Tell(Outcome outcome, bool counts)
    {
        if (outcome == Outcome.None)
        {
            return;
        }

        MusicManager.PlaySFS(outcome switch { Outcome.Win => MusicType.WinningSFX, Outcome.Lose => MusicType.LosingSFX, _ => MusicType.TieSFX });
        if (outcome == Outcome.Tie)
        {
            return;
        }

        Feel(outcome == Outcome.Win);
        if (outcome == Outcome.Win && IsLive)
        {
            var burst = Burst.Of(this);
            burst.Confetti(burst.MiddleOf(uIAvatar));
        }

        if (counts)
        {
            DataRateAppController.AddResultPlayingSession(outcome == Outcome.Win);
        }
    }

    private void Feel(bool isWin) => uIAvatar.ChangeStateAnim(isWin);

    private void OnChangeValue()
    {
        IsVisible = Item != null;
        if (Item?.UserUnit is not { } user)
        {
            return;
        }

        isDrawn = false;
        uIAvatar.Init(user);
        var (purse, ownPurse, tour, ownTour) = (user.UserCurrency, Own.UserCurrency, user.UserTournamentInfo, Own.UserTournamentInfo);
        user.OnUpdateDisplayName += OnUpdateDisplayName;
        purse.OnUpdateCoin += OnUpdateCoin;
        purse.OnUpdatePigSkin += OnUpdatePigSkin;
        tour.OnUpdateChip += OnUpdateChip;
        ownPurse.OnUpdateCoin += OnUpdateCoinVer2;
        ownPurse.OnUpdatePigSkin += OnUpdatePigSkinVer2;
        ownTour.OnUpdatePoint += OnUpdatePointVer2;
        removeOldAction = () =>
        {
            user.OnUpdateDisplayName -= OnUpdateDisplayName;
            purse.OnUpdateCoin -= OnUpdateCoin;
            purse.OnUpdatePigSkin -= OnUpdatePigSkin;
            tour.OnUpdateChip -= OnUpdateChip;
            ownPurse.OnUpdateCoin -= OnUpdateCoinVer2;
            ownPurse.OnUpdatePigSkin -= OnUpdatePigSkinVer2;
            ownTour.OnUpdatePoint -= OnUpdatePointVer2;
        };
        OnUpdateDisplayName();
        OnUpdatePigSkinVer2();
        OnUpdatePigSkin();
        OnUpdateCoin();
        OnUpdatePointVer2();
        OnUpdateChip();
        isDrawn = true;
    }

    private void RemoveOldAction()
    {
        removeOldAction?.Invoke();
        removeOldAction = null;
    }

    private void OnUpdateDisplayName() => displayNameTxt.Text = Item!.UserUnit.DisplayName;

    /// <summary>Who comes back to a hand learns a moment later what everybody has: nobody counts up from nothing.</summary>
    private void OnUpdateCoin() => CurrencyEffectManager.UpdateCurrency(coinTxt, Item!.UserUnit.UserCurrency.Coin, !isDrawn || coinTxt.Shown == 0);

    private void OnUpdatePigSkin() => CurrencyEffectManager.UpdateCurrency(pigSkinTxt, Item!.UserUnit.UserCurrency.PigSkin, !isDrawn);

    private void OnUpdateChip()
    {
        var tour = Item!.UserUnit.UserTournamentInfo;
        pointTxt.Text = ((tour.Chip / 5d) + tour.Point).ToString("F0", CultureInfo.CurrentCulture);
        chipTxt.CountTo(tour.Chip, isDrawn ? CountTime : 0);
    }

    /// <summary>The record at the seat may be another object than the player's own. What he gets beside the hand, as for a new rank, counts there at once.</summary>
    private void OnUpdateCoinVer2()
    {
        if (IsOwn && Item!.UserUnit != Own)
        {
            Item.UserUnit.UserCurrency.Coin = Own.UserCurrency.Coin;
        }
    }

    private void OnUpdatePigSkinVer2()
    {
        if (IsOwn && Item!.UserUnit != Own)
        {
            Item.UserUnit.UserCurrency.PigSkin = Own.UserCurrency.PigSkin;
        }
    }

    private void OnUpdatePointVer2()
    {
        if (IsOwn)
        {
            if (Item!.UserUnit != Own)
            {
                Item.UserUnit.UserTournamentInfo.Point = Own.UserTournamentInfo.Point;
            }

            OnUpdateChip();
        }
    }

    private void PressAvatar()
    {
        if (Item != null)
        {
            Profile.Open(Item.UserUnit.UserId, isAtTable: !Api.IsLooker);
        }
    }

    private void PressKickPlayer()
    {
        if (Item is not { } player || !Api.IsMasterClient)
        {
            return;
        }

        PopupManager.Ask("popup_table_confirm_kick", () =>
        {
            if (Item == player && Api.IsMasterClient)
            {
                Api.KickPlayerRoom(player.UserUnit.UserId);
            }
        });
    }
}
