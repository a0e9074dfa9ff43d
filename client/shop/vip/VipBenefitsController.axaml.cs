/*
 * Shows one VIP level with its emblem, chat colours, gifts and privileges, and lets the player
 * step to the levels beside it. Show stores the level, draws the parts that need no translation
 * and then calls OnTexts, which builds the rest from the stored level. VipPopup calls Show when it
 * opens and when a level is gained; the two buttons call it through Turn.
 */
using System.Globalization;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a VIP level brings. The player can look through all of them.</summary>
public partial class VipBenefitsController : View
{
    /// <summary>Levels from which a player's name stands out in the chat: the colours of the name and of what lies behind.</summary>
    private static readonly Dictionary<int, (string Name, string Bar)> Colours = new() { [10] = ("#FFE27A", "#A63A2A7A"), [13] = ("#3A1E00", "#FFFFC53D") };

    /// <summary>
    /// Null until the first Show. OnTexts returns early in that case, while Turn needs Show to have
    /// run.
    /// </summary>
    private VipLevelItem? currentVipLevelItem;

    public VipBenefitsController()
    {
        InitializeComponent();
        nextBtn.Click += (_, _) => Turn(1);
        previousBtn.Click += (_, _) => Turn(-1);
    }

    private static VipConfigGame Levels => IngameManager.instance.vipConfigGame;

    public void Show(VipLevelItem level)
    {
        currentVipLevelItem = level;
        emblemImg.Source = Runtime.Content.Picture(level.BadgeSpr);
        levelTxt.Text = $"VIP {level.Level}";
        (nextBtn.IsEnabled, previousBtn.IsEnabled) = (level.Level < Levels.vipLevelItems.Count - 1, level.Level > 0);
        chatBar.IsVisible = Colours.TryGetValue(level.Level, out var colours);
        if (chatBar.IsVisible)
        {
            (displayNameTxt.Foreground, chatBar.Background) = (Brush.Parse(colours.Name), Brush.Parse(colours.Bar));
        }

        OnTexts();
    }

    protected override void OnEnabled()
    {
        ListenAndCall(ShowName, h => Me.OnUpdateDisplayName += h, h => Me.OnUpdateDisplayName -= h);
    }

    protected override void OnTexts()
    {
        if (currentVipLevelItem is not { } level)
        {
            return;
        }

        // Gifts decide alone: a level without them hides the rewards and gets an empty list, even
        // if it has Extras.
        rewards.IsVisible = level.Gifts.Length > 0;
        GiftMailItemController.ShowAll(cells, rewards.IsVisible ? [.. level.Gifts, .. level.Extras] : []);
        string text = LocalizationManager.GetText(
            level.PrivilegeTextKey,
            ("goldBonus", level.CoinConvertBonus.ToString(CultureInfo.CurrentCulture)),
            ("energyBonus", level.BonusMaxEnergy),
            ("freeSpinAmount", IngameManager.instance.vipWheelManager.GetAmountFreeSpinBonus(level.Level)));
        // OnTexts runs again with each Show, so without this the old lines would pile up.
        privileges.Children.Clear();
        foreach (string line in text.Split('\n'))
        {
            // A control can have only one parent, so each line needs an icon of its own.
            var sign = new Icon { Sign = "check", Size = 22, Fill = (IBrush)this.FindResource("TextGreen")! };
            privileges.Children.Add(new StackPanel { Orientation = Avalonia.Layout.Orientation.Horizontal, Spacing = 10, Children = { sign, new TextBlock { Text = line } } });
        }
    }

    private void ShowName() => displayNameTxt.Text = Me.DisplayName;

    /// <summary>
    /// The lookup clamps the level: with levels 0 to 4, a step on from 4 shows 4 again.
    /// </summary>
    private void Turn(int step) => Show(Levels.GetVipLevelItemByLevel(currentVipLevelItem!.Level + step));
}
