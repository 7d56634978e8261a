using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>Simulates a desktop that shows notifications, and the player's reactions.</summary>
public sealed class Desktop : IPathMethodHandler, IDisposable
{
    private const string Name = "org.freedesktop.Notifications";

    private readonly DBusConnection bus;
    private uint last;

    public Desktop(string address)
    {
        bus = new DBusConnection(address);
        bus.ConnectAsync().AsTask().Wait();
        bus.AddMethodHandler(this);
        bus.RequestNameAsync(Name).Wait();
    }

    /// <summary>Returns what the player does with a notification: click it, close it, or leave it.</summary>
    public Func<string, Reaction> Player { get; set; } = static _ => Reaction.Closes;

    /// <summary>Whether it accepts all requests, but never answers.</summary>
    public bool Sleeps { get; set; }

    /// <summary>The number of requests that checked whether it is available.</summary>
    public int Questions { get; private set; }

    public ConcurrentQueue<(string Title, string Text)> Notes { get; } = [];

    /// <summary>The notifications that the game has removed itself.</summary>
    public ConcurrentQueue<uint> TakenAway { get; } = [];

    public string Path => "/org/freedesktop/Notifications";

    public bool HandlesChildPaths => false;

    public void Dispose() => bus.Dispose();

    public ValueTask HandleMethodAsync(MethodContext context)
    {
        if (Sleeps)
        {
            context.DisposesAsynchronously = true;
            return default;
        }
        switch (context.Request.MemberAsString)
        {
            case "GetServerInformation":
                Questions++;
                using (var reply = context.CreateReplyWriter("ssss"))
                {
                    foreach (var word in new[] { "Desk", "Tests", "1", "1.2" })
                        reply.WriteString(word);
                    context.Reply(reply.CreateMessage());
                }
                break;
            case "Notify":
                Show(context);
                break;
            case "CloseNotification":
                TakenAway.Enqueue(context.Request.GetBodyReader().ReadUInt32());
                using (var reply = context.CreateReplyWriter(null))
                    context.Reply(reply.CreateMessage());
                break;
        }
        return default;
    }

    private void Show(MethodContext context)
    {
        var call = context.Request.GetBodyReader();
        call.ReadString();
        call.ReadUInt32();
        call.ReadString();
        var (title, text) = (call.ReadString(), call.ReadString());
        var note = ++last;
        Notes.Enqueue((title, text));
        // Some desktops report a click before the game knows the notification's number.
        var reaction = Player(title);
        // The player may have returned by then.
        if (reaction == Reaction.Leaves)
            Thread.Sleep(200);
        if (reaction == Reaction.Presses)
            Signal("ActionInvoked", "us", note, static (ref writer) => writer.WriteString("default"));
        using (var reply = context.CreateReplyWriter("u"))
        {
            reply.WriteUInt32(note);
            context.Reply(reply.CreateMessage());
        }
        if (reaction != Reaction.Leaves)
            Signal("NotificationClosed", "uu", note, static (ref writer) => writer.WriteUInt32(2));
    }

    private delegate void Rest(ref MessageWriter writer);

    private void Signal(string signal, string signature, uint note, Rest write)
    {
        var writer = bus.GetMessageWriter();
        writer.WriteSignalHeader(null, Path, Name, signal, signature);
        writer.WriteUInt32(note);
        write(ref writer);
        bus.TrySendMessage(writer.CreateMessage());
        writer.Dispose();
    }
}

public enum Reaction
{
    Closes,
    Presses,
    Leaves,
}
