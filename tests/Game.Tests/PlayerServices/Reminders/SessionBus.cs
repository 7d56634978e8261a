using System.Diagnostics;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>A session of its own, in which programs can speak to each other.</summary>
public sealed class SessionBus : IDisposable
{
    private readonly Process session;

    public SessionBus()
    {
        // It lives for as long as its reader waits for more.
        session = Process.Start(new ProcessStartInfo("dbus-run-session", ["--", "sh", "-c", "echo $DBUS_SESSION_BUS_ADDRESS; exec cat"]) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
        Address = session.StandardOutput.ReadLine() ?? throw new InvalidOperationException("There is no session bus: is dbus installed?");
    }

    public string Address { get; }

    public void Dispose()
    {
        session.StandardInput.Close();
        session.WaitForExit();
        session.Dispose();
    }
}
