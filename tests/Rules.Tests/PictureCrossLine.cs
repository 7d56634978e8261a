/*
 * Translates between lines written as text and the pixels and clues of the solver, so that tests
 * can state both as short strings. Strikes and Deduce run the solver, while Fillings lists the
 * possible lines by plain search, without the solver, and can serve as a check on it. Random makes
 * a solution first and takes the clues from it, so its lines can always be solved.
 */
using Gridwise.Rules.PictureCross;

namespace Gridwise.Rules.Tests;

/// <summary>A line of a Picture Cross board as text: '.' is blank, 'x' crossed, and a digit is the colour of a filled cell, where 1 is ink.</summary>
internal sealed class PictureCrossLine(IReadOnlyList<(int Length, int Color)> clues, string cells)
{
    /// <summary>Returns the runs that the matcher strikes out, each with the clue it completes.</summary>
    public IReadOnlyList<(int Start, int Length, int Clue)> Strikes() =>
        [.. Solver.Matcher.Find(Pixels(), Values()).Where(run => run.strike).Select(run => (run.start, run.number, run.matched))];

    /// <summary>Returns the line after the next deduction.</summary>
    public (string Cells, float Score, int Grade) Deduce(bool advanced = true, string? solution = null)
    {
        var pixels = Pixels();
        // The deduction changes the pixels in place, and the returned text is read from them
        // afterwards. Without a solution, null is passed on.
        var (score, grade, _) = Solver.Helper.Deduce(
            pixels,
            Values(),
            advanced,
            null,
            solution?.Select(cell => (byte)(cell == 'x' ? 0 : cell - '0')).ToArray()
        );
        return (
            string.Concat(
                pixels.Select(pixel =>
                    pixel.Blank ? '.'
                    : pixel.Crossed ? 'x'
                    : (char)('0' + pixel.color)
                )
            ),
            score,
            grade
        );
    }

    /// <summary>Returns every way to complete the line that its clues and marks allow.</summary>
    public List<string> Fillings()
    {
        var found = new List<string>();
        var line = new char[cells.Length];
        // An empty line has a single clue of length 0. Starting past the last clue then leaves one
        // filling, all crossed. The list of clues must not be empty.
        Place(0, clues[0].Length == 0 ? clues.Count : 0);
        return found;

        // Tries each start for the clue and goes on behind it. Cells before "from" are settled and
        // already agree with the marks. Two clues of 1 in the same colour on "...." give 1x1x,
        // 1xx1 and x1x1.
        void Place(int from, int clue)
        {
            if (clue == clues.Count)
            {
                Array.Fill(line, 'x', from, line.Length - from);
                // The buffer is shared by all attempts, so a filling that fits is copied into a
                // string of its own.
                if (Allows(from, line.Length))
                    found.Add(new(line));
                return;
            }
            var (length, color) = clues[clue];
            for (var start = from; start + length <= line.Length; start++)
            {
                Array.Fill(line, 'x', from, start - from);
                Array.Fill(line, (char)('0' + color), start, length);
                var end = start + length;
                // Runs of the same colour need a crossed cell between them, or they would be one
                // run. Different colours may touch.
                if (clue + 1 < clues.Count && clues[clue + 1].Color == color)
                {
                    // There is no room for the gap, let alone the next clue, and a later start
                    // would only be worse.
                    if (end == line.Length)
                        break;
                    line[end++] = 'x';
                }
                // Checking the new stretch at once cuts off a wrong start before any later clue is
                // tried.
                if (Allows(from, end))
                    Place(end, clue + 1);
            }
        }

        bool Allows(int from, int to) => Enumerable.Range(from, to - from).All(cell => cells[cell] == '.' || cells[cell] == line[cell]);
    }

    /// <param name="colors">The number of colours, or 0 for a line in ink.</param>
    public static (List<(int Length, int Color)> Clues, string Solution) Random(SeededRandom random, int length, int colors)
    {
        var line = new byte[length];
        for (var cell = 0; cell < length; cell++)
        {
            // Half of the cells copy the one before, so that longer runs appear. Of the others,
            // two in five are blank.
            line[cell] =
                cell > 0 && random.Next(10) < 5 ? line[cell - 1]
                : random.Next(5) < 2 ? (byte)0
                : colors == 0 ? PictureCrossCell.Ink
                : (byte)(PictureCrossCell.FirstColor + random.Next(colors));
        }
        // Each cell becomes one character, so colour numbers must stay below 10 to remain digits.
        return (PictureCrossClues.Runs(line, byColor: true), string.Concat(line.Select(cell => cell == 0 ? 'x' : (char)('0' + cell))));
    }

    /// <summary>
    /// Builds new pixels on each call, so changes made by the solver never reach the text of this
    /// line.
    /// </summary>
    private List<PCpixel> Pixels() =>
        cells
            .Select(cell =>
                cell switch
                {
                    '.' => new PCpixel(pixelstate.blank),
                    'x' => new PCpixel(pixelstate.crossed),
                    _ => new PCpixel(pixelstate.filled) { color = (byte)(cell - '0') },
                }
            )
            .ToList();

    private List<rcVal> Values() => clues.Select(clue => new rcVal(clue.Length, clue.Color)).ToList();
}
