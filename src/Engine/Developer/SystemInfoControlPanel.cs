using System.Runtime.InteropServices;

namespace Gridwise.Engine;

/// <summary>What kind of computer this is.</summary>
internal sealed class SystemInfoControlPanel
{
    private readonly Lazy<string> facts = new(Read);

    public void Draw() => CP.Text(facts.Value);

    private static string Read() => $"""
        operatingSystem={RuntimeInformation.OSDescription}
        processorType={RuntimeInformation.ProcessArchitecture}
        processorCount={Environment.ProcessorCount}
        systemMemorySize={GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20}Mb
        runtime={RuntimeInformation.FrameworkDescription}, {RuntimeInformation.RuntimeIdentifier}
        timeZone={TimeZoneInfo.Local.Id}
        desktop={Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP") ?? "not told"}
        display={Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") ?? Environment.GetEnvironmentVariable("DISPLAY") ?? "not told"}
        """;
}
