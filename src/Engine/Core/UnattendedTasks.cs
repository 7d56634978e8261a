using System.Runtime.CompilerServices;

namespace Gridwise.Engine;

/// <summary>For work that nobody waits for.</summary>
public static class UnattendedTasks
{
    /// <summary>Lets it go on by itself. Whatever goes wrong stands in the log of the game that began it, so that a log without errors means something.</summary>
    /// <param name="log">The game's that began it; to be named where no game runs on the thread.</param>
    public static void Unattended(this Task work, Log? log = null, [CallerArgumentExpression(nameof(work))] string what = "") => Watch(work, log ?? World.Current.Log, what);

    private static async void Watch(Task work, Log log, string what)
    {
        try
        {
            await work.ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            // A game that closes waits for nothing.
        }
        catch (Exception problem)
        {
            log.Error($"Nobody waited for {what}, and it failed", problem);
        }
    }
}
