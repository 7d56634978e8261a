using System.Diagnostics;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>A separate D-Bus session for the tests. It doesn't start any services of the real desktop, such as its notifications.</summary>
public sealed class SessionBus : IDisposable
{
    private const string Starter = "dbus-run-session";

    private const string Rules = """
        <busconfig>
          <listen>unix:tmpdir=/tmp</listen>
          <policy context="default">
            <allow send_destination="*" eavesdrop="true"/>
            <allow eavesdrop="true"/>
            <allow own="*"/>
          </policy>
        </busconfig>
        """;

    private readonly string rules;
    private readonly Process session;

    public SessionBus()
    {
        Assert.SkipUnless(
            (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(static folder => File.Exists(Path.Combine(folder, Starter))),
            "There is no D-Bus on this computer."
        );
        File.WriteAllText(rules = Path.GetTempFileName(), Rules);
        // The session lives as long as this process.
        session = Process.Start(
            new ProcessStartInfo(Starter, [$"--config-file={rules}", "--", "sh", "-c", "echo $DBUS_SESSION_BUS_ADDRESS; exec cat"])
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
        File.Delete(rules);
    }
}
