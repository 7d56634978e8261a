using Gridwise.Events;

namespace Gridwise.Game.Tests.Events;

/// <summary>These tests change the time zone of the whole process, so no others run at the same time.</summary>
[CollectionDefinition(DisableParallelization = true)]
public sealed class TimeZoneCollection;

[Collection<TimeZoneCollection>]
public sealed class RemoteAdjustDataTests
{
    [Theory]
    [InlineData("Asia/Tokyo")]
    [InlineData("America/Los_Angeles")]
    public void A_saved_change_can_be_read_in_every_time_zone(string zone)
    {
        const string variable = "TZ";
        var usual = Environment.GetEnvironmentVariable(variable);
        Environment.SetEnvironmentVariable(variable, zone);
        TimeZoneInfo.ClearCachedData();
        try
        {
            foreach (var json in new[] { """{"Published":2,"EventDisabled":true}""", """{"Published":2,"Start":"2026-10-13T00:00:00Z","Duration":9}""" })
            {
                var read = RemoteAdjustData.Read(json, out _);
                Assert.NotNull(read);
                Assert.Equal(read, RemoteAdjustData.Read(read.Write(), out _));
            }
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, usual);
            TimeZoneInfo.ClearCachedData();
        }
    }
}
