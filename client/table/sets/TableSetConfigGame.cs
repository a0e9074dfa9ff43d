using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A look for the card table. Pictures that this game doesn't have are replaced by the usual ones.</summary>
public sealed class TableSetItemData : TableSetRow
{
    public static readonly RowMap<TableSetItemData> Keys = Map<TableSetItemData>();

    public Action? onChangedOwnState;
    public Action? onChangedEquipState;

    public override string spriteTable { get; set => field = Known(value, "scene/table.webp"); } = "";
    public override string spriteCardBack { get; set => field = Known(value, "card/back-red.webp"); } = "";
    public override string spriteCenter { get; set => field = Known(value, ""); } = "";
    public override bool IsFree { get; set => isOwned = field = value; }
    public bool isOwned { get; set => Observable.Change(ref field, value, onChangedOwnState); }
    public bool isEquipped { get; set => Observable.Change(ref field, value, onChangedEquipState); }

    private static string Known(string address, string usual) => Content.Exists(address) ? address : usual;
}

/// <summary>The table sets that there are.</summary>
public sealed class TableSetConfigGame
{
    public TableSetConfigGame()
    {
        Catalogue.Table(ConfigGameType.TableSetConfigVersion, listTableSetItem, TableSetItemData.Keys, Mark);
        Api.AddPlayerParameterListener(PlayerParameterCode.TableSet, TableSetManager.OnReceiveTableSetInfo);
    }

    public List<TableSetItemData> listTableSetItem { get; } = [];

    /// <summary>The one that the player plays with.</summary>
    public TableSetItemData Equipped => GetTableSetItemDataById(TableSetManager.tableSetData.EquippedTableSet) ?? Catalogue.At(listTableSetItem, 0);

    public TableSetItemData? GetTableSetItemDataById(string id) => listTableSetItem.FindLast(s => s.id == id);

    /// <summary>Shows on the rows what the server last told of the player, also on those of a new table.</summary>
    internal void Mark()
    {
        var (data, sets) = (TableSetManager.tableSetData, listTableSetItem);
        foreach (string id in data.PossessList)
        {
            sets.Find(s => s.id == id)?.isOwned = true;
        }

        sets.ForEach(s => s.isEquipped = s.id == data.EquippedTableSet);
        IngameManager.instance.onChangeTableSet?.Invoke();
    }
}

public sealed partial class IngameManager
{
    /// <summary>Tables and cards look different from now on.</summary>
    public Action? onChangeTableSet;

    public TableSetConfigGame tableSetConfigGame { get; } = new();
}
