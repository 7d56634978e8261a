using System.Globalization;
using Gridwise.NoticeCentre;

namespace Gridwise.Game.Tests.NoticeCentre;

[Collection<TimeZoneCollection>]
public sealed class NoticeTimeTests
{
    [Theory]
    [InlineData("2026-10-14T14:00:00Z", "2026-10-14T23:00:00")]
    [InlineData("2026-10-14T14:00:00", "2026-10-14T14:00:00")]
    public void Only_a_time_with_a_Z_is_the_same_moment_everywhere(string written, string inTokyo)
    {
        using var tokyo = new OtherTimeZone("Asia/Tokyo");
        var control = Notice.Config.Read($$"""{"control":{"StartTime":"{{written}}","EndTime":"{{written}}"} }""").control!;
        var expected = DateTime.Parse(inTokyo, CultureInfo.InvariantCulture);
        Assert.Equal((expected, expected), (control.StartTime, control.EndTime));
    }
}
