using Gridwise.Events;

namespace Gridwise.Game.Tests.Events;

[Collection<TimeZoneCollection>]
public sealed class RemoteAdjustDataTests
{
    [Theory]
    [InlineData("Asia/Tokyo")]
    [InlineData("America/Los_Angeles")]
    public void A_saved_change_can_be_read_in_every_time_zone(string zone)
    {
        using var there = new OtherTimeZone(zone);
        foreach (var json in new[] { """{"Published":2,"EventDisabled":true}""", """{"Published":2,"Start":"2026-10-13T00:00:00Z","Duration":9}""" })
        {
            var read = RemoteAdjustData.Read(json, out _);
            Assert.NotNull(read);
            Assert.Equal(read, RemoteAdjustData.Read(read.Write(), out _));
        }
    }
}
