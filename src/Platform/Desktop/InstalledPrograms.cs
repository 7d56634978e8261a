using System.ComponentModel;
using System.Diagnostics;

namespace Gridwise.Platform.Desktop;

/// <summary>Programs of this computer, by the names that the desktop knows them by.</summary>
public static class InstalledPrograms
{
    /// <summary>What starts one; null where it isn't installed, or the system can't tell.</summary>
    public static string? Find(string? name) => IsPlain(name) && OperatingSystem.IsLinux()
        ? Folders().Select(folder => Path.Combine(folder, "applications", name + ".desktop")).FirstOrDefault(File.Exists) : null;

    /// <summary>False if it can't be started.</summary>
    public static bool Start(string program)
    {
        try
        {
            // It says what it has to say where this game does: a pipe that closes after the start would end it.
            using var started = Process.Start("gio", ["launch", program]);
            return !started.WaitForExit(TimeSpan.FromSeconds(1)) || started.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    /// <summary>The name comes from outside, and must lead to no other folder.</summary>
    private static bool IsPlain(string? name) => name is { Length: > 0 and <= 100 } && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_');

    private static IEnumerable<string> Folders() =>
        [Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), .. (Environment.GetEnvironmentVariable("XDG_DATA_DIRS") is { Length: > 0 } named ? named : "/usr/local/share:/usr/share").Split(':', StringSplitOptions.RemoveEmptyEntries)];
}
