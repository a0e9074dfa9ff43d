using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The role that this device last heard of. It only decides what is shown here before a login and while the server closes; the server checks what
/// somebody may do.
/// </summary>
internal static class CachedRole
{
    private const string Key = "CachedUserRole";

    public static UserRole Value
    {
        get => Enum.TryParse(Preferences.Current.GetText(Key), out UserRole role) ? role : UserRole.UserNonActivate;
        set => Preferences.Current.Set(Key, value.ToString());
    }

    public static bool IsStaff => Value <= UserRole.Moderazor;
}
