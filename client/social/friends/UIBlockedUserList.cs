/*
 * Lists the blocked players and rebuilds the whole list whenever the block dictionary reports a
 * change. The rows read from an array by index, so that array is replaced before the row list is
 * refreshed.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The players whom this one does not want to hear, the last blocked first.</summary>
public sealed class UIBlockedUserList : View
{
    private readonly RowList rows = new() { RowHeight = 72, Gap = 6 };
    private readonly EmptyState textEmptyList = new() { Picture = Runtime.Content.Picture("object/handshake.webp") };
    private BlockItem[] storeList = [];

    public UIBlockedUserList()
    {
        rows.Setup(static () => new UIBlockedUserItem(), (row, i) => row.InitData(storeList[i].UserId, storeList[i].TsCreate));
        rows.Empty = textEmptyList;
        Content = rows;
    }

    protected override void OnEnabled()
    {
        // Kept in a local so that adding and removing the handler reach the same object, even if
        // Data is replaced in between.
        var data = Data;
        ListenAndCall(OnUpdateBlockedList, h => data.OnUpdateBlockDic += h, h => data.OnUpdateBlockDic -= h);
        rows.ScrollTo(0);
    }

    protected override void OnTexts() => textEmptyList.Text = LocalizationManager.GetText("setting_blockedlist_empty");

    private void OnUpdateBlockedList()
    {
        // A copy in fixed order: row i keeps meaning the same player until the next refresh,
        // whatever happens to the dictionary.
        storeList = [.. Data.BlockItemDic.Values.OrderByDescending(static b => b.TsCreate)];
        rows.Refresh(storeList.Length);
    }
}
