using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

/// <summary>A desktop that shows notes, and a player who looks at them.</summary>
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

    /// <summary>What the player does with a note: presses it, closes it, or leaves it.</summary>
    public Func<string, Reaction> Player { get; set; } = static _ => Reaction.Closes;

    /// <summary>It takes every question, and never answers.</summary>
    public bool Sleeps { get; set; }

    /// <summary>How often it was asked whether it is there.</summary>
    public int Questions { get; private set; }

    public ConcurrentQueue<(string Title, string Text)> Notes { get; } = [];

    /// <summary>The notes that the game itself has taken away.</summary>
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
                    foreach (var word in new[] { "Desk", "Tests", "1", "1.2" }) reply.WriteString(word);
                    context.Reply(reply.CreateMessage());
                }
                break;
            case "Notify":
                Show(context);
                break;
            case "CloseNotification":
                TakenAway.Enqueue(context.Request.GetBodyReader().ReadUInt32());
                using (var reply = context.CreateReplyWriter(null)) context.Reply(reply.CreateMessage());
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
        // Some answer before the game has read the note's number.
        var reaction = Player(title);
        // The player may be back by then.
        if (reaction == Reaction.Leaves) Thread.Sleep(200);
        if (reaction == Reaction.Presses) Signal("ActionInvoked", "us", note, static (ref writer) => writer.WriteString("default"));
        using (var reply = context.CreateReplyWriter("u"))
        {
            reply.WriteUInt32(note);
            context.Reply(reply.CreateMessage());
        }
        if (reaction != Reaction.Leaves) Signal("NotificationClosed", "uu", note, static (ref writer) => writer.WriteUInt32(2));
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
