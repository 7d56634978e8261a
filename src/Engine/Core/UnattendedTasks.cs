using System.Runtime.CompilerServices;

namespace Gridwise.Engine;

/// <summary>Starts tasks that nobody awaits.</summary>
public static class UnattendedTasks
{
    /// <summary>Lets a task run without being awaited. If it fails, the error is written to the log.</summary>
    /// <param name="log">The log for errors. Only needed on threads without a current world.</param>
    public static void Unattended(this Task work, Log? log = null, [CallerArgumentExpression(nameof(work))] string what = "") =>
        Watch(work, log ?? World.Current.Log, what);

    private static async void Watch(Task work, Log log, string what)
    {
        try
        {
            await work.ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            // The game is closing and has cancelled the task.
        }
        catch (Exception problem)
        {
            log.Error($"Nobody waited for {what}, and it failed", problem);
        }
    }
}
