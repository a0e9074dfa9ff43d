using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Finds other players by their name or id.</summary>
public partial class FindFriendTabController : View
{
    private const double Pause = 3;
    private const int ShortestKeyword = 3;
    private const int MostFound = 50;

    /// <summary>The players whose names are followed, because a name that comes late changes the order.</summary>
    private readonly HashSet<UserUnit> followed = [];
    private List<FriendItem> friendsFind = [];
    private double timerSearch;
    private bool hasSearched;

    public FindFriendTabController()
    {
        InitializeComponent();
        rows.Setup(static () => new FriendTabItemController(), (row, i) => row.Item = friendsFind[i], static row => row.Item = null);
        searchBtn.Click += (_, _) => PressSearch();
    }

    public void PressSearch()
    {
        if (Loop.Time < timerSearch)
        {
            return;
        }

        timerSearch = Loop.Time + Pause;
        string keyword = keywordField.Text ?? "";
        if (CommonHelper.NormalizeString(keyword, false).Length >= ShortestKeyword)
        {
            Api.FindFriend(keyword, 0, MostFound);
        }
    }

    protected override void OnEnabled()
    {
        var data = Data;
        Listen(OnUpdateFriendDisplay, h => data.OnUpdateFriendsFind += h, h => data.OnUpdateFriendsFind -= h);
        DisplayFriend();
    }

    protected override void OnDisabled() => RemoveOldAction();

    protected override void OnTexts() => empty.Text = LocalizationManager.GetText(hasSearched ? "friends_find_none" : "friends_find_txt");

    private void OnUpdateFriendDisplay()
    {
        hasSearched = true;
        OnTexts();
        DisplayFriend();
        rows.ScrollTo(0);
    }

    private void DisplayFriend()
    {
        RemoveOldAction();
        friendsFind = FoundOrder.Of(Data.FriendsFind, keywordField.Text ?? "");
        rows.Refresh(friendsFind.Count);
        foreach (var unit in friendsFind.Select(static f => f.UserUnit).OfType<UserUnit>().Where(followed.Add))
        {
            unit.OnUpdateDisplayName += DisplayFriend;
        }
    }

    private void RemoveOldAction()
    {
        foreach (var unit in followed)
        {
            unit.OnUpdateDisplayName -= DisplayFriend;
        }

        followed.Clear();
    }
}
