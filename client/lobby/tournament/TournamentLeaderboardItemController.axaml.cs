/*
 * Draws one player's row from Item: avatar, medal or place, points and prizes. A row without an
 * Item hides itself, and a click on it does nothing.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the board of a tournament. It leads to the player's profile.</summary>
public partial class TournamentLeaderboardItemController : ItemView<TournamentLeaderboardItem>
{
    public TournamentLeaderboardItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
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
            return;
        }

        bool isOwn = row.UserId == Me.UserId;
        Row.Classes.Set("own", isOwn);
        avatar.Init(isOwn ? null : Api.GetUserUnitFromUserId(row.UserId));
        // Top counts from 0, so Top 0 asks for the medal of place 1.
        posImg.Source = LeaderboardItemController.MedalOf(row.Top + 1);
        // A medal replaces the number. Without one, Top 11 reads 12, and a negative Top or one
        // from NoRank up reads as a dash.
        posTxt.Text = posImg.Source != null ? "" : row.Top is >= 0 and < LeaderBoardManager.NoRank ? $"{row.Top + 1}" : "–";
        endPointTxt.Text = row.EndPoint < 0 ? LocalizationManager.GetText("general_notavailable") : row.EndPoint.ToString("F0", CultureInfo.CurrentCulture);
        prizes.Show(row.Prizes);
    }
}
