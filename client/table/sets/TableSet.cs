using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

public enum TableSetType
{
    /// <summary>The whole scene, with the piece in the middle of the table.</summary>
    Table = 0,
    CardBack = 1,
}

/// <summary>Shows a part of the table set that the player plays with, and follows when that changes.</summary>
public sealed class TableSet : View
{
    private readonly Image image = new();
    private readonly Scene scene = new() { IsWhole = true };

    public TableSetType setType { get; set; } = TableSetType.CardBack;

    /// <summary>The back of the cards as it lies on the table: what moves there takes this picture. An operator's set may only have the large one.</summary>
    public static string CardBack
    {
        get
        {
            string large = IngameManager.instance.tableSetConfigGame.Equipped.spriteCardBack;
            string small = large.Replace("card/", "card/half/", StringComparison.Ordinal);
            return Runtime.Content.Exists(small) ? small : large;
        }
    }

    public void OnUpdateTableSet()
    {
        if (setType == TableSetType.CardBack)
        {
            (image.Source, Content) = (Runtime.Content.Picture(CardBack), image);
            return;
        }

        var set = IngameManager.instance.tableSetConfigGame.Equipped;
        (scene.Address, scene.Inlay, Content) = (set.spriteTable, set.spriteCenter, scene);
    }

    protected override void OnEnabled()
    {
        var game = IngameManager.instance;
        ListenAndCall(OnUpdateTableSet, h => game.onChangeTableSet += h, h => game.onChangeTableSet -= h);
    }
}
