using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Player.Save;

/// <summary>The backup of this computer's save in its account. The game only writes it, and never merges values from it.</summary>
internal sealed class SaveBackup(DocumentKeyValueStore account, SharedValues values)
{
    private Task<bool> leaving = Task.FromResult(true);
    private bool isGoing;

    /// <param name="saved">Completes when the values are on this computer's disk.</param>
    /// <returns>Whether the backup is up to date.</returns>
    public Task<bool> Write(ComputerValues own, Task saved, CancellationToken end) => isGoing ? leaving : leaving = Write(leaving, own, saved, end);

    /// <summary>Deletes the backup after the last write has ended. Nothing is written afterwards, unless deleting fails.</summary>
    public async Task<bool> Remove(CancellationToken end)
    {
        isGoing = true;
        await ((Task)leaving).WaitAsync(end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        return isGoing = await account.Clear(end).ConfigureAwait(false);
    }

    private async Task<bool> Write(Task earlier, ComputerValues own, Task saved, CancellationToken end)
    {
        await Task.WhenAll(earlier, saved).WaitAsync(end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (await account.Read(end).ConfigureAwait(false) is not { } found)
            return false;
        // A copied data folder has the same account and the same computer name, so check that. Another exchange may have noticed it already.
        var left = found.Any(values.RenameIfCopied) || own.Computer != values.Name ? values.Kept : own;
        return left is not null && await account.Write(left, end).ConfigureAwait(false);
    }
}
