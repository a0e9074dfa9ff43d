using System.Text.RegularExpressions;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What can be said. The server looks for itself too: this spares the player lines that nobody would get.</summary>
public partial class SocialChatController
{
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
        bool hasManyDigits = ChatText.HasManyDigits(message);
        long now = CustomDateTime.CurrentMillitime();
        isBadLanguage = false;
        if ((hasManyDigits && now < TS_NEXT_CAN_SEND_SDT) || Config.blockedMessages.Has(message))
        {
            return false;
        }

        if (hasManyDigits)
        {
            TS_NEXT_CAN_SEND_SDT = now + DigitPause;
        }

        isBadLanguage = MessageFilter.HasBadLanguage(message);
        return !isBadLanguage;
    }

    /// <summary>Tags that would end what the game has written before.</summary>
    [GeneratedRegex("</(u|a|size|i|b|color|material)>", RegexOptions.IgnoreCase)]
    private static partial Regex ClosingTag();
}
