/*
 * Splits a line into its stretches of blank cells and records whether each end is closed off, so
 * that rules can compare clues with the room available.
 */
namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    public static partial class Helper
    {
        /// <summary>A sequence of blank cells. An end is terminated if it is at a cross or at the end of the line.</summary>
        public sealed class PCgap
        {
            /// <summary>
            /// Both indices are inclusive, so a gap from 2 to 4 has size 3.
            /// </summary>
            public int startIndex = -1;
            public int endIndex = -1;
            public int size;
            public bool terminated_start;
            public bool terminated_end;
        }

        public static List<PCgap> FindGaps(List<PCpixel> pixels, bool onlyTerminated)
        {
            var gaps = new List<PCgap>();
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                if (!pixels[cell].Blank)
                    continue;
                // A filled neighbour leaves the end open, since its run might extend into the gap.
                var gap = new PCgap { startIndex = cell, terminated_start = cell == 0 || pixels[cell - 1].Crossed };
                // This stops on the first cell after the gap, which the outer loop then skips;
                // nothing is lost, as that cell isn't blank.
                while (cell < pixels.Count && pixels[cell].Blank)
                    cell++;
                gap.endIndex = cell - 1;
                gap.size = cell - gap.startIndex;
                gap.terminated_end = cell == pixels.Count || pixels[cell].Crossed;
                if (!onlyTerminated || (gap.terminated_start && gap.terminated_end))
                    gaps.Add(gap);
            }
            return gaps;
        }
    }
}
