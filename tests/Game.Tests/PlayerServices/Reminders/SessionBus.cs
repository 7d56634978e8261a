using System.Diagnostics;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>A separate D-Bus session for the tests.</summary>
public sealed class SessionBus : IDisposable
{
    private const string Starter = "dbus-run-session";

    private readonly Process session;

    public SessionBus()
    {
        Assert.SkipUnless(
            (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(static folder => File.Exists(Path.Combine(folder, Starter))),
            "There is no D-Bus on this computer."
        );
        // The session lives as long as this process.
        session = Process.Start(
            new ProcessStartInfo(Starter, ["--", "sh", "-c", "echo $DBUS_SESSION_BUS_ADDRESS; exec cat"])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        Address = session.StandardOutput.ReadLine()!;
    }

    public string Address { get; }

    public void Dispose()
    {
        session.StandardInput.Close();
        session.WaitForExit();
        session.Dispose();
    }
}
