using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What staff can change of a player's account.</summary>
public sealed class EditProfileUserPopup : AdminMenu
{
    public EditProfileUserPopup()
        : base("adtool_edit")
    {
        NeedsArguments = true;
        Groups =
        [
            new("adtool_edit_balances", [.. ChangeCurrencyUserPopup.Kinds.Select(k => Open(k.Value.Caption, PopupType.A_ChangeCurrencyUser, k.Key))]),
            new("adtool_edit_account", Open("adtool_edit_name", PopupType.A_ChangeDisplayNameUser), Open("adtool_edit_role", PopupType.A_ChangeUserRole) with { Weakest = UserRole.Administrator }),
        ];
    }

    private MenuButton Open(string caption, PopupType type, params object?[] more) => new(caption, () =>
    {
        if (userUnit != null)
        {
            PopupManager.ShowPopup(type, [userUnit, .. more]);
        }
    });
}

/// <summary>Gives a player some of a currency, or takes it.</summary>
public sealed class ChangeCurrencyUserPopup : AdminForm
{
    /// <summary>What can be changed: the key of its name, and where it stands in a player's record.</summary>
    internal static readonly Dictionary<CurrencyType, (string Caption, byte Group, byte Field)> Kinds = new()
    {
        [CurrencyType.Coin] = ("currency_Coin", Code.UserCurrency, Code.Coin),
        [CurrencyType.Gem] = ("currency_Gem", Code.UserCurrency, Code.Gem),
        [CurrencyType.PigSkin] = ("currency_PigSkin", Code.UserCurrency, Code.PigSkin),
        [CurrencyType.Chip] = ("adtool_chip", Code.UserTournamentInfo, Code.Chip),
        [CurrencyType.MMR] = ("adtool_top_mmr", Code.UserStatistic, Code.MMR),
        [CurrencyType.Key] = ("currency_Key", Code.UserCurrency, Code.Key),
        [CurrencyType.VipExp] = ("currency_VipExp", Code.UserVip, Code.Exp),
        [CurrencyType.EventItem] = ("adtool_event_item", Code.UserEventItem, Code.Item),
    };

    public ChangeCurrencyUserPopup()
        : base("")
    {
        NeedsArguments = true;
        var amount = Add(new NumberEntry<long>("adtool_amount")
        {
            Begins = static () => 0,
            Rule = n => Type == CurrencyType.Coin || n == (int)n ? null : "adtool_error_large",
        });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        Call = () => userUnit == null || amount.Value == 0 ? null : new(AdminToolCommand.EditProfileUser)
        {
            [AdminKey.UserId] = userUnit.UserId,
            [AdminKey.User] = new Dictionary<byte, object?>
            {
                // Only coins are counted in longs.
                [Kinds[Type].Group] = new Dictionary<byte, object?> { [Kinds[Type].Field] = Type == CurrencyType.Coin ? amount.Value : (object)(int)amount.Value },
                [Code.Reason] = reason.Value,
            },
            Success = "popup_adtool_changecurr_success",
            Failure = "popup_adtool_changecurr_fail",
        };
        Ends = FormEnd.Sent;
    }

    protected override string Caption => Kinds[Type].Caption;

    private CurrencyType Type => Argument<CurrencyType>(1);
}

/// <summary>Gives a player another name, which everybody here sees at once.</summary>
public sealed class ChangeDisplayNameUserPopup : AdminForm
{
    private readonly TextEntry displayNameField;

    public ChangeDisplayNameUserPopup()
        : base("adtool_edit_name")
    {
        NeedsArguments = true;
        displayNameField = Add(new TextEntry("adtool_name") { Begins = () => userUnit?.DisplayName ?? "", Rule = n => n == userUnit?.DisplayName ? "adtool_error_same" : null });
        Call = () => userUnit is not { } user ? null : Rename(user, user.DisplayName, displayNameField.Value);
        Ends = FormEnd.Sent;
    }

    private static AdminCall Rename(UserUnit user, string old, string name) => new(AdminToolCommand.EditProfileUser)
    {
        [AdminKey.UserId] = user.UserId,
        [AdminKey.User] = new Dictionary<byte, object?> { [Code.DisplayName] = name },
        Success = "popup_adtool_changeinfo_success",
        Failure = "popup_adtool_changeinfo_fail",
        Sent = () => user.DisplayName = name,
        Failed = () => user.DisplayName = user.DisplayName == name ? old : user.DisplayName,
    };
}

/// <summary>Makes a player staff, or staff a player. Only administrators do.</summary>
public sealed class ChangeUserRolePopup : AdminForm
{
    private static readonly UserRole[] Roles = [UserRole.Administrator, UserRole.GameMaster, UserRole.SuperModerazor, UserRole.Moderazor, UserRole.User, UserRole.UserNonActivate];
    private readonly ChoiceEntry roleDropdown;
    private UserUnit? followed;

    public ChangeUserRolePopup()
        : base("adtool_edit_role")
    {
        NeedsArguments = true;
        roleDropdown = Add(new ChoiceEntry("adtool_role", [.. Roles.Select(static r => $"adtool_role_{r}")]) { Begins = Chosen });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        Call = () => userUnit is not { } user || !IsAdmin(UserRole.Administrator) ? null : Appoint(user, Roles[roleDropdown.Value], reason.Value);
        Ends = FormEnd.Sent;
    }

    protected override void OnShown()
    {
        base.OnShown();
        Follow(userUnit);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Follow(null);
    }

    private static AdminCall Appoint(UserUnit user, UserRole role, string reason) => new(AdminToolCommand.EditProfileUser)
    {
        [AdminKey.UserId] = user.UserId,
        [AdminKey.User] = new Dictionary<byte, object?> { [Code.UserRole] = (byte)role, [Code.Reason] = reason },
        Success = "popup_adtool_changecurr_success",
        Failure = "popup_adtool_changecurr_fail",
        Done = () => user.UserRole = role,
    };

    private void Follow(UserUnit? user) => Observable.Follow(ref followed, user, u => u.OnUpdateUserRole += OnUpdateUserRole, u => u.OnUpdateUserRole -= OnUpdateUserRole);

    private void OnUpdateUserRole() => roleDropdown.Value = Chosen();

    /// <summary>A role that isn't there leaves what was chosen.</summary>
    private int Chosen() => Array.IndexOf(Roles, userUnit?.UserRole) is >= 0 and int place ? place : Math.Max(0, roleDropdown.Value);
}
