using System.Numerics;

namespace Gridwise.Rules.ChargeUp;

/// <summary>The rules, each for one line of a view and the lines before and after it.</summary>
public sealed partial class CampsiteSolver
{
    private bool solveRows(int maxLevel, ref int steps, ref int score, bool stopOnSuccess)
    {
        var changed = false;
        for (var y = 1; y <= Height && !(changed && stopOnSuccess); y++) changed |= solveLine(maxLevel, ref steps, ref score, rows, y);
        return changed;
    }

    private bool solveColumns(int maxLevel, ref int steps, ref int score, bool stopOnSuccess)
    {
        var changed = false;
        for (var x = Width; x > 0 && !(changed && stopOnSuccess); x--) changed |= solveLine(maxLevel, ref steps, ref score, columns, x);
        return changed;
    }

    /// <summary>Applies the easiest rule that finds anything in a line.</summary>
    private bool solveLine(int maxLevel, ref int steps, ref int score, View view, int line)
    {
        var points =
            grassOpenArea(view, line) ? 1 :
            maxLevel < 1 ? 0 :
            grassLine(view, line) ? 1 :
            addTents(view, line) || grassAroundUsedTrees(view, line) ? 2 :
            maxLevel < 2 ? 0 :
            grassAroundTents(view, line) ? 3 :
            maxLevel < 3 ? 0 :
            addTentsToUnusedTrees(view, line) ? 4 :
            maxLevel < 4 ? 0 :
            grassOverlappingNonTents(view, line) ? 8 :
            maxLevel < 5 ? 0 :
            grassTentNonTent(view, line) ? 12 : 0;
        if (points == 0) return false;
        steps++;
        score += points;
        return true;
    }

    /// <summary>No tent stands far from all trees.</summary>
    private bool grassOpenArea(View view, int line) => MakeGrass(view, line, ~(view[line - 1].Trees | view[line + 1].Trees | Beside(view[line].Trees)));

    /// <summary>A line that has its tents is grass otherwise.</summary>
    private bool grassLine(View view, int line) => view.TentsMissing(line) == 0 && MakeGrass(view, line, view[line].Blank);

    /// <summary>A line that needs every open cell has tents on them all. Those whose tree is certain are pitched.</summary>
    private bool addTents(View view, int line)
    {
        var blank = view[line].Blank;
        return blank != 0 && view.TentsMissing(line) == BitOperations.PopCount((uint)blank) && PitchAtOnlyTrees(view, line, blank);
    }

    /// <summary>A tree that has its tent needs no other: its neighbours in the line are grass when no other tree stands beside them.</summary>
    private bool grassAroundUsedTrees(View view, int line)
    {
        var trees = view[line].Trees;
        var used = trees & ~view[line].UnusedTrees;
        return MakeGrass(view, line, (used >> 1 & ~(trees << 1) | used << 1 & ~(trees >> 1)) & ~(view[line - 1].Trees | view[line + 1].Trees));
    }

    /// <summary>Tents never touch, not even at their corners.</summary>
    private bool grassAroundTents(View view, int line)
    {
        var tents = view[line - 1].Tents | view[line].Tents | view[line + 1].Tents;
        return MakeGrass(view, line, tents | Beside(tents));
    }

    /// <summary>A tree with one open cell beside it, and no tent, has its tent there.</summary>
    private bool addTentsToUnusedTrees(View view, int line)
    {
        var changed = false;
        for (var trees = view[line].UnusedTrees; trees != 0;)
        {
            var tree = 1 << BitOperations.Log2((uint)trees);
            trees ^= tree;
            if (((view[line - 1].Tents | view[line + 1].Tents | Beside(view[line].Tents)) & tree) != 0) continue;
            if (OnlyNeighbour(tree, view[line - 1].Blank, view[line].Blank, view[line + 1].Blank) is not { Cell: > 0 } tent) continue;
            Set(view, line, tree, CellType.Tree_Used);
            Set(view, line + tent.Step, tent.Cell, CellType.Tent);
            changed = true;
        }
        return changed;
    }

