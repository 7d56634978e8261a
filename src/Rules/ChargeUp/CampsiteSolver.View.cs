using System.Numerics;

namespace Gridwise.Rules.ChargeUp;

public sealed partial class CampsiteSolver
{
    /// <summary>The cells of a row or column as bits, starting with bit 1. A cell that is in no set is grass, and so is everything outside the board.</summary>
    private struct Line
    {
        public int Blank;
        public int Tents;
        public int Trees;
        public int UnusedTrees;

        public readonly int Grass => ~(Blank | Tents | Trees);

        public void Set(int cells, CellType type)
        {
            Blank = type == CellType.Blank ? Blank | cells : Blank & ~cells;
            Tents = type == CellType.Tent ? Tents | cells : Tents & ~cells;
            Trees = type is CellType.Tree or CellType.Tree_Used ? Trees | cells : Trees & ~cells;
            UnusedTrees = type == CellType.Tree ? UnusedTrees | cells : UnusedTrees & ~cells;
        }

        public readonly CellType TypeOf(int cell) =>
            (Blank & cell) != 0 ? CellType.Blank
            : (Tents & cell) != 0 ? CellType.Tent
            : (UnusedTrees & cell) != 0 ? CellType.Tree
            : (Trees & cell) != 0 ? CellType.Tree_Used
            : CellType.Grass;
    }

    /// <summary>All rows or all columns of the campsite, numbered from 1, with their numbers of tents.</summary>
    private sealed class View(int[] tentCounts)
    {
        private Line[] lines = new Line[tentCounts.Length + 2];

        /// <summary>The lines, as bits, where the rules find nothing until that line or one beside it changes.</summary>
        public int Exhausted { get; set; }

        public int Count => tentCounts.Length;

        public ref Line this[int line] => ref lines[line];

        public bool IsCompleted
        {
            get
            {
                for (var line = 1; line <= Count; line++)
                    if ((lines[line].Blank | lines[line].UnusedTrees) != 0 || TentsMissing(line) != 0)
                        return false;
                return true;
            }
        }

        public bool IsOverfull
        {
            get
            {
                for (var line = 1; line <= Count; line++)
                    if (TentsMissing(line) < 0)
                        return true;
                return false;
            }
        }

        public int TentsMissing(int line) => tentCounts[line - 1] - BitOperations.PopCount((uint)lines[line].Tents);

        public void Set(int line, int cells, CellType type)
        {
            lines[line].Set(cells, type);
            Exhausted &= ~(7 << line - 1);
        }

        public View Copy() => new(tentCounts) { lines = [.. lines] };
    }
}
