using Avalonia;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something that can open the account, and whether it does.</summary>
public partial class AccountLinkItem : View
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<AccountLinkItem>();
    public static readonly StyledProperty<string?> HeaderProperty = AvaloniaProperty.Register<AccountLinkItem, string?>(nameof(Header));

    public AccountLinkItem()
    {
        InitializeComponent();
        linkBtn.Click += (_, _) => Pressed?.Invoke();
    }

    public event Action? Pressed;

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }
    public string? Header { get => GetValue(HeaderProperty); set => SetValue(HeaderProperty, value); }

    /// <param name="state">What it is linked to; empty if to nothing.</param>
    /// <param name="more">What can be done once it is linked: the key of a text.</param>
    public void Show(string state, string link = "account_link_btn", string? more = null)
    {
        bool isLinked = state.Length > 0;
        stateTxt.Text = isLinked ? state : LocalizationManager.GetText("account_not_linked");
        linkBtn.Content = LocalizationManager.GetText(isLinked ? more ?? link : link);
        linkBtn.IsVisible = !isLinked || more != null;
        linkBtn.Classes.Set("green", !isLinked);
        linkedImg.IsVisible = isLinked && more == null;
    }
}
