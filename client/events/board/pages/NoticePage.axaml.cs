/*
 * Wires the buttons of a notice page to two rankings and the fan page, and fills it anew with
 * pictures of a few ranks whenever it is enabled.
 */
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What every player should know, whatever is on.</summary>
public partial class NoticePage : View
{
    private const int HighRanks = 4;

    public NoticePage()
    {
        InitializeComponent();
        rankBtn.Click += static (_, _) => PopupManager.Replace(PopupType.UIPlayRanking, isAll: true);
        tournamentBtn.Click += static (_, _) => PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        fanpageBtn.Click += static (_, _) => RepairingPopup.PressFanpage();
    }

    protected override void OnEnabled()
    {
        img.Children.Clear();
        // Reversed, the table gives its last entries first: of ten ranks, those at 9, 8, 7 and 6
        // are shown.
        foreach (var rank in Config.rankItems.Reverse().Take(HighRanks))
        {
            img.Children.Add(new Image { Source = Runtime.Content.Picture(rank.Spr), Height = 84 });
        }
    }
}
