/*
 * Matches the runs of filled cells in one line to its clues by elimination. FindCore trims the
 * line, has the clues placed by computePCvals, collects the runs and gives each a list of clue
 * indexes that could fit. Repeated passes then shorten these lists; a pinned run is linked to its
 * clue, and the clue is struck if the length is right. The steps share the same run and clue
 * objects and change them in place, so their order matters. MatchWithinFinishedEnds calls Find
 * again on a shorter line, and a final check takes back strikes that contradict the order of the
 * clues.
 */
namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    /// <summary>Finds the clue that each run of filled cells belongs to. It doesn't change any cells.</summary>
    public static partial class Matcher
    {
        /// <summary>
        /// An upper limit: the passes end sooner once nothing changes or every run fits the clue at
        /// its own index, and a one-colour board leaves after its first pass.
        /// </summary>
        private const int MostPasses = 4;

        public static List<PCmatch> Find(List<PCpixel>? Pixels, List<rcVal> Values) => FindCore(Pixels, Values, out _);

        /// <summary>Finds the runs, and returns the clues with their possible range and linked run.</summary>
        public static List<PCmatch> FindCore(List<PCpixel>? Pixels, List<rcVal> Values, out List<PCval>? valuesToFind)
        {
            // Stays null for a missing or empty line. A line with cells but no runs still returns
            // its clues here, along with an empty list of runs.
            valuesToFind = null;
            if (Pixels is not { Count: > 0 })
                return [];

            var (start, end) = Bounds(Pixels, Values);
            // The caller gets the same list that the steps below work on, so it sees every link
            // and strike they make.
            var clues = valuesToFind = computePCvals(Values, start, end);
            var runs = FindRuns(Pixels);
            if (runs.Count == 0)
                return runs;

            FindCandidates(runs, clues);
            // On one-colour boards, only simple matches are used, as these decide which clues are struck, which hints are given, and how boards are rated.
            var inInk = runs[0].InInk;
            // Each step can shorten a list that another step has already looked at, so the steps
            // are repeated while they still achieve something.
            for (var pass = 0; pass < MostPasses; pass++)
            {
                var changed = DropCandidatesOutOfOrder(Pixels, runs, clues);
                for (var index = 0; index < runs.Count; index++)
                    changed |= DropCandidatesWithoutRoom(Pixels, runs, clues, index, start, end);
                // Repeated because a newly pinned run can pin its own neighbour. It ends because
                // only runs with two or more candidates are pinned, so each successful call uses
                // up at least one of them.
                while (PinNeighbours(Pixels, runs, clues))
                    changed = true;
                MatchWithinFinishedEnds(Pixels, Values, runs, clues);
                if (!inInk)
                    changed |= DropCandidatesAfterPinnedRuns(runs);
                foreach (var run in runs)
                {
                    // Runs that are linked already are skipped; linking them again would report a
                    // change in every pass.
                    if (run.Pinned && run.matched == -1)
                        changed = Link(run, clues);
                }
                // Linking a run can strike a clue that runs visited earlier still list, so this
                // repeats until no list gets shorter.
                while (DropStruckClues(runs, clues))
                    changed = true;
                // With one colour, neither the order around linked runs nor the one-to-one check
                // is applied, and there is no second pass.
                if (inInk)
                    break;
                changed |= KeepOrderAroundLinkedRuns(runs, clues);
                if (IsOneToOne(runs, clues) || !changed)
                    break;
            }
            // Runs after the loop for every kind of board, as the steps above can link runs
            // without comparing their order.
            TakeBackStrikesOutOfOrder(runs, clues);
            return runs;
        }

        /// <summary>The length of the longest sequence of blank cells in a range.</summary>
        public static int computeBiggestGap(List<PCpixel> Pixels, int start, int end)
        {
            int biggest = 0;
            int length = 0;
            // Both ends are included. If end is before start, the result is 0, which callers get
            // when two runs have no usable cells between them.
            for (var cell = start; cell <= end; cell++)
            {
                // Crossed and filled cells both reset the count: blank, blank, crossed, blank
                // gives 2.
                length = Pixels[cell].Blank ? length + 1 : 0;
                biggest = Math.Max(biggest, length);
            }
            return biggest;
        }

        /// <summary>
        /// The index is tested first, so one outside the list gives false instead of failing. It
        /// relies on the candidates and not on the link, so it also works in the first pass, before
        /// any run has been linked. A run of the right length that still has a second candidate
        /// isn't complete.
        /// </summary>
        public static bool isMatchComplete(PCmatch match, List<PCval> ValuesToFind, int matchIndex) =>
            matchIndex >= 0
            && matchIndex < ValuesToFind.Count
            && match.Pinned
            && match.possibilities[0] == matchIndex
            && match.color == ValuesToFind[matchIndex].color
            && match.number == ValuesToFind[matchIndex].value;

        /// <summary>The index of the first run that covers a cell, or -1.</summary>
        public static int GetPixelsMatchIndex(int position, List<PCmatch> matches, bool hasToBeLinkedToValue)
        {
            for (var index = 0; index < matches.Count; index++)
            {
                var run = matches[index];
                // End is the cell after the run: a run with start 3 and End 5 covers cells 3 and
                // 4.
                if (run.start <= position && position < run.End && (!hasToBeLinkedToValue || run.matched != -1))
                    return index;
            }
            return -1;
        }

        /// <summary>The index of the first run that is linked to a clue, or -1.</summary>
        public static int GetValuesMatchedIndex(int valueIndex, List<PCmatch>? matches) => matches?.FindIndex(run => run.matched == valueIndex) ?? -1;

        public static bool doesContainColor(int colorIndex, List<rcVal>? values)
        {
            if (values is null)
                return false;
            foreach (var clue in values)
            {
                if (clue.color == colorIndex)
                    return true;
            }
            return false;
        }

        /// <summary>The part of the line where clues fit: without the crosses at both ends, and without a first or last gap that is too small for its
        /// clue.</summary>
        private static (int Start, int End) Bounds(List<PCpixel> pixels, List<rcVal> values)
        {
            int start = 0;
            int end = pixels.Count;
            while (start < pixels.Count && pixels[start].Crossed)
                start++;
            // The comparison with start keeps a fully crossed line from going further back; both
            // bounds are then the cell count, which leaves an empty range.
            while (end > start && pixels[end - 1].Crossed)
                end--;

            var first = start;
            while (first < end && pixels[first].Blank)
                first++;
            // With a first clue of 3 and two blank cells before a cross, start moves from 0 to 2,
            // the cross itself. Just this one gap is tested. The first clue is read here, so the
            // line needs at least one; an empty line has the clue 0.
            if (first < end && pixels[first].Crossed && first - start < values[0].value)
                start = first;

            var last = end;
            while (last > start && pixels[last - 1].Blank)
                last--;
            // The end is exclusive, so it lands just behind the cross. Testing last > 0 prevents a
            // read before the first cell when the whole line is blank.
            if (last > 0 && pixels[last - 1].Crossed && end - last < values[^1].value)
                end = last;
            return (start, end);
        }

        /// <summary>
        /// Touching cells of different colours become separate runs. The list is in line order,
        /// which all later steps need when they compare a run with its neighbours.
        /// </summary>
        private static List<PCmatch> FindRuns(List<PCpixel> pixels)
        {
            var runs = new List<PCmatch>();
            for (var cell = 0; cell < pixels.Count; )
            {
                var first = pixels[cell];
                if (!first.Filled)
                {
                    cell++;
                    continue;
                }
                // A side counts as terminated at the border, at a cross or at another colour,
                // because the run can't grow there.
                var run = new PCmatch(cell, first.color) { terminated_start = cell == 0 || !pixels[cell - 1].Blank };
                while (cell < pixels.Count && pixels[cell].Filled && pixels[cell].color == first.color)
                    cell++;
                // The inner loop has already moved to the first cell after the run, so the outer
                // loop needs no step of its own.
                run.number = cell - run.start;
                run.terminated_end = cell == pixels.Count || !pixels[cell].Blank;
                runs.Add(run);
            }
            return runs;
        }

        /// <summary>
        /// Clues are visited in order, so each list of candidates is ascending. Later steps depend
        /// on this when they take the first entry as the lowest, or compare an entry with the one
        /// before it.
        /// </summary>
        private static void FindCandidates(List<PCmatch> runs, List<PCval> clues)
        {
            foreach (var run in runs)
            {
                foreach (var clue in clues)
                {
                    // A clue can cover cells from its earliest start up to its latest start plus
                    // its length. With 10 cells and the clues 3 and 2 in one colour, the first
                    // covers cells 0 to 6 and the second 4 to 9: a single cell at 5 gets both, one
                    // at 7 just the second.
                    if (clue.color == run.color && clue.value >= run.number && run.start >= clue.earliestStart && run.End <= clue.latestStart + clue.value)
                        run.possibilities.Add(clue.index);
                }
            }
        }

        /// <summary>
        /// Uses that runs and clues have the same order: two runs that can't be joined can't share
        /// a clue, so the later one needs a higher clue and the earlier one a lower clue.
        /// </summary>
        private static bool DropCandidatesOutOfOrder(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (run.possibilities.Count == 0)
                    continue;

                var first = run.possibilities[0];
                for (var later = index + 1; later < runs.Count; later++)
                {
                    if (runs[later].color != run.color)
                        continue;
                    if (!runs[later].possibilities.Contains(first))
                        break;
                    // This run belongs to its lowest candidate or a higher one. A later run that
                    // can't be joined with it therefore can't have that lowest clue.
                    if (!CanBeOne(pixels, run, runs[later], clues[first].value))
                        changed = runs[later].possibilities.Remove(first);
                }

                for (var position = 1; position < run.possibilities.Count; position++)
                {
                    var candidate = run.possibilities[position];
                    // The reverse case: if a following run is pinned to this candidate and can't
                    // be joined with this run, the candidate is dropped here. Just the unbroken
                    // series of runs pinned to it is checked.
                    for (var later = index + 1; later < runs.Count && runs[later].Pinned && runs[later].possibilities[0] == candidate; later++)
                    {
                        if (runs[later].color == run.color && CanBeOne(pixels, run, runs[later], clues[candidate].value))
                            continue;
                        run.possibilities.RemoveAt(position);
                        changed = true;
                        break;
                    }
                }
            }
            return changed;
        }

        /// <summary>Whether two runs can be parts of a single run with this length.</summary>
        private static bool CanBeOne(List<PCpixel> pixels, PCmatch run, PCmatch later, int length)
        {
            // The length must cover everything from the first cell of one run to the last of the
            // other. Runs at cells 2 to 3 and 6 span 5 cells, so a clue of 4 can't hold both.
            if (later.End - run.start > length)
                return false;
            for (var cell = run.End; cell < later.start; cell++)
            {
                if (pixels[cell].Crossed)
                    return false;
            }
            return true;
        }

        /// <summary>
        /// Measures the blank room around a run and drops clues that don't fit in it. An edge is
        /// free if the room ends at the range, a cross or another colour. If it ends at the same
        /// colour, the clue might continue there, so that edge is not yet a real limit.
        /// </summary>
        private static bool DropCandidatesWithoutRoom(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues, int index, int start, int end)
        {
            var run = runs[index];
            var left = LeftEdge(pixels, run.start, start);
            var leftFree = left <= start || !IsColored(pixels[left - 1], run.color);
            var right = RightEdge(pixels, run.End, end);
            var rightFree = right >= end || !IsColored(pixels[right], run.color);

            var changed = false;
            // Goes backwards so that removing an entry doesn't move those still to be checked.
            for (var position = run.possibilities.Count - 1; position >= 0; position--)
            {
                var candidate = run.possibilities[position];
                var clue = clues[candidate];

                // The neighbour can be part of the same clue, so the room is extended beyond it. A
                // filled cell at this edge is the start of the next run, so index + 1 exists.
                if (!rightFree && runs[index + 1].possibilities.Contains(candidate))
                {
                    right = RightEdge(pixels, runs[index + 1].End, end);
                    rightFree = right >= end || !IsColored(pixels[right], run.color);
                }
                var latest = right - clue.value;
                // Here latest is the last start that keeps the clue inside the room. If the room
                // ends at 3, a clue of 5 would have to start at -2, before the range, so it is
                // dropped.
                if (rightFree && latest < run.start && (latest < start || latest < clue.earliestStart))
                {
                    run.possibilities.RemoveAt(position);
                    changed = true;
                    continue;
                }

                var latestStart = Math.Min(run.start, rightFree ? right - clue.value : clue.latestStart);
                var leftKnown = leftFree;
                if (!leftFree && runs[index - 1].possibilities.Contains(candidate))
                {
                    left = LeftEdge(pixels, runs[index - 1].start, start);
                    leftKnown = left <= start || !IsColored(pixels[left - 1], run.color);
                }
                if (leftKnown)
                {
                    // The lower candidates that follow reuse this flag and the left edge found
                    // here.
                    leftFree = true;
                    // The earliest start that still covers the run must not be after the clue's
                    // latest start. With left 4, End 8 and a clue of 3, that is 5, so a latest
                    // start of 4 rules the clue out.
                    var tooLate = Math.Max(left, run.End - clue.value) > clue.latestStart;
                    if (tooLate || (right - left < clue.value && rightFree))
                    {
                        run.possibilities.RemoveAt(position);
                        changed = true;
                        continue;
                    }
                }

                // Both tests for 0 are needed, as the method reads the previous run and the
                // previous candidate.
                if (index > 0 && position > 0 && IsSqueezedOut(pixels, runs, clues, index, position, latestStart))
                {
                    run.possibilities.RemoveAt(position);
                    changed = true;
                }
            }
            return changed;
        }

        private static bool IsColored(PCpixel pixel, int color) => pixel.Filled && pixel.color == color;

        /// <summary>
        /// Returns the first cell of the blank stretch before a run, or the run's own start if
        /// there is none. RightEdge is the counterpart and returns an exclusive end.
        /// </summary>
        private static int LeftEdge(List<PCpixel> pixels, int from, int start)
        {
            while (from > start && pixels[from - 1].Blank)
                from--;
            return from;
        }

        private static int RightEdge(List<PCpixel> pixels, int from, int end)
        {
            while (from < end && pixels[from].Blank)
                from++;
            return from;
        }

        /// <summary>Whether this candidate is impossible, because the clue between it and the previous run's clue wouldn't fit between the two runs.</summary>
        private static bool IsSqueezedOut(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues, int index, int position, int latestStart)
        {
            // Applies if the previous run is pinned to a clue and this candidate is two clues
            // further. The clue between them must then lie between the two runs, or the candidate
            // is impossible.
            var between = runs[index].possibilities[position - 1];
            var previous = runs[index - 1];
            if (!previous.Pinned)
                return false;
            var pinned = previous.possibilities[0];
            if (between != pinned + 1 || runs[index].possibilities[position] != pinned + 2)
                return false;

            // A clue can be present in several pieces, so its length is measured from the first
            // run pinned to it.
            var first = index - 1;
            while (first > 0 && runs[first - 1].Pinned && runs[first - 1].possibilities[0] == pinned)
                first--;
            var missing = clues[pinned].value - (previous.End - runs[first].start);
            // Cells the pinned clue still lacks are placed to the left as far as possible. The
            // rest must go to the right and takes room from the gap: with 2 cells missing and one
            // blank cell before a cross on the left, 1 goes right.
            for (var cell = runs[first].start - 1; missing > 0 && cell >= 0 && (pixels[cell].Blank || IsColored(pixels[cell], runs[first].color)); cell--)
                missing--;
            var apart = clues[between].color == runs[first].color ? 2 : 1;
            // Neighbours of one colour need a blank cell between them. With previous.End 5, 1 cell
            // missing, one colour and a latest start of 10, cells 7 to 8 remain, so a clue of 3 is
            // squeezed out.
            return computeBiggestGap(pixels, previous.End + missing + apart - 1, latestStart - apart) < clues[between].value;
        }

        /// <summary>If a run's clue is certain, and the neighbouring clue can't fit between it and the next run, assigns that clue to the next run.</summary>
        private static bool PinNeighbours(List<PCpixel> pixels, List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (!run.Pinned)
                    continue;
                var pinned = run.possibilities[0];

                if (index > 0 && runs[index - 1] is { possibilities.Count: > 1 } previous && previous.possibilities.Contains(pinned - 1))
                {
                    var apart = previous.color == run.color ? 1 : 0;
                    // The pinned clue may be long enough to include the previous run as well, in
                    // which case nothing is certain. With End 8 and a clue of 5 it reaches back to
                    // cell 3.
                    if (apart == 1 && run.End - clues[pinned].value <= previous.start)
                        continue;
                    // For one colour, a cell is left out at each side. With previous.End 3 and
                    // run.start 8, cells 4 to 6 remain. A clue of 4 doesn't fit there, so it must
                    // be the previous run's own.
                    if (computeBiggestGap(pixels, previous.End + apart, run.start - 1 - apart) < clues[pinned - 1].value)
                        changed = Pin(previous, pinned - 1);
                }
                if (index + 1 < runs.Count && runs[index + 1] is { possibilities.Count: > 1 } next && next.possibilities.Contains(pinned + 1))
                {
                    var apart = next.color == run.color ? 1 : 0;
                    // The same check in the other direction: the pinned clue could reach the end
                    // of the next run.
                    if (apart == 1 && run.start + clues[pinned].value >= next.End)
                        continue;
                    if (computeBiggestGap(pixels, run.End + apart, next.start - 1 - apart) < clues[pinned + 1].value)
                        changed = Pin(next, pinned + 1);
                }
            }
            return changed;
        }

        /// <summary>
        /// Replaces the candidates without checking that the clue was among them, so callers check
        /// first. It doesn't link the run; that takes a call of Link.
        /// </summary>
        private static bool Pin(PCmatch run, int clue)
        {
            run.possibilities.Clear();
            run.possibilities.Add(clue);
            return true;
        }

        /// <summary>If the runs at the ends are complete, matches the rest as a shorter line.</summary>
        private static void MatchWithinFinishedEnds(List<PCpixel> pixels, List<rcVal> values, List<PCmatch> runs, List<PCval> clues)
        {
            if (clues.Count < 2 || runs.Count < 2)
                return;
            var lead = 0;
            while (lead < runs.Count && isMatchComplete(runs[lead], clues, lead))
                lead++;
            var trail = 0;
            while (trail < runs.Count && isMatchComplete(runs[^(trail + 1)], clues, clues.Count - 1 - trail))
                trail++;
            var lastClue = clues.Count - 1 - trail;
            // At least two clues must be open and one end finished. The inner call thus gets fewer
            // clues each time, which ends the recursion.
            if (lead + trail == 0 || lead >= lastClue)
                return;

            // If the next clue has the same colour as the finished run, the cell after that run
            // must stay free and is cut off too.
            var start = lead == 0 ? 0 : runs[lead - 1].End + (clues[lead].color == runs[lead - 1].color ? 1 : 0);
            var end = trail == 0 ? pixels.Count : runs[^trail].start - (clues[lastClue].color == runs[^trail].color ? 1 : 0);
            if (start >= end)
                return;

            var inner = Find(pixels.GetRange(start, end - start), values.GetRange(lead, lastClue - lead + 1));
            for (var index = 0; index < inner.Count; index++)
            {
                var candidates = inner[index].possibilities;
                // The inner call counts clues from 0, so with two finished runs in front its clue
                // 0 is clue 2 here.
                for (var position = 0; position < candidates.Count; position++)
                    candidates[position] += lead;
                // Just the candidates are taken over. Links and strikes of the inner call are on
                // its own runs and clues, so FindCore still has to link these runs.
                runs[lead + index].possibilities = candidates;
            }
        }

        private static bool DropCandidatesAfterPinnedRuns(List<PCmatch> runs)
        {
            var changed = false;
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (run.possibilities.Count < 2)
                    continue;
                // Stays at the maximum if no later run is pinned, so nothing is dropped. Otherwise
                // the lowest pinned clue is the limit: with later runs pinned to 3 and 2,
                // candidates up to 2 remain. The limit itself is kept, as both runs can be parts
                // of one clue.
                var lowest = int.MaxValue;
                for (var later = index + 1; later < runs.Count; later++)
                {
                    if (runs[later].Pinned)
                        lowest = Math.Min(lowest, runs[later].possibilities[0]);
                }
                changed |= KeepCandidates(run, 0, lowest);
            }
            return changed;
        }

        /// <summary>
        /// Both limits are inclusive.
        /// </summary>
        private static bool KeepCandidates(PCmatch run, int lowest, int highest)
        {
            var changed = false;
            for (var position = run.possibilities.Count - 1; position >= 0; position--)
            {
                if (run.possibilities[position] >= lowest && run.possibilities[position] <= highest)
                    continue;
                run.possibilities.RemoveAt(position);
                changed = true;
            }
            return changed;
        }

        /// <summary>
        /// The run must have a candidate, as the first one is taken as its clue. Several runs can
        /// be linked to one clue; clue.match then holds the one linked last.
        /// </summary>
        private static bool Link(PCmatch run, List<PCval> clues)
        {
            var clue = clues[run.possibilities[0]];
            run.matched = clue.index;
            run.value = clue.value;
            clue.match = run;
            // A run of 2 cells for a clue of 4 is linked, but not struck, as it is still
            // incomplete.
            if (run.number == clue.value)
                run.strike = clue.struck = true;
            return true;
        }

        private static bool DropStruckClues(List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            foreach (var run in runs)
            {
                // Runs with a single candidate are left alone, so the run that struck a clue keeps
                // it.
                if (run.possibilities.Count < 2)
                    continue;
                for (var position = 0; position < run.possibilities.Count; position++)
                {
                    if (!clues[run.possibilities[position]].struck)
                        continue;
                    run.possibilities.RemoveAt(position);
                    changed = true;
                }
                if (run.Pinned)
                    changed = Link(run, clues);
            }
            return changed;
        }

        /// <summary>Runs before a linked one can only belong to earlier clues, or to the same one if they are close enough.
        /// The same applies to runs after it.</summary>
        private static bool KeepOrderAroundLinkedRuns(List<PCmatch> runs, List<PCval> clues)
        {
            var changed = false;
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (run.matched == -1 || !run.Pinned)
                    continue;
                for (var other = 0; other < runs.Count; other++)
                {
                    // Check the earlier runs from the nearest to the first, then the later ones in order.
                    var beside = runs[other < index ? index - 1 - other : other];
                    // This also skips the run itself when other equals index, as it is linked.
                    if (beside.matched != -1 || beside.possibilities.Count < 2)
                        continue;
                    // Both runs can share the clue if the cells from one start to the other fit in
                    // its length. For a clue of 4, starts 5 and 8 span 4 cells, so the clue is
                    // kept; starts 5 and 9 span 5, so it is excluded.
                    var own = Math.Abs(run.start - beside.start) + 1 <= run.value ? 0 : 1;
                    if (!(other < index ? KeepCandidates(beside, 0, run.matched - own) : KeepCandidates(beside, run.matched + own, int.MaxValue)))
                        continue;
                    changed = true;
                    // Linked at once, so that the outer loop can already use this run if it comes
                    // later in the line.
                    if (beside.Pinned)
                        Link(beside, clues);
                }
            }
            return changed;
        }

        /// <summary>If there are as many runs as clues, and each has the right colour and length, links every run to its clue.</summary>
        private static bool IsOneToOne(List<PCmatch> runs, List<PCval> clues)
        {
            if (runs.Count != clues.Count)
                return false;
            var fits = true;
            // Goes through all runs even after a misfit, because it also removes links to runs
            // whose colour differs from the clue at the same index.
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                if (run.matched != -1 && run.color != clues[index].color)
                {
                    run.matched = -1;
                    run.strike = false;
                    fits = false;
                }
                fits &= run.number == clues[index].value && run.possibilities.Contains(index);
            }
            if (!fits)
                return false;
            if (runs.TrueForAll(run => run.matched != -1))
                return true;

            // Every run has the full length of the clue at its index and still lists it, so the
            // remaining ambiguity is settled by order.
            for (var index = 0; index < runs.Count; index++)
            {
                Pin(runs[index], index);
                Link(runs[index], clues);
            }
            return true;
        }

        /// <summary>Removes the link of runs that are in the wrong order, even if their lengths are right.</summary>
        private static void TakeBackStrikesOutOfOrder(List<PCmatch> runs, List<PCval> clues)
        {
            for (var index = 0; index < runs.Count; index++)
            {
                var run = runs[index];
                for (var later = index + 1; later < runs.Count && run.matched != -1; later++)
                {
                    // Equal clues are in order, as two runs can be parts of one clue.
                    if (runs[later].matched == -1 || runs[later].matched >= run.matched)
                        continue;
                    // If a run is linked to clue 2 and a later one to clue 1, both lose their
                    // strike, since it isn't known which is wrong. Just the strike flags are
                    // cleared; matched and match keep their values.
                    run.strike = clues[run.matched].struck = false;
                    runs[later].strike = clues[runs[later].matched].struck = false;
                }
            }
        }
    }
}
