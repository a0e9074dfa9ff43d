using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's row on the boards for trophies and gifts. It leads to the player's profile.</summary>
public partial class SocialTopItemController : View
{
    private const int LastPicture = 99;
    private const int LastPlace = 999;

    public SocialTopItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
    }

    public SocialTopItem? Item
    {
        get;
        set
        {
            field = value;
            OnChangeItem();
        }
    }

    /// <summary>This row is the player's own.</summary>
    public bool IsOwn { set => Row.Classes.Set("own", value); }

    public void PressMain()
    {
        if (Item != null)
        {
            Profile.Open(Item.UserId);
        }
    }

    protected override void OnTexts() => OnChangeItem();

    private void OnChangeItem()
    {
        IsVisible = Item != null;
        if (Item is not { } row)
        {
            return;
        }

        avatar.Init(PhotonNetworkAPI.instance.GetUserUnitFromUserId(row.UserId));
        iconImg.Source = row.Rank is >= 0 and <= LastPicture && row.Score != 0 ? row.IconSpr : null;
        posTxt.Text = row.Rank is >= 0 and <= LastPlace ? $"{row.Rank + 1}." : "--";
        (subIconImg.Source, subIconImg.IsVisible) = (row.SubIconSpr, row.SubIconSpr != null);
        scoreTxt.Text = row.Score.ToString("N0", CultureInfo.CurrentCulture);
    }
}
