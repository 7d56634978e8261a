using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Uninstalling the game also removes its reminders.</summary>
public sealed class RemovalTests
{
    [Fact]
    public void Nothing_is_left_of_the_menu_or_the_reminders()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Its script runs there.");
        using var systemd = new Systemd();
        var (data, program) = (Path.Combine(systemd.Home, "data"), Directory.CreateDirectory(Path.Combine(systemd.Home, "the program")).FullName);
        foreach (var name in new[] { "install", "gridwise.desktop" })
            File.Copy(Path.Combine(Downloads(), name), Path.Combine(program, name));
        File.WriteAllText(Path.Combine(program, "gridwise.png"), "");
        systemd.Alarm(Path.Combine(program, "Gridwise"), "--remind").Set([DateTime.Now.AddDays(1)], static _ => { });
        Assert.True(SpinWait.SpinUntil(() => systemd.Told.Length > 0, 20_000));
        // systemd creates these links when the timer is enabled.
        foreach (
            var file in new[]
            {
                Path.Combine(systemd.Units, "timers.target.wants", "gridwise-reminders.timer"),
                Path.Combine(data, "systemd", "timers", "stamp-gridwise-reminders.timer"),
            }
        )
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, "");
        }

        Run();
        Assert.Contains($"Exec=\"{program}/Gridwise\" --link %u", File.ReadAllText(Path.Combine(data, "applications", "gridwise.desktop")));
        Run("--remove");
        Assert.Contains("disable", systemd.Told);
        Assert.Empty(Directory.GetFiles(data, "*", SearchOption.AllDirectories));
        Assert.Empty(Directory.GetFiles(systemd.Units, "*", SearchOption.AllDirectories));

        void Run(params string[] arguments)
        {
            var start = new ProcessStartInfo(Path.Combine(program, "install"), arguments) { RedirectStandardOutput = true };
            foreach (
                var (name, value) in new[]
                {
                    ("XDG_DATA_HOME", data),
                    ("XDG_CONFIG_HOME", systemd.Home),
                    ("PATH", $"{systemd.Home}:{Environment.GetEnvironmentVariable("PATH")}"),
                }
            )
                start.Environment[name] = value;
            using var install = Process.Start(start)!;
            install.StandardOutput.ReadToEnd();
            install.WaitForExit();
            Assert.Equal(0, install.ExitCode);
        }
    }

    /// <summary>The folder with the additional files of a download.</summary>
    private static string Downloads([CallerFilePath] string thisFile = "") => Path.Combine(Path.GetDirectoryName(thisFile)!, "../../../../src/Game/Desktop");
}
