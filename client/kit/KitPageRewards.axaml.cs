/*
 * Shows one sample of each reward type, and below it a table of places with their prizes. The
 * samples are made once in the constructor, while the places are rebuilt whenever the texts
 * change, because their titles are fixed when they are made.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Rewards: every kind, and rows of them.</summary>
public partial class KitPageRewards : View
{
    /// <summary>
    /// The index is the place less one, so another entry adds another place.
    /// </summary>
    private static readonly Gift[][] Prizes =
    [
        [new(GiftType.Coin, 2_500_000), new(GiftType.Gem, 500), new(GiftType.AvatarFrame, 6), new(GiftType.AvatarItem, 20), new(GiftType.Badge, 4)],
        [new(GiftType.Coin, 1_000_000), new(GiftType.Gem, 200), new(GiftType.Key, 5)],
        [new(GiftType.Coin, 500_000), new(GiftType.PigSkin, 120)],
    ];

    public KitPageRewards()
    {
        InitializeComponent();
        // Taken from the enum, so a new GiftType appears here by itself. Types that count as
        // amounts show 12,500, the others 4.
        GiftMailItemController.ShowAll(All, [.. Enum.GetValues<GiftType>().Select(static type => new Gift(type, GiftKind.Of(type).IsAmount ? 12_500 : 4))]);
    }

    protected override void OnTexts()
    {
        // Otherwise each change of texts would add the places once more.
        Places.Children.Clear();
        for (int i = 0; i < Prizes.Length; i++)
        {
            Places.Children.Add(Place(i + 1, Prizes[i]));
        }
    }

    private static Border Place(int place, Gift[] prizes)
    {
        var row = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 8 };
        GiftMailItemController.ShowAll(row, prizes);
        var title = new TextBlock { Text = LocalizationManager.GetText("kit_place", ("place", place)), Width = 140, Margin = new Thickness(16, 0, 0, 0), VerticalAlignment = VerticalAlignment.Center, Classes = { "subtitle" } };
        return new Border { Classes = { "row" }, Child = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 16, Children = { title, row } } };
    }
}
