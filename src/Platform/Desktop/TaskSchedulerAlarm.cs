using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.Versioning;
using System.Security;
using System.Security.Principal;
using System.Text;

namespace Gridwise.Platform.Desktop;

/// <summary>Uses the Windows Task Scheduler to start a program at given times, while the player is logged in.</summary>
/// <param name="folder">The folder for the task's definition. The file also shows whether there is a task.</param>
/// <param name="command">The program's path and its arguments.</param>
/// <param name="player">The player's security identifier (SID).</param>
/// <param name="control">The path of schtasks.exe.</param>
public sealed class TaskSchedulerAlarm(string folder, IReadOnlyList<string> command, string player, string control)
{
    /// <summary>Includes the user's name, as all users of a computer share one list of tasks.</summary>
    private static readonly string Name = $"Gridwise reminders ({Environment.UserName})";

    private string TaskFile => Path.Combine(folder, "reminders.xml");

    /// <summary>Creates the alarm for the current user. It uses the full path of schtasks.exe, as Windows would otherwise look for it in the game's folder
    /// first.</summary>
    [SupportedOSPlatform("windows")]
    public static TaskSchedulerAlarm Find(string folder, IReadOnlyList<string> command)
    {
        using var player = WindowsIdentity.GetCurrent();
        return new TaskSchedulerAlarm(folder, command, $"{player.User}", Path.Combine(Environment.SystemDirectory, "schtasks.exe"));
    }

    /// <summary>Replaces all earlier times. Doesn't wait for Windows.</summary>
    public void Set(IReadOnlyList<DateTime> times, Action<string> warn)
    {
        try
        {
            if (times.Count > 0)
            {
                File.WriteAllText(TaskFile, WriteTask(times), Encoding.Unicode);
                Run(warn, "/Create", "/TN", Name, "/XML", TaskFile, "/F");
            }
            else if (File.Exists(TaskFile))
            {
                File.Delete(TaskFile);
                Run(warn, "/Delete", "/TN", Name, "/F");
            }
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or Win32Exception)
        {
            warn($"No reminders come while the game is closed: {problem.Message}");
        }
    }

    /// <summary>Times missed while the computer was off are made up for when it is on again.
    /// A click on the reminder turns this process into the game, so the task has no time limit and normal priority.</summary>
    private string WriteTask(IReadOnlyList<DateTime> times) =>
        $"""
            <?xml version="1.0" encoding="UTF-16"?>
            <Task version="1.2" xmlns="http://schemas.microsoft.com/windows/2004/02/mit/task">
              <RegistrationInfo>
                <Description>Reminders of Gridwise</Description>
              </RegistrationInfo>
              <Triggers>
                {string.Join(
                "\n    ",
                times.Select(static time =>
                    time.ToString("'<TimeTrigger><StartBoundary>'yyyy-MM-dd'T'HH:mm:ss'</StartBoundary></TimeTrigger>'", CultureInfo.InvariantCulture)
                )
            )}
              </Triggers>
              <Principals>
                <Principal id="Author">
                  <UserId>{SecurityElement.Escape(player)}</UserId>
                  <LogonType>InteractiveToken</LogonType>
                  <RunLevel>LeastPrivilege</RunLevel>
                </Principal>
              </Principals>
              <Settings>
                <DisallowStartIfOnBatteries>false</DisallowStartIfOnBatteries>
                <StopIfGoingOnBatteries>false</StopIfGoingOnBatteries>
                <StartWhenAvailable>true</StartWhenAvailable>
                <ExecutionTimeLimit>PT0S</ExecutionTimeLimit>
                <Priority>4</Priority>
              </Settings>
              <Actions Context="Author">
                <Exec>
                  <Command>{SecurityElement.Escape(command[0])}</Command>
                  <Arguments>{SecurityElement.Escape(string.Join(' ', command.Skip(1).Select(static part => $"\"{part}\"")))}</Arguments>
                </Exec>
              </Actions>
            </Task>

            """;

    /// <summary>Runs schtasks without opening a console window.</summary>
    private void Run(Action<string> warn, params string[] what) =>
        _ = WatchExit(Process.Start(new ProcessStartInfo(control, what) { CreateNoWindow = true })!, warn);

    /// <summary>Never throws, as the game may already be closing.</summary>
    private static async Task WatchExit(Process scheduler, Action<string> warn)
    {
        using (scheduler)
        {
            await scheduler.WaitForExitAsync().ConfigureAwait(false);
            if (scheduler.ExitCode != 0)
                warn($"No reminders come while the game is closed: schtasks ended with {scheduler.ExitCode}.");
        }
    }
}
