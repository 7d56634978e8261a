using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>Reports milestones, from which a publisher sees whether new players stay.</summary>
public static class AppsFlyerAssistant
{
    private static readonly HashSet<int> Puzzles = [3, 5, 7, 10, 12, 15, 20, 25, 35, 50, 75, 100, 125, 150, 175, 200, 250, 500, 1000];
    private static readonly HashSet<int> Videos = [5, 10, 15, 20, 25, 50, 75, 100, 125, 150, 175, 200, 250, 500];

    /// <summary>Called after a solved puzzle has been counted.</summary>
    public static void RecordPuzzleComplete(PuzzleType puzzleType)
    {
        Analytics.Log("af_puzzle_complete", ("af_type", puzzleType.ToString()));
        var stats = GameSaveManager.Stats;
        if (Puzzles.Contains(stats.PuzzlesCompleted))
            Analytics.Log(
                $"af_puzzles_{stats.PuzzlesCompleted}",
                ("af_coins", Number(GameSaveManager.Coins)),
                ("af_tokens", Number(GameSaveManager.Tokens)),
                ("af_pages", Number(stats.PagesCompleted)),
                ("af_rewvideos", Number(VideosWatched))
            );
    }

    /// <summary>Called when the reward for a puzzle is shown.</summary>
    public static void RecordPuzzlesCompleted() => Analytics.Log("Puzzles_completed", ("Completed", Number(GameSaveManager.Stats.PuzzlesCompleted)));

    /// <summary>Called when the player has watched a rewarded show to the end.</summary>
    public static void RecordVideoWatched()
    {
        var stats = GameSaveManager.Stats;
        if (Videos.Contains(VideosWatched))
            Analytics.Log(
                $"af_rewvideos_{VideosWatched}",
                ("af_coins", Number(GameSaveManager.Coins)),
                ("af_tokens", Number(GameSaveManager.Tokens)),
                ("af_puzzles", Number(stats.PuzzlesCompleted)),
                ("af_pages", Number(stats.PagesCompleted))
            );
    }

    private static int VideosWatched => VideoAds.Instance?.TimesShown ?? 0;

    private static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);
}
