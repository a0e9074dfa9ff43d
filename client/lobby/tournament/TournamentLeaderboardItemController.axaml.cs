using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the board of a tournament. It leads to the player's profile.</summary>
public partial class TournamentLeaderboardItemController : ItemView<TournamentLeaderboardItem>
{
    private const int LastPlace = 999;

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
        string? medal = LeaderboardItemController.MedalOf(row.Top + 1);
        posImg.Source = medal == null ? null : Runtime.Content.Picture(medal);
        posTxt.Text = medal != null ? "" : row.Top is >= 0 and <= LastPlace ? $"{row.Top + 1}" : "–";
        endPointTxt.Text = row.EndPoint < 0 ? LocalizationManager.GetText("general_notavailable") : row.EndPoint.ToString("F0", CultureInfo.CurrentCulture);
        prizes.Show(row.Prizes);
    }
}
