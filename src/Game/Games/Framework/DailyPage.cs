namespace Gridwise.Games.Framework;

/// <summary>The view of one page with its tiles.</summary>
public sealed class DailyPage : Component
{
    public void FadeInPanels(Puzzle_Panel? except) { }

    public void RemoteUpdatePuzzle(PuzzleType type, int id) { }

    public void AutoClick(PuzzleType type, int id) { }

    public void RemoveEventTile(PuzzleType type, int id) { }
}
