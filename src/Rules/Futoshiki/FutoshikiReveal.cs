namespace Gridwise.Rules.Futoshiki;

/// <summary>Chooses the cells that are revealed at the easier difficulties, in addition to the given ones.
/// Easy reveals fewer than medium, as it also shows all pencil marks.</summary>
public static class FutoshikiReveal
{
    /// <summary>How many random choices are compared. Easy takes the one with the lowest effort and medium the one with the highest,
    /// so that medium never becomes the easier one.</summary>
    private const int Draws = 12;

    public static int Count(int side, PuzzleDifficulty difficulty) =>
        difficulty switch
        {
            PuzzleDifficulty.Easy => side switch
            {
                4 => 1,
                5 => 2,
                _ => 4,
            },
            PuzzleDifficulty.Medium => side switch
            {
                4 => 2,
                5 => 4,
                _ => 6,
            },
            _ => 0,
        };

    /// <summary>Chooses the revealed cells, as bits. They are always the same for a puzzle.</summary>
    public static ulong Choose(int puzzleID, int side, PuzzleDifficulty difficulty, ReadOnlySpan<byte> grid)
    {
        var count = Count(side, difficulty);
        if (count == 0)
            return 0;
        var (random, signs) = (new SeededRandom(puzzleID), FutoshikiSigns.Of(grid, side));
        var best = (Cells: 0UL, Effort: 0.0);
        for (var draw = 0; draw < Draws; draw++)
        {
            var shown = new byte[grid.Length];
            for (var cell = 0; cell < shown.Length; cell++)
                shown[cell] = FutoshikiContent.IsGiven(grid[cell]) ? FutoshikiContent.Digit(grid[cell]) : (byte)0;
            var cells = Reveal(shown, grid, side, count, random);
            var effort = new FutoshikiMarks(side, signs, shown).Effort();
            if (draw == 0 || (difficulty == PuzzleDifficulty.Easy ? effort < best.Effort : effort > best.Effort))
                best = (cells, effort);
        }
        return best.Cells;
    }

    private static ulong Reveal(byte[] shown, ReadOnlySpan<byte> grid, int side, int count, SeededRandom random)
    {
        var cells = 0UL;
        for (var open = shown.Count(static digit => digit == 0); count > 0 && open > 0; count--, open--)
        {
            var cell = Array.IndexOf(shown, (byte)0);
            for (var skip = random.Next(open); skip > 0; skip--)
                cell = Array.IndexOf(shown, (byte)0, cell + 1);
            shown[cell] = FutoshikiContent.Digit(grid[cell]);
            cells |= FutoshikiSigns.Bit(cell, side);
        }
        return cells;
    }
}
