using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's friends, and where they are.</summary>
public partial class FriendTabController : View
{
    public FriendTabController()
    {
        InitializeComponent();
        friends.Filter = IsWanted;
        keywordField.TextChanged += (_, _) => Search();
        empty.Pressed += () => FindPressed?.Invoke();
    }

    /// <summary>A player without friends wants to find some.</summary>
    public event Action? FindPressed;

    private string Keyword => keywordField.Text ?? "";

    protected override void OnTexts()
    {
        bool isFiltered = Keyword.Length > 0;
        empty.Text = LocalizationManager.GetText(isFiltered ? "friends_filter_empty" : "friends_empty");
        empty.ButtonText = isFiltered ? null : LocalizationManager.GetText("friends_tab_find");
        friends.OnEditKeywordField();
    }

    private void Search()
    {
        OnTexts();
        friends.ScrollToTop();
    }

    /// <summary>A friend whose name has not come yet is in the list as long as nobody asks for a name.</summary>
    private bool IsWanted(FriendItem friend) =>
        Keyword.Length == 0 || friend.UserUnit?.DisplayName.Contains(Keyword, StringComparison.CurrentCultureIgnoreCase) == true;
}
