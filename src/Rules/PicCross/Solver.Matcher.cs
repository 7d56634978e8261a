/*
 * Works out by elimination which clue a run of filled cells can be part of. FindCore lists the
 * clues that could cover each run, removes candidates that break the order of the clues or lack
 * room, and pins a run once a single candidate is left. The steps change the same run and clue
 * objects in place, so their order matters: links and strikes are set only after the checks of
 * order and room. A candidate is the index of its clue, and the checks rely on candidates being in
 * ascending order. If runs at the ends are finished, the search calls itself on the shorter line
 * between them.
 */
namespace Gridwise.Rules.PicCross;

public static partial class Solver
{
    /// <summary>Finds which clue each run of filled cells belongs to. It reads the cells and never changes them.</summary>
    public static partial class Matcher
    {
        public static List<PCmatch> Find(List<PCpixel>? Pixels, List<int> Values) => FindCore(Pixels, Values, out _);

        /// <summary>Finds the runs and also hands over the clues, with the room each has and the run that is pinned to it.</summary>
        public static List<PCmatch> FindCore(List<PCpixel>? Pixels, List<int> Values, out List<PCval>? valuesToFind)
        {
            // An empty or missing line leaves the clues null, whereas a line without filled cells
            // returns no runs but still hands over its clues.
            valuesToFind = null;
            if (Pixels is not { Count: > 0 }) return [];

            // The bounds limit only the room of the clues. Runs are found on the whole line, so
            // both count their positions from its first cell.
            var (start, end) = Bounds(Pixels, Values);
            var clues = valuesToFind = computePCvals(Values, start, end);
            var runs = FindRuns(Pixels);
            if (runs.Count == 0) return runs;

            FindCandidates(runs, clues);
            DropCandidatesOutOfOrder(Pixels, runs, clues);
            // Goes from left to right because IsSqueezedOut asks whether the previous run is
            // pinned, which its own check may just have brought about.
            for (var index = 0; index < runs.Count; index++) DropCandidatesWithoutRoom(Pixels, runs, clues, index, start, end);
            // A newly pinned run can pin its neighbour in turn. This ends because a pass that
            // returns true has pinned at least one run that had several candidates.
            while (PinNeighbours(Pixels, runs, clues)) { }
            MatchWithinFinishedEnds(Pixels, Values, runs, clues);
            foreach (var run in runs)
            {
                if (run.Pinned) Assign(run, clues);
            }
            // A struck clue is used up, so a run that loses it may become pinned and strike its
            // own clue. Passes repeat until one removes nothing.
            while (DropStruckClues(runs, clues)) { }
            TakeBackStrikesOutOfOrder(runs, clues);
            return runs;
        }

        /// <summary>The longest stretch of blank cells between two cells, both included.</summary>
        public static int computeBiggestGap(List<PCpixel> Pixels, int start, int end)
        {
            // If start lies beyond end, the result is 0, which callers rely on when two runs are
            // too close to leave any cell between their separators.
            int biggest = 0, length = 0;
            for (var cell = start; cell <= end; cell++)
            {
                length = Pixels[cell].Blank ? length + 1 : 0;
                biggest = Math.Max(biggest, length);
            }
            return biggest;
        }

        /// <summary>
        /// Looks at the candidates and not at the matched field, as it is needed before Assign has
        /// filled that in.
        /// </summary>
        public static bool isMatchComplete(PCmatch match, List<PCval> ValuesToFind, int matchIndex) =>
            match.Pinned && match.possibilities[0] == matchIndex && match.number == ValuesToFind[matchIndex].value;

        /// <summary>The first run that covers a cell, or -1.</summary>
        public static int GetPixelsMatchIndex(int position, List<PCmatch> matches, bool hasToBeLinkedToValue) =>
            matches.FindIndex(run => run.start <= position && position < run.End && (!hasToBeLinkedToValue || run.matched != -1));

        /// <summary>The first run pinned to a clue, or -1.</summary>
        public static int GetValuesMatchedIndex(int valueIndex, List<PCmatch>? matches) => matches?.FindIndex(run => run.matched == valueIndex) ?? -1;

