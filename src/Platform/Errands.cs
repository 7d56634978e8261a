namespace Gridwise.Platform;

/// <summary>Runs work that may hang for ever, such as reading from a drive that sleeps. The caller can stop waiting; until the hanging work ends, no other begins.</summary>
public sealed class Errands
{
    /// <summary>The longest wait for a piece of work, even if the caller would wait longer.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    private Task stuck = Task.CompletedTask;

    /// <param name="otherwise">The answer when the work fails, or when there is none before the end.</param>
    public Task<T> Do<T>(Func<T> work, T otherwise, CancellationToken end) => OpenQuestions.Count(Try(work, otherwise, end));

    private async Task<T> Try<T>(Func<T> work, T otherwise, CancellationToken end)
    {
        if (!stuck.IsCompleted || end.IsCancellationRequested) return otherwise;
        // On a thread of its own: hanging work would use up the thread pool.
        var answer = Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        try
        {
            return await answer.WaitAsync(Patience, end).ConfigureAwait(false);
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
