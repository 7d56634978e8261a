using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.Versioning;
using System.Security;
using System.Security.Principal;
using System.Text;

namespace Gridwise.Platform.Desktop;

/// <summary>Has the Task Scheduler of Windows start a program at set times, for as long as the player is signed in.</summary>
/// <param name="folder">Keeps what the task is made from, and so tells that there is one.</param>
/// <param name="command">The program's file, and what it is started with.</param>
/// <param name="player">The number by which Windows knows whose task it is.</param>
/// <param name="control">The program that Windows is told through.</param>
public sealed class TaskSchedulerAlarm(string folder, IReadOnlyList<string> command, string player, string control)
{
    /// <summary>All who use the computer have their tasks in one list.</summary>
    private static readonly string Name = $"Gridwise reminders ({Environment.UserName})";

    private string TaskFile => Path.Combine(folder, "reminders.xml");

    /// <summary>That of the player who is signed in. The name of "schtasks" alone would first be looked for beside the game.</summary>
    [SupportedOSPlatform("windows")]
    public static TaskSchedulerAlarm Find(string folder, IReadOnlyList<string> command)
    {
        using var player = WindowsIdentity.GetCurrent();
        return new TaskSchedulerAlarm(folder, command, $"{player.User}", Path.Combine(Environment.SystemDirectory, "schtasks.exe"));
    }

    /// <summary>Replaces the times that were set before. What Windows makes of it isn't waited for.</summary>
    public void Set(IReadOnlyList<DateTime> times, Action<string> warn)
    {
        try
        {
            if (times.Count > 0)
            {
                File.WriteAllText(TaskFile, WriteTask(times), Encoding.Unicode);
                Tell(warn, "/Create", "/TN", Name, "/XML", TaskFile, "/F");
            }
            else if (File.Exists(TaskFile))
            {
                File.Delete(TaskFile);
                Tell(warn, "/Delete", "/TN", Name, "/F");
            }
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or Win32Exception)
        {
            warn($"No reminders come while the game is closed: {problem.Message}");
        }
    }

    /// <summary>Whatever was missed while the computer was off comes when it is on again. A press turns the reminder into the game, which may run for days, and at full speed.</summary>
    private string WriteTask(IReadOnlyList<DateTime> times) => $"""
        <?xml version="1.0" encoding="UTF-16"?>
        <Task version="1.2" xmlns="http://schemas.microsoft.com/windows/2004/02/mit/task">
          <RegistrationInfo>
            <Description>Reminders of Gridwise</Description>
          </RegistrationInfo>
          <Triggers>
            {string.Join("\n    ", times.Select(static time => time.ToString("'<TimeTrigger><StartBoundary>'yyyy-MM-dd'T'HH:mm:ss'</StartBoundary></TimeTrigger>'", CultureInfo.InvariantCulture)))}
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

    /// <summary>It would open a console of its own.</summary>
    private void Tell(Action<string> warn, params string[] what) =>
        _ = Hear(Process.Start(new ProcessStartInfo(control, what) { CreateNoWindow = true })!, warn);

    /// <summary>The game may be closing or gone by then, so whatever fails here stays in this task.</summary>
    private static async Task Hear(Process scheduler, Action<string> warn)
    {
        using (scheduler)
        {
            await scheduler.WaitForExitAsync().ConfigureAwait(false);
            if (scheduler.ExitCode != 0) warn($"No reminders come while the game is closed: schtasks ended with {scheduler.ExitCode}.");
        }
    }
}
