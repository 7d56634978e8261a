namespace Gridwise.Platform;

/// <summary>Counts requests that haven't been answered yet.
/// Tests and scripted screenshots run through minutes of game time in a moment, so they have to wait for servers and background work.
/// A normal game doesn't use this.</summary>
public sealed class PendingRequests
{
    /// <summary>Each test has its own counter, as they run in parallel.</summary>
    private static readonly AsyncLocal<PendingRequests?> counted = new();

    private readonly object turn = new();
    private int count;

    /// <summary>The counter of the current test or screenshot.</summary>
    public static PendingRequests Current => counted.Value ??= new();

    /// <summary>Waits until all requests are answered, or the time is up. Further requests from this thread are counted, too.</summary>
    public void Await(TimeSpan longest)
    {
        if (counted.Value != this)
            counted.Value = this;
        lock (turn)
            if (count > 0)
                Monitor.Wait(turn, longest);
    }

    /// <summary>Counts a request until its caller has handled the answer.
    /// If the caller sends another request at once, the count doesn't drop to zero in between.</summary>
    public static Task<T> Count<T>(Task<T> question)
    {
        if (counted.Value is not { } open || question.IsCompleted)
            return question;
        open.Add(1);
        var told = new TaskCompletionSource<T>();
        question.ContinueWith(
            answer =>
            {
                told.SetFromTask(answer);
                open.Add(-1);
            },
            CancellationToken.None,
            TaskContinuationOptions.ExecuteSynchronously,
            TaskScheduler.Default
        );
        return told.Task;
    }

    private void Add(int change)
    {
        lock (turn)
            if ((count += change) == 0)
                Monitor.PulseAll(turn);
    }
}
