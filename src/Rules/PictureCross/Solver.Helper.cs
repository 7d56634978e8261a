namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    /// <summary>Finds the next deduction in a line, and rates how hard it is.</summary>
    public static partial class Helper
    {
        private delegate float Rule(
            List<PCmatch> matches,
            List<PCpixel> pixels,
            List<PCval> values,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            bool perform
        );

        /// <summary>The rules in the order in which they are tried, each with its grade and the reasoning to report.
        /// The first one is the basic rule; all others are advanced.</summary>
        private static readonly (Rule Rule, int Grade, Reasoning Reasoning)[] Rules =
        [
            ((matches, pixels, values, _, perform) => DidCrossCompletedLine(matches, pixels, values, perform), 1, Reasoning.LineComplete),
            (DidCrossBasedOnColorsInOtherAxis, 2, Reasoning.ColorsCross),
            ((_, pixels, values, _, perform) => DidCross(pixels, values, perform), 2, Reasoning.LineEmpty),
            ((_, pixels, values, _, perform) => DidCrossCompleted(pixels, values, perform), 2, Reasoning.RunComplete),
            ((matches, pixels, values, _, perform) => DidCrossCompletedMatches(matches, pixels, values, perform), 2, Reasoning.RunComplete),
            ((matches, pixels, values, _, perform) => DidCrossBetweenConsecutiveMatches_Basic(matches, pixels, values, perform), 2, Reasoning.BetweenRuns),
            ((_, pixels, values, _, perform) => DidFill(pixels, values, perform), 2, Reasoning.LineFull),
            ((_, pixels, values, _, perform) => DidFillOverlaps_Basic(pixels, values, perform), 2, Reasoning.Overlap),
            ((_, pixels, values, _, perform) => DidFillOverlaps_Advanced(pixels, values, perform), 3, Reasoning.Overlap),
            ((matches, pixels, values, _, perform) => DidCompleteStartEndValues(matches, pixels, values, perform), 3, Reasoning.RunFromEdge),
            ((matches, pixels, values, _, perform) => DidLinkSameMatches(matches, pixels, values, perform), 3, Reasoning.SameRun),
            ((_, pixels, values, _, perform) => DidFillInGapsTooSmall(pixels, values, perform), 3, Reasoning.GapTooSmall),
            ((matches, pixels, values, _, perform) => DidAddCrossesForFirstLastValues(matches, pixels, values, perform), 2, Reasoning.OutOfReach),
            ((matches, pixels, values, _, perform) => DidAddCrossesForBeginAndEndValuesThatCantFit(matches, pixels, values, perform), 2, Reasoning.GapTooSmall),
            ((matches, pixels, values, _, perform) => DidCompleteAnyTerminatedMatches(matches, pixels, values, perform), 3, Reasoning.RunFromEdge),
            ((matches, pixels, values, _, perform) => DidCrossBetweenConsecutiveMatches_Advanced(matches, pixels, values, perform), 2, Reasoning.BetweenRuns),
            ((matches, pixels, values, _, perform) => DidCrossCompleted_Advanced(matches, pixels, values, perform), 2, Reasoning.RunComplete),
            ((matches, pixels, values, _, perform) => DidFillOverlaps_ProperAdvanced(matches, pixels, values, perform), 3, Reasoning.Overlap),
            ((matches, pixels, values, _, perform) => DidExtendMatchesBasedOnAvailableSpace(matches, pixels, values, perform), 3, Reasoning.LittleRoom),
        ];

        /// <summary>Makes the next deduction, and marks the cells that it changes as altered.
        /// If the line's solution is given (palette index or ink, 0 for empty), no new mistakes are made in a line without mistakes.</summary>
        /// <param name="valuesOtherAxis">For each cell of the line, the clues of the line that crosses it. Only needed with several colours.</param>
        public static bool Perform(
            List<PCpixel> pixels,
            List<rcVal> values,
            bool advanced,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            IReadOnlyList<byte>? solution = null
        ) => Deduce(pixels, values, advanced, valuesOtherAxis, solution).Score != 0;

        /// <summary>Makes the next deduction, and returns its score, or 0.</summary>
        public static float PerformCore(
            List<PCpixel> pixels,
            List<rcVal> values,
            bool advanced,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            IReadOnlyList<byte>? solution = null
        ) => Deduce(pixels, values, advanced, valuesOtherAxis, solution).Score;

        /// <summary>Returns how hard the next deduction is, from 1 (the line is complete) to 3, or 0 if there is none. Doesn't change any cells.</summary>
        public static int ComputeLevels(
            List<PCpixel> pixels,
            List<rcVal> values,
            bool advanced,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            IReadOnlyList<byte>? solution = null
        ) => Deduce(Copy(pixels), values, advanced, valuesOtherAxis, solution).Grade;

        /// <summary>Makes the next deduction, and returns its details.</summary>
        public static Deduction Deduce(
            List<PCpixel> pixels,
            List<rcVal> values,
            bool advanced,
            IReadOnlyList<List<rcVal>?>? valuesOtherAxis,
            IReadOnlyList<byte>? solution
        )
        {
            foreach (var pixel in pixels)
                pixel.ClearAltered();
            var matches = Matcher.FindCore(pixels, values, out var clues);
            if (matches.Count == 0 || clues is null)
                clues = computePCvals(values, 0, pixels.Count);

            var guarded = solution is not null && !HasMistake(pixels, solution);
            Span<(pixelstate, byte)> before = stackalloc (pixelstate, byte)[guarded ? pixels.Count : 0];
            for (var cell = 0; cell < before.Length; cell++)
                before[cell] = (pixels[cell].state, pixels[cell].color);
            foreach (var (rule, grade, reasoning) in advanced ? Rules.AsSpan() : Rules.AsSpan(0, 1))
            {
                var score = rule(matches, pixels, clues, valuesOtherAxis, true);
                if (score > 0 && (!guarded || KeepRightCells(pixels, before, solution!)))
                    return new(score, grade, reasoning);
            }
            return default;
        }

        private static bool HasMistake(List<PCpixel> pixels, IReadOnlyList<byte> solution)
        {
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                if (!pixels[cell].Blank && !IsRight(pixels[cell], solution[cell]))
                    return true;
            }
            return false;
        }

        private static bool IsRight(PCpixel pixel, byte solution) => solution == 0 ? pixel.Crossed : pixel.Filled && pixel.color == solution;

        /// <summary>Reverts changes that contradict the solution, as the rules deduce too much in rare cases. False if no change is left.</summary>
        private static bool KeepRightCells(List<PCpixel> pixels, ReadOnlySpan<(pixelstate State, byte Color)> before, IReadOnlyList<byte> solution)
        {
            var any = false;
            for (var cell = 0; cell < pixels.Count; cell++)
            {
                var pixel = pixels[cell];
                if (!pixel.altered)
                    continue;
                if (IsRight(pixel, solution[cell]))
                    any = true;
                else
                    (pixel.state, pixel.color, pixel.altered) = (before[cell].State, before[cell].Color, false);
            }
            return any;
        }

        private static List<PCpixel> Copy(List<PCpixel> pixels) => pixels.ConvertAll(pixel => new PCpixel(pixel.state) { color = pixel.color });
    }
}
