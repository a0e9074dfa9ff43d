using System.Text.RegularExpressions;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What can be said. The server looks for itself too: this spares the player lines that nobody would get.</summary>
public partial class SocialChatController
{
    /// <summary>A line with this many digits may hold an address or a telephone number.</summary>
    private const int ManyDigits = 8;
    private const long DigitPause = 600_000;
    private const string DigitKey = "TS_NEXT_CAN_SEND_SDT";

    /// <summary>By the device's clock: until then a further line with many digits is heard by nobody.</summary>
    public static long TS_NEXT_CAN_SEND_SDT
    {
        get => Preferences.Current.GetLong(DigitKey);
        set => Preferences.Current.Set(DigitKey, value);
    }

    /// <summary>Others will hear the line. One that won't be heard is sent all the same, so that staff can see it.</summary>
    public static bool MessageIsValid(string message, out bool isBadLanguage)
    {
        string text = $" {message} ";
        bool hasManyDigits = AnimationText.WithoutEmoji(text).Count(char.IsAsciiDigit) >= ManyDigits;
        long now = CustomDateTime.CurrentMillitime();
        isBadLanguage = false;
        if ((hasManyDigits && now < TS_NEXT_CAN_SEND_SDT)
            || Config.blockMessageBan.Any(group => group.Length > 0 && group.All(pattern => Regex.IsMatch(text, pattern, RegexOptions.IgnoreCase))))
        {
            return false;
        }

        if (hasManyDigits)
        {
            TS_NEXT_CAN_SEND_SDT = now + DigitPause;
        }

        isBadLanguage = MessageFilter.HasBadLanguage(text);
        return !isBadLanguage;
    }

    /// <summary>Tags that would end what the game has written before.</summary>
    [GeneratedRegex("</(u|a|size|i|b|color|material)>", RegexOptions.IgnoreCase)]
    private static partial Regex ClosingTag();
}
