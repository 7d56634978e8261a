namespace Gridwise.Rules.ChargeUp;

public sealed partial class CampsiteSolver
{
    /// <summary>Tries all ways to place the missing tents in a line, and records what all of them have in common. Sets of cells are bits.</summary>
    /// <param name="blank">The cells where tents can be placed.</param>
    /// <param name="treesAcross">The cells with an unused tree in the line before or after. Such a tree can only be used by the tent in that cell.</param>
    /// <param name="trees">The unused trees in the line, which can be used by a tent on either side.</param>
    private struct Pitches(int blank, int treesAcross, int trees)
    {
        public bool Any { get; private set; }

        /// <summary>The cells that have a tent in every case.</summary>
        public int Tents { get; private set; } = -1;

        /// <summary>The cells that are next to a tent in every case.</summary>
        public int Beside { get; private set; } = -1;

        /// <summary>The cells that have a tent or are next to one in every case. In the lines before and after, these must be grass.</summary>
        public int Around { get; private set; } = -1;

        /// <summary>Places the remaining tents, starting at this cell.</summary>
        /// <param name="taken">The tree used by the previous tent, which the next one can't use.</param>
        public void Try(int missing, int from, int pitched, int taken)
        {
            if (missing == 0)
            {
                Any = true;
                Tents &= pitched;
                Beside &= CampsiteSolver.Beside(pitched);
                Around &= CampsiteSolver.Beside(pitched) | pitched;
                return;
            }
            for (var rest = blank & ~(from - 1); rest != 0; rest &= rest - 1)
            {
                var cell = rest & -rest;
                if (((treesAcross & cell) | (trees & ~taken & cell >> 1)) != 0)
                    Try(missing - 1, cell << 2, pitched | cell, 0);
                else if ((trees & cell << 1) != 0)
                    Try(missing - 1, cell << 2, pitched | cell, cell << 1);
            }
        }
    }
}
