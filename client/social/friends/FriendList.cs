using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's friends, with where they are: asked for again and again as long as the list is seen.</summary>
public sealed class FriendList : View
{
    private const double ONE_TIME_UPDATE = 5;
    private const double First = 0.3;
    private readonly RowList rows = new() { RowHeight = 72, Gap = 6 };
    private List<FriendItem> shown = [];
    private double nextTimerUpdate;

    public FriendList()
    {
        rows.Setup(static () => new FriendTabItemVer2Controller(), (row, i) => row.Item = shown[i], static row => row.Item = null);
        Content = rows;
    }

    /// <summary>Which friends are shown; all if nothing is said.</summary>
    public Func<FriendItem, bool>? Filter { get; set; }

    /// <summary>Shown while there is no friend to show.</summary>
    public Control? Empty { get => rows.Empty; set => rows.Empty = value; }

    private static IEnumerable<FriendItem> Friends => Data.FriendDic.Values.Where(static f => f.Status == FriendStatus.Ok);

    /// <summary>At a table those come first who can be asked to it. Then friends who watch a table, then those who play, those who are online, and the others by when they were here last.</summary>
    public void OnEditKeywordField()
    {
        shown = [.. Friends.Where(f => Filter?.Invoke(f) ?? true)
            .OrderByDescending(FriendTabItemVer2Controller.CanInvite)
            .ThenByDescending(static f => f.UserOnlineStatus.OnlineStatus).ThenByDescending(static f => f.UserOnlineStatus.TsLastSeen)];
        rows.Refresh(shown.Count);
    }

    public void ScrollToTop() => rows.ScrollTo(0);

    protected override void OnEnabled()
    {
        var data = Data;
        nextTimerUpdate = Math.Max(nextTimerUpdate, Loop.Current.Time + First);
        ListenAndCall(OnEditKeywordField, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
        Run(Poll());
    }

    private IEnumerable<Wait> Poll()
    {
        while (true)
        {
            yield return nextTimerUpdate - Loop.Current.Time;
            nextTimerUpdate = Loop.Current.Time + ONE_TIME_UPDATE;
            string[] ids = [.. Friends.Select(static f => f.UserId)];
            if (ids.Length > 0)
            {
                Api.GetUserOnlineStatus(ids, _ => OnAnswer());
            }
        }
    }

    private void OnAnswer()
    {
        if (IsLive)
        {
            OnEditKeywordField();
        }
    }
}
