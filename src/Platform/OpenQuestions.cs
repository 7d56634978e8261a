namespace Gridwise.Platform;

/// <summary>Counts requests that have no answer yet. The game of a test or a scripted picture runs through minutes in a moment, so it has to wait for its servers and painters; a player's game counts none.</summary>
public sealed class OpenQuestions
{
    /// <summary>Tests run side by side, and none waits for the questions of another.</summary>
    private static readonly AsyncLocal<OpenQuestions?> counted = new();

    private readonly object turn = new();
    private int count;

    /// <summary>The counter of the test or the picture that is being made.</summary>
    public static OpenQuestions Here => counted.Value ??= new();

    /// <summary>Waits until all have an answer, or for so long. What is asked next on this thread is counted too.</summary>
    public void Await(TimeSpan longest)
    {
        if (counted.Value != this) counted.Value = this;
        lock (turn)
            if (count > 0) Monitor.Wait(turn, longest);
    }

    /// <summary>Counts a request until its caller has the answer, and has sent the next one if he does so at once.</summary>
    public static Task<T> Count<T>(Task<T> question)
    {
        if (counted.Value is not { } open || question.IsCompleted) return question;
        open.Add(1);
        var told = new TaskCompletionSource<T>();
        question.ContinueWith(answer =>
        {
            told.SetFromTask(answer);
            open.Add(-1);
        }, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return told.Task;
    }

    private void Add(int change)
    {
        lock (turn)
            if ((count += change) == 0) Monitor.PulseAll(turn);
    }
}
