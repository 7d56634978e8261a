using System.Diagnostics;
using System.Globalization;
using Gridwise.Platform.Desktop;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Stands in for the systemd of a player who is signed in: it notes what systemctl is told, and lets days pass.</summary>
public sealed class Systemd : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-systemd-").FullName;

    /// <param name="script">What systemctl does besides.</param>
    public Systemd(string script = "")
    {
        File.WriteAllText(Control, $"#!/bin/sh\necho \"$*\" >> {folder}/told\n{script}\n");
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(Control, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>The program that the game finds in the place of systemctl.</summary>
    public string Control => Path.Combine(folder, "systemctl");

    /// <summary>The player's settings, and the folder in which programs are looked for.</summary>
    public string Home => folder;

    public string Units => Path.Combine(folder, "systemd", "user");

    public string Told => File.Exists(Path.Combine(folder, "told")) ? File.ReadAllText(Path.Combine(folder, "told")) : "";

    public SystemdAlarm Alarm(params string[] command) => new(Units, command, Control);

    /// <summary>Starts what the units say at each of their times until this one, as systemd reads them, and waits for its end.</summary>
    public List<(DateTime Time, int ExitCode)> PassUntil(DateTime end, string bus)
    {
        var service = File.ReadAllLines(Path.Combine(Units, "gridwise-reminders.service"));
        var command = service.Single(static line => line.StartsWith("ExecStart=", StringComparison.Ordinal))["ExecStart=".Length..].Split('"', StringSplitOptions.RemoveEmptyEntries).Where(static part => part != " ").ToList();
        List<(DateTime, int)> started = [];
        foreach (var line in File.ReadAllLines(Path.Combine(Units, "gridwise-reminders.timer")).Where(static line => line.StartsWith("OnCalendar=", StringComparison.Ordinal)))
        {
            var time = DateTime.ParseExact(line["OnCalendar=".Length..], "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
            if (time > end) continue;
            // A command line knows minutes only.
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

    public void Dispose() => Directory.Delete(folder, true);
}
