namespace Gridwise.Player.Content;

/// <summary>A page of an issue with its puzzles.</summary>
public sealed class PageDefinition(int id, int date, int number)
{
    // Seeded with the page's id, so that the order of the slots is the same each time.
    private readonly SeededRandom random = new(id);

    public List<PuzzleOnAPage> Puzzles { get; } = [];

    public readonly int dbID = id;

    /// <summary>Date code: day x 1,000,000 + month x 10,000 + year; 0 for pages without a date.</summary>
    public int Date { get; set; } = date;

    /// <summary>The page number, from 1.</summary>
    public readonly int PageNumber = number;

    /// <summary>The place of the tile with offers: its cells on both grids, and flags for its length and direction. 0 for none.</summary>
    public int MoreGamesPosition { get; init; }

    /// <summary>The cells for the page's progress on both grids; 0 for none. No tile shows it, but offers without flags take its place.</summary>
    public int ProgressPosition { get; init; }

    /// <summary>The same tile on the grid in use: its first cell, as column x 10 + row, and how many cells it covers each way.</summary>
    public (int Cell, int Across, int Down) MoreGamesArea
    {
        get
        {
            if (PageGrid.InUse.Shape == PageShape.FiveByThree)
            {
                var (cell, size) = MoreGamesPosition == 0 ? default : WidePlaces.Find([Offers], IsOdd)[0];
                return (cell, size / 10, size % 10);
            }
            const int twoCells = 0xF0000;
            const int uprightOn4x4 = 0x40000;
            const int uprightOn3x5 = 0x20000;
            var usual = PageGrid.InUse.FourByFour;
            var isSingle = (MoreGamesPosition & twoCells) == 0;
            var inProgressCell = isSingle && ProgressPosition != 0;
            var position = inProgressCell ? ProgressPosition : MoreGamesPosition;
            var (across, down) =
                isSingle && !inProgressCell ? (1, 1)
                : (MoreGamesPosition & (usual ? uprightOn4x4 : uprightOn3x5)) != 0 ? (1, 2)
                : (2, 1);
            return ((usual ? position >> 8 : position) & 0xFF, across, down);
        }
    }

    private static WidePlaces.Tile Offers => new(WidePlaces.Role.Offers, 0, 0, 0);

    private bool IsOdd => PageNumber % 2 == 1;

    public bool DailyDiscountGiven { get; set; }

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>Adds a puzzle at a random place in the list, which is the same at each start.</summary>
    public void AddPuzzle(PuzzleType type, int size, int difficulty, int position, int layoutSize, short tokens, int id)
    {
        var puzzle = new PuzzleOnAPage(type, size, difficulty, position, layoutSize, tokens, id);
        var place = random.Next(-1, Puzzles.Count + 1);
        if (place < 0)
            Puzzles.Add(puzzle);
        else
            Puzzles.Insert(place, puzzle);
    }

    /// <summary>Fixes the puzzles' places on the wide grid, so that they don't move if one is removed later. Call it when the page is complete.
    /// The places are computed on first use.</summary>
    public void SettleWidePlaces()
    {
        PuzzleOnAPage[] printed = [.. Puzzles];
        Lazy<Dictionary<PuzzleOnAPage, (int Cell, int Size)>> places = new(() => FindWidePlaces(printed));
        foreach (var slot in printed)
            slot.WidePlaces = places;
    }

    private Dictionary<PuzzleOnAPage, (int Cell, int Size)> FindWidePlaces(PuzzleOnAPage[] printed)
    {
        var tiles = printed
            .Select(static slot => new WidePlaces.Tile(
                slot.Type == PuzzleType.Custom ? WidePlaces.Role.Quiz : WidePlaces.Role.Puzzle,
                slot.LayoutSize & 0xFF,
                slot.Position >> 8 & 0xFF,
                slot.LayoutSize >> 8 & 0xFF
            ))
            .ToList();
        if (MoreGamesPosition != 0)
            tiles.Add(Offers);
        var found = WidePlaces.Find(tiles, IsOdd);
        var places = printed.Index().ToDictionary(static entry => entry.Item, entry => found[entry.Index]);
        // Long tiles go to puzzles whose miniatures fill them, if the page has any.
        foreach (var slot in printed.Where(slot => !slot.IsPlaceholder && places[slot].Size is 12 or 21))
        {
            var shape = places[slot].Size == 12 ? TileShapes.Tall : TileShapes.Wide;
            if (Fills(slot, shape) || Array.Find(printed, other => places[other].Size == 11 && Fills(other, shape)) is not { } better)
                continue;
            (places[slot], places[better]) = (places[better], places[slot]);
        }
        return places;

        static bool Fills(PuzzleOnAPage slot, TileShapes shape) => Kinds.Find(slot.Type)?.Miniatures.HasFlag(shape) == true;
    }

    public bool ContainsPuzzleType(PuzzleType type) => Puzzles.Exists(puzzle => puzzle.Type == type);

    public bool ContainsPuzzle(PuzzleType type, int id) => FindPuzzle(type, id) is not null;

