using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;
using Microsoft.AspNetCore.Http.Metadata;
using Microsoft.AspNetCore.WebUtilities;

namespace Gridwise.Server.Running;

/// <summary>Buffers long requests and responses on the disk, so that slow clients neither use memory nor delay others.</summary>
internal sealed class Spool
{
    /// <summary>The maximum size that is kept in memory, normally and while the disk is full.
    /// The latter is higher, so that all usual saves can still be received.</summary>
    private const int Short = 1 << 15;
    private const int ShortInNeed = 1 << 20;

    private const string Packing = "gzip";

    private const int Megabyte = 1 << 20;
    private const int MegabytesAtWork = 24;

    /// <summary>The minimum size of a long write in the queue. It may be the first of a day, for which the whole save is backed up.</summary>
    private const int LeastOfWriter = 4;

    private readonly string folder;

    /// <summary>The queue for processing requests that have been received, and for preparing long responses.</summary>
    private readonly LongWorkQueue work = new(MegabytesAtWork);

    private readonly DiskReserve disk;
    private readonly IHttpContextAccessor current;
    private readonly Lock turn = new();
    private readonly LinkedList<Place> places = [];
    private long taken;

    public Spool(ServerSettings settings, DiskReserve disk, IHttpContextAccessor current)
    {
        (this.disk, this.current) = (disk, current);
        folder = Path.Combine(settings.Folder, "spool");
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Tells games that they can send compressed requests.</summary>
    public static Task AnnounceCompression(HttpContext context, RequestDelegate next)
    {
        context.Response.Headers.AcceptEncoding = Packing;
        return next(context);
    }

    /// <summary>The maximum total size of all buffers in bytes, which is more than the saves of five thousand players at once.</summary>
    internal long Room { get; set; } = 300L << 20;

    private int InMemory => disk.IsReached ? ShortInNeed : Short;

    /// <summary>Receives a long request completely before its endpoint is called.</summary>
    public async Task Receive(HttpContext context, RequestDelegate next)
    {
        var isPacked = context.Request.Headers.ContentEncoding == Packing;
        if (
            context.GetEndpoint()?.Metadata.GetMetadata<IRequestSizeLimitMetadata>() is not { MaxRequestBodySize: { } most }
            || context.Request.ContentLength <= MagazineServer.UsualBody && !isPacked
        )
        {
            await next(context);
            return;
        }
        await using var body = new FileBufferingReadStream(context.Request.Body, InMemory, null, () => folder);
        using var place = new Place(this, context);
        var piece = ArrayPool<byte>.Shared.Rent(Short);
        try
        {
            while (await body.ReadAsync(piece, context.RequestAborted) > 0)
                place.Grow(body.Length);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(piece);
        }
        var length = isPacked ? Math.Min(UnpackedLength(body), most) : body.Length;
        body.Position = 0;
        var isLong = length > MagazineServer.UsualBody;
        using (await Begin(isLong ? Math.Max(length, LeastOfWriter * Megabyte) : 0, context.RequestAborted))
        {
            context.Items[work] = isLong;
            context.Request.Body = isPacked ? await Unpack(body, length, context.RequestAborted) : body;
            await next(context);
        }
    }

    /// <summary>The length that a packed request will have, according to its last four bytes. <see cref="Unpack"/> checks it.</summary>
    private static long UnpackedLength(Stream packed)
    {
        Span<byte> length = stackalloc byte[sizeof(uint)];
        packed.Position = Math.Max(0, packed.Length - length.Length);
        packed.ReadAtLeast(length, length.Length, false);
        return BinaryPrimitives.ReadUInt32LittleEndian(length);
    }

    /// <summary>Unpacks a request in memory. Called when it is its turn, as a few packed kilobytes can become many megabytes.</summary>
    private static async Task<Stream> Unpack(Stream packed, long length, CancellationToken end)
    {
        try
        {
            await using var unpacker = new GZipStream(packed, CompressionMode.Decompress, true);
            var text = new byte[length];
            await unpacker.ReadExactlyAsync(text, end);
            return unpacker.ReadByte() < 0 ? new MemoryStream(text, false) : throw RefusedException.TooLarge;
        }
        catch (Exception problem) when (problem is InvalidDataException or EndOfStreamException)
        {
            throw RefusedException.Unreadable;
        }
    }

    /// <summary>Writes a response to a buffer first, and sends it when it is complete. Everything that was needed to create it is free by then.</summary>
    /// <param name="size">The approximate maximum size.</param>
    public async Task Answer(HttpContext context, string type, long size, Func<Stream, Task> write)
    {
        await using var answer = new FileBufferingWriteStream(InMemory, null, () => folder);
        using (await Begin(size, context.RequestAborted))
            await write(answer);
        using var place = new Place(this, context);
        place.Grow(answer.Length);
        (context.Response.ContentType, context.Response.ContentLength) = (type, answer.Length);
        await answer.DrainBufferAsync(context.Response.BodyWriter, context.RequestAborted);
    }

    /// <summary>Waits for a turn in the queue for long work. Returns null without waiting if the size is less than a megabyte,
    /// or if the request already has its turn.</summary>
    /// <param name="size">The size in bytes.</param>
    public async ValueTask<IDisposable?> Begin(long size, CancellationToken end) =>
        size < Megabyte || current.HttpContext is { } context && context.Items.TryGetValue(work, out var isAtWork) && isAtWork is true
            ? null
            : await work.Begin(RateLimits.PlaceOf(current.HttpContext?.Connection.RemoteIpAddress), (int)Math.Min(MegabytesAtWork, size / Megabyte), end);

    /// <summary>Deletes old files that a killed process has left behind.</summary>
    public void CleanUp(TimeSpan age)
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles().Where(file => file.LastWriteTimeUtc < DateTime.UtcNow - age))
            file.Delete();
    }

    /// <summary>The disk space that one caller uses. When the total is exceeded, the caller who has started first is disconnected,
    /// as others need only seconds.</summary>
    private sealed class Place : IDisposable
    {
        private readonly Spool spool;
        private readonly HttpContext caller;
        private readonly LinkedListNode<Place> mine;
        private long length;

        public Place(Spool spool, HttpContext caller) => (this.spool, this.caller, mine) = (spool, caller, new(this));

        public void Grow(long now)
        {
            if (now <= Short)
                return;
            lock (spool.turn)
            {
                if (length == 0)
                    spool.places.AddLast(mine);
                else if (mine.List is null)
                    return;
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
                if (mine.List is null)
                    return;
                spool.places.Remove(mine);
                spool.taken -= length;
            }
        }
    }
}
