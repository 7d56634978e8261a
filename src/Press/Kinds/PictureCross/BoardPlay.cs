using Gridwise.Rules.PictureCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>Solves a board with the same hints that the game gives, and measures how hard it is.</summary>
public sealed class BoardPlay
{
    private readonly int height;
    private readonly int width;
    private readonly List<List<PCpixel>> lines;
    private readonly List<List<byte>> solutions;
    private readonly List<List<rcVal>> clues;
    private int deductions;
    private int demandingDeductions;

    /// <param name="board">The cells by row and column: 0 for empty, other numbers for colours.</param>
    public BoardPlay(byte[,] board, bool colorPuzzle)
    {
        height = board.GetLength(0);
        width = board.GetLength(1);
        var pixels = new PCpixel[height, width];
        foreach (var (row, column) in AllCells())
            pixels[row, column] = new(pixelstate.blank);
        lines = Lines((row, column) => pixels[row, column]);
        solutions = Lines(
            (row, column) =>
                board[row, column] switch
                {
                    0 => (byte)0,
                    var color => colorPuzzle ? (byte)(PictureCrossCell.FirstColor - 1 + color) : PictureCrossCell.Ink,
                }
        );
        clues = solutions.ConvertAll(line => PictureCrossClues.Runs(line.ToArray(), byColor: true).ConvertAll(run => new rcVal(run.Length, run.Color)));
        Play(colorPuzzle);
        OpenCells = [.. AllCells().Where(cell => pixels[cell.Row, cell.Column].Blank)];
    }

    /// <summary>The cells that the hints couldn't solve.</summary>
    public IReadOnlyList<(int Row, int Column)> OpenCells { get; }

    public bool IsSolved => OpenCells.Count == 0;

    /// <summary>How often a player has to go over the whole board.</summary>
    public int Rounds { get; private set; }

    /// <summary>The share of deductions that are harder to see.</summary>
    public double DemandingShare => deductions == 0 ? 0 : (double)demandingDeductions / deductions;

    private void Play(bool colorPuzzle)
    {
        var (rowClues, columnClues) = colorPuzzle ? (clues[..height], clues[height..]) : (null, null);
        var waiting = new bool[height + width];
        Array.Fill(waiting, true);
        for (var any = true; any; Rounds++)
        {
            any = false;
            for (var line = 0; line < waiting.Length; line++)
            {
                if (!waiting[line])
                    continue;
                waiting[line] = false;
                if (!lines[line].Exists(static pixel => pixel.Blank))
                    continue;
                var isRow = line < height;
                for (int grade; (grade = Solver.Helper.Deduce(lines[line], clues[line], true, isRow ? columnClues : rowClues, solutions[line]).Grade) > 0; )
                {
                    any = true;
                    deductions++;
                    if (grade == 3)
                        demandingDeductions++;
                    for (var cell = 0; cell < lines[line].Count; cell++)
                    {
                        if (lines[line][cell].Altered)
                            waiting[isRow ? height + cell : cell] = true;
                    }
                }
            }
        }
    }

    private IEnumerable<(int Row, int Column)> AllCells() => Enumerable.Range(0, height * width).Select(cell => (cell / width, cell % width));

    /// <summary>All rows, followed by all columns.</summary>
    private List<List<T>> Lines<T>(Func<int, int, T> cell) =>
        [
            .. Enumerable.Range(0, height).Select(row => Enumerable.Range(0, width).Select(column => cell(row, column)).ToList()),
            .. Enumerable.Range(0, width).Select(column => Enumerable.Range(0, height).Select(row => cell(row, column)).ToList()),
        ];
}
