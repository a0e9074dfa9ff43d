using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A look for the card table: its picture, the piece in its middle and the back of the cards, each by address.</summary>
public sealed class TableSetItemData
{
    public static readonly RowMap<TableSetItemData> Keys = new RowMap<TableSetItemData>()
        .Text("Id", static (r, v) => r.id = v, absent: "")
        .Text("KeyDescriptions", static (r, v) => r.descriptions = v, absent: "")
        .Text("SpriteTable", static (r, v) => r.spriteTable = Known(v, "scene/table.webp"), absent: "")
        .Text("SpriteCardBack", static (r, v) => r.spriteCardBack = Known(v, "card/back-red.webp"), absent: "")
        .Text("SpriteCenter", static (r, v) => r.spriteCenter = Known(v, ""), absent: "")
        .Bool("IsFree", static (r, v) => r.isOwned = r.IsFree = v, absent: false);

    public Action? onChangedOwnState;
    public Action? onChangedEquipState;

    public string id { get; set; } = "";

    /// <summary>The key of its name.</summary>
    public string descriptions { get; set; } = "";
    public string spriteTable { get; set; } = "";
    public string spriteCardBack { get; set; } = "";

    /// <summary>The address of a picture as large as the table, to be laid over it. Empty for a set without one.</summary>
    public string spriteCenter { get; set; } = "";

    /// <summary>Everybody has it.</summary>
    public bool IsFree { get; set; }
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