    /// <summary>A tree whose tent stands on one of two sides that meet at a corner: the cell in that corner touches both, so it is grass.</summary>
    private bool grassOverlappingNonTents(View view, int line)
    {
        var (before, after, left, right) = (view[line - 1].Blank, view[line + 1].Blank, view[line].Blank << 1, view[line].Blank >> 1);
        var trees = view[line].UnusedTrees & (before ^ after) & (left ^ right);
        return MakeGrass(view, line - 1, Corner(trees & before)) | MakeGrass(view, line + 1, Corner(trees & after));

        int Corner(int tree) => (tree & left) >> 1 | (tree & right) << 1;
    }

    /// <summary>Tries all ways to pitch the tents a line still needs. What they have in common is certain.</summary>
    private bool grassTentNonTent(View view, int line)
    {
        const int mostTents = 6;
        var missing = view.TentsMissing(line);
        if (missing is < 1 or > mostTents) return false;
        var pitches = new Pitches(view[line].Blank, view[line - 1].UnusedTrees | view[line + 1].UnusedTrees, view[line].UnusedTrees);
        pitches.Try(missing, 2, 0, 0);
        return pitches.Any &&
            PitchAtOnlyTrees(view, line, pitches.Tents) | MakeGrass(view, line, pitches.Beside) |
            MakeGrass(view, line - 1, pitches.Around) | MakeGrass(view, line + 1, pitches.Around);
    }

    /// <summary>The last row with anything open gets all of it from the solution.</summary>
    private bool solveUsingSolution()
    {
        for (var y = Height - 1; y >= 0; y--)
        {
            var changed = false;
            for (var x = 0; x < Width; x++)
            {
                var type = solution[y].TypeOf(2 << x);
                if ((rows[y + 1].Blank & 2 << x) == 0 || type is not (CellType.Grass or CellType.Tent)) continue;
                Set(x, y, type);
                changed = true;
            }
            if (changed) return true;
        }
        return false;
    }

    private bool MakeGrass(View view, int line, int cells)
    {
        cells &= view[line].Blank;
        if (cells != 0) Set(view, line, cells, CellType.Grass);
        return cells != 0;
    }

    /// <summary>Pitches tents on those of some open cells that have one unused tree beside them.</summary>
    private bool PitchAtOnlyTrees(View view, int line, int cells)
    {
        var pitched = false;
        for (; cells != 0; cells &= cells - 1)
        {
            var cell = cells & -cells;
            if (!UseOnlyTree(view, line, cell)) continue;
            Set(view, line, cell, CellType.Tent);
            pitched = true;
        }
        return pitched;
    }

    /// <summary>Uses up the one unused tree beside a cell; false when there are none or several.</summary>
    private bool UseOnlyTree(View view, int line, int cell)
    {
        if (OnlyNeighbour(cell, view[line - 1].UnusedTrees, view[line].UnusedTrees, view[line + 1].UnusedTrees) is not { Cell: > 0 } tree) return false;
        Set(view, line + tree.Step, tree.Cell, CellType.Tree_Used);
        return true;
    }

    /// <summary>The one neighbour of a cell that is among some cells of the line before, its own and the next: the step to its line, and its bit. No bit when there are none or several.</summary>
    private static (int Step, int Cell) OnlyNeighbour(int cell, int before, int here, int after)
    {
        (before, here, after) = (before & cell, here & Beside(cell), after & cell);
        if (BitOperations.PopCount((uint)before) + BitOperations.PopCount((uint)here) + BitOperations.PopCount((uint)after) != 1) return default;
        return before != 0 ? (-1, before) : after != 0 ? (1, after) : (0, here);
    }

    private static int Beside(int cells) => cells << 1 | cells >> 1;
}
