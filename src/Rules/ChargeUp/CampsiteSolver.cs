using System.Numerics;

namespace Gridwise.Rules.ChargeUp;

/// <summary>Solves a car park by logic like a player: line by line, with the easiest rules first.
/// It uses the terms of a campsite: cars are tents, chargers are trees, and the floor is grass.</summary>
public sealed partial class CampsiteSolver
{
    /// <summary>What is known about a cell. The first four values are the same as in the car park. A used tree is one whose tent is known.</summary>
    public enum CellType : byte
    {
        Blank = 0,
        Grass = 1,
        Tent = 2,
        Tree = 3,
        Tree_Used = 4,
    }

    /// <summary>In a hint, marks a cell that doesn't change.</summary>
    public const byte Unchanged = 255;

    /// <summary>The level of the hardest rules.</summary>
    public const int HighestLevel = 5;

    // The campsite is stored twice, by rows and by columns, as every rule is applied to both.
    private View rows = new([]);
    private View columns = new([]);

    // The rows of the solution.
    private Line[] solution = [];

    public int Width => columns.Count;

    public int Height => rows.Count;

    /// <summary>Starts with a campsite that only has the trees of the solution.</summary>
    /// <param name="solution">The solution to check hints against, row by row.</param>
    public void Setup(ReadOnlySpan<ChargeUp.CellType> solution, int[] rowNumbers, int[] columnNumbers)
    {
        (rows, columns) = (new(rowNumbers), new(columnNumbers));
        for (var y = 1; y <= Height; y++)
            rows[y].Blank = (2 << Width) - 2;
        for (var x = 1; x <= Width; x++)
            columns[x].Blank = (2 << Height) - 2;
        this.solution = new Line[solution.Length / Width];
        for (var cell = 0; cell < solution.Length; cell++)
        {
            this.solution[cell / Width].Set(2 << cell % Width, (CellType)solution[cell]);
            if (solution[cell] == ChargeUp.CellType.Charger)
                Set(cell % Width, cell / Width, CellType.Tree);
        }
    }

    /// <summary>Loads the player's board, and assigns a tree to every tent where that is certain.</summary>
    public void SetGrid(ReadOnlySpan<byte> player)
    {
        for (var cell = 0; cell < player.Length; cell++)
            Set(cell % Width, cell / Width, (CellType)(player[cell] & (byte)ChargeUp.CellType.Mask));
        Span<int> tents = stackalloc int[Height + 1];
        for (var y = 1; y <= Height; y++)
            tents[y] = rows[y].Tents;
        for (var paired = true; paired; )
        {
            paired = false;
            for (var y = Height; y > 0; y--)
            {
                for (var rest = tents[y]; rest != 0; )
                {
                    var tent = 1 << BitOperations.Log2((uint)rest);
                    rest ^= tent;
                    if (!UseOnlyTree(rows, y, tent))
                        continue;
                    tents[y] ^= tent;
                    paired = true;
                }
            }
        }
    }

    /// <summary>Finds the next step with the easiest rule that applies. Returns the new type of each cell, or <see cref="Unchanged"/>.
    /// Null if there is nothing to find.</summary>
    public byte[]? ComputeMove(int maxLevel)
    {
        var (before, beforeInColumns) = (rows, columns);
        for (var level = 0; level <= maxLevel; level++)
        {
            (rows, columns) = (before.Copy(), beforeInColumns.Copy());
            var (steps, score) = (0, 0);
            var found = solveRows(level, ref steps, ref score, true) || solveColumns(level, ref steps, ref score, true);
            if (GoneWrong())
            {
                // The player's mistakes have led to a wrong result, so use the solution instead.
                (rows, columns) = (before.Copy(), beforeInColumns.Copy());
                found = solveUsingSolution();
            }
            if (found)
                return Changes(before);
        }
        return null;
    }

    /// <summary>Finds everything that the easiest rule gives: the cells without a tree next to them, which are grass.</summary>
    public byte[]? ComputeQuick()
    {
        var before = rows.Copy();
        var (steps, score) = (0, 0);
        solveRows(0, ref steps, ref score, false);
        solveColumns(0, ref steps, ref score, false);
        return GoneWrong() ? null : Changes(before);
    }

    /// <summary>Solves as far as possible with the rules up to this level. The number of steps and their total score rate the puzzle.</summary>
    public bool Solve(int maxLevel, out int steps, out int score)
    {
        (steps, score) = (0, 0);
        for (var level = 1; level <= Math.Clamp(maxLevel, 1, HighestLevel); level++)
        {
            (rows.Exhausted, columns.Exhausted) = (0, 0);
            for (var changed = true; changed && !Completed(); )
                changed = solveRows(level, ref steps, ref score, false) || solveColumns(level, ref steps, ref score, false);
        }
        return Completed() && !GoneWrong();
    }

    /// <summary>Whether every cell is known, every line has the right number of tents, and every tree has its tent.</summary>
    public bool Completed() => rows.IsCompleted && columns.IsCompleted;

    /// <summary>Whether a line has too many tents, or a cell contradicts the solution.</summary>
    public bool GoneWrong()
    {
        if (rows.IsOverfull || columns.IsOverfull)
            return true;
        for (var y = 0; y < solution.Length; y++)
            if ((rows[y + 1].Tents & ~solution[y].Tents | rows[y + 1].Grass & ~solution[y].Grass) != 0)
                return true;
        return false;
    }

    private void Set(int x, int y, CellType type) => Set(rows, y + 1, 2 << x, type);

    /// <summary>Sets the type of some cells in a line.</summary>
    private void Set(View view, int line, int cells, CellType type)
    {
        var crossing = view == rows ? columns : rows;
        view.Set(line, cells, type);
        for (; cells != 0; cells &= cells - 1)
            crossing.Set(BitOperations.TrailingZeroCount(cells), 1 << line, type);
    }

    private byte[] Changes(View before)
    {
        var changes = new byte[Width * Height];
        for (var cell = 0; cell < changes.Length; cell++)
        {
            var (line, bit) = (cell / Width + 1, 2 << cell % Width);
            var type = rows[line].TypeOf(bit);
            changes[cell] = type == before[line].TypeOf(bit) ? Unchanged : (byte)(type == CellType.Tree_Used ? CellType.Tree : type);
        }
        return changes;
    }
}
