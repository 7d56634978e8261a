namespace Gridwise.Content;

/// <summary>Keeps new issues coming while the game runs, so that there is always a page for today. The press at home stands in for a publisher.</summary>
public static class RemotePuzzleContent_Manager
{
    private static readonly WorldLocal<MonthFeed?> Feed = new();

    public static bool Initialized => Feed.Value is not null;

    /// <summary>Begins as soon as the player has the game in hand; from then on each new day is looked after.</summary>
    public static bool Commence()
    {
        if (Initialized || !PuzzleDataManager.DBReady || PuzzleDataManager.instance?.Database is null || !CONFIGPU.GetBool("Firebase_Database", true)) return false;
        var world = World.Current;
        Feed.Value = new MonthFeed(world, new ContentFiles(world.Options.DataFolder, world.Log), static id => PuzzleDataManager.instance?.TakeIn(id));
        if (GameState.instance is { } state) state.DayHasChanged += static _ => KeepUp();
        KeepUp();
        return true;
    }

    private static void KeepUp() => Feed.Value?.KeepUp(GameSaveManager.TimeNow());
}
