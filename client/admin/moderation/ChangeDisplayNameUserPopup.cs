/*
 * Renames a player through EditProfileUser and changes the local UserUnit without waiting for
 * success. The present name is refused as input, and a failed call takes the local change back.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Gives a player another name, which everybody here sees at once.</summary>
public sealed class ChangeDisplayNameUserPopup : AdminForm
{
    private readonly TextEntry displayNameField;

    public ChangeDisplayNameUserPopup()
        : base("adtool_edit_name")
    {
        NeedsArguments = true;
        displayNameField = Add(new TextEntry("adtool_name") { Begins = () => userUnit?.DisplayName ?? "", Rule = n => n == userUnit?.DisplayName ? "adtool_error_same" : null });
        // The old name is read before the call changes it, as Failed needs it later.
        Call = () => userUnit is not { } user ? null : Rename(user, user.DisplayName, displayNameField.Value);
        Ends = FormEnd.Sent;
    }

    /// <summary>
    /// Failed restores the old name only while the new one still stands. After Ann to Bea it
    /// returns to Ann, but a Cid that arrived meanwhile is kept.
    /// </summary>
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
