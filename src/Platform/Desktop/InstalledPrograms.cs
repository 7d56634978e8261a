using System.ComponentModel;
using System.Diagnostics;

namespace Gridwise.Platform.Desktop;

/// <summary>Finds and starts programs installed on this computer, by the names of their desktop entries.</summary>
public static class InstalledPrograms
{
    /// <summary>The path that starts a program; null if it isn't installed, or the system isn't supported.</summary>
    public static string? Find(string? name) =>
        IsPlain(name) && OperatingSystem.IsLinux()
            ? Folders().Select(folder => Path.Combine(folder, "applications", name + ".desktop")).FirstOrDefault(File.Exists)
            : null;

    /// <summary>Starts a program; false if that fails.</summary>
    public static bool Start(string program)
    {
        try
        {
            // Don't redirect its output: the pipe would break when the starter exits, and end the program.
            using var started = Process.Start("gio", ["launch", program]);
            return !started.WaitForExit(TimeSpan.FromSeconds(1)) || started.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    /// <summary>The name comes from the publisher, and must not lead to another folder.</summary>
    private static bool IsPlain(string? name) =>
        name is { Length: > 0 and <= 100 } && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_');

    private static IEnumerable<string> Folders() =>
        [
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData),
            .. (Environment.GetEnvironmentVariable("XDG_DATA_DIRS") is { Length: > 0 } named ? named : "/usr/local/share:/usr/share").Split(
                ':',
                StringSplitOptions.RemoveEmptyEntries
            ),
        ];
}
