using System.Diagnostics;
using System.Globalization;
using Gridwise.Platform.Desktop;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Simulates a user's systemd: it records the calls of systemctl, and can let days pass.</summary>
public sealed class Systemd : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-systemd-").FullName;

    /// <param name="script">Additional shell commands for systemctl.</param>
    public Systemd(string script = "")
    {
        // Another process writes the file. If this one did, a program that another test starts at the same moment would hold it open for a while,
        // and Linux doesn't run a file that is open for writing.
        using var writer = Process.Start(new ProcessStartInfo("sh", ["-c", "cat > \"$0\" && chmod 700 \"$0\"", Control]) { RedirectStandardInput = true })!;
        writer.StandardInput.Write($"#!/bin/sh\necho \"$*\" >> \"${{0%/*}}/told\"\n{script}\n");
        writer.StandardInput.Close();
        writer.WaitForExit();
    }

    /// <summary>The program that the game runs instead of systemctl.</summary>
    public string Control => Path.Combine(folder, "systemctl");

    /// <summary>The user's configuration folder, which also contains the program.</summary>
    public string Home => folder;

    public string Units => Path.Combine(folder, "systemd", "user");

    public string Told => File.Exists(Path.Combine(folder, "told")) ? File.ReadAllText(Path.Combine(folder, "told")) : "";

    public SystemdAlarm Alarm(params string[] command) => new(Units, command, Control);

    /// <summary>Runs the units' commands at all scheduled times up to this one, as systemd would, and waits until they have ended.</summary>
    public List<(DateTime Time, int ExitCode)> PassUntil(DateTime end, string bus)
    {
        var service = File.ReadAllLines(Path.Combine(Units, "gridwise-reminders.service"));
        var command = service
            .Single(static line => line.StartsWith("ExecStart=", StringComparison.Ordinal))["ExecStart=".Length..]
            .Split('"', StringSplitOptions.RemoveEmptyEntries)
            .Where(static part => part != " ")
            .ToList();
        List<(DateTime, int)> started = [];
        foreach (
            var line in File.ReadAllLines(Path.Combine(Units, "gridwise-reminders.timer"))
                .Where(static line => line.StartsWith("OnCalendar=", StringComparison.Ordinal))
        )
        {
            var time = DateTime.ParseExact(line["OnCalendar=".Length..], "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
            if (time > end)
                continue;
            // The command line has no seconds.
            var minute = time.AddSeconds(59).ToString("yyyy-MM-dd'T'HH:mm", CultureInfo.InvariantCulture);
            var start = new ProcessStartInfo(command[0], [.. command.Skip(1), "--date", minute]) { RedirectStandardError = true };
            start.Environment["DBUS_SESSION_BUS_ADDRESS"] = bus;
            start.Environment["SDL_VIDEO_DRIVER"] = "none";
            using var program = Process.Start(start)!;
            program.StandardError.ReadToEnd();
            program.WaitForExit();
            started.Add((time, program.ExitCode));
        }
        return started;
    }

    public void Dispose() => BusyFolder.Delete(folder);
}
