using System.Globalization;

namespace Velmora.Client;

/// <summary>
/// Dates as milliseconds since 1970 by the calendar. There are two scales that must not be mixed: UTC, and the device's wall clock,
/// which counts the same way but is ahead of UTC by the device's offset.
/// </summary>
public static class CustomDateTime
{
    /// <summary>In milliseconds.</summary>
    public const long Day = 86_400_000;

    /// <summary>How far the clock of the server is ahead of UTC.</summary>
    public static readonly TimeSpan Vietnam = TimeSpan.FromHours(7);

    /// <summary>The device's clock; a test sets its own.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>What the calendar and clock of the date read, whatever its time zone.</summary>
    public static long CurrentMillitime(DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    /// <summary>Now, by the wall clock.</summary>
    public static long CurrentMillitime() => CurrentMillitime(Clock.GetLocalNow().DateTime);

    public static long CurrentMilliTimeUTC() => CurrentMillitime(Clock.GetUtcNow().DateTime);

    public static DateTime GetDateTime(long ms) => new(DateTime.UnixEpoch.Ticks + (ms * TimeSpan.TicksPerMillisecond), DateTimeKind.Unspecified);

    /// <summary>What the player's own clock reads at a time of the server's.</summary>
    public static DateTime HereAt(long server) => GetDateTime(server) - Vietnam + Clock.GetLocalNow().Offset;

    /// <summary>As one writes it in the player's language: 24/12/2026 10:00, or 24 Dec 2026, 10:00. Letters and gifts are never old and leave out the year.</summary>
    public static string ToPlayer(DateTime date, bool hasYear = true) =>
        date.ToString(LocalizationManager.GetText(hasYear ? "datetime_format_type1" : "datetime_format_type2"), CultureInfo.CurrentCulture);

    /// <summary>For texts that name them apart: 04 and 03, or 4 and Mar in English.</summary>
    public static (string Day, string Month) DayAndMonth(DateTime date) =>
        LocalizationManager.SystemLanguageShortCode == SystemLanguageShortCode.EN ? ($"{date.Day}", $"{date:MMM}") : ($"{date:dd}", $"{date:MM}");

    /// <summary>As the staff read it, whatever the language: 04/03/2026 17:05:09.</summary>
    public static string ToText(long ms) => GetDateTime(ms).ToString("dd/MM/yyyy HH:mm:ss", CultureInfo.InvariantCulture);

    public static long Today0hMillitime() => Today0hMillitime(CurrentMillitime());

    public static long Today0hMillitime(long ms) => CurrentMillitime(GetDateTime(ms).Date);

    public static long Tomorrow0hMillitime() => Today0hMillitime() + Day;

    public static long Tomorrow0hMillitime(long ms) => Today0hMillitime(ms) + Day;

    /// <summary>Whether what was put off until tomorrow still has to wait. A time later than that was noted while the device's clock was wrong.</summary>
    public static bool IsPutOff(long until) => until > CurrentMillitime() && until <= Tomorrow0hMillitime();

    public static long Tomorrow0hMillitimeUTC() => Tomorrow0hMillitime(CurrentMilliTimeUTC());
}
