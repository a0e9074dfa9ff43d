/*
 * Lets an administrator pick a role for a player and sends it with a reason. While the form is
 * shown it listens to the player's role, so that the choice follows changes made elsewhere;
 * OnShown starts that and OnDisabled ends it.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Makes a player staff, or staff a player. Only administrators do.</summary>
public sealed class ChangeUserRolePopup : AdminForm
{
    /// <summary>
    /// The position here is the value of the choice: captions, Chosen and the call all count by it,
    /// so GameMaster is 1 in each.
    /// </summary>
    private static readonly UserRole[] Roles = [UserRole.Administrator, UserRole.GameMaster, UserRole.SuperModerazor, UserRole.Moderazor, UserRole.User, UserRole.UserNonActivate];
    private readonly ChoiceEntry roleDropdown;
    /// <summary>
    /// Whose role event is subscribed to now; null while the form is disabled.
    /// </summary>
    private UserUnit? followed;

    public ChangeUserRolePopup()
        : base("adtool_edit_role")
    {
        NeedsArguments = true;
        roleDropdown = Add(new ChoiceEntry("adtool_role", [.. Roles.Select(static r => $"adtool_role_{r}")]) { Begins = Chosen });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        // The role of whoever uses the form is checked again when the call is built, not only at
        // the menu button.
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

    /// <summary>
    /// The local role changes in Done, not in Sent as a new name does.
    /// </summary>
    private static AdminCall Appoint(UserUnit user, UserRole role, string reason) => new(AdminToolCommand.EditProfileUser)
    {
        [AdminKey.UserId] = user.UserId,
        [AdminKey.User] = new Dictionary<byte, object?> { [Code.UserRole] = (byte)role, [Code.Reason] = reason },
        Success = "popup_adtool_changecurr_success",
        Failure = "popup_adtool_changecurr_fail",
        Done = () => user.UserRole = role,
    };

    private void Follow(UserUnit? user) => Observable.Follow(ref followed, user, u => u.OnUpdateUserRole += OnUpdateUserRole, u => u.OnUpdateUserRole -= OnUpdateUserRole);

    /// <summary>
    /// This also replaces a choice that was made but not yet sent.
    /// </summary>
    private void OnUpdateUserRole() => roleDropdown.Value = Chosen();

    /// <summary>The place of the player's role in the list. For a role that isn't there the choice stays as it was.</summary>
    private int Chosen() => Array.IndexOf(Roles, userUnit?.UserRole) is >= 0 and int place ? place : Math.Max(0, roleDropdown.Value);
}
