using System.Buffers;
using System.IO.Compression;
using Microsoft.AspNetCore.Http.Metadata;
using Microsoft.AspNetCore.WebUtilities;

namespace Gridwise.Server.Running;

/// <summary>Buffers long requests and answers on the disk. So a slow client takes no memory, and holds up nobody else.</summary>
internal sealed class Spool
{
    /// <summary>Up to this length a body stays in memory. While the disk is full the limit is higher, so that any usual save gets through.</summary>
    private const int Short = 1 << 15, ShortInNeed = 1 << 20;

    private const string Packing = "gzip";

    private const int Megabyte = 1 << 20, MegabytesAtWork = 24;

    /// <summary>A long write counts as this many megabytes at least: it may be a day's first, and then the whole save is backed up.</summary>
    private const int LeastOfWriter = 4;

    private readonly string folder;

    /// <summary>The queue for handling bodies that have arrived, and for preparing long answers.</summary>
    private readonly LongWork work = new(MegabytesAtWork);

    private readonly DiskReserve disk;
    private readonly IHttpContextAccessor current;
    private readonly Lock turn = new();
    private readonly LinkedList<Place> places = [];
    private long taken;

    public Spool(ServerSettings settings, DiskReserve disk, IHttpContextAccessor current)
    {
        (this.disk, this.current) = (disk, current);
        folder = Path.Combine(settings.Folder, "spool");
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Games send long texts packed to a server that says so.</summary>
    public static Task TellPacking(HttpContext context, RequestDelegate next)
    {
        context.Response.Headers.AcceptEncoding = Packing;
        return next(context);
    }

    /// <summary>How many bytes all buffers may take together: more than the saves of five thousand players at once.</summary>
    internal long Room { get; set; } = 300L << 20;

    private int InMemory => disk.IsReached ? ShortInNeed : Short;

    /// <summary>Reads a long body to its end before its endpoint begins.</summary>
    public async Task Receive(HttpContext context, RequestDelegate next)
    {
        var isPacked = context.Request.Headers.ContentEncoding == Packing;
        if (context.GetEndpoint()?.Metadata.GetMetadata<IRequestSizeLimitMetadata>() is not { } limit || context.Request.ContentLength <= MagazineServer.UsualBody && !isPacked)
        {
            await next(context);
            return;
        }
        await using var unpacked = isPacked ? new GZipStream(context.Request.Body, CompressionMode.Decompress, true) : null;
        await using var body = new FileBufferingReadStream(unpacked ?? context.Request.Body, InMemory, null, () => folder);
        using var place = new Place(this, context);
        var piece = ArrayPool<byte>.Shared.Rent(Short);
        try
        {
            while (await body.ReadAsync(piece, context.RequestAborted) > 0)
            {
                if (body.Length > limit.MaxRequestBodySize) throw Refusal.TooLarge;
                place.Grow(body.Length);
            }
        }
        catch (InvalidDataException)
        {
            throw Refusal.Unreadable;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(piece);
        }
        body.Position = 0;
        context.Request.Body = body;
        using (await Begin(body.Length < Megabyte ? 0 : Math.Max(body.Length, LeastOfWriter * Megabyte), context.RequestAborted))
        {
            context.Items[work] = body.Length >= Megabyte;
            await next(context);
        }
    }

    /// <summary>Answers with what is written to a stream, once all of it is there: whatever was needed for it is free by then.</summary>
    /// <param name="size">About how long it can be.</param>
    public async Task Answer(HttpContext context, string type, long size, Func<Stream, Task> write)
    {
        await using var answer = new FileBufferingWriteStream(InMemory, null, () => folder);
        using (await Begin(size, context.RequestAborted)) await write(answer);
        using var place = new Place(this, context);
        place.Grow(answer.Length);
        (context.Response.ContentType, context.Response.ContentLength) = (type, answer.Length);
        await answer.DrainBufferAsync(context.Response.BodyWriter, context.RequestAborted);
    }

    /// <summary>Waits for a turn at long work. Null, without waiting, for less than a megabyte, and for a request that has its turn already.</summary>
    /// <param name="size">In bytes.</param>
    public async ValueTask<IDisposable?> Begin(long size, CancellationToken end) =>
        size < Megabyte || current.HttpContext is { } context && context.Items.TryGetValue(work, out var isAtWork) && isAtWork is true
            ? null
            : await work.Begin(CallLimits.PlaceOf(current.HttpContext?.Connection.RemoteIpAddress), (int)Math.Min(MegabytesAtWork, size / Megabyte), end);

    /// <summary>Deletes old files that a killed process has left behind.</summary>
    public void CleanUp(TimeSpan age)
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles().Where(file => file.LastWriteTimeUtc < DateTime.UtcNow - age)) file.Delete();
    }

    /// <summary>The room that one caller takes. When all of it is used up, the caller who began first is disconnected: others need only seconds.</summary>
    private sealed class Place : IDisposable
    {
        private readonly Spool spool;
        private readonly HttpContext caller;
        private readonly LinkedListNode<Place> mine;
        private long length;

        public Place(Spool spool, HttpContext caller) => (this.spool, this.caller, mine) = (spool, caller, new(this));

        public void Grow(long now)
        {
            if (now <= Short) return;
            lock (spool.turn)
            {
                if (length == 0) spool.places.AddLast(mine);
                else if (mine.List is null) return;
                spool.taken += now - length;
                length = now;
                while (spool.taken > spool.Room)
                {
                    var oldest = spool.places.First!.Value;
                    oldest.Dispose();
                    oldest.caller.Abort();
                }
            }
        }

        public void Dispose()
        {
            lock (spool.turn)
            {
                if (mine.List is null) return;
                spool.places.Remove(mine);
                spool.taken -= length;
            }
        }
    }
}
