using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Times as the staff read them: the day first, as everywhere.</summary>
public static class AdminTime
{
    public const string Minute = "dd'/'MM'/'yyyy HH':'mm";
    public const string Second = "dd'/'MM'/'yyyy HH':'mm':'ss";

    private static readonly long First = CustomDateTime.CurrentMillitime(DateTime.MinValue);
    private static readonly long Last = CustomDateTime.CurrentMillitime(DateTime.MaxValue);

    /// <param name="milliseconds">Since 1970, by any clock: it is written without moving it to another time zone.</param>
    /// <param name="never">What is written for a time that is no date, such as the end of a ban for good. -1 is no date either.</param>
    public static string Write(long milliseconds, string pattern, string never = "-") =>
        milliseconds != -1 && milliseconds >= First && milliseconds <= Last ? CustomDateTime.GetDateTime(milliseconds).ToString(pattern, CultureInfo.InvariantCulture) : never;

    /// <summary>With the clock that is meant: events go by two of them, seven hours apart.</summary>
    public static string Write(long milliseconds, EventClock clock) =>
        $"{Write(milliseconds, Second)} {LocalizationManager.GetText(clock == EventClock.Utc ? "adtool_clock_utc" : "adtool_clock_server")}";
}
