using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Gridwise.Platform.Desktop;

/// <summary>Has systemd start a program at set times, for as long as the player is signed in.</summary>
/// <param name="folder">Where the player's own units lie.</param>
/// <param name="command">The program's file, and what it is started with.</param>
/// <param name="control">The program that systemd is told through.</param>
public sealed class SystemdAlarm(string folder, IReadOnlyList<string> command, string control = "systemctl")
{
    private const string Name = "gridwise-reminders";

    /// <summary>A window needs to know its screen, and the game its folders.</summary>
    private static readonly string[] Surroundings = ["DISPLAY", "WAYLAND_DISPLAY", "XAUTHORITY", "DBUS_SESSION_BUS_ADDRESS", "XDG_DATA_HOME", "XDG_CONFIG_HOME"];

    /// <summary>Where systemd looks for the units of the player who is signed in.</summary>
    public static string UsualFolder => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify), "systemd", "user");

    private string TimerFile => Path.Combine(folder, Name + ".timer");

    /// <summary>Replaces the times that were set before. What systemd makes of it isn't waited for.</summary>
    public void Set(IReadOnlyList<DateTime> times, Action<string> warn)
    {
        try
        {
            if (times.Count == 0)
            {
                if (File.Exists(TimerFile)) Tell("disable", warn);
                return;
            }
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Combine(folder, Name + ".service"), WriteService());
            File.WriteAllText(TimerFile, WriteTimer(times));
            Tell("enable", warn);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or ArgumentException or System.ComponentModel.Win32Exception)
        {
            warn($"No reminders come while the game is closed: {problem.Message}");
        }
    }

    /// <summary>Whatever was missed while the computer was off comes when it is on again.</summary>
    private static string WriteTimer(IReadOnlyList<DateTime> times) => $"""
        [Unit]
        Description=Reminders of Gridwise

        [Timer]
        {string.Join('\n', times.Select(static time => time.ToString("'OnCalendar='yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)))}
        AccuracySec=10s
        Persistent=true

        [Install]
        WantedBy=timers.target

        """;

    /// <summary>A press turns the reminder into the game, and what that starts as it closes has to outlive it.</summary>
    private string WriteService() => $"""
        [Unit]
        Description=A reminder of Gridwise
        ConditionPathExists={OneLine(command[0]).Replace("%", "%%")}

        [Service]
        ExecStart={Quote(command[0])} {string.Join(' ', command.Skip(1).Select(static part => Quote(part).Replace("$", "$$")))}
        {string.Join('\n', Surroundings.Select(static name => (name, Value: Environment.GetEnvironmentVariable(name))).Where(static entry => !string.IsNullOrEmpty(entry.Value)).Select(static entry => $"Environment={Quote($"{entry.name}={entry.Value}")}"))}
        KillMode=process

        """;

    private static string Quote(string text) => new StringBuilder(OneLine(text)).Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("%", "%%").Insert(0, '"').Append('"').ToString();

    /// <summary>A second line would be another setting.</summary>
    private static string OneLine(string text) => text.Any(char.IsControl) ? throw new ArgumentException($"\"{text}\" can't be named to systemd.") : text;

    private void Tell(string what, Action<string> warn)
    {
        var systemd = Process.Start(new ProcessStartInfo(control, ["--user", what, "--now", Name + ".timer"]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        _ = Hear(systemd, warn);
    }

    /// <summary>The game may be closing or gone by then, so whatever fails here stays in this task.</summary>
    private static async Task Hear(Process systemd, Action<string> warn)
    {
        using (systemd)
        {
            await systemd.WaitForExitAsync().ConfigureAwait(false);
            if (systemd.ExitCode != 0) warn($"No reminders come while the game is closed: systemctl ended with {systemd.ExitCode}.");
        }
    }
}
