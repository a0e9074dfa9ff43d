using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A portrait or frame to try on.</summary>
public partial class SelectLookItemController : View
{
    private ILookItem? item;

    public SelectLookItemController(Action<ILookItem> onPress)
    {
        InitializeComponent();
        main.Click += (_, _) => onPress(item!);
    }

    public void Show(ILookItem shown, bool isSelected, bool isEquipped)
    {
        (highlightImg.IsVisible, goEquipped.IsVisible, lockImg.IsVisible, rarityImg.IsVisible) = (isSelected, isEquipped, !shown.Owned, shown.IsAnimated);
        rarityImg.Classes.Set("unique", shown.IsHaveAnimWinLose);
        if (item != shown)
        {
            item = shown;
            uIAvatar.Init(shown.Gift);
        }
    }

    /// <summary>Its picture may be another one when it is shown again.</summary>
    protected override void OnDisabled() => item = null;
}
