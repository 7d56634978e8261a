using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>The saves of earlier days that the server keeps in an account. A gift brings one of them back.</summary>
public static class Firebase_FireStore
{
    /// <summary>Reads the save that a gift brings back, all of it before anything changes here.</summary>
    public static async Task<Found> Find(int gift)
    {
        if (Firebase_App.Server is not { } server) return new Found(null, [], [], true);
        var place = new DocumentKeyValueStore(server.Backup(gift), new SaveForm(World.Current.Log.WarnOnce) { NeedsAll = true }, World.Current.Log.WarnOnce);
        if (await CloudSaveManager.LookInto(place) is not { } look) return new Found(null, [], [], !place.IsRefused);
        // An older one that is whole isn't what the player was promised.
        return place.LatestIsWhole && look.News is [var latest, ..] && GameSaveManager.CanRead(latest)
            ? new Found(latest, SharedValues.Beside(latest, look.News.Skip(1).Where(GameSaveManager.CanRead)), look.Others, false)
            : new Found(null, [], [], false);
    }

    /// <param name="Save">As the computer had left it that was played last; null when it isn't there any more, or can't be read whole.</param>
    /// <param name="Beside">What others had done by then, and that one hadn't heard of.</param>
    /// <param name="Computers">All that were played by then.</param>
    /// <param name="OutOfReach">The server can't be asked now.</param>
    public sealed record Found(IOtherComputer? Save, IReadOnlyList<ComputerValues> Beside, IReadOnlyCollection<string> Computers, bool OutOfReach);
}
