namespace Gridwise.Server.Feed;

/// <summary>A published file, which is read in small parts on the feed's own threads.</summary>
internal sealed class FeedFile : Stream
{
    private readonly FeedThreads threads;
    private readonly FileStream file;
    private readonly long length;
    private readonly Lock turn = new();
    private bool isClosed;

    private FeedFile(FeedThreads threads, string path)
    {
        this.threads = threads;
        file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 0);
        length = file.Length;
        var changed = File.GetLastWriteTimeUtc(file.SafeFileHandle);
        Changed = new(changed.AddTicks(-(changed.Ticks % TimeSpan.TicksPerSecond)));
    }

    public DateTimeOffset Changed { get; }

    /// <summary>The entity tag. Games download a file again when it changes.</summary>
    public string Tag => $"\"{Changed.ToFileTime() ^ length:x}\"";

    public override long Length => length;

    public override long Position { get; set; }

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => false;

    /// <summary>Opens a file. Null if there is none with this name.</summary>
    /// <param name="name">The file's path as used in web addresses.</param>
    public static Task<FeedFile?> Find(string folder, string name, FeedThreads threads, CancellationToken end)
    {
        var words = name.Split('/');
        if (words.Any(static word => word.Length == 0 || word[0] == '.' || word.AsSpan().IndexOfAny("\\:\0") >= 0))
            return Task.FromResult<FeedFile?>(null);
        var path = Path.Combine([folder, .. words]);
        return threads.Do(Open, end);

        FeedFile? Open()
        {
            try
            {
                return File.Exists(path) ? new FeedFile(threads, path) : null;
            }
            catch (Exception problem) when (problem is FileNotFoundException or NotSupportedException)
            {
                // The publisher has just deleted it, or it isn't a regular file.
                return null;
            }
        }
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // Read into a separate array, as a thread that was stuck must not write into the caller's buffer later.
        var piece = await threads.Do(() => ReadPiece(buffer.Length), cancellationToken);
        piece.CopyTo(buffer);
        Position += piece.Length;
        return piece.Length;
    }

    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken) =>
        ReadAsync(buffer.AsMemory(offset, count), cancellationToken).AsTask();

    public override long Seek(long offset, SeekOrigin origin) =>
        Position = origin switch
        {
            SeekOrigin.Begin => offset,
            SeekOrigin.Current => Position + offset,
            _ => length + offset,
        };

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();

    public override void Flush() { }

    protected override void Dispose(bool disposing)
    {
        // Closing a file may also block, so don't do it on this thread.
        if (disposing && !isClosed)
            _ = threads.Do(CloseFile, CancellationToken.None);
        base.Dispose(disposing);
    }

    private byte[] ReadPiece(int most)
    {
        lock (turn)
        {
            ObjectDisposedException.ThrowIf(isClosed, this);
            file.Position = Position;
            var piece = new byte[Math.Min(most, length - Position)];
            var read = file.ReadAtLeast(piece, piece.Length, false);
            return read == piece.Length ? piece : throw new EndOfStreamException("A published file became shorter while it was read.");
        }
    }

    private bool CloseFile()
    {
        lock (turn)
        {
            file.Dispose();
            return isClosed = true;
        }
    }
}
