namespace Gridwise.Platform;

/// <summary>Has work done that may never end, such as reading from a drive that sleeps. Whoever asked can give it up; as long as it still hangs, nothing more is sent after it.</summary>
public sealed class Errands
{
    /// <summary>Nobody waits longer for a piece of work, whatever the asker's own patience.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    private Task stuck = Task.CompletedTask;

    /// <param name="otherwise">The answer when the work fails, or when there is none before the end.</param>
    public Task<T> Do<T>(Func<T> work, T otherwise, CancellationToken end) => OpenQuestions.Count(Try(work, otherwise, end));

    private async Task<T> Try<T>(Func<T> work, T otherwise, CancellationToken end)
    {
        if (!stuck.IsCompleted || end.IsCancellationRequested) return otherwise;
        // On a thread of its own: those that all share would run out.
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