    /// <summary>Whether the page has a puzzle of this type, the last one's id, and whether the player has begun any.</summary>
    public bool ContainsPuzzle(PuzzleType type, ref bool startedAny, out int id)
    {
        id = 0;
        var found = false;
        foreach (var puzzle in Puzzles)
        {
            if (puzzle.Type != type)
                continue;
            found = true;
            id = puzzle.ID;
            startedAny |= Content.IsPuzzleAwarded(type, id, out var inProgress) || inProgress;
        }
        return found;
    }

    public PuzzleOnAPage? FindPuzzle(PuzzleType type, int id) => Puzzles.Find(puzzle => puzzle.Type == type && puzzle.ID == id);

    public bool ContainsUnfinishedPuzzle(PuzzleType type, int size, out int id) =>
        FirstUnfinished(puzzle => puzzle.Type == type && puzzle.size == size, out id);

    public bool ContainsUnfinishedPuzzle(PuzzleType type, List<int>? ignoreIDs, out int id) =>
        FirstUnfinished(puzzle => puzzle.Type == type && ignoreIDs?.Contains(puzzle.ID) != true, out id);

    public bool ContainsUnfinishedPuzzle(PuzzleType type, out int id) => ContainsUnfinishedPuzzle(type, null, out id);

    public PuzzleType GetFirstPuzzle(out int id)
    {
        var first = Puzzles.Find(puzzle => puzzle.Type >= PuzzleType.Codeword);
        id = first?.ID ?? 0;
        return first?.Type ?? PuzzleType.Undefined;
    }

    /// <summary>Finds the first puzzle that the player hasn't begun.</summary>
    public bool GetFirstUnfinishedPuzzle(out PuzzleType type, out int id)
    {
        foreach (var puzzle in Puzzles)
        {
            if (puzzle.IsPlaceholder || Content.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out var inProgress) || inProgress)
                continue;
            type = puzzle.Type;
            id = puzzle.ID;
            return true;
        }
        type = PuzzleType.Undefined;
        id = 0;
        return false;
    }

    public List<PuzzleOnAPage> GetUnfinishedPuzzles(out int puzzleInProgressIndex)
    {
        puzzleInProgressIndex = -1;
        var unfinished = new List<PuzzleOnAPage>();
        foreach (var puzzle in Puzzles)
        {
            if (puzzle.IsPlaceholder || Content.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out var inProgress))
                continue;
            if (inProgress)
                puzzleInProgressIndex = unfinished.Count;
            unfinished.Add(puzzle);
        }
        return unfinished;
    }

    public int GetUnfinishedPuzzlesCount() => Count(puzzle => !Content.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out _));

    public int GetTotalPuzzles() => Count(_ => true);

    public int Completed => Count(puzzle => Content.IsPuzzleCompleted(puzzle.Type, puzzle.ID, out _));

    public int Awarded => Count(puzzle => Content.IsPuzzleAwarded2(puzzle.Type, puzzle.ID));

    /// <summary>Whether all puzzles were solved. A page that lost its puzzles to a damaged file isn't complete.</summary>
    public bool IsComplete => GetTotalPuzzles() is > 0 and var total && Awarded == total;

    public bool HasBeenStarted() => Puzzles.Exists(puzzle => !puzzle.IsPlaceholder && PuzzleDataManager.DoPuzzleHaveSave(puzzle.Type, puzzle.ID));

    public void GetStats(out int total, out int completed, out int inProgress)
    {
        total = GetTotalPuzzles();
        completed = Count(puzzle => puzzle.cache_Completed);
        inProgress = Count(puzzle => !puzzle.cache_Completed && puzzle.cache_InProgress);
    }

    public void PuzzleComplete(PuzzleType type, int id)
    {
        if (FindPuzzle(type, id) is not { } puzzle)
            return;
        puzzle.cache_Completed = true;
        puzzle.cache_InProgress = false;
    }

    public void PuzzleUpdated(PuzzleType type, int id)
    {
        if (FindPuzzle(type, id) is { cache_Completed: false } puzzle)
            puzzle.cache_InProgress = true;
    }

    public bool HidePuzzle(PuzzleType type, int id) => RemoveLast(puzzle => puzzle.Type == type && puzzle.ID == id);

    public bool HideSnippet() => RemoveLast(puzzle => puzzle.Type == PuzzleType.Custom);

    private int Count(Func<PuzzleOnAPage, bool> condition)
    {
        var count = 0;
        foreach (var puzzle in Puzzles)
            if (!puzzle.IsPlaceholder && condition(puzzle))
                count++;
        return count;
    }

    private bool FirstUnfinished(Predicate<PuzzleOnAPage> condition, out int id)
    {
        var first = Puzzles.Find(puzzle => condition(puzzle) && !Content.IsPuzzleAwarded2(puzzle.Type, puzzle.ID));
        id = first?.ID ?? 0;
        return first is not null;
    }

    private bool RemoveLast(Predicate<PuzzleOnAPage> condition)
    {
        var index = Puzzles.FindLastIndex(condition);
        if (index >= 0)
            Puzzles.RemoveAt(index);
        return index >= 0;
    }
}
