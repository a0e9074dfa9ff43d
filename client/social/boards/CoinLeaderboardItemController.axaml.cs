/*
 * Fills a leaderboard row from its item and keeps the coin text in step with a currency record.
 * Draw picks that record, the purse setter moves the row's subscription over to it, and
 * OnUpdateCoin rewrites the text from it. An empty item or a disabled row sets purse to null,
 * which ends the following.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the board of the richest. Name and coins follow the player's record. It leads to the player's profile.</summary>
public partial class CoinLeaderboardItemController : ItemView<LeaderboardItem>
{
    public CoinLeaderboardItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
    }

    /// <summary>This row is the player's own.</summary>
    public bool IsOwn { set => Row.Classes.Set("own", value); }

    private UserCurrency? purse
    {
        get;
        set => Observable.Follow(ref field, value, p => p.OnUpdateCoin += OnUpdateCoin, p => p.OnUpdateCoin -= OnUpdateCoin);
    }

    public void PressMain()
    {
        if (Item != null)
        {
            Profile.Open(Item.UserId);
        }
    }

    protected override void Draw()
    {
        IsVisible = Item != null;
        if (Item is not { } row)
        {
            purse = null;
            return;
        }

        var unit = Api.GetUserUnitFromUserId(row.UserId);
        avatar.Init(unit);
        purse = row.UserId == Data.applicationUser.UserId ? Data.applicationUser.UserCurrency : unit.UserCurrency;
        OnUpdateCoin();
        posImg.Source = LeaderboardItemController.MedalOf(row.RankId);
        // A medal takes the place of the number. Without one, rank 12 shows as 12, and a rank of 0
        // or below as the text for not available.
        posTxt.Text = posImg.Source != null ? "" : row.RankId > 0 ? row.RankId.ToString(CultureInfo.CurrentCulture) : LocalizationManager.GetText("general_notavailable");
    }

    protected override void OnDisabled() => purse = null;

    private void OnUpdateCoin() => coinTxt.Text = CommonHelper.CoinToString(purse!.Coin);
}