        /// <summary>The part of the line that has room for clues: without the crosses at both ends, and without a first or last pocket too small for its clue.</summary>
        private static (int Start, int End) Bounds(List<PCpixel> pixels, List<int> values)
        {
            // The end is exclusive. On a fully crossed line both bounds meet at the end of the
            // line.
            int start = 0, end = pixels.Count;
            while (start < pixels.Count && pixels[start].Crossed) start++;
            while (end > start && pixels[end - 1].Crossed) end--;

            var first = start;
            while (first < end && pixels[first].Blank) first++;
            // With a first clue of 3, two blanks followed by a cross can't hold it, so the room
            // begins at that cross. Only this one pocket is dropped, and it contains no filled
            // cell, so no run is lost.
            if (first < end && pixels[first].Crossed && first - start < values[0]) start = first;

            var last = end;
            while (last > start && pixels[last - 1].Blank) last--;
            // On an entirely blank line, last goes down to 0, and the first test then keeps the
            // index from falling below the line.
            if (last >= 1 && pixels[last - 1].Crossed && end - last < values[^1]) end = last;
            return (start, end);
        }

        private static List<PCmatch> FindRuns(List<PCpixel> pixels)
        {
            var runs = new List<PCmatch>();
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                // The inner loop stops at the cell after the run. That cell isn't filled, so the
                // outer loop may step over it.
                if (!pixels[cell].Filled) continue;
                var run = new PCmatch(cell) { terminated_start = cell == 0 || pixels[cell - 1].Crossed };
                while (cell < pixels.Count && pixels[cell].Filled) cell++;
                run.number = cell - run.start;
                run.terminated_end = cell == pixels.Count || pixels[cell].Crossed;
                runs.Add(run);
            }
            return runs;
        }

        private static void FindCandidates(List<PCmatch> runs, List<PCval> clues)
        {
            foreach (var run in runs)
            {
                foreach (var clue in clues)
                {
                    // The clue has to be long enough and has to reach the whole run. A clue of 3
                    // that may start at cells 0 to 2 reaches cells 0 to 4, so a run that ends with
                    // cell 4 (End is 5) still qualifies.
                    if (clue.value >= run.number && run.start >= clue.earliestStart && run.End <= clue.latestStart + clue.value) run.possibilities.Add(clue.index);
                }
            }
        }

