namespace Gridwise.Server.Running;

/// <summary>Limits how much long work is done at once; the rest waits in a queue.
/// Addresses take turns, so a hundred requests from one delay the next address by a single request.</summary>
/// <param name="room">The total size of the work that can run at the same time, in megabytes.</param>
internal sealed class LongWorkQueue(int room)
{
    private readonly Lock turn = new();
    private readonly Dictionary<string, Queue<Waiting>> lines = [];
    private readonly Queue<string> places = [];
    private int free = room;

    /// <summary>Waits until it is this address's turn, and there is enough room.</summary>
    /// <param name="size">The size of the work in megabytes, at most the total room.</param>
    /// <returns>Dispose of it when the work is done, to free its room.</returns>
    public async Task<IDisposable> Begin(string place, int size, CancellationToken end)
    {
        var own = new Waiting(size);
        lock (turn)
        {
            if (!lines.TryGetValue(place, out var line))
            {
                lines[place] = line = [];
                places.Enqueue(place);
            }
            line.Enqueue(own);
            StartNext();
        }
        await using var leaving = end.Register(() => own.Turn.TrySetCanceled(end));
        await own.Turn.Task;
        return new Release(this, own.Size);
    }

    /// <summary>Starts the next work in the queue while there is room. Smaller work doesn't overtake it, as otherwise large work might never start.</summary>
    private void StartNext()
    {
        while (places.TryPeek(out var place))
        {
            var line = lines[place];
            while (line.TryPeek(out var gone) && gone.Turn.Task.IsCompleted)
                line.Dequeue();
            if (line.TryPeek(out var next) && next.Size > free)
                return;
            places.Dequeue();
            if (next is null)
            {
                lines.Remove(place);
                continue;
            }
            places.Enqueue(place);
            line.Dequeue();
            if (next.Turn.TrySetResult())
                free -= next.Size;
        }
    }

    private sealed record Waiting(int Size)
    {
        public TaskCompletionSource Turn { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    private sealed class Release(LongWorkQueue work, int size) : IDisposable
    {
        public void Dispose()
        {
            lock (work.turn)
            {
                work.free += size;
                work.StartNext();
            }
        }
    }
}
