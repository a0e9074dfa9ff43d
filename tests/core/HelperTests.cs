using Microsoft.Extensions.Time.Testing;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

public class HelperTests
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(-999, "-999")]
    [InlineData(1000, "1K")]
    [InlineData(1005, "1K")]
    [InlineData(1050, "1.05K")]
    [InlineData(-1500, "-1.5K")]
    [InlineData(999_999, "999.99K")]
    [InlineData(2_550_000, "2.55M")]
    [InlineData(12_000_000_000, "12B")]
    [InlineData(-2_500_000_000, "-2.5B")]
    [InlineData(long.MinValue, "-9223372036.85B")]
    public void Amounts_are_cut_short_and_never_rounded_up(long amount, string expected) => Assert.Equal(expected, CommonHelper.CoinToString(amount));

    [Fact]
    public void Names_are_found_without_accents()
    {
        Assert.Equal("do van anh", CommonHelper.NormalizeString("Đỗ Văn Ánh", containsSpace: true));
        Assert.Equal("dovananh", CommonHelper.NormalizeString("Đỗ Văn Ánh", containsSpace: false));
        Assert.Equal("", CommonHelper.NormalizeString(null, containsSpace: false));
    }

    [Fact]
    public void Passwords_get_the_form_that_the_server_expects()
    {
        Assert.Equal("5f4dcc3b5aa765d61d8327deb882cf99", MD5.CreateMD5Hash("password"));
        Assert.Equal(MD5.CreateMD5Hash("?n"), MD5.CreateMD5Hash("ăn"));
    }

    [Fact]
    public void The_days_of_both_clocks_end_at_their_own_midnight()
    {
        const long Hour = 3_600_000;
        var clock = new FakeTimeProvider(new DateTimeOffset(2026, 3, 1, 18, 30, 0, TimeSpan.Zero));
        clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("+7", TimeSpan.FromHours(7), null, null));
        CustomDateTime.Clock = clock;
        long utc = CustomDateTime.CurrentMilliTimeUTC();
        long local = CustomDateTime.CurrentMillitime();
        long nextUtc = CustomDateTime.Tomorrow0hMillitimeUTC();
        long nextLocal = CustomDateTime.Tomorrow0hMillitime();
        CustomDateTime.Clock = TimeProvider.System;
        Assert.Equal((clock.GetUtcNow().ToUnixTimeMilliseconds(), 7 * Hour), (utc, local - utc));
        Assert.Equal((5.5 * Hour, 22.5 * Hour), (nextUtc - utc, nextLocal - local));
        Assert.Equal(nextLocal + (24 * Hour), CustomDateTime.Tomorrow0hMillitime(nextLocal));
        Assert.Equal(new DateTime(2026, 3, 2, 1, 30, 0), CustomDateTime.GetDateTime(local));
    }
}
