using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the server tells of the player's table sets.</summary>
public sealed class TableSetData
{
    public string EquippedTableSet { get; set; } = SharedRules.UsualTableSet;
    public string[] PossessList { get; set; } = [];
}

/// <summary>The player's table sets: asks for them, changes them and takes in what the server says.</summary>
public static class TableSetManager
{
    public static TableSetData tableSetData => Data.TableSets;

    private static TableSetConfigGame Catalogue => IngameManager.instance.tableSetConfigGame;

    /// <summary>What comes back goes to <see cref="OnReceiveTableSetInfo"/>.</summary>
    public static Task GetTableSetAsync() => Api.AskForTableSet(OperationCode.GetTableSet);

    /// <summary>Plays with another set from now on, also in the middle of a hand.</summary>
    public static Task EquipTableSetAsync(string? tableSetId) =>
        string.IsNullOrEmpty(tableSetId) ? Task.CompletedTask : Api.AskForTableSet(OperationCode.EquipTableSet, tableSetId);

    public static void OnReceiveTableSetInfo(object? value)
    {
        Log.Info($"[OnReceiveTableSetInfo]: {value}");
        string? equipped = null;
        if (value is string { Length: > 0 } text)
        {
            var told = ConfigJson.Parse(text);
            equipped = told.Text(nameof(TableSetData.EquippedTableSet));
            tableSetData.PossessList = told.Has(nameof(TableSetData.PossessList)) ? told.Texts(nameof(TableSetData.PossessList)) : [];
        }

        tableSetData.EquippedTableSet = string.IsNullOrEmpty(equipped) ? SharedRules.UsualTableSet : equipped;
        Catalogue.Mark();
    }

    /// <summary>Another player has come: what belonged to the last one belongs to nobody here.</summary>
    internal static void Forget()
    {
        (tableSetData.EquippedTableSet, tableSetData.PossessList) = (SharedRules.UsualTableSet, []);
        Catalogue.listTableSetItem.ForEach(static s => s.isOwned = s.IsFree);
        Catalogue.Mark();
    }
}

public sealed partial class DataCenter
{
    internal TableSetData TableSets { get; } = new();
}

public sealed partial class PhotonNetworkAPI
{
    /// <summary>The player's table sets come with the answer; a refusal is told.</summary>
    /// <param name="id">Of the one that is meant, where one is.</param>
    internal async Task AskForTableSet(OperationCode code, string? id = null)
    {
        // Changing the set and going back to the old one at once is no double tap.
        var answer = await SendOperationRequestAsync(new(code, id == null ? Mine() : Mine(id)), isShowLoading: id != null, delayNextRequestTime: DoubleTaps.NoWindow);
        if (id != null)
        {
            PopupManager.ShowLoading(false);
            if (answer is { HasErrors: true } or { Result: not 0 })
            {
                PopupManager.TellError();
            }
        }
    }
}
