using Gridwise.Rules;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Press.Kinds.NoughtsCrosses;

/// <summary>Fills a grid with random noughts and crosses, never three equal in a line.
/// Without holes only eight such grids exist for each size, all with the same pattern; symmetrical holes break it up.</summary>
public sealed class SymbolGrid
{
    // The steps to the two cells before a cell, in each of the four directions of a line.
    private static readonly (int X, int Y)[] directions = [(-1, 0), (0, -1), (-1, -1), (1, -1)];

    private readonly int side;
    private readonly SeededRandom random;
    private readonly byte[] cells;
    private int steps;

    private const byte Unfilled = 255;

    private const double Holes = 0.22;
    private const double MostPattern = 0.75;

    private SymbolGrid(int side, SeededRandom random)
    {
        this.side = side;
        this.random = random;
        cells = new byte[side * side];
    }

    /// <summary>Generates the cells in the stored format, with no symbols given.</summary>
    public static byte[] Make(int side, SeededRandom random)
    {
        var grid = new SymbolGrid(side, random);
        do
        {
            grid.PunchHoles();
            grid.steps = 0;
        } while (!grid.Fill(0) || grid.PatternShare() > MostPattern);
        return grid.cells;
    }

    private void PunchHoles()
    {
        Array.Fill(cells, Unfilled);
        for (var holes = 0; holes < Holes * cells.Length; )
        {
            int x = random.Next(side);
            int y = random.Next(side);
            foreach (var cell in new[] { y * side + x, y * side + side - 1 - x, (side - 1 - y) * side + x, (side - 1 - y) * side + side - 1 - x })
            {
                if (cells[cell] == NoughtsContent.Hole)
                    continue;
                cells[cell] = NoughtsContent.Hole;
                holes++;
            }
        }
    }

    /// <summary>Fills the cells from this one on by backtracking. Gives up after many steps, as starting over is faster.</summary>
    private bool Fill(int cell)
    {
        while (cell < cells.Length && cells[cell] == NoughtsContent.Hole)
            cell++;
        if (cell == cells.Length)
            return true;
        if (++steps > 100 * cells.Length)
            return false;
        var symbol = random.Next(2) == 0 ? NoughtsContent.X : NoughtsContent.O;
        for (var turn = 0; turn < 2; turn++, symbol = Other(symbol))
        {
            if (EndsThree(cell, symbol))
                continue;
            cells[cell] = symbol;
            if (Fill(cell + 1))
                return true;
        }
        cells[cell] = Unfilled;
        return false;
    }

    /// <summary>The share of the grid that follows the pattern of all grids without holes: pairs in one direction, alternating in the other.</summary>
    private double PatternShare()
    {
        Span<int> same = stackalloc int[8];
        same.Clear();
        var filled = 0;
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (cells[cell] == NoughtsContent.Hole)
                continue;
            filled++;
            int x = cell % side;
            int y = cell / side;
            int symbol = cells[cell] == NoughtsContent.X ? 1 : 0;
            for (var shift = 0; shift < 4; shift++)
            {
                if (((x + shift) / 2 + y) % 2 == symbol)
                    same[shift]++;
                if (((y + shift) / 2 + x) % 2 == symbol)
                    same[4 + shift]++;
            }
        }
        var most = 0;
        foreach (var count in same)
            most = Math.Max(most, count);
        return (double)most / filled;
    }

    private static byte Other(byte symbol) => (byte)(NoughtsContent.X + NoughtsContent.O - symbol);

    private bool EndsThree(int cell, byte symbol)
    {
        int x = cell % side;
        int y = cell / side;
        foreach (var (stepX, stepY) in directions)
        {
            int farX = x + 2 * stepX;
            int farY = y + 2 * stepY;
            if (farX < 0 || farX >= side || farY < 0)
                continue;
            if (cells[farY * side + farX] == symbol && cells[(y + stepY) * side + x + stepX] == symbol)
                return true;
        }
        return false;
    }
}
