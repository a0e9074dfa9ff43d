using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who wants to be friends with the player.</summary>
public sealed class RequestTabVer2Controller : View
{
    private readonly RowList rows = new() { RowHeight = 72, Gap = 6 };
    private readonly EmptyState empty = new() { Picture = Runtime.Content.Picture("object/mail-love.webp") };
    private FriendItem[] listFriend = [];

    public RequestTabVer2Controller()
    {
        rows.Setup(static () => new FriendTabItemController(), (row, i) => row.Item = listFriend[i], static row => row.Item = null);
        rows.Empty = empty;
        Content = rows;
    }

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(OnUpdateFriendDisplay, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
    }

    protected override void OnTexts() => empty.Text = LocalizationManager.GetText("friends_request_empty");

    private void OnUpdateFriendDisplay()
    {
        listFriend = [.. Data.FriendDic.Values.Where(static f => f.Status == FriendStatus.NotAccept)];
        rows.RefreshOrBegin(listFriend.Length);
    }
}
