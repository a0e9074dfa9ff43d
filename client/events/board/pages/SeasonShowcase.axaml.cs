using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The portraits and frames of the season on the player's own look: what one saves for is seen before it is paid.</summary>
public partial class SeasonShowcase : View
{
    private const double Size = 126;

    public SeasonShowcase() => InitializeComponent();

    protected override void OnTexts()
    {
        looks.Children.Clear();
        foreach (var offer in Config.rewardEventItems.Where(static o => o.Gift._GiftType is GiftType.AvatarFrame or GiftType.AvatarItem))
        {
            var avatar = new UIAvatar { Width = Size, Height = Size };
            var price = new StackPanel
            {
                Orientation = Orientation.Horizontal,
                Spacing = 6,
                HorizontalAlignment = HorizontalAlignment.Center,
                Children =
                {
                    new Image { Source = Runtime.Content.Picture(ConfigGame.EventItemPicture), Width = 24, Height = 24 },
                    new TextBlock { Classes = { "number" }, Text = $"{offer.ValueToDone:N0}", VerticalAlignment = VerticalAlignment.Center },
                },
            };
            looks.Children.Add(new StackPanel { Spacing = 16, Children = { avatar, price } });
            avatar.TryOn(offer.Gift);
        }

        // Not the whole view: hidden, it would miss the next season.
        panel.IsVisible = looks.Children.Count > 0;
    }
}
