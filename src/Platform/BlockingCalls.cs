namespace Gridwise.Platform;

/// <summary>Runs work that may hang forever, such as reading from a network drive. The caller can stop waiting.
/// As long as one piece of work hangs, no other is started.</summary>
public sealed class BlockingCalls
{
    /// <summary>The time limit for a piece of work, whatever the caller would allow.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(1);

    private Task stuck = Task.CompletedTask;

    /// <param name="otherwise">The result if the work fails or doesn't end in time.</param>
    public Task<T> Run<T>(Func<T> work, T otherwise, CancellationToken end) => PendingRequests.Count(Try(work, otherwise, end));

    private async Task<T> Try<T>(Func<T> work, T otherwise, CancellationToken end)
    {
        if (!stuck.IsCompleted || end.IsCancellationRequested)
            return otherwise;
        // Use a separate thread, as hanging work would use up the thread pool.
        var answer = Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        try
        {
            return await answer.WaitAsync(Timeout, end).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is OperationCanceledException or TimeoutException)
        {
            stuck = answer;
            return otherwise;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return otherwise;
        }
    }
}
