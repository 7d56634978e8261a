using System.Runtime.CompilerServices;

namespace Gridwise.Engine;

/// <summary>Starts tasks that nobody awaits.</summary>
public static class UnattendedTasks
{
    /// <summary>Lets a task run without being awaited. If it fails, the error is written to the log.</summary>
    /// <param name="log">The log for errors. Only needed on threads without a current world.</param>
    /// <returns>The task, for callers that want to know when it has ended.</returns>
    public static T Unattended<T>(this T work, Log? log = null, [CallerArgumentExpression(nameof(work))] string what = "")
        where T : Task
    {
        Watch(work, log ?? World.Current.Log, what);
        return work;
    }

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
