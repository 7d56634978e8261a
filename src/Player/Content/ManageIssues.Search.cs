namespace Gridwise.Player.Content;

/// <summary>What the player looks for in the month, and the one puzzle that a suggestion points at.</summary>
public sealed partial class ManageIssues
{
    private const int AllDifficulties = 3;

    private readonly PuzzleSearch search = new();
    private (PuzzleType Type, int ID) single;

    /// <summary>The buttons of the kinds; set by the scene.</summary>
    public IReadOnlyList<IKindButton> gameButtons { get; set; } = [];

    /// <summary>Points at one puzzle; a search ends by it. (Undefined, 0) points at none.</summary>
    public void HilightSinglePuzzle(PuzzleType type, int id)
    {
        if (type != PuzzleType.Undefined && id != 0) search.Clear();
        single = (type, id);
    }

    public void ClearSinglePuzzleHilight() => single = default;

    /// <summary>Forgets the puzzle pointed at, unless it is this one.</summary>
    public void ClearSinglePuzzleHilight(PuzzleType type, int id)
    {
        if (single != (type, id)) single = default;
    }

    public void HideSinglePuzzleHilight(PuzzleType type, int id)
    {
        if (single == (type, id)) single = default;
    }

    /// <summary>Whether it is the one puzzle that a suggestion points at.</summary>
    public bool ShouldWobble(PuzzleOnAPage puzzle) => single == (puzzle.Type, puzzle.ID);

    /// <summary>Whether a search or a suggestion points at this puzzle.</summary>
    public bool IsHilighted(PuzzleOnAPage puzzle) => ShouldWobble(puzzle) || search.Finds(puzzle);

    /// <summary>Takes a kind, or with a size that size, into the search or out of it.</summary>
    public void HUBAdjustSearch(PuzzleType type, int size, bool enabled)
    {
        if (size < 0) Switch(search.Types, type, enabled);
        else Switch(search.Sizes, size, enabled);
        ShowSearch();
    }

    public void HUBClearSearch()
    {
        search.Clear();
        foreach (var button in gameButtons) button.Selected = false;
        ShowSearch();
    }

    /// <summary>Searches the month for a kind, in all its sizes; crosswords in all their forms.</summary>
    public void Clicked_PuzzleType(PuzzleType type)
    {
        search.Clear();
        foreach (var button in gameButtons) button.Selected = button.puzzleType == type;
        search.Types.Add(type);
        if (type == PuzzleType.Crossword) search.Types.AddRange([PuzzleType.Crossword_Diamond, PuzzleType.Crossword_Challenger]);
        search.Sizes.AddRange(Enumerable.Range(Kinds.Find(type)?.FirstSize ?? 0, Issue.AllSizes));
        Clicked_Difficulty(AllDifficulties);
    }

    /// <summary>Keeps the search to one difficulty: 0 easy to 2 hard, or 3 for all.</summary>
    public void Clicked_Difficulty(int difficulty)
    {
        search.Difficulties.Clear();
        search.Difficulties.AddRange(difficulty == AllDifficulties ? [0, 1, 2] : [difficulty]);
        ShowSearch();
    }

    private void ShowSearch() => hubCalendar?.HilightPuzzles(search);

    private static void Switch<T>(List<T> filter, T value, bool enabled)
    {
        if (!enabled) filter.Remove(value);
        else if (!filter.Contains(value)) filter.Add(value);
    }
}
