using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>Backups of earlier saves that the server keeps with an account. A gift can restore one of them.</summary>
public static class Firebase_FireStore
{
    /// <summary>Downloads the backup that a gift restores. Nothing changes here until all of it has been read.</summary>
    public static async Task<Found> Find(int gift)
    {
        if (Firebase_App.Server is not { } server)
            return new Found(null, [], [], true);
        var place = new DocumentKeyValueStore(server.Backup(gift), new SaveForm(World.Current.Log.WarnOnce) { NeedsAll = true }, World.Current.Log.WarnOnce);
        if (await CloudSaveManager.Peek(place) is not { } look)
            return new Found(null, [], [], !place.IsRefused);
        // If the latest save is incomplete, don't fall back to an older one: the player was promised the latest.
        return place.LatestIsWhole && look.News is [var latest, ..] && GameSaveManager.CanRead(latest)
            ? new Found(latest, SharedValues.Beside(latest, look.News.Skip(1).Where(GameSaveManager.CanRead)), look.Others, false)
            : new Found(null, [], [], false);
    }

    /// <param name="Save">The save of the computer that was played last; null if it no longer exists or can't be read completely.</param>
    /// <param name="Beside">Progress from other computers that this save doesn't include yet.</param>
    /// <param name="Computers">All computers that had been used by then.</param>
    /// <param name="OutOfReach">Whether the server couldn't be reached.</param>
    public sealed record Found(IOtherComputer? Save, IReadOnlyList<ComputerValues> Beside, IReadOnlyCollection<string> Computers, bool OutOfReach);
}
