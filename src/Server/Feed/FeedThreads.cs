using System.Collections.Concurrent;

namespace Gridwise.Server.Feed;

/// <summary>Separate threads for reading the publisher's folder.
/// It may be on another computer that doesn't respond for minutes, which must not block the rest of the server.</summary>
internal sealed class FeedThreads : IDisposable
{
    private const int Count = 8;

    private readonly BlockingCollection<Action> work = [];
    private readonly TimeProvider time;
    private readonly Lock turn = new();
    private TimeSpan patience = TimeSpan.FromMinutes(1);
    private DateTimeOffset moved;

    public FeedThreads(TimeProvider time)
    {
        this.time = time;
        Start();
    }

    /// <summary>Runs a step on one of these threads. A caller who cancels stops waiting, but a step that has begun goes on.</summary>
    public Task<T> Do<T>(Func<T> step, CancellationToken end)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        if (work.IsAddingCompleted)
            throw new IOException("The server ends.");
        ReplaceStuck();
        work.Add(
            () =>
            {
                if (end.IsCancellationRequested)
                    return;
                try
                {
                    answer.SetResult(step());
                }
                catch (Exception problem)
                {
                    answer.SetException(problem);
                }
            },
            CancellationToken.None
        );
        return answer.Task.WaitAsync(end);
    }

    public void Dispose() => work.CompleteAdding();

    private void Start()
    {
        moved = time.GetUtcNow();
        for (var i = 0; i < Count; i++)
            new Thread(Work) { IsBackground = true, Name = "feed" }.Start();
    }

    /// <summary>Starts new threads if all others are stuck, as reading a file can block forever. The time until that is doubled each time.</summary>
    private void ReplaceStuck()
    {
        lock (turn)
        {
            if (work.Count == 0 || time.GetUtcNow() - moved < patience)
                return;
            patience *= 2;
            Start();
        }
    }

    private void Work()
    {
        foreach (var step in work.GetConsumingEnumerable())
        {
            lock (turn)
                moved = time.GetUtcNow();
            step();
        }
    }
}
