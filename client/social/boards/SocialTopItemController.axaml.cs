using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the boards for trophies and gifts. It leads to the player's profile.</summary>
public partial class SocialTopItemController : ItemView<SocialTopItem>
{
    private const int LastPicture = 99;

    public SocialTopItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
        deleteBtn.Click += (_, _) => Delete?.Invoke(Item!);
    }

    /// <summary>This row is the player's own.</summary>
    public bool IsOwn { set => Row.Classes.Set("own", value); }

    /// <summary>How the score is written, if not as a number.</summary>
    public Func<int, string>? Write { get; set; }

    /// <summary>Takes the row off its board; null for players who may not.</summary>
    public Action<SocialTopItem>? Delete
    {
        get;
        set
        {
            field = value;
            deleteBtn.IsVisible = value != null;
        }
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

        avatar.Init(Api.GetUserUnitFromUserId(row.UserId));
        iconImg.Source = row.Rank is >= 0 and <= LastPicture && row.Score != 0 ? row.IconSpr : null;
        posTxt.Text = row.Rank is >= 0 and < LeaderBoardManager.NoRank ? $"{row.Rank + 1}." : "--";
        (subIconImg.Source, subIconImg.IsVisible) = (row.SubIconSpr, row.SubIconSpr != null);
        scoreTxt.Text = Write?.Invoke(row.Score) ?? row.Score.ToString("N0", CultureInfo.CurrentCulture);
    }
}
