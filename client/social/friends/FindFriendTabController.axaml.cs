/*
 * Searches for players and lists them, the best match first. PressSearch only sends the request;
 * the list is drawn from Data.FriendsFind when OnUpdateFriendsFind is raised. DisplayFriend also
 * runs when a followed name changes, and begins by dropping the old handlers.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Finds other players by their name or id.</summary>
public partial class FindFriendTabController : View
{
    private const double Pause = 3;
    private const int ShortestKeyword = 3;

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
        keywordField.TextChanged += (_, _) => ShowSearch();
    }

    private string Keyword => keywordField.Text ?? "";

    /// <summary>
    /// The length counts after normalizing, though the keyword is sent as typed.
    /// </summary>
    private bool CanSearch => Loop.Time >= timerSearch && CommonHelper.NormalizeString(Keyword, false).Length >= ShortestKeyword;

    public void PressSearch()
    {
        if (CanSearch)
        {
            timerSearch = Loop.Time + Pause;
            Run(Rest());
            Api.FindFriend(Keyword, 0, SharedRules.MostFound);
        }
    }

    protected override void OnEnabled()
    {
        // Held in a local so that the handler is taken off the same object it was put on.
        var data = Data;
        Listen(OnUpdateFriendDisplay, h => data.OnUpdateFriendsFind += h, h => data.OnUpdateFriendsFind -= h);
        DisplayFriend();
        Run(Rest());
        TypeInto(keywordField);
    }

    protected override void OnDisabled() => RemoveOldAction();

    protected override void OnTexts() => empty.Text = LocalizationManager.GetText(hasSearched ? "friends_find_none" : "friends_find_txt");

    /// <summary>The button shows when it would do nothing.</summary>
    private void ShowSearch() => searchBtn.IsEnabled = CanSearch;

    /// <summary>
    /// Typing is the only other thing that refreshes the button, so it has to be looked at again
    /// when the pause ends. If none is running the wait is 0.
    /// </summary>
    private IEnumerable<Wait> Rest()
    {
        ShowSearch();
        yield return Math.Max(0, timerSearch - Loop.Time);
        ShowSearch();
    }

    private void OnUpdateFriendDisplay()
    {
        hasSearched = true;
        OnTexts();
        DisplayFriend();
        // Only a new result goes back to the top; a name that comes late leaves the player where
        // he has scrolled.
        rows.ScrollTo(0);
    }

    private void DisplayFriend()
    {
        RemoveOldAction();
        friendsFind = FoundOrder.Of(Data.FriendsFind, keywordField.Text ?? "");
        rows.Refresh(friendsFind.Count);
        // Add is false for a record already in the set, so one that is listed twice still gets a
        // single handler.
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
