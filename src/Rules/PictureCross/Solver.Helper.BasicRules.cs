/*
 * Deduces crosses and fills for one picture-cross line from its cells, clues and the runs already
 * matched to clues. A rule first checks whether it applies, then changes cells, mostly through the
 * shared cross and fill helpers, whose counts of changed cells become the score. Deduce tries the
 * rules in table order and moves on when a score is 0, so a rule that returns 0 must have left the
 * cells as they were. Target picks the real cells or a copy, so it has to come before the first
 * write. A run's End is exclusive, while the helpers take an inclusive last cell.
 */
namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    // Each rule returns the score of its deduction, which is a weight for every changed cell. If "perform" is false, it works on a copy.
    public static partial class Helper
    {
        /// <summary>If every clue has its run, crosses the rest of the line.</summary>
        public static float DidCrossCompletedLine(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            // Runs and clues are paired by position, so the counts must agree first; a clue whose
            // run is still in two pieces makes them differ.
            if (matches.Count == 0 || matches.Count != values.Count)
                return 0;
            for (var index = matches.Count - 1; index >= 0; index--)
            {
                var run = matches[index];
                if (run.color != values[index].color || run.number != values[index].value || !IsComplete(run))
                    return 0;
            }
            return 0.2f * CrossBlanks(Target(pixels, perform), 0, pixels.Count - 1);
        }

        /// <summary>Crosses cells where the crossing line has no clue of a possible colour.</summary>
        public static float DidCrossBasedOnColorsInOtherAxis(
            List<PCmatch> matches,
            List<PCpixel> pixels,
            List<PCval> values,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            bool perform
        )
        {
            if (valuesOtherAxis is null || values.Count == 0)
                return 0;
            // The local function below captures this variable, so after the reassignment it also
            // works on the copy when nothing is to be performed.
            pixels = Target(pixels, perform);
            // The outermost filled cell at either end must have the colour of the first or last
            // clue, so cells that can't take that colour are ruled out from the edges inwards. A
            // cell reached by both walks counts once, as it is no longer blank the second time.
            var crossed = CrossUntilColor(0, 1, values[0].color) + CrossUntilColor(pixels.Count - 1, -1, values[^1].color);
            // The walks around runs are tried only if the edges gave nothing.
            if (crossed > 0)
                return 0.75f * crossed;

            for (var index = 0; index < matches.Count; index++)
            {
                var run = matches[index];
                // The neighbouring clue is known only if the run has a single candidate clue and
                // its full length; a matched of -1 can't be used as an index either.
                if (run.matched == -1 || run.number != run.value || run.possibilities.Count > 1)
                    continue;
                if (run.matched > 0)
                {
                    if (index > 0 && matches[index - 1] is var previous && previous.matched == run.matched - 1 && previous.number == previous.value)
                        continue;
                    // Going left from the run, the next filled cell must belong to the preceding
                    // clue, so that clue's colour decides which cells are ruled out.
                    crossed += CrossUntilColor(run.start - 1, -1, values[run.matched - 1].color);
                }
                if (run.matched < values.Count - 1)
                    crossed += CrossUntilColor(run.End, 1, values[run.matched + 1].color);
            }
            return 0.75f * crossed;

            int CrossUntilColor(int from, int step, int color)
            {
                var count = 0;
                for (var cell = from; cell >= 0 && cell < pixels.Count; cell += step)
                {
                    // Beyond a filled cell, or one that could take the colour, nothing follows for
                    // the cells further on. Crossed cells don't stop the walk unless the colour is
                    // possible there, and they add 0 to the count.
                    if (pixels[cell].Filled || Matcher.doesContainColor(color, valuesOtherAxis[cell]))
                        break;
                    count += CrossBlanks(pixels, cell, cell);
                }
                return count;
            }
        }

        /// <summary>Crosses all cells of an empty line.</summary>
        public static float DidCross(List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            // An empty line is given as a first clue of 0, not as an empty list.
            if (values.Count == 0 || values[0].value != 0)
                return 0;
            var crossed = 0;
            foreach (var pixel in Target(pixels, perform))
            {
                // Only crossed cells are skipped, so filled cells are crossed and counted too,
                // unlike in CrossBlanks.
                if (pixel.Crossed)
                    continue;
                pixel.Crossed = true;
                crossed++;
            }
            return 0.1f * crossed;
        }

        /// <summary>
        /// Relies on the clues' struck flags instead of the runs. The count is tested first because
        /// Exists is false for an empty list, which would otherwise cross the whole line.
        /// </summary>
        public static float DidCrossCompleted(List<PCpixel> pixels, List<PCval> values, bool perform) =>
            values.Count == 0 || values.Exists(clue => !clue.struck) ? 0 : 0.2f * CrossBlanks(Target(pixels, perform), 0, pixels.Count - 1);

        /// <summary>Crosses the cells on both sides of a complete run, unless the next clue has another colour.</summary>
        public static float DidCrossCompletedMatches(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            pixels = Target(pixels, perform);
            var crossed = 0;
            foreach (var run in matches)
            {
                // The run's clue is certain here, so it is passed as both the first and the last
                // candidate.
                if (IsComplete(run))
                    crossed += CrossBeside(pixels, values, run, run.matched, run.matched);
            }
            return 0.5f * crossed;
        }

        public static float DidCrossBetweenConsecutiveMatches_Basic(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            pixels = Target(pixels, perform);
            var crossed = 0;
            for (var index = 0; index < matches.Count; index++)
            {
                var run = matches[index];
                if (!IsComplete(run))
                    continue;
                // No clue comes before the first one, so every blank cell ahead of its run is
                // ruled out. For a run that starts at cell 0 the range is 0 to -1, which is empty.
                if (run.matched == 0)
                    crossed += CrossBlanks(pixels, 0, run.start - 1);
                if (run.matched == values.Count - 1)
                    crossed += CrossBlanks(pixels, run.End, pixels.Count - 1);
                if (index + 1 < matches.Count && IsComplete(matches[index + 1]) && matches[index + 1].matched == run.matched + 1)
                {
                    crossed += CrossBlanks(pixels, run.End, matches[index + 1].start - 2);
                }
            }
            return crossed;
        }

        /// <summary>Fills the whole line if its only clue is that long.</summary>
        public static float DidFill(List<PCpixel> pixels, List<PCval> values, bool perform) =>
            values.Count == 0 || values[0].value != pixels.Count ? 0 : 0.1f * FillAll(Target(pixels, perform), 0, pixels.Count - 1, values[0].color);

        /// <summary>Fills the cells in the middle that a single clue always covers.</summary>
        public static float DidFillOverlaps_Basic(List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count != 1)
                return 0;
            var (start, end) = TrimmedBounds(pixels);
            // If crosses were trimmed off and a filled cell remains between the bounds, this rule
            // steps aside, and DidFillOverlaps_Advanced, which has no such test, can handle the
            // line at a higher score.
            if ((start > 0 || end < pixels.Count) && pixels.FindIndex(start, end - start, pixel => pixel.Filled) >= 0)
                return 0;
            return 0.75f * FillOverlaps(Target(pixels, perform), values, start, end);
        }

        /// <summary>Fills the cells that a clue covers both if all clues are packed to the left and if they are packed to the right.</summary>
        public static float DidFillOverlaps_Advanced(List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            var (start, end) = TrimmedBounds(pixels);
            return 1.25f * FillOverlaps(Target(pixels, perform), values, start, end);
        }

        /// <summary>Extends a run at the line's edge to its full length.</summary>
        public static float DidCompleteStartEndValues(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (matches.Count == 0 || values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            var (start, end) = TrimmedBounds(pixels);
            var filled = 0;
            // The run can't grow towards the edge, so its missing cells must lie on the inner
            // side. With start 2 and a clue of 4, cells 2 to 5 are filled; the cells already
            // filled there don't count.
            if (matches[0] is { matched: 0, strike: false } first && first.start == start)
                filled += FillAll(pixels, start, Math.Min(start + first.value, end) - 1, first.color);
            if (matches[^1] is { matched: not -1, strike: false } last && last.End == end)
                filled += FillAll(pixels, Math.Max(end - last.value, start), end - 1, last.color);
            return 1.25f * filled;
        }

        /// <summary>Joins two runs that belong to the same clue.</summary>
        public static float DidLinkSameMatches(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            pixels = Target(pixels, perform);
            var filled = 0;
            for (var index = 1; index < matches.Count; index++)
            {
                var run = matches[index - 1];
                // Two unmatched runs both have -1, which would look like the same clue without the
                // first test.
                if (run.matched != -1 && run.matched == matches[index].matched)
                    filled += FillBlanks(pixels, run.End, matches[index].start - 1, run.color);
            }
            return 2.25f * filled;
        }

        /// <summary>
        /// With perform set, the caller's own list is returned and its cells change in place. The
        /// copy has new cell objects, so a rule can count its changes there without touching the
        /// line.
        /// </summary>
        private static List<PCpixel> Target(List<PCpixel> pixels, bool perform) => perform ? pixels : Copy(pixels);

        /// <summary>
        /// Callers use matched as an index into the clues, so strike alone isn't enough.
        /// </summary>
        private static bool IsComplete(PCmatch run) => run.strike && run.matched != -1;

        /// <summary>The bounds of the line without the crosses at both ends. At least one cell is left.</summary>
        private static (int Start, int End) TrimmedBounds(List<PCpixel> pixels)
        {
            // The end is exclusive. Both loops stop at the last remaining cell, so a fully crossed
            // line of 5 gives 4 and 5.
            int start = 0;
            int end = pixels.Count;
            while (start < pixels.Count - 1 && pixels[start].Crossed)
                start++;
            while (end - 1 > start && pixels[end - 1].Crossed)
                end--;
            return (start, end);
        }

        /// <summary>
        /// Clues 4 and 3 of one colour in 10 cells lie at 0-3 and 5-7 when packed left, and at 2-5
        /// and 7-9 when packed right. Cells 2, 3 and 7 have the same clue both times, so three
        /// cells are filled, less those filled before.
        /// </summary>
        private static int FillOverlaps(List<PCpixel> pixels, List<PCval> values, int start, int end)
        {
            Span<int> clueAt = stackalloc int[pixels.Count];
            // The contents of stackalloc memory aren't guaranteed, and 0 has to mean that no clue
            // covers the cell; clues are therefore stored as index + 1.
            clueAt.Clear();
            var position = start;
            for (var clue = 0; clue < values.Count && position < end; clue++)
            {
                for (var length = values[clue].value; length > 0 && position < end; length--)
                    clueAt[position++] = clue + 1;
                // Runs of one colour need a cell between them, while runs of different colours may
                // touch.
                if (HaveSameColor(values, clue, clue + 1))
                    position++;
            }

            var filled = 0;
            position = end;
            // This pass may go below start, but those cells still hold 0 from the first pass and
            // so never match a clue.
            for (var clue = values.Count - 1; clue >= 0 && position >= 1; clue--)
            {
                for (var length = values[clue].value; length > 0 && position > 0; length--)
                {
                    position--;
                    if (clueAt[position] == clue + 1)
                        filled += FillAll(pixels, position, position, values[clue].color);
                }
                if (HaveSameColor(values, clue, clue - 1))
                    position--;
            }
            return filled;
        }

        /// <summary>
        /// A neighbour outside the list gives false, so no gap is reserved beyond the first or last
        /// clue.
        /// </summary>
        private static bool HaveSameColor(List<PCval> values, int clue, int neighbour) =>
            neighbour >= 0 && neighbour < values.Count && values[clue].color == values[neighbour].color;

        /// <summary>Crosses the blank cells in a range, and returns how many there were.</summary>
        private static int CrossBlanks(List<PCpixel> pixels, int first, int last)
        {
            var crossed = 0;
            // The range is clamped to the line, so callers may pass -1 or the cell count for a
            // neighbour that doesn't exist.
            for (var cell = Math.Max(first, 0); cell <= last && cell < pixels.Count; cell++)
            {
                if (!pixels[cell].Blank)
                    continue;
                pixels[cell].Crossed = true;
                crossed++;
            }
            return crossed;
        }

        /// <summary>Crosses the cells next to a run, if it can only belong to one of these clues and no run of another colour may touch it.</summary>
        private static int CrossBeside(List<PCpixel> pixels, List<PCval> values, PCmatch run, int firstClue, int lastClue)
        {
            var crossed = 0;
            // With clue colours 1, 1, 2 and a run of the middle clue, the cell before it is
            // crossed, but the cell after it stays blank because the run of colour 2 may start
            // there.
            if (!run.terminated_start && (firstClue == 0 || values[firstClue - 1].color == run.color))
                crossed += CrossBlanks(pixels, run.start - 1, run.start - 1);
            if (!run.terminated_end && (lastClue == values.Count - 1 || values[lastClue + 1].color == run.color))
                crossed += CrossBlanks(pixels, run.End, run.End);
            return crossed;
        }

        private static int FillBlanks(List<PCpixel> pixels, int first, int last, int color)
        {
            var filled = 0;
            for (var cell = Math.Max(first, 0); cell <= last && cell < pixels.Count; cell++)
            {
                // Crosses within the range are kept, unlike in FillAll.
                if (!pixels[cell].Blank)
                    continue;
                pixels[cell].Color = (byte)color;
                filled++;
            }
            return filled;
        }

        /// <summary>Fills all cells in a range that aren't filled, even if they are crossed. Returns how many there were.</summary>
        private static int FillAll(List<PCpixel> pixels, int first, int last, int color)
        {
            var filled = 0;
            for (var cell = Math.Max(first, 0); cell <= last && cell < pixels.Count; cell++)
            {
                // A filled cell keeps its colour, even if it differs from the given one, and isn't
                // counted.
                if (pixels[cell].Filled)
                    continue;
                pixels[cell].Color = (byte)color;
                filled++;
            }
            return filled;
        }
    }
}
