using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A seat of a recorded hand, with its cards face up. It shows what the record tells and knows nothing of the player's own table.</summary>
public partial class SimulatePlayerController : View
{
    private const double CardShape = 150 / 210d;
    private const double ResultTime = 6.3;
    private const double BlockTwoTime = 4;
    private const double CountTime = 0.5;
    private const double PointChips = 5;
    private readonly ThirteenCardItemController[] thirteenCardItemControllers;
    private readonly double cardWidth;
    private bool isDrawn;

    public SimulatePlayerController()
    {
        InitializeComponent();
        IsVisible = false;
        cardWidth = remainCardTransf.Height * CardShape;
        thirteenCardItemControllers = [.. Enumerable.Range(0, Deck.HandSize).Select(i => new ThirteenCardItemController(remainCardTransf, cardWidth, i))];
        uIAvatar.PointerPressed += (_, _) => PressAvatar();
    }

    /// <summary>Who sits here; an empty seat is hidden.</summary>
    public SimulatePlayer? Item
    {
        get;
        set
        {
            field = value;
            IsVisible = value != null;
            if (value != null)
            {
                uIAvatar.Init(value.UserUnit);
                ShowBalances(value.SimulateDetailPlayerBase.Balances);
            }
        }
    }

    public string UserId => Item?.SimulateDetailPlayerBase.UserId ?? "";

    /// <summary>The cards that can be seen.</summary>
    public IEnumerable<CustomCard> RemainCards => thirteenCardItemControllers.Where(static c => c.IsShown).Select(static c => c.item!);

    public SeatMark? Result => skeletonGraphic.Mark;
    public SeatMark? EndTurn => endTurnSkeletonGraphic.Mark;

    public Control AvatarTransf => uIAvatar;
    public Control CoinEndTransf => coinIconTransf;
    public Control PigSkinEndTransf => pigSkinRegionTransf;
    public Control ChipEndTransf => chipRegionTransf;

    private bool IsBlocked => Data.IsSilenced(UserId);

    /// <summary>What the seat counts.</summary>
    public void SetTournament(bool isTournament, bool isRank)
    {
        pigSkinRegionTransf.IsVisible = true;
        mmrRegionTransf.IsVisible = !isTournament && isRank;
        coinRegionTransf.IsVisible = !isTournament;
        chipRegionTransf.IsVisible = pointRegionTransf.IsVisible = isTournament;
    }

    /// <summary>The part of the turn that is left; 0 when it is not this player's.</summary>
    public void SetTimeBar(double value) => timeBarImg.Value = value;

    public void SetRemainCard(CustomCard[] customCards)
    {
        double step = (remainCardTransf.Width - cardWidth) / (Deck.HandSize - 1);
        int shown = Math.Min(customCards.Length, Deck.HandSize);
        int first = Classes.Contains("right") ? Deck.HandSize - shown : 0;
        for (int i = 0; i < Deck.HandSize; i++)
        {
            if (i >= shown)
            {
                thirteenCardItemControllers[i].Hide();
                continue;
            }

            thirteenCardItemControllers[i].Lie(((cardWidth / 2) + ((first + i) * step), remainCardTransf.Height / 2, 0));
            thirteenCardItemControllers[i].Item = customCards[i];
        }
    }

    public void SetEndTurnState(EndTurnState state) => endTurnSkeletonGraphic.Show(SeatBadge.Of(state));

    /// <summary>How the hand ended for this seat.</summary>
    /// <param name="pos">From 0; <see cref="HandPlace.Unplaced"/> and above did not place.</param>
    public void SetPosition(int pos, int numberInGame, long? coinRecv, bool isGoWhite, int? mmrAdd)
    {
        mmrRecvShowController.ShowGain("table_gain_rating", mmrAdd, ResultTime);
        skeletonGraphic.Show(SeatBadge.Of(pos, numberInGame, isGoWhite));
        if (coinRecv is { } coins)
        {
            coinRecvShowController.ShowCoins(coins, ResultTime);
        }
    }

    /// <summary>Takes away what was said about the end of the hand.</summary>
    public void HidePosition()
    {
        skeletonGraphic.Show(null);
        mmrRecvShowController.Hide();
        coinRecvShowController.Hide();
    }

    /// <summary>What was just paid, shown or said is over: the time is another.</summary>
    public void HideMoment()
    {
        coinBlockTwoShowController.Hide();
        chatTextController.IsVisible = emojiShowController.IsVisible = false;
    }

    /// <summary>What a beaten 2 brought or cost.</summary>
    public void SetCoinBlockHeo(long coin) => coinBlockTwoShowController.ShowCoins(coin, BlockTwoTime);

    public void SetEmoji(byte emojiType, short id)
    {
        if (!IsBlocked)
        {
            emojiShowController.SetEmoji(Config.GetEmojiItem(emojiType, id));
        }
    }

    public void SetThrow(short id, Point endPos)
    {
        if (!IsBlocked)
        {
            tomatoShowController.Show(id, endPos);
        }
    }

    public void SetChatContent(string chatMsg)
    {
        if (!IsBlocked)
        {
            chatTextController.Show(chatMsg, false);
        }
    }

    /// <summary>Where the seat's plays come from.</summary>
    public Point GetRemainCardPos(Visual layer) => remainCardTransf.TranslatePoint(new Rect(remainCardTransf.Bounds.Size).Center, layer) ?? TablePlaces.Middle;

    protected override void OnDisabled()
    {
        isDrawn = false;
        HidePosition();
        HideMoment();
    }

    /// <summary>From what is shown to what the record tells; at once where nothing is shown yet.</summary>
    private void ShowBalances(ShortUserCurrency? balances)
    {
        if (balances is not { } held)
        {
            return;
        }

        CurrencyEffectManager.UpdateCurrency(pigSkinTxt, held.PigSkin, !isDrawn);
        CurrencyEffectManager.UpdateCurrency(coinTxt, held.Coin, !isDrawn);
        chipTxt.CountTo(held.Chip, isDrawn ? CountTime : 0);
        pointTxt.Text = ((held.Chip / PointChips) + held.Point).ToString("F0", CultureInfo.CurrentCulture);
        mmrTxt.Text = held.MMR.ToString("N0", CultureInfo.CurrentCulture);
        isDrawn = true;
    }

    private void PressAvatar()
    {
        if (Item != null)
        {
            Profile.Open(UserId);
        }
    }
}
