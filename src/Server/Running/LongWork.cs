namespace Gridwise.Server.Running;

/// <summary>So much long work is done at once, and the rest waits. Addresses take turns: whoever asks for a hundred saves at once holds up the next one by a single of them.</summary>
/// <param name="room">In megabytes.</param>
internal sealed class LongWork(int room)
{
    private readonly Lock turn = new();
    private readonly Dictionary<string, Queue<Waiting>> lines = [];
    private readonly Queue<string> places = [];
    private int free = room;

    /// <summary>Waits until it is this address's turn, and there is room.</summary>
    /// <param name="size">In megabytes, and no more than all the room.</param>
    /// <returns>Gives the room back when it is disposed of.</returns>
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
            LetIn();
        }
        await using var leaving = end.Register(() => own.Turn.TrySetCanceled(end));
        await own.Turn.Task;
        return new Release(this, own.Size);
    }

    /// <summary>Lets in whoever is next, as long as there is room. Nobody who needs less passes him by.</summary>
    private void LetIn()
    {
        while (places.TryPeek(out var place))
        {
            var line = lines[place];
            while (line.TryPeek(out var gone) && gone.Turn.Task.IsCompleted) line.Dequeue();
            if (line.TryPeek(out var next) && next.Size > free) return;
            places.Dequeue();
            if (next is null)
            {
                lines.Remove(place);
                continue;
            }
            places.Enqueue(place);
            line.Dequeue();
            if (next.Turn.TrySetResult()) free -= next.Size;
        }
    }

    private sealed record Waiting(int Size)
    {
        public TaskCompletionSource Turn { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    private sealed class Release(LongWork work, int size) : IDisposable
    {
        public void Dispose()
        {
            lock (work.turn)
            {
                work.free += size;
                work.LetIn();
            }
        }
    }
}
