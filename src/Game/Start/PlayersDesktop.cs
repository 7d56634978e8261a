using Gridwise.Platform;
using Gridwise.Platform.Desktop;

namespace Gridwise.Start;

/// <summary>The desktop that the player sits at: it shows reminders, and wakes the closed game for them.</summary>
internal static class PlayersDesktop
{
    /// <param name="wakes">Whether it shall start the closed game. It knows one only, the one in the usual folder.</param>
    /// <param name="warn">Hears what went wrong, on any thread.</param>
    public static INotifications Find(bool wakes, Action<string> warn) => OperatingSystem.IsWindows()
        ? new TrayNotifications(wakes ? TaskSchedulerAlarm.Find(DataFolder.Usual, [.. Program, "--remind"]) : null, warn)
        : new DesktopNotifications(DesktopNotifications.SessionBus, Path.Combine(AppContext.BaseDirectory, "assets", "icons", "gridwise.svg"),
            wakes && OperatingSystem.IsLinux() ? new SystemdAlarm(SystemdAlarm.UsualFolder, [.. Program, "--remind"]) : null, warn);

    /// <summary>The desktop has woken the closed game: shows what is due, without a window.</summary>
    /// <returns>The address that a press leads to, or null.</returns>
    public static string? Remind(StartOptions options)
    {
        var ahead = options.Date - DateTime.Now ?? TimeSpan.Zero;
        try
        {
            return ClosedGame.Remind(options.DataFolder ?? DataFolder.Usual, Find(false, Console.Error.WriteLine), () => DateTime.Now + ahead).GetAwaiter().GetResult();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // Without a note of what was shown, it would come again and again.
            Console.Error.WriteLine(problem.Message);
            return null;
        }
    }

    /// <summary>How this program is started. A build that isn't a download may run inside another one.</summary>
    private static IEnumerable<string> Program =>
        Environment.ProcessPath is { } path && Path.GetFileNameWithoutExtension(path) != "dotnet" ? [path] : [Environment.ProcessPath ?? "dotnet", Path.GetFullPath(Environment.GetCommandLineArgs()[0])];
}
