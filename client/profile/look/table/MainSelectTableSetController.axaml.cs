using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How tables and cards look to the player: a large view of one set, and all that there are.</summary>
public partial class MainSelectTableSetController : View
{
    private TableSetItemData? currentTableSetItemData;

    public MainSelectTableSetController()
    {
        InitializeComponent();
        scroller.Setup(() => new SelectTableSetItemController(UpdateCurrentTableSet), (cell, i) => cell.Show(Sets[i], Sets[i] == currentTableSetItemData));
        buttonEquip.Click += async (_, _) => await OnClickEquip();
    }

    private static List<TableSetItemData> Sets => IngameManager.instance.tableSetConfigGame.listTableSetItem;

    protected override void OnEnabled()
    {
        var game = IngameManager.instance;
        Listen(Follow, h => game.onChangeTableSet += h, h => game.onChangeTableSet -= h);
        UpdateCurrentTableSet(Catalogue.At(Sets, 0));
        scroller.ScrollTo(0);
    }

    /// <summary>Where the set comes from stands in the second line, until the player has it.</summary>
    protected override void OnTexts()
    {
        string[] lines = LocalizationManager.GetText(currentTableSetItemData?.descriptions ?? "").Split('\n');
        (textDescriptions.Text, sourceTxt.Text) = (lines[0], lines.ElementAtOrDefault(1));
        sourceTxt.IsVisible = lines.Length > 1 && currentTableSetItemData?.isOwned == false;
    }

    /// <summary>The player plays with another set now, or the operator has changed them: the one that was looked at may be gone.</summary>
    private void Follow() => UpdateCurrentTableSet(Catalogue.At(Sets, Sets.IndexOf(currentTableSetItemData!)));

    private void UpdateCurrentTableSet(TableSetItemData set)
    {
        currentTableSetItemData = set;
        (imageCurrentTable.Address, imageCurrentTable.Inlay) = (set.spriteTable, set.spriteCenter);
        foreach (var back in listImageCardBack.Children.OfType<Image>())
        {
            back.Source = Runtime.Content.Picture(set.spriteCardBack);
        }

        OnUpdateEquipState();
    }

    private void OnUpdateEquipState()
    {
        var set = currentTableSetItemData!;
        (goEquipped.IsVisible, buttonEquip.IsVisible, goLockEquip.IsVisible) = (set.isEquipped, !set.isEquipped && set.isOwned, !set.isEquipped && !set.isOwned);
        scroller.Refresh(Sets.Count);
        OnTexts();
    }

    /// <summary>What the server answers changes the sets, which this view follows.</summary>
    private async Task OnClickEquip()
    {
        buttonEquip.IsBusy = true;
        await TableSetManager.EquipTableSetAsync(currentTableSetItemData!.id);
        buttonEquip.IsBusy = false;
    }
}
