using System.Numerics;

namespace Gridwise.Rules.ChargeUp;

/// <summary>The solver's rules. Each works on one row or column, and the lines before and after it.</summary>
public sealed partial class CampsiteSolver
{
    private bool solveRows(int maxLevel, ref int steps, ref int score, bool stopOnSuccess)
    {
        var changed = false;
        for (var y = 1; y <= Height && !(changed && stopOnSuccess); y++)
            changed |= solveLine(maxLevel, ref steps, ref score, rows, y);
        return changed;
    }

    private bool solveColumns(int maxLevel, ref int steps, ref int score, bool stopOnSuccess)
    {
        var changed = false;
        for (var x = Width; x > 0 && !(changed && stopOnSuccess); x--)
            changed |= solveLine(maxLevel, ref steps, ref score, columns, x);
        return changed;
    }

    /// <summary>Applies the easiest rule that finds something in a line.</summary>
    private bool solveLine(int maxLevel, ref int steps, ref int score, View view, int line)
    {
        if ((view.Exhausted & 1 << line) != 0)
            return false;
        var points =
            grassOpenArea(view, line) ? 1
            : maxLevel < 1 ? 0
            : grassLine(view, line) ? 1
            : addTents(view, line) || grassAroundUsedTrees(view, line) ? 2
            : maxLevel < 2 ? 0
            : grassAroundTents(view, line) ? 3
            : maxLevel < 3 ? 0
            : addTentsToUnusedTrees(view, line) ? 4
            : maxLevel < 4 ? 0
            : grassOverlappingNonTents(view, line) ? 8
            : maxLevel < 5 ? 0
            : grassTentNonTent(view, line) ? 12
            : 0;
        if (points == 0)
        {
            view.Exhausted |= 1 << line;
            return false;
        }
        steps++;
        score += points;
        return true;
    }

    /// <summary>Cells without a tree next to them are grass.</summary>
    private bool grassOpenArea(View view, int line) => MakeGrass(view, line, ~(view[line - 1].Trees | view[line + 1].Trees | Beside(view[line].Trees)));

    /// <summary>If a line has all its tents, its other cells are grass.</summary>
    private bool grassLine(View view, int line) => view.TentsMissing(line) == 0 && MakeGrass(view, line, view[line].Blank);

    /// <summary>If a line needs as many tents as it has blank cells, these all get one. Only places those tents whose tree is certain.</summary>
    private bool addTents(View view, int line)
    {
        var blank = view[line].Blank;
        return blank != 0 && view.TentsMissing(line) == BitOperations.PopCount((uint)blank) && PitchAtOnlyTrees(view, line, blank);
    }

    /// <summary>A tree that already has its tent needs no other, so its neighbours in the line are grass, unless they are next to another tree.</summary>
    private bool grassAroundUsedTrees(View view, int line)
    {
        var trees = view[line].Trees;
        var used = trees & ~view[line].UnusedTrees;
        return MakeGrass(view, line, (used >> 1 & ~(trees << 1) | used << 1 & ~(trees >> 1)) & ~(view[line - 1].Trees | view[line + 1].Trees));
    }

    /// <summary>Tents never touch, not even diagonally, so all cells around them are grass.</summary>
    private bool grassAroundTents(View view, int line)
    {
        var tents = view[line - 1].Tents | view[line].Tents | view[line + 1].Tents;
        return MakeGrass(view, line, tents | Beside(tents));
    }

    /// <summary>If an unused tree has only one blank cell next to it, its tent is there.</summary>
    private bool addTentsToUnusedTrees(View view, int line)
    {
        var changed = false;
        for (var trees = view[line].UnusedTrees; trees != 0; )
        {
            var tree = 1 << BitOperations.Log2((uint)trees);
            trees ^= tree;
            if (((view[line - 1].Tents | view[line + 1].Tents | Beside(view[line].Tents)) & tree) != 0)
                continue;
            if (OnlyNeighbour(tree, view[line - 1].Blank, view[line].Blank, view[line + 1].Blank) is not { Cell: > 0 } tent)
                continue;
            Set(view, line, tree, CellType.Tree_Used);
            Set(view, line + tent.Step, tent.Cell, CellType.Tent);
            changed = true;
        }
        return changed;
    }

