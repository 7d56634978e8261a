using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Gridwise.Platform.Desktop;

/// <summary>Uses a systemd timer to start a program at given times, while the player is logged in.</summary>
/// <param name="folder">The folder for the player's systemd units.</param>
/// <param name="command">The program's path and its arguments.</param>
/// <param name="control">The command for controlling systemd.</param>
public sealed class SystemdAlarm(string folder, IReadOnlyList<string> command, string control = "systemctl")
{
    private const string Name = "gridwise-reminders";

    /// <summary>Environment variables that the game needs to find the screen and its folders.</summary>
    private static readonly string[] Surroundings =
    [
        "DISPLAY",
        "WAYLAND_DISPLAY",
        "XAUTHORITY",
        "DBUS_SESSION_BUS_ADDRESS",
        "XDG_DATA_HOME",
        "XDG_CONFIG_HOME",
    ];

    /// <summary>The folder where systemd looks for the player's units.</summary>
    public static string UsualFolder =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify), "systemd", "user");

    private string TimerFile => Path.Combine(folder, Name + ".timer");

    /// <summary>Replaces all earlier times. Doesn't wait for systemd.</summary>
    public void Set(IReadOnlyList<DateTime> times, Action<string> warn)
    {
        try
        {
            if (times.Count == 0)
            {
                if (File.Exists(TimerFile))
                    Run("disable", warn);
                return;
            }
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Combine(folder, Name + ".service"), WriteService());
            File.WriteAllText(TimerFile, WriteTimer(times));
            Run("enable", warn);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or ArgumentException or System.ComponentModel.Win32Exception)
        {
            warn($"No reminders come while the game is closed: {problem.Message}");
        }
    }

    /// <summary>With Persistent, times missed while the computer was off are made up for when it is on again.</summary>
    private static string WriteTimer(IReadOnlyList<DateTime> times) =>
        $"""
            [Unit]
            Description=Reminders of Gridwise

            [Timer]
            {string.Join('\n', times.Select(static time => time.ToString("'OnCalendar='yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)))}
            AccuracySec=10s
            Persistent=true

            [Install]
            WantedBy=timers.target

            """;

    /// <summary>A click on the reminder turns this process into the game. KillMode lets programs that the game starts on closing finish.</summary>
    private string WriteService() =>
        $"""
            [Unit]
            Description=A reminder of Gridwise
            ConditionPathExists={OneLine(command[0]).Replace("%", "%%")}

            [Service]
            ExecStart={Quote(command[0])} {string.Join(' ', command.Skip(1).Select(static part => Quote(part).Replace("$", "$$")))}
            {string.Join(
                '\n',
                Surroundings.Select(static name => (name, Value: Environment.GetEnvironmentVariable(name))).Where(static entry =>
                    !string.IsNullOrEmpty(entry.Value)
                ).Select(static entry => $"Environment={Quote($"{entry.name}={entry.Value}")}")
            )}
            KillMode=process

            """;

    private static string Quote(string text) =>
        new StringBuilder(OneLine(text)).Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("%", "%%").Insert(0, '"').Append('"').ToString();

    /// <summary>Rejects line breaks, as a second line could add another setting.</summary>
    private static string OneLine(string text) => text.Any(char.IsControl) ? throw new ArgumentException($"\"{text}\" can't be named to systemd.") : text;

    private void Run(string what, Action<string> warn)
    {
        var systemd = Process.Start(
            new ProcessStartInfo(control, ["--user", what, "--now", Name + ".timer"]) { RedirectStandardOutput = true, RedirectStandardError = true }
        )!;
        _ = WatchExit(systemd, warn);
    }

    /// <summary>Never throws, as the game may already be closing.</summary>
    private static async Task WatchExit(Process systemd, Action<string> warn)
    {
        using (systemd)
        {
            await systemd.WaitForExitAsync().ConfigureAwait(false);
            if (systemd.ExitCode != 0)
                warn($"No reminders come while the game is closed: systemctl ended with {systemd.ExitCode}.");
        }
    }
}
