namespace Gridwise.Player.Configuration;

/// <summary>Facts about this build of the game.</summary>
public static class App
{
    /// <summary>Identifies this game among the publisher's other games.</summary>
    public const string BundleId = "gridwise";

    public static string version { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The operating system, as publishers name it.</summary>
    public static string Platform =>
        OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsMacOS() ? "macos"
        : "linux";
}
