using Gridwise.Rules.PictureCross;

namespace Gridwise.Rules.PicCross;

public static partial class Solver
{
    /// <summary>Finds the next deduction on a line and tells how hard it is.</summary>
    public static partial class Helper
    {
        private delegate float Rule(List<PCmatch> matches, List<PCpixel> pixels, List<PCval> values, bool perform);

        /// <summary>The rules in the order they are tried, each with its grade and its reasoning. The first is the basic one; all others are advanced.</summary>
        private static readonly (Rule Rule, int Grade, Reasoning Reasoning)[] Rules =
        [
            (DidCrossCompletedLine, 1, Reasoning.LineComplete),
            ((_, pixels, values, perform) => DidCross(pixels, values, perform), 2, Reasoning.LineEmpty),
            ((_, pixels, values, perform) => DidCrossCompleted(pixels, values, perform), 2, Reasoning.RunComplete),
            (DidCrossCompletedMatches, 2, Reasoning.RunComplete),
            (DidCrossBetweenConsecutiveMatches_Basic, 2, Reasoning.BetweenRuns),
            ((_, pixels, values, perform) => DidFill(pixels, values, perform), 2, Reasoning.LineFull),
            ((_, pixels, values, perform) => DidFillOverlaps_Basic(pixels, values, perform), 2, Reasoning.Overlap),
            ((_, pixels, values, perform) => DidFillOverlaps_Advanced(pixels, values, perform), 3, Reasoning.Overlap),
            (DidCompleteStartEndValues, 3, Reasoning.RunFromEdge),
            (DidLinkSameMatches, 3, Reasoning.SameRun),
            ((_, pixels, values, perform) => DidFillInGapsTooSmall(pixels, values, perform), 3, Reasoning.GapTooSmall),
            (DidAddCrossesForFirstLastValues, 2, Reasoning.OutOfReach),
            (DidAddCrossesForBeginAndEndValuesThatCantFit, 2, Reasoning.GapTooSmall),
            (DidCompleteAnyTerminatedMatches, 3, Reasoning.RunFromEdge),
            (DidCrossBetweenConsecutiveMatches_Advanced, 2, Reasoning.BetweenRuns),
            (DidCrossCompleted_Advanced, 2, Reasoning.RunComplete),
            (DidFillOverlaps_ProperAdvanced, 3, Reasoning.Overlap),
            (DidExtendMatchesBasedOnAvailableSpace, 3, Reasoning.LittleRoom),
        ];

        /// <summary>Makes the next deduction. The cells it changed are marked as altered. With the line's solution (true = filled) at hand, a line without mistakes gets none from it.</summary>
        public static bool Perform(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution = null) =>
            Deduce(pixels, values, advanced, solution).Score != 0;

        /// <summary>Makes the next deduction and tells what it was worth, or 0.</summary>
        public static float PerformCore(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution = null) =>
            Deduce(pixels, values, advanced, solution).Score;

        /// <summary>How hard the next deduction is: 0 (there is none), 1 (the line is complete) to 3. Changes no cell.</summary>
        public static int ComputeLevels(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution = null) =>
            Deduce(Copy(pixels), values, advanced, solution).Grade;

        /// <summary>Makes the next deduction and tells all about it.</summary>
        public static Deduction Deduce(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution)
        {
            foreach (var pixel in pixels) pixel.ClearAltered();
            var matches = Matcher.FindCore(pixels, values, out var clues);
            if (matches.Count == 0 || clues is null) clues = computePCvals(values, 0, pixels.Count);

            var guarded = solution is not null && !HasMistake(pixels, solution);
            var before = guarded ? pixels.ConvertAll(pixel => pixel.state) : null;
            foreach (var (rule, grade, reasoning) in advanced ? Rules.AsSpan() : Rules.AsSpan(0, 1))
            {
                var score = rule(matches, pixels, clues, true);
                if (score > 0 && (!guarded || KeepRightCells(pixels, before!, solution!))) return new(score, grade, reasoning);
            }
            return default;
        }

        private static bool HasMistake(List<PCpixel> pixels, IReadOnlyList<bool> solution)
        {
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                if (solution[cell] ? pixels[cell].Crossed : pixels[cell].Filled) return true;
            }
            return false;
        }

        /// <summary>Takes back what contradicts the solution: in rare positions the rules conclude too much. False when nothing is left.</summary>
        private static bool KeepRightCells(List<PCpixel> pixels, List<pixelstate> before, IReadOnlyList<bool> solution)
        {
            var any = false;
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                var pixel = pixels[cell];
                if (!pixel.altered) continue;
                if (pixel.Filled == solution[cell]) any = true;
                else (pixel.state, pixel.altered) = (before[cell], false);
            }
            return any;
        }

        private static List<PCpixel> Copy(List<PCpixel> pixels) => pixels.ConvertAll(pixel => new PCpixel(pixel.state));
    }
}
