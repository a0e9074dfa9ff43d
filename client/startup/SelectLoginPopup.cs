using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the player came in the last time.</summary>
public enum LoginType
{
    NONE = 0,
}

/// <summary>The login screen, which lets the player in by itself.</summary>
public static class SelectLoginPopup
{
    private const string LastLoginTypeKey = "LastLoginType";

    public static LoginType LastLoginType
    {
        get => (LoginType)Preferences.Current.GetInt(LastLoginTypeKey);
        set => Preferences.Current.Set(LastLoginTypeKey, (int)value);
    }
}