        private static void DropCandidatesOutOfOrder(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues)
        {
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (run.possibilities.Count == 0) continue;

                // If a later run belonged to this run's lowest candidate, this run would have to
                // belong to it too. So the later run loses it if both can't be one: runs from cell
                // 0 up to an End of 7 span 7 cells, too many for a clue of 3.
                var first = run.possibilities[0];
                for (var later = index + 1; later < runs.Count && runs[later].possibilities.Contains(first); later++)
                {
                    if (!CanBeOne(pixels, run, runs[later], clues[first].value)) runs[later].possibilities.Remove(first);
                }

                for (var position = 1; position < run.possibilities.Count; position++)
                {
                    var candidate = run.possibilities[position];
                    // The reverse check: if the following runs are pinned to this candidate, this
                    // run can only keep it if it can join up with each of them.
                    for (var later = index + 1; later < runs.Count && runs[later].Pinned && runs[later].possibilities[0] == candidate; later++)
                    {
                        if (CanBeOne(pixels, run, runs[later], clues[candidate].value)) continue;
                        run.possibilities.RemoveAt(position);
                        break;
                    }
                }
            }
        }

        /// <summary>Whether two runs can be parts of one run of this length.</summary>
        private static bool CanBeOne(List<PCpixel> pixels, PCmatch run, PCmatch later, int length)
        {
            // Counts from the first cell of one run to the last of the other: a start of 2 and an
            // End of 6 make 4 cells, which suits a clue of 4 but not one of 3.
            if (later.End - run.start > length) return false;
            for (var cell = run.End; cell < later.start; cell++)
            {
                if (pixels[cell].Crossed) return false;
            }
            return true;
        }

        private static void DropCandidatesWithoutRoom(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues, int index, int start, int end)
        {
            var run = runs[index];
            // The edges are where the blanks around the run stop. An edge is free if it is a cross
            // or a bound; otherwise another run lies there, which may belong to the same clue.
            var left = LeftEdge(pixels, run.start, start);
            var leftFree = left <= start || !pixels[left - 1].Filled;
            var right = RightEdge(pixels, run.End, end);
            var rightFree = right >= end || !pixels[right].Filled;

            // Goes backwards so that removing a candidate doesn't shift those still to be checked.
            for (var position = run.possibilities.Count - 1; position >= 0; position--)
            {
                var candidate = run.possibilities[position];
                var clue = clues[candidate];

                // The next run may be part of the same clue, so the room is measured again from
                // beyond it.
                if (!rightFree && runs[index + 1].possibilities.Contains(candidate))
                {
                    right = RightEdge(pixels, runs[index + 1].End, end);
                    if (right >= end || !pixels[right].Filled)
                    {
                        rightFree = true;
                        var latest = right - clue.value;
                        if (latest < run.start && (latest < start || latest < clue.earliestStart))
                        {
                            run.possibilities.RemoveAt(position);
                            continue;
                        }
                    }
                }

                // The clue has to cover the run's first cell and end by a free right edge. With
                // the run at 5, the edge at 8 and a clue of 4, it starts at 4 at the latest.
                var latestStart = Math.Min(run.start, rightFree ? right - clue.value : clue.latestStart);
                var leftKnown = leftFree;
                if (!leftFree && runs[index - 1].possibilities.Contains(candidate))
                {
                    left = LeftEdge(pixels, runs[index - 1].start, start);
                    leftKnown = left <= start || !pixels[left - 1].Filled;
                }
                if (leftKnown)
                {
                    leftFree = true;
                    // FindCandidates has already made sure that the run's end is within reach, so
                    // it is the left edge that can make the start too late, such as an edge at 6
                    // for a latest start of 5.
                    var tooLate = Math.Max(left, run.End - clue.value) > clue.latestStart;
                    if (tooLate || (right - left < clue.value && rightFree))
                    {
                        run.possibilities.RemoveAt(position);
                        continue;
                    }
                }

                if (index > 0 && position > 0 && IsSqueezedOut(pixels, runs, clues, index, position, latestStart)) run.possibilities.RemoveAt(position);
            }
        }

        private static int LeftEdge(List<PCpixel> pixels, int from, int start)
        {
            while (from > start && pixels[from - 1].Blank) from--;
            return from;
        }

        private static int RightEdge(List<PCpixel> pixels, int from, int end)
        {
            while (from < end && pixels[from].Blank) from++;
            return from;
        }

        /// <summary>Whether the clue between the previous run's and this candidate would find no room between the two runs.</summary>
        private static bool IsSqueezedOut(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues, int index, int position, int latestStart)
        {
            var between = runs[index].possibilities[position - 1];
            var previous = runs[index - 1];
            if (!previous.Pinned) return false;
            var pinned = previous.possibilities[0];
            if (between != pinned + 1 || runs[index].possibilities[position] != pinned + 2) return false;

            // Several runs may be pinned to the previous clue, so its length is measured from the
            // first of them.
            var first = index - 1;
            while (first > 0 && runs[first - 1].Pinned && runs[first - 1].possibilities[0] == pinned) first--;
            var missing = clues[pinned].value - (previous.End - runs[first].start);
            // Cells that the previous clue still lacks may lie to its left, up to a cross. Only
            // what remains has to extend it to the right and takes room from the clue between.
            for (var cell = runs[first].start - 1; missing > 0 && cell >= 0 && !pixels[cell].Crossed; cell--) missing--;
            // One cell is left free on each side. If the previous run ends at 5 and still needs 2
            // cells, the search starts at 8; with a latest start of 10 it also ends at 8, so a
            // clue of 2 doesn't fit.
            return computeBiggestGap(pixels, previous.End + missing + 1, latestStart - 2) < clues[between].value;
        }

        /// <summary>Pins the runs beside a pinned one to the neighbouring clue when that clue has no room in between.</summary>
        private static bool PinNeighbours(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (!run.Pinned) continue;
                var pinned = run.possibilities[0];

                if (index > 0 && runs[index - 1] is { possibilities.Count: > 1 } previous && previous.possibilities.Contains(pinned - 1))
                {
                    // If the pinned clue could reach back to the previous run, both might be one
                    // run, and nothing follows from the gap.
                    if (previous.start >= run.End - clues[pinned].value) continue;
                    // For an End of 3 and a next start of 8, cells 4 to 6 are searched. A clue of
                    // 4 can't lie there, so it has to be the previous run itself.
                    if (computeBiggestGap(pixels, previous.End + 1, run.start - 2) < clues[pinned - 1].value) changed = Pin(previous, pinned - 1);
                }
                if (index + 1 < runs.Count && runs[index + 1] is { possibilities.Count: > 1 } next && next.possibilities.Contains(pinned + 1) && run.start + clues[pinned].value < next.End)
                {
                    if (computeBiggestGap(pixels, run.End + 1, next.start - 2) < clues[pinned + 1].value) changed = Pin(next, pinned + 1);
                }
            }
            return changed;
        }

        private static bool Pin(PCmatch run, int clue)
        {
            run.possibilities.Clear();
            run.possibilities.Add(clue);
            return true;
        }

        /// <summary>Once runs at the ends are complete, the rest is a shorter line of its own.</summary>
        private static void MatchWithinFinishedEnds(List<PCpixel> pixels, List<int> values, List<PCmatch> runs, List<PCval> clues)
        {
            if (clues.Count < 2 || runs.Count < 2) return;
            var lead = 0;
            while (lead < runs.Count && lead < clues.Count && isMatchComplete(runs[lead], clues, lead)) lead++;
            var trail = 0;
            while (trail < runs.Count && trail < clues.Count && isMatchComplete(runs[^(trail + 1)], clues, clues.Count - 1 - trail)) trail++;
            if (lead + trail == 0) return;

            // At least two clues have to remain in the middle for the search to go on.
            var lastClue = clues.Count - 1 - trail;
            // Leaves out the separating cell beside the finished run, and the exclusive end does
            // the same on the other side.
            var start = lead == 0 ? 0 : runs[lead - 1].End + 1;
            var end = trail == 0 ? pixels.Count : runs[^trail].start - 1;
            if (lead >= lastClue || start >= end) return;

            var inner = Find(pixels.GetRange(start, end - start), values.GetRange(lead, lastClue - lead + 1));
            for (var index = 0; index < inner.Count; index++)
            {
                var candidates = inner[index].possibilities;
                // The inner search numbers its clues from 0. After one finished run at the front,
                // its clue 0 is clue 1 of the whole line.
                for (var position = 0; position < candidates.Count; position++) candidates[position] += lead;
                runs[lead + index].possibilities = candidates;
            }
        }

        private static void Assign(PCmatch run, List<PCval> clues)
        {
            var clue = clues[run.possibilities[0]];
            run.matched = clue.index;
            run.value = clue.value;
            // If several runs are pinned to one clue, the clue refers to the one assigned last.
            clue.match = run;
            if (run.number == clue.value) run.strike = clue.struck = true;
        }

        private static bool DropStruckClues(List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            foreach (var run in runs)
            {
                if (run.possibilities.Count < 2) continue;
                for (var position = 0; position < run.possibilities.Count; position++)
                {
                    if (!clues[run.possibilities[position]].struck) continue;
                    // The next candidate moves into this place and is passed over for now. The
                    // caller's next pass looks at it if the run still has several.
                    run.possibilities.RemoveAt(position);
                    changed = true;
                }
                if (run.Pinned) Assign(run, clues);
            }
            return changed;
        }

        /// <summary>Runs of the right lengths in the wrong order complete nothing.</summary>
        private static void TakeBackStrikesOutOfOrder(List<PCmatch> runs, List<PCval> clues)
        {
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                for (var later = index + 1; later < runs.Count && run.matched != -1; later++)
                {
                    // Equal clues are in order, as two runs may be parts of one. With clues 1 and
                    // 2, a run of 2 before a run of 1 loses its strike, and so does the other, but
                    // both stay matched.
                    if (runs[later].matched == -1 || runs[later].matched >= run.matched) continue;
                    run.strike = clues[run.matched].struck = false;
                    runs[later].strike = clues[runs[later].matched].struck = false;
                }
            }
        }
    }
}
