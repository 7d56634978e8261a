using Gridwise.Rules;

namespace Gridwise.Press.Words;

/// <summary>Generates empty grids for words without clues.</summary>
public static class WordLattice
{
    /// <summary>The minimum length of a word. The first and last letters of shorter ones would reveal them.</summary>
    private const int ShortestWord = 4;

    /// <summary>Generates a symmetric grid of rows and columns with gaps between them. Sometimes, a corner or an end is left out.</summary>
    public static GridPattern Lay(int side, SeededRandom random)
    {
        while (true)
        {
            var (rows, columns) = (Lines(), Lines());
            var cells = new bool[side * side];
            for (var cell = 0; cell < cells.Length; cell++)
                cells[cell] = rows[cell / side] || columns[cell % side];
            for (var gaps = random.Next(3); gaps > 0; gaps--)
            {
                var gap = random.Next(cells.Length);
                cells[gap] = cells[cells.Length - 1 - gap] = false;
            }
            var pattern = new GridPattern([
                .. Enumerable.Range(0, side).Select(row => string.Concat(Enumerable.Range(0, side).Select(column => cells[row * side + column] ? '.' : '#'))),
            ]);
            if (IsFine(pattern))
                return pattern;
        }

        bool[] Lines()
        {
            var lines = new bool[side];
            for (var line = random.Next(2); line < side; line += random.Next(4) == 0 ? 3 : 2)
                lines[line] = true;
            return lines;
        }
    }

    /// <summary>Checks that there are no short words and no single letters, that each word crosses at least two others,
    /// and that there are more letters than holes.</summary>
    private static bool IsFine(GridPattern pattern)
    {
        var words = pattern.Cells.Select((_, cell) => pattern.Runs.Count(run => run.Cells.Contains(cell))).ToArray();
        return pattern.Runs.Count >= pattern.Width - 1
            && pattern.Runs.All(run => run.Cells.Count >= ShortestWord && run.Cells.Count(cell => words[cell] == 2) >= 2)
            && pattern.Cells.Select((sign, cell) => sign == '#' || words[cell] > 0).All(fine => fine);
    }
}
