namespace Gridwise.Game.Tests;

/// <summary>Tests in this collection change the time zone of the whole process, so no others run at the same time.</summary>
[CollectionDefinition(DisableParallelization = true)]
public sealed class TimeZoneCollection;

/// <summary>Sets the process to another time zone until it is disposed.</summary>
internal sealed class OtherTimeZone : IDisposable
{
    private const string Variable = "TZ";

    private readonly string? usual = Environment.GetEnvironmentVariable(Variable);

    public OtherTimeZone(string zone) => Set(zone);

    public void Dispose() => Set(usual);

    private static void Set(string? zone)
    {
        Environment.SetEnvironmentVariable(Variable, zone);
        TimeZoneInfo.ClearCachedData();
    }
}
