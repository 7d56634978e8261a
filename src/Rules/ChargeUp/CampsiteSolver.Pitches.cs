namespace Gridwise.Rules.ChargeUp;

public sealed partial class CampsiteSolver
{
    /// <summary>Goes through all ways to pitch tents in a line, and keeps what they have in common.</summary>
    /// <param name="blank">Where tents can stand.</param>
    /// <param name="treesAcross">Where an unused tree stands in the line before or after. It serves that cell alone.</param>
    /// <param name="trees">The unused trees of the line, which can serve both their neighbours.</param>
    private struct Pitches(int blank, int treesAcross, int trees)
    {
        public bool Any { get; private set; }

        /// <summary>Cells that always have a tent.</summary>
        public int Tents { get; private set; } = -1;

        /// <summary>Cells that always lie next to one.</summary>
        public int Beside { get; private set; } = -1;

        /// <summary>Cells that always have one or lie next to one, which matters to the lines before and after.</summary>
        public int Around { get; private set; } = -1;

        /// <summary>Pitches so many more tents, from a cell on.</summary>
        /// <param name="taken">The tree that the tent before has taken from the next one.</param>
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
            for (var cell = from; cell <= blank; cell <<= 1)
            {
                if ((blank & cell) == 0) continue;
                if (((treesAcross & cell) | (trees & ~taken & cell >> 1)) != 0) Try(missing - 1, cell << 2, pitched | cell, 0);
                else if ((trees & cell << 1) != 0) Try(missing - 1, cell << 2, pitched | cell, cell << 1);
            }
        }
    }
}