    /// <summary>If a tree's tent must be on one of two adjacent sides, the cell diagonally between them touches both, so it is grass.</summary>
    private bool grassOverlappingNonTents(View view, int line)
    {
        var (before, after, left, right) = (view[line - 1].Blank, view[line + 1].Blank, view[line].Blank << 1, view[line].Blank >> 1);
        var trees = view[line].UnusedTrees & (before ^ after) & (left ^ right);
        return MakeGrass(view, line - 1, Corner(trees & before)) | MakeGrass(view, line + 1, Corner(trees & after));

        int Corner(int tree) => (tree & left) >> 1 | (tree & right) << 1;
    }

    /// <summary>Tries all ways to place the missing tents in a line, and keeps what they have in common.</summary>
    private bool grassTentNonTent(View view, int line)
    {
        const int mostTents = 6;
        var missing = view.TentsMissing(line);
        if (missing is < 1 or > mostTents)
            return false;
        var pitches = new Pitches(view[line].Blank, view[line - 1].UnusedTrees | view[line + 1].UnusedTrees, view[line].UnusedTrees);
        pitches.Try(missing, 2, 0, 0);
        return pitches.Any
            && PitchAtOnlyTrees(view, line, pitches.Tents)
                | MakeGrass(view, line, pitches.Beside)
                | MakeGrass(view, line - 1, pitches.Around)
                | MakeGrass(view, line + 1, pitches.Around);
    }

    /// <summary>Fills the last row with blank cells from the solution.</summary>
    private bool solveUsingSolution()
    {
        for (var y = Height - 1; y >= 0; y--)
        {
            var changed = false;
            for (var x = 0; x < Width; x++)
            {
                var type = solution[y].TypeOf(2 << x);
                if ((rows[y + 1].Blank & 2 << x) == 0 || type is not (CellType.Grass or CellType.Tent))
                    continue;
                Set(x, y, type);
                changed = true;
            }
            if (changed)
                return true;
        }
        return false;
    }

    private bool MakeGrass(View view, int line, int cells)
    {
        cells &= view[line].Blank;
        if (cells != 0)
            Set(view, line, cells, CellType.Grass);
        return cells != 0;
    }

    /// <summary>Places tents on those of the given cells that have exactly one unused tree next to them.</summary>
    private bool PitchAtOnlyTrees(View view, int line, int cells)
    {
        var pitched = false;
        for (; cells != 0; cells &= cells - 1)
        {
            var cell = cells & -cells;
            if (!UseOnlyTree(view, line, cell))
                continue;
            Set(view, line, cell, CellType.Tent);
            pitched = true;
        }
        return pitched;
    }

    /// <summary>Marks the only unused tree next to a cell as used. False if there are none or several.</summary>
    private bool UseOnlyTree(View view, int line, int cell)
    {
        if (OnlyNeighbour(cell, view[line - 1].UnusedTrees, view[line].UnusedTrees, view[line + 1].UnusedTrees) is not { Cell: > 0 } tree)
            return false;
        Set(view, line + tree.Step, tree.Cell, CellType.Tree_Used);
        return true;
    }

    /// <summary>The only neighbour of a cell among the given cells of its own line and the lines before and after: the step to that line, and the cell's bit.
    /// The bit is 0 if there are none or several.</summary>
    private static (int Step, int Cell) OnlyNeighbour(int cell, int before, int here, int after)
    {
        (before, here, after) = (before & cell, here & Beside(cell), after & cell);
        if (BitOperations.PopCount((uint)before) + BitOperations.PopCount((uint)here) + BitOperations.PopCount((uint)after) != 1)
            return default;
        return before != 0 ? (-1, before)
            : after != 0 ? (1, after)
            : (0, here);
    }

    private static int Beside(int cells) => cells << 1 | cells >> 1;
}
