using System.Threading.Channels;
using Tmds.DBus.Protocol;

namespace Gridwise.Platform.Desktop;

/// <summary>Notifications on Linux desktops, through D-Bus. Without D-Bus, none are shown.</summary>
/// <param name="address">The address of the session bus, or null.</param>
/// <param name="icon">The path of the game's icon.</param>
/// <param name="alarm">Starts the closed game at given times; null if that isn't wanted.</param>
/// <param name="warn">Called with error messages, from any thread.</param>
public sealed class DesktopNotifications(string? address, string icon, SystemdAlarm? alarm, Action<string> warn) : INotifications
{
    private const string Service = "org.freedesktop.Notifications";
    private const string Place = "/org/freedesktop/Notifications";

    /// <summary>The time limit for an answer from the desktop.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(5);

    /// <summary>The address of the session bus, or null.</summary>
    public static string? SessionBus => OperatingSystem.IsLinux() ? DBusAddress.Session : null;

    public Task<bool> Available() => Ask(CancellationToken.None, static async bus =>
        {
            await bus.CallMethodAsync(Call(bus, "GetServerInformation", null, static (ref _) => { })).WaitAsync(Timeout);
            return true;
        });

    public Task<bool> Show(string title, string text, CancellationToken end) => Ask(end, async bus =>
        {
            // Listen first, as the answer may arrive together with the notification's id.
            var answers = Channel.CreateUnbounded<(uint Note, bool Pressed)>();
            await Listen(bus, "ActionInvoked", true, answers.Writer);
            await Listen(bus, "NotificationClosed", false, answers.Writer);
            _ = bus.DisconnectedAsync().ContinueWith(_ => answers.Writer.TryComplete(), TaskScheduler.Default);
            // Don't cancel this call: without the id, the notification couldn't be removed.
            var note = await bus.CallMethodAsync(
                    Call(bus, "Notify", "susssasa{sv}i", (ref writer) => WriteNote(ref writer, title, text)),
                    static (message, _) => message.GetBodyReader().ReadUInt32()
                )
                .WaitAsync(Timeout);
            try
            {
                await foreach (var answer in answers.Reader.ReadAllAsync(end))
                    if (answer.Note == note)
                        return answer.Pressed;
                return false;
            }
            catch (OperationCanceledException)
            {
                await bus.CallMethodAsync(Call(bus, "CloseNotification", "u", (ref writer) => writer.WriteUInt32(note))).WaitAsync(Timeout);
                return false;
            }
        });

    public void Schedule(IReadOnlyList<DateTime> times) => alarm?.Set(times, warn);

    private delegate void Body(ref MessageWriter writer);

    private static MessageBuffer Call(DBusConnection bus, string method, string? signature, Body write)
    {
        var writer = bus.GetMessageWriter();
        try
        {
            writer.WriteMethodCallHeader(Service, Place, Service, method, signature);
            write(ref writer);
            return writer.CreateMessage();
        }
        finally
        {
            writer.Dispose();
        }
    }

    private static ValueTask<IDisposable> Listen(DBusConnection bus, string signal, bool pressed, ChannelWriter<(uint, bool)> answers) =>
        bus.WatchSignalAsync(
            Service,
            Place,
            Service,
            signal,
            static (message, _) => message.GetBodyReader().ReadUInt32(),
            heard =>
            {
                if (heard.HasValue)
                    answers.TryWrite((heard.Value, pressed));
            },
            ObserverFlags.None
        );

    private void WriteNote(ref MessageWriter writer, string title, string text)
    {
        writer.WriteString("Gridwise");
        writer.WriteUInt32(0);
        writer.WriteString(icon);
        writer.WriteString(title);
        writer.WriteString(text);
        // The default action is a click on the notification itself. Desktops without actions just show it.
        writer.WriteArray(new[] { "default", "Gridwise" });
        writer.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = "gridwise" });
        writer.WriteInt32(-1);
    }

    /// <summary>Connects and runs a request. If the desktop doesn't answer or refuses, the result is false.</summary>
    private Task<bool> Ask(CancellationToken end, Func<DBusConnection, Task<bool>> question) =>
        address is null
            ? Task.FromResult(false)
            : Task.Run(async () =>
            {
                try
                {
                    using var bus = new DBusConnection(address);
                    await bus.ConnectAsync().AsTask().WaitAsync(Timeout, end);
                    return await question(bus);
                }
                catch (OperationCanceledException)
                {
                    return false;
                }
                catch (Exception problem) when (problem is DBusExceptionBase or TimeoutException or ArgumentException)
                {
                    warn($"The desktop shows no reminders: {problem.Message}");
                    return false;
                }
            });
}
