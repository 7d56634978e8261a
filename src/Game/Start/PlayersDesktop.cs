using Gridwise.Platform;
using Gridwise.Platform.Desktop;

namespace Gridwise.Start;

/// <summary>Shows reminders on the player's desktop, and can start the closed game for them.</summary>
internal static class PlayersDesktop
{
    /// <param name="wakes">Whether the desktop may start the closed game for reminders. That is only possible with the default data folder.</param>
    /// <param name="warn">Called with errors, on any thread.</param>
    public static INotifications Find(bool wakes, Action<string> warn) =>
        OperatingSystem.IsWindows()
            ? new TrayNotifications(wakes ? TaskSchedulerAlarm.Find(DataFolder.Usual, [.. Program, "--remind"]) : null, warn)
            : new DesktopNotifications(
                DesktopNotifications.SessionBus,
                Path.Combine(AppContext.BaseDirectory, "assets", "icons", "gridwise.svg"),
                wakes && OperatingSystem.IsLinux() ? new SystemdAlarm(SystemdAlarm.UsualFolder, [.. Program, "--remind"]) : null,
                warn
            );

    /// <summary>Shows due reminders without opening a window. Called when the desktop has started the closed game for them.</summary>
    /// <returns>The address to open if the player clicks a reminder, or null.</returns>
    public static string? Remind(StartOptions options)
    {
        var ahead = options.Date - DateTime.Now ?? TimeSpan.Zero;
        try
        {
            return ClosedGame
                .Remind(options.DataFolder ?? DataFolder.Usual, Find(false, Console.Error.WriteLine), () => DateTime.Now + ahead)
                .GetAwaiter()
                .GetResult();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // Don't show reminders if that can't be saved, as they would be repeated again and again.
            Console.Error.WriteLine(problem.Message);
            return null;
        }
    }

    /// <summary>The command that starts this program. A development build may run inside the "dotnet" program.</summary>
    private static IEnumerable<string> Program =>
        Environment.ProcessPath is { } path && Path.GetFileNameWithoutExtension(path) != "dotnet"
            ? [path]
            : [Environment.ProcessPath ?? "dotnet", Path.GetFullPath(Environment.GetCommandLineArgs()[0])];
}
