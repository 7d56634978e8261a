/*
 * Deduces crosses and filled cells from the clues of a line and the runs found in it. Each public
 * rule works on the list that Target returns for perform, and its result is a weight times the
 * number of cells it marked, so 0 means that it found nothing. The runs must be up to date and
 * linked beforehand, because the rules use their matched and possibilities as indices into the
 * clues. The overlap rule packs the clues twice over one shared span of marks, while the extension
 * rule hands each run to one of two helpers, depending on whether its clue is known.
 */
namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    public static partial class Helper
    {
        /// <summary>The mark of a crossed cell. Other cells have 0, or the index + 1 of the clue that covers them when all are packed to the left.</summary>
        private const int Cross = -1;

        /// <summary>This minus a clue's index is the mark of a cell that the clue covers in any case.</summary>
        private const int Sure = -2;

        /// <summary>Crosses gaps that are too small for every remaining clue.</summary>
        public static float DidFillInGapsTooSmall(List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            var smallest = int.MaxValue;
            foreach (var clue in values)
            {
                if (!clue.struck)
                    smallest = Math.Min(smallest, clue.value);
            }
            // Without a remaining clue, there is no length to compare the gaps with.
            if (smallest == int.MaxValue)
                return 0;

            pixels = Target(pixels, perform);
            var crossed = 0;
            foreach (var gap in FindGaps(pixels, onlyTerminated: true))
            {
                // With remaining clues of 3 and 5, a gap of 2 is crossed, but a gap of 3 is kept
                // because the shorter clue still fits.
                if (gap.size < smallest)
                    crossed += CrossBlanks(pixels, gap.startIndex, gap.endIndex);
            }
            return 1.75f * crossed;
        }

        /// <summary>Crosses the cells to the left that the first clue can't reach, and those to the right that the last clue can't reach.</summary>
        public static float DidAddCrossesForFirstLastValues(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            // The loop relies on this: without clues, values.Count - 1 would be -1, which is also
            // the index of an unlinked run, and values[^1] would throw.
            if (values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            var crossed = 0;
            foreach (var run in matches)
            {
                // The clue must cover the run's last cell, so it can't start before End - value.
                // With a clue of 4 and a run in cells 5 and 6, cells 0 to 2 are crossed.
                if (run.matched == 0)
                    crossed += CrossBlanks(pixels, 0, run.End - values[0].value - 1);
                // Not an alternative to the step above, since a single clue is both first and
                // last. A clue of 4 whose run starts in cell 5 can't get past cell 8, so the
                // crosses start at cell 9.
                if (run.matched == values.Count - 1)
                    crossed += CrossBlanks(pixels, run.start + values[^1].value, pixels.Count - 1);
            }
            return 1.3f * crossed;
        }

        /// <summary>Crosses the first gap if it is too small for the first remaining clue, and the last gap if it is too small for the last one.</summary>
        public static float DidAddCrossesForBeginAndEndValuesThatCantFit(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (matches.Count == 0 || values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            return 1.4f * (CrossFirstPocket(matches, pixels, values) + CrossLastPocket(matches, pixels, values));
        }

        /// <summary>If a run can't grow on one side, extends it on the other side to its full length.</summary>
        public static float DidCompleteAnyTerminatedMatches(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            var filled = 0;
            foreach (var run in matches)
            {
                // Exactly one side must be closed: with none, the direction of growth is unknown,
                // and with both, there is no room to grow.
                if (run.matched == -1 || run.terminated_start == run.terminated_end)
                    continue;
                // With a clue of 5, a run in cells 3 and 4 that is closed at its start fills cells
                // 5 to 7. With a clue of 4 and a closed end, it fills cells 1 and 2. A run of full
                // length gives an empty range.
                var length = values[run.matched].value;
                filled += run.terminated_start
                    ? FillBlanks(pixels, run.End, run.start + length - 1, run.color)
                    : FillBlanks(pixels, run.End - length, run.start - 1, run.color);
            }
            return 1.75f * filled;
        }

        /// <summary>Crosses the cells between two neighbouring clues that neither can reach.</summary>
        public static float DidCrossBetweenConsecutiveMatches_Advanced(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            var crossed = 0;
            for (var index = 1; index < matches.Count; index++)
            {
                PCmatch run = matches[index - 1];
                PCmatch next = matches[index];
                // Skips two parts of the same clue, and runs with another clue between them, which
                // may need the cells in the middle.
                if (run.matched == -1 || next.matched != run.matched + 1)
                    continue;
                // With clues of 3 and 4 and runs in cells 2 and 10, the first reaches cell 4 at
                // most and the second cell 7 at least, so cells 5 and 6 are crossed.
                crossed += CrossBlanks(pixels, run.start + values[run.matched].value, next.strike ? next.start - 1 : next.End - values[next.matched].value - 1);
            }
            return 1.8f * crossed;
        }

        /// <summary>If a run is complete whichever clue it belongs to, crosses the cells on both sides.</summary>
        public static float DidCrossCompleted_Advanced(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            var crossed = 0;
            foreach (var run in matches)
            {
                // The empty list must be excluded, because TrueForAll is true for it and Min would
                // throw.
                if (run.matched != -1 || run.possibilities.Count == 0 || !run.possibilities.TrueForAll(clue => values[clue].value == run.number))
                    continue;
                int first = run.possibilities.Min();
                int last = run.possibilities.Max();
                // Clues between the first and last possible one are checked too. Next to a clue of
                // another colour, a run needs no gap, so a cross beside it wouldn't be certain.
                if (values.GetRange(first, last - first + 1).TrueForAll(clue => clue.color == run.color))
                    crossed += CrossBeside(pixels, values, run, first, last);
            }
            return 5.5f * crossed;
        }

        /// <summary>Like the simpler overlap rules, but also takes crosses and complete runs into account.</summary>
        public static float DidFillOverlaps_ProperAdvanced(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            Span<int> marks = stackalloc int[pixels.Count];
            for (var cell = 0; cell < marks.Length; cell++)
            {
                // A filled cell of an incomplete run gets 0 like a blank one, so only crosses and
                // complete runs restrict the packing.
                var run = pixels[cell].Filled ? Matcher.GetPixelsMatchIndex(cell, matches, true) : -1;
                marks[cell] =
                    pixels[cell].Crossed ? Cross
                    : run >= 0 && matches[run].strike ? matches[run].matched + 1
                    : 0;
            }
            // PackLeft must run first, because PackRight compares its positions with the marks
            // left there. With 10 cells and clues of 4 and 3 in one colour, the runs lie in cells
            // 0 to 3 and 5 to 7, then in 2 to 5 and 7 to 9, so cells 2, 3 and 7 are sure.
            if (!PackLeft(marks, values) || !PackRight(marks, values))
                return 0;

            pixels = Target(pixels, perform);
            var filled = 0;
            for (var cell = 0; cell < marks.Length; cell++)
            {
                // Sure marks are -2 or less, and subtracting one from Sure gives the clue's index
                // again: -5 belongs to clue 3.
                if (marks[cell] <= Sure)
                    filled += FillBlanks(pixels, cell, cell, values[Sure - marks[cell]].color);
            }
            return 3.0f * filled;
        }

        /// <summary>Marks where the clues' runs are if each lies as far left as possible. False if they don't fit.</summary>
        private static bool PackLeft(Span<int> marks, List<PCval> values)
        {
            int position = 0;
            int clue = 0;
            while (position < marks.Length && clue < values.Count)
            {
                if (values[clue].struck)
                {
                    // A complete run can't move, so its clue is not packed but looked up by its
                    // own marks.
                    while (position < marks.Length && marks[position] != clue + 1)
                        position++;
                    if (position == marks.Length)
                        return false;
                    position += values[clue++].value;
                    if (clue == values.Count)
                        break;
                    if (position >= marks.Length)
                        return false;
                }
                if (marks[position] == Cross)
                {
                    position++;
                    continue;
                }
                // Counts the cells before the next cross or the end of the line. From position 0
                // with a cross in cell 2, the room is 2, so a clue of 3 tries again from cell 3.
                var room = marks[position..].IndexOf(Cross);
                if (room < 0)
                    room = marks.Length - position;
                if (room < values[clue].value)
                {
                    position += room + 1;
                    continue;
                }
                marks.Slice(position, values[clue].value).Fill(clue + 1);
                // Runs of the same colour need a gap between them, but different colours may
                // touch.
                position += values[clue].value + (HaveSameColor(values, clue, clue + 1) ? 1 : 0);
                clue++;
            }
            // If the line ends before the clues do, the caller gives up, as there is no complete
            // packing to compare with.
            return clue == values.Count;
        }

        /// <summary>Packs the runs to the right, and marks the cells as <see cref="Sure"/> that the same clue covers again.</summary>
        private static bool PackRight(Span<int> marks, List<PCval> values)
        {
            int position = marks.Length - 1;
            int clue = values.Count - 1;
            while (position >= 0 && clue >= 0)
            {
                if (values[clue].struck)
                {
                    while (position > 0 && marks[position] != clue + 1)
                        position--;
                    position -= values[clue--].value;
                    if (clue < 0)
                        break;
                    if (position < 0)
                        return false;
                }
                if (marks[position] == Cross)
                {
                    position--;
                    continue;
                }
                // LastIndexOf gives -1 without a cross, so the room then extends to cell 0. From
                // position 6 with a cross in cell 3, it is 3.
                var room = position - marks[..position].LastIndexOf(Cross);
                if (room < values[clue].value)
                {
                    position -= room + 1;
                    continue;
                }
                foreach (ref var mark in marks.Slice(position - values[clue].value + 1, values[clue].value))
                {
                    // A cell that the same clue covers in both extreme positions is covered in
                    // those between them too. A cell with another clue's mark proves nothing and
                    // keeps it.
                    if (mark == clue + 1)
                        mark = Sure - clue;
                }
                position -= values[clue].value + (HaveSameColor(values, clue, clue - 1) ? 1 : 0);
                clue--;
            }
            return true;
        }

        /// <summary>Extends a run that has little room around it to the cells that it must cover. Stops after the first run where that fills cells.</summary>
        public static float DidExtendMatchesBasedOnAvailableSpace(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform)
        {
            if (values.Count == 0)
                return 0;
            pixels = Target(pixels, perform);
            foreach (var run in matches)
            {
                if (run.strike)
                    continue;
                // A linked run has one known length and can be limited from both sides. An
                // unlinked one needs a closed side to measure from.
                var score =
                    run.matched != -1 ? ExtendLinked(matches, pixels, run, values[run.matched].value)
                    : run.terminated_start || run.terminated_end ? ExtendUnlinked(pixels, run, values)
                    : 0;
                // The other runs were found before these cells were filled, so they are not
                // examined any more.
                if (score > 0)
                    return score;
            }
            return 0;
        }

        /// <summary>
        /// The first stretch of blanks counts only if a cross ends it, since a run that starts in a
        /// filled cell there could extend into it.
        /// </summary>
        private static int CrossFirstPocket(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values)
        {
            var first = pixels.FindIndex(pixel => pixel.Blank);
            if (first < 0)
                return 0;
            var end = first;
            while (end < pixels.Count && pixels[end].Blank)
                end++;
            if (end == pixels.Count || !pixels[end].Crossed)
                return 0;

            // An incomplete run further left may be the one that belongs to this clue, so nothing
            // is concluded then. Without such a run, the comparison with null is false. Blanks in
            // cells 2 and 3 are too few for a clue of 3 and get crossed.
            var clue = values.Find(value => !value.struck);
            if (clue is null || matches.Find(run => !IsComplete(run))?.start < first || end - first >= clue.value)
                return 0;
            return CrossBlanks(pixels, first, end - 1);
        }

        /// <summary>
        /// Works like CrossFirstPocket from the other end, with the last blanks, the last remaining
        /// clue and the last incomplete run.
        /// </summary>
        private static int CrossLastPocket(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values)
        {
            var last = pixels.FindLastIndex(pixel => pixel.Blank);
            if (last < 0)
                return 0;
            var start = last;
            while (start > 0 && pixels[start - 1].Blank)
                start--;
            if (start == 0 || !pixels[start - 1].Crossed)
                return 0;

            var clue = values.FindLast(value => !value.struck);
            if (clue is null || matches.FindLast(run => !IsComplete(run))?.start > last || last - start + 1 >= clue.value)
                return 0;
            return CrossBlanks(pixels, start, last);
        }

        /// <summary>
        /// Finds how far the clue can reach on each side, then fills what it covers even when
        /// pushed against either limit. Both limits are found before any filling, which would
        /// change the blanks that the loops follow.
        /// </summary>
        private static float ExtendLinked(List<PCmatch> matches, List<PCpixel> pixels, PCmatch run, int length)
        {
            var left = run.start;
            while (left > 0 && pixels[left - 1].Blank)
                left--;
            // A cross or the edge is a firm limit. Only a filled cell can make it uncertain.
            var leftSettled = true;
            if (left > 0 && pixels[left - 1].Filled)
            {
                var neighbour = matches[Matcher.GetPixelsMatchIndex(left - 1, matches, false)];
                // An unlinked neighbour may be part of this run unless both together are too long
                // for the clue. From cell 1 to an End of 6 there are 5 cells, which is too many
                // for a clue of 4.
                leftSettled = neighbour.matched != -1 || length < run.End - neighbour.start;
                // Two runs of one colour need a blank between them, so the clue can reach one cell
                // less.
                if (neighbour.color == run.color)
                    left++;
            }

            var right = run.End - 1;
            while (right < pixels.Count - 1 && pixels[right + 1].Blank)
                right++;
            var rightSettled = true;
            if (right < pixels.Count - 1 && pixels[right + 1].Filled)
            {
                var neighbour = matches[Matcher.GetPixelsMatchIndex(right + 1, matches, false)];
                // The same test on the right, measured from the run's start to the neighbour's
                // end.
                rightSettled = neighbour.matched != -1 || length < neighbour.End - run.start;
                if (neighbour.color == run.color)
                    right--;
            }

            var filled = 0;
            // With left at 2, a clue of 5 ends in cell 6 or later. A run in cell 4 is therefore
            // extended by cells 5 and 6, and its number becomes 3.
            if (leftSettled && left + length > run.End)
            {
                filled += FillAll(pixels, run.End, left + length - 1, run.color);
                run.number = left + length - run.start;
            }
            if (rightSettled && right - length + 1 < run.start)
            {
                filled += FillAll(pixels, right - length + 1, run.start - 1, run.color);
                // The number must be set before the start, because End is calculated from both.
                // With a start of 4, an End of 6 and a new start of 3, the number becomes 3 and
                // End stays 6.
                run.number = run.End - (right - length + 1);
                run.start = right - length + 1;
            }
            return 4.0f * filled;
        }

        /// <summary>
        /// Relies only on what holds for all possible clues: the run is at least as long as the
        /// shortest. With lengths of 4 and 6 and a closed start in cell 3, the cells up to 6 are
        /// filled.
        /// </summary>
        private static float ExtendUnlinked(List<PCpixel> pixels, PCmatch run, List<PCval> values)
        {
            if (run.possibilities.Count == 0)
                return 0;
            int shortest = run.possibilities.Min(clue => values[clue].value);
            int longest = run.possibilities.Max(clue => values[clue].value);
            var filled = run.terminated_start
                ? FillBlanks(pixels, run.End, run.start + shortest - 1, run.color)
                : FillBlanks(pixels, run.End - shortest + 1, run.start - 1, run.color);
            // The run's number is still the one from before the filling, so the new cells are
            // added. If the possible lengths differ, the run may go on, and the next cell stays
            // open.
            if (!run.InInk || run.number + filled != shortest || shortest != longest)
                return 9.0f * filled;

            // The run is complete now, so cross the next cell. With several colours, the next run could start there.
            var closing = run.terminated_start ? run.start + shortest : run.End - shortest - 1;
            return 9.0f * filled + 12.0f * CrossBlanks(pixels, closing, closing);
        }
    }
}
