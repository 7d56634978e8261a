using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>The page with facts about the computer.</summary>
internal sealed class SystemInfoControlPanel
{
    private readonly Lazy<string> facts = new(Read);

    public void Draw() => CP.Text(facts.Value);

    private static string Read() =>
        $"""
            operatingSystem={RuntimeInformation.OSDescription}
            processorType={RuntimeInformation.ProcessArchitecture}
            processorCount={Environment.ProcessorCount}
            systemMemorySize={GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20}Mb
            runtime={RuntimeInformation.FrameworkDescription}, {RuntimeInformation.RuntimeIdentifier}
            timeZone={TimeZoneInfo.Local.Id}
            desktop={Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP") ?? "not told"}
            deviceName={Environment.MachineName}
            deviceModel={ReadFile("/sys/devices/virtual/dmi/id/sys_vendor")} {ReadFile("/sys/devices/virtual/dmi/id/product_name")}
            battery={Battery()}
            graphicsDevice={Graphics()}
            supportsAudio={Audio()}
            display={Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") ?? Environment.GetEnvironmentVariable("DISPLAY") ?? "not told"}
            """;

    private static string ReadFile(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllText(path).Trim() : "not told";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return "not told";
        }
    }

    private static unsafe string Battery()
    {
        int seconds;
        int percent;
        var state = SDL_GetPowerInfo(&seconds, &percent);
        return percent < 0 ? $"{state}" : $"{state}, {percent} %";
    }

    /// <summary>Reads the graphics card's name and driver. The card only shows the finished picture; the game paints on the processor.</summary>
    private static string Graphics()
    {
        const string card = "/sys/class/drm/card0/device/uevent";
        var facts = ReadFile(card)
            .Split('\n')
            .Where(static line => line.StartsWith("DRIVER", StringComparison.Ordinal) || line.StartsWith("PCI_ID", StringComparison.Ordinal));
        return $"{SDL_GetCurrentVideoDriver() ?? "no window"} {string.Join(' ', facts)}";
    }

    private static string Audio() => SDL_GetCurrentAudioDriver() ?? "no sound yet";
}
