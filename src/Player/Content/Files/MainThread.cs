namespace Gridwise.Player.Content;

/// <summary>Lets background work leave a decision to the game, which runs on the main thread.</summary>
internal static class MainThread
{
    /// <summary>Shorter than others wait for a database that is locked meanwhile.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>Runs a function at the start of the next frame, and returns its result.
    /// If no frame comes, because the window is minimized or the game is closing, it never runs, and the other value is returned.</summary>
    public static T Decide<T>(World world, Func<T> decide, T otherwise, CancellationToken ending)
    {
        var (decision, isTaken) = (new TaskCompletionSource<T>(), 0);
        world.Post(() =>
        {
            if (Interlocked.Exchange(ref isTaken, 1) != 0)
                return;
            try
            {
                decision.SetResult(decide());
            }
            catch (Exception exception)
            {
                decision.SetException(exception);
            }
        });
        try
        {
            Task.WaitAny([decision.Task], (int)Patience.TotalMilliseconds, ending);
        }
        catch (OperationCanceledException)
        {
            // The game is closing.
        }
        return Interlocked.Exchange(ref isTaken, 1) == 0 ? otherwise : decision.Task.GetAwaiter().GetResult();
    }
}
