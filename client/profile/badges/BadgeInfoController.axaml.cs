using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Tells what a badge is, with an arrow that points at its place, until the next press anywhere else.</summary>
public partial class BadgeInfoController : View
{
    private BadgeItem? item;

    public BadgeInfoController() => InitializeComponent();

    /// <param name="badge">What to tell about.</param>
    /// <param name="equipId">Where it is worn, see <see cref="BadgeEquipItemController.equipId"/>; for anywhere else the arrow stays.</param>
    public void Show(BadgeItem badge, int equipId)
    {
        if (equipId is >= -1 and < BadgeSlot.Count)
        {
            Grid.SetColumn(transArrow, equipId + 1);
        }

        item = badge;
        IsVisible = true;
        OnTexts();
    }

    public void Hide() => IsVisible = false;

    protected override void OnEnabled() => ListenOutside(Hide);

    protected override void OnTexts()
    {
        nameTxt.Text = LocalizationManager.GetText(item?.NameKey ?? "");
        descriptionTxt.Text = LocalizationManager.GetText(item?.DescriptionKey ?? "");
    }
}
