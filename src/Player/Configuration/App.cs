namespace Gridwise.Player.Configuration;

/// <summary>Facts about this build of the game.</summary>
public static class App
{
    /// <summary>What tells a publisher this game from his others.</summary>
    public const string BundleId = "gridwise";

    public static string version { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);

    /// <summary>The kind of system it runs on, as publishers name it.</summary>
    public static string Platform => OperatingSystem.IsWindows() ? "windows" : OperatingSystem.IsMacOS() ? "macos" : "linux";
}
