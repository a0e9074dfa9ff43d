using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who wants to be friends with the player, in rows that suit the place.</summary>
public abstract class RequestList<T> : View
    where T : ItemView<FriendItem>, new()
{
    private readonly RowList rows;
    private readonly EmptyState empty = new() { Picture = Runtime.Content.Picture("object/mail-love.webp") };
    private FriendItem[] requests = [];

    protected RequestList(double rowHeight)
    {
        rows = new() { RowHeight = rowHeight, Gap = 6, Empty = empty };
        rows.Setup(static () => new T(), (row, i) => row.Item = requests[i], static row => row.Item = null);
        Content = rows;
    }

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(OnUpdateFriendDisplay, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
    }

    protected override void OnTexts() => empty.Text = LocalizationManager.GetText("friends_request_empty");

    /// <summary>The other requests stay in their place: a button that is about to be pressed must not become somebody else's.</summary>
    private void OnUpdateFriendDisplay()
    {
        var before = requests;
        requests = [.. SocialFriendController.Requests];
        rows.RefreshAround(requests.Length, i => Array.IndexOf(requests, before[i]));
    }
}
