using System.Collections.Concurrent;

namespace Gridwise.Server.Feed;

/// <summary>The publisher's folder may lie on another computer, and be silent for minutes. So threads of their own read it, and all others go on.</summary>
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
        if (work.IsAddingCompleted) throw new IOException("The server ends.");
        ReplaceStuck();
        work.Add(() =>
        {
            if (end.IsCancellationRequested) return;
            try
            {
                answer.SetResult(step());
            }
            catch (Exception problem)
            {
                answer.SetException(problem);
            }
        }, CancellationToken.None);
        return answer.Task.WaitAsync(end);
    }

    public void Dispose() => work.CompleteAdding();

    private void Start()
    {
        moved = time.GetUtcNow();
        for (var i = 0; i < Count; i++) new Thread(Work) { IsBackground = true, Name = "feed" }.Start();
    }

    /// <summary>Reading a file can hang for ever. Once all threads hang, new ones are started, each time after a longer wait.</summary>
    private void ReplaceStuck()
    {
        lock (turn)
        {
            if (work.Count == 0 || time.GetUtcNow() - moved < patience) return;
            patience *= 2;
            Start();
        }
    }

    private void Work()
    {
        foreach (var step in work.GetConsumingEnumerable())
        {
            lock (turn) moved = time.GetUtcNow();
            step();
        }
    }
}
