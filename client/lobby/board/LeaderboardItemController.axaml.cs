using System.Globalization;
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the board of the lobby. It leads to the player's profile.</summary>
public partial class LeaderboardItemController : View
{
    private static readonly string[] Medals = ["object/medal-gold.webp", "object/medal-silver.webp", "object/medal-bronze.webp"];

    public LeaderboardItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
    }

    public LeaderboardItem? Item
    {
        get;
        set
        {
            field = value;
            OnChangeValue();
        }
    }

    /// <summary>This row is the player's own.</summary>
    public bool IsOwn { set => Row.Classes.Set("own", value); }

    /// <summary>Whole units are enough on a board: 1K for 1,250.</summary>
    public static string Short(long coins)
    {
        string text = CommonHelper.CoinToString(coins);
        return text.IndexOf('.', StringComparison.Ordinal) is > 0 and int point ? text[..point] + text[^1] : text;
    }

    /// <summary>For the first three places.</summary>
    internal static Bitmap? MedalOf(int rank) => Medals.ElementAtOrDefault(rank - 1) is { } medal ? Runtime.Content.Picture(medal) : null;

    public void PressMain()
    {
        if (Item?.UserUnit is { } unit)
        {
            Profile.Open(unit.UserId);
        }
    }

    protected override void OnTexts() => OnChangeValue();

    private void OnChangeValue()
    {
        IsVisible = Item is { } row && (row.LeaderboardType == LeaderboardType.Coin || row.Special != SharedRules.NotPlaced);
        if (!IsVisible)
        {
            return;
        }

        // Portrait and frame come with the whole record, which is asked for at most once in a while.
        avatar.Init(Api.GetUserUnitFromUserId(Item!.UserId));
        specialTxt.Text = Item.LeaderboardType == LeaderboardType.Coin ? Short(Item.Special) : Item.Special.ToString("N0", CultureInfo.CurrentCulture);
        posImg.Source = MedalOf(Item.RankId);
        posTxt.Text = posImg.Source != null ? "" : Item.RankId is >= 1 and < LeaderBoardManager.NoRank ? Item.RankId.ToString(CultureInfo.CurrentCulture) : LocalizationManager.GetText("general_notavailable");
    }
}
