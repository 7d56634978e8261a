using Gridwise.Rules.PictureCross;
using Colored = Gridwise.Rules.PicCrossColor;
using Plain = Gridwise.Rules.PicCross;

namespace Gridwise.Rules.Tests;

/// <summary>A line of a picture-cross board written as text: '.' blank, 'x' crossed, a digit for a filled cell's colour. One-colour lines use the digit 2 alone.</summary>
internal sealed class PictureCrossLine(IReadOnlyList<(int Length, int Color)> clues, string cells, bool colored)
{
    /// <summary>The runs that the matcher strikes, with the clue each completes.</summary>
    public IReadOnlyList<(int Start, int Length, int Clue)> Strikes() => colored
        ? [.. Colored.Solver.Matcher.Find(ColoredPixels(), ColoredClues()).Where(run => run.strike).Select(run => (run.start, run.number, run.matched))]
        : [.. Plain.Solver.Matcher.Find(MonoPixels(), MonoClues()).Where(run => run.strike).Select(run => (run.start, run.number, run.matched))];

    /// <summary>The line after the next deduction.</summary>
    public (string Cells, float Score, int Grade) Deduce(bool advanced = true, string? solution = null)
    {
        if (colored)
        {
            var pixels = ColoredPixels();
            var (score, grade, _) = Colored.Solver.Helper.Deduce(pixels, ColoredClues(), advanced, null, solution?.Select(cell => (byte)(cell == 'x' ? 0 : cell - '0')).ToArray());
            return (string.Concat(pixels.Select(pixel => pixel.Blank ? '.' : pixel.Crossed ? 'x' : (char)('0' + pixel.color))), score, grade);
        }
        else
        {
            var pixels = MonoPixels();
            var (score, grade, _) = Plain.Solver.Helper.Deduce(pixels, MonoClues(), advanced, solution?.Select(cell => cell != 'x').ToArray());
            return (string.Concat(pixels.Select(pixel => pixel.Blank ? '.' : pixel.Crossed ? 'x' : '2')), score, grade);
        }
    }

    /// <summary>Every way to finish the line that its clues and marks allow.</summary>
    public List<string> Fillings()
    {
        var found = new List<string>();
        var line = new char[cells.Length];
        Place(0, clues[0].Length == 0 ? clues.Count : 0);
        return found;

        void Place(int from, int clue)
        {
            if (clue == clues.Count)
            {
                Array.Fill(line, 'x', from, line.Length - from);
                if (Allows(from, line.Length)) found.Add(new(line));
                return;
            }
            var (length, color) = clues[clue];
            for (var start = from; start + length <= line.Length; start++)
            {
                Array.Fill(line, 'x', from, start - from);
                Array.Fill(line, (char)('0' + color), start, length);
                var end = start + length;
                if (clue + 1 < clues.Count && clues[clue + 1].Color == color)
                {
                    if (end == line.Length) break;
                    line[end++] = 'x';
                }
                if (Allows(from, end)) Place(end, clue + 1);
            }
        }

        bool Allows(int from, int to) => Enumerable.Range(from, to - from).All(cell => cells[cell] == '.' || cells[cell] == line[cell]);
    }

    public static (List<(int Length, int Color)> Clues, string Solution) Random(SeededRandom random, int length, int colors)
    {
        var line = new byte[length];
        for (var cell = 0; cell < length; cell++) line[cell] = cell > 0 && random.Next(10) < 5 ? line[cell - 1] : random.Next(5) < 2 ? (byte)0 : (byte)(2 + random.Next(colors));
        return (PictureCrossClues.Runs(line, colors > 1), string.Concat(line.Select(cell => cell == 0 ? 'x' : (char)('0' + cell))));
    }

    private List<Plain.PCpixel> MonoPixels() => cells.Select(cell => new Plain.PCpixel(cell switch { '.' => Plain.pixelstate.blank, 'x' => Plain.pixelstate.crossed, _ => Plain.pixelstate.filled })).ToList();

    private List<int> MonoClues() => clues.Select(clue => clue.Length).ToList();

    private List<Colored.PCpixel> ColoredPixels() => cells.Select(cell => cell switch
    {
        '.' => new Colored.PCpixel(Colored.pixelstate.blank),
        'x' => new Colored.PCpixel(Colored.pixelstate.crossed),
        _ => new Colored.PCpixel(Colored.pixelstate.filled) { color = (byte)(cell - '0') },
    }).ToList();

    private List<Colored.rcVal> ColoredClues() => clues.Select(clue => new Colored.rcVal(clue.Length, clue.Color)).ToList();
}
