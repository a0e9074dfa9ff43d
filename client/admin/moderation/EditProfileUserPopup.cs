/*
 * Offers the forms that change a player's balances, name and role. Balance buttons come from
 * ChangeCurrencyUserPopup.Kinds, in its order; the role button is limited to administrators.
 */
using Velmora.Protocol;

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

    /// <summary>
    /// The player goes first and any extra argument behind, which is why ChangeCurrencyUserPopup
    /// finds its currency at index 1.
    /// </summary>
    private MenuButton Open(string caption, PopupType type, params object?[] more) => new(caption, () =>
    {
        if (userUnit != null)
        {
            PopupManager.ShowPopup(type, [userUnit, .. more]);
        }
    });
}
