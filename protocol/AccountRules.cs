using System.Globalization;
using System.Text.RegularExpressions;

namespace Velmora.Protocol;

/// <summary>The forms that e-mail address, user name and password must have.</summary>
public static partial class AccountRules
{
    public static bool IsEmail(string text) => Email().IsMatch(text) && IsHost(text[(text.LastIndexOf('@') + 1)..]);

    /// <summary>A letter, then 5 to 19 letters or digits.</summary>
    public static bool IsUserName(string text) => UserName().IsMatch(text);

    /// <summary>
    /// For a new password. <see cref="MD5"/> can't tell letters beyond ASCII apart, so they are refused; old passwords may still have them.
    /// </summary>
    public static bool IsNewPassword(string text) =>
        text.Length is >= Constance.MIN_LENGTH_PASSWORD and <= Constance.MAX_LENGTH_PASSWORD && text.All(static c => c is > ' ' and <= '~');

    /// <summary>A PIN as it is sent: blanks came along when it was copied.</summary>
    public static string Pin(string text) => string.Concat(text.Where(static c => !char.IsWhiteSpace(c)));

    /// <summary>Not every letter can stand in the name of a host.</summary>
    private static bool IsHost(string name)
    {
        try
        {
            return new IdnMapping().GetAscii(name).Length > 0;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }

    [GeneratedRegex(@"^\w+([-+.']\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*\z")]
    private static partial Regex Email();

    [GeneratedRegex(@"^[A-Za-z][A-Za-z0-9]{5,19}\z")]
    private static partial Regex UserName();
}
