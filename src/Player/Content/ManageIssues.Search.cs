namespace Gridwise.Player.Content;

/// <summary>The player's search through the month, and the highlight of a single suggested puzzle.</summary>
public sealed partial class ManageIssues
{
    private const int AllDifficulties = 3;

    private readonly PuzzleSearch search = new();
    private (PuzzleType Type, int ID) single;

    /// <summary>The buttons for the kinds of puzzle; set by the scene.</summary>
    public IReadOnlyList<IKindButton> gameButtons { get; set; } = [];

    /// <summary>Highlights one puzzle and ends the search. (Undefined, 0) removes the highlight.</summary>
    public void HilightSinglePuzzle(PuzzleType type, int id)
    {
        if (type != PuzzleType.Undefined && id != 0)
            search.Clear();
        single = (type, id);
    }

    public void ClearSinglePuzzleHilight() => single = default;

    /// <summary>Removes the highlight, unless it is on this puzzle.</summary>
    public void ClearSinglePuzzleHilight(PuzzleType type, int id)
    {
        if (single != (type, id))
            single = default;
    }

    public void HideSinglePuzzleHilight(PuzzleType type, int id)
    {
        if (single == (type, id))
            single = default;
    }

    /// <summary>Whether this is the highlighted puzzle of a suggestion.</summary>
    public bool ShouldWobble(PuzzleOnAPage puzzle) => single == (puzzle.Type, puzzle.ID);

    /// <summary>Whether a search or a suggestion highlights this puzzle.</summary>
    public bool IsHilighted(PuzzleOnAPage puzzle) => ShouldWobble(puzzle) || IsFound(puzzle);

    /// <summary>Whether a search finds this puzzle.</summary>
    public bool IsFound(PuzzleOnAPage puzzle) => search.Finds(puzzle);

    /// <summary>Adds a kind to the search or removes it; if a size is given, the size instead.</summary>
    public void HUBAdjustSearch(PuzzleType type, int size, bool enabled)
    {
        if (size < 0)
            Switch(search.Types, type, enabled);
        else
            Switch(search.Sizes, size, enabled);
        ShowSearch();
    }

    public void HUBClearSearch()
    {
        search.Clear();
        foreach (var button in gameButtons)
            button.Selected = false;
        ShowSearch();
    }

    /// <summary>Searches the month for a kind of puzzle in all sizes. Crosswords include their variants.</summary>
    public void Clicked_PuzzleType(PuzzleType type)
    {
        search.Clear();
        foreach (var button in gameButtons)
            button.Selected = button.puzzleType == type;
        search.Types.Add(type);
        if (type == PuzzleType.Crossword)
            search.Types.AddRange([PuzzleType.Crossword_Diamond, PuzzleType.Crossword_Challenger]);
        search.Sizes.AddRange(Enumerable.Range(Kinds.Find(type)?.FirstSize ?? 0, Issue.AllSizes));
        Clicked_Difficulty(AllDifficulties);
    }

    /// <summary>Limits the search to one difficulty: 0 easy, 1 medium, 2 hard, 3 all.</summary>
    public void Clicked_Difficulty(int difficulty)
    {
        search.Difficulties.Clear();
        search.Difficulties.AddRange(difficulty == AllDifficulties ? [0, 1, 2] : [difficulty]);
        ShowSearch();
    }

    private void ShowSearch() => hubCalendar?.HilightPuzzles(search);

    private static void Switch<T>(List<T> filter, T value, bool enabled)
    {
        if (!enabled)
            filter.Remove(value);
        else if (!filter.Contains(value))
            filter.Add(value);
    }
}
