using System.Threading.Channels;
using Tmds.DBus.Protocol;

namespace Gridwise.Platform.Desktop;

/// <summary>Notes on a desktop that speaks D-Bus. Any other one shows none.</summary>
/// <param name="address">The session's bus; null where there is none.</param>
/// <param name="icon">The file of the game's icon.</param>
/// <param name="alarm">Wakes the closed game; null where nothing shall.</param>
/// <param name="warn">Hears what went wrong. Any thread may call it.</param>
public sealed class DesktopNotifications(string? address, string icon, SystemdAlarm? alarm, Action<string> warn) : INotifications
{
    private const string Service = "org.freedesktop.Notifications", Place = "/org/freedesktop/Notifications";

    /// <summary>How long the desktop may take for an answer.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    /// <summary>The bus of the session that this program runs in.</summary>
    public static string? SessionBus => OperatingSystem.IsLinux() ? DBusAddress.Session : null;

    public Task<bool> Available() => Ask(CancellationToken.None, static async bus =>
    {
        await bus.CallMethodAsync(Call(bus, "GetServerInformation", null, static (ref _) => { })).WaitAsync(Patience);
        return true;
    });

    public Task<bool> Show(string title, string text, CancellationToken end) => Ask(end, async bus =>
    {
        // The answer may come right behind the note's number, and be read before it.
        var answers = Channel.CreateUnbounded<(uint Note, bool Pressed)>();
        await Listen(bus, "ActionInvoked", true, answers.Writer);
        await Listen(bus, "NotificationClosed", false, answers.Writer);
        _ = bus.DisconnectedAsync().ContinueWith(_ => answers.Writer.TryComplete(), TaskScheduler.Default);
        // Without its number, a note that shows just as the player comes back would stay.
        var note = await bus.CallMethodAsync(Call(bus, "Notify", "susssasa{sv}i", (ref writer) => WriteNote(ref writer, title, text)), static (message, _) => message.GetBodyReader().ReadUInt32()).WaitAsync(Patience);
        try
        {
            await foreach (var answer in answers.Reader.ReadAllAsync(end))
                if (answer.Note == note) return answer.Pressed;
            return false;
        }
        catch (OperationCanceledException)
        {
            await bus.CallMethodAsync(Call(bus, "CloseNotification", "u", (ref writer) => writer.WriteUInt32(note))).WaitAsync(Patience);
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
        bus.WatchSignalAsync(Service, Place, Service, signal, static (message, _) => message.GetBodyReader().ReadUInt32(), heard =>
        {
            if (heard.HasValue) answers.TryWrite((heard.Value, pressed));
        }, ObserverFlags.None);

    private void WriteNote(ref MessageWriter writer, string title, string text)
    {
        writer.WriteString("Gridwise");
        writer.WriteUInt32(0);
        writer.WriteString(icon);
        writer.WriteString(title);
        writer.WriteString(text);
        // Pressing the note itself is its default action. Desktops without any just show it.
        writer.WriteArray(new[] { "default", "Gridwise" });
        writer.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = "gridwise" });
        writer.WriteInt32(-1);
    }

    /// <summary>A desktop that doesn't answer, or can't do what it is asked for, has said no.</summary>
    private Task<bool> Ask(CancellationToken end, Func<DBusConnection, Task<bool>> question) => address is null ? Task.FromResult(false) : Task.Run(async () =>
    {
        try
        {
            using var bus = new DBusConnection(address);
            await bus.ConnectAsync().AsTask().WaitAsync(Patience, end);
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
