using Gridwise.Rules.PictureCross;
using Colored = Gridwise.Rules.PicCrossColor;
using Mono = Gridwise.Rules.PicCross;

namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>Plays a board from blank with the very hints that the game gives, and notes how hard it was.</summary>
public sealed class BoardPlay
{
    private readonly int height;
    private readonly int width;
    private int deductions;
    private int demandingDeductions;

    /// <param name="board">By row and column: 0 is empty, other numbers are colours.</param>
    public BoardPlay(byte[,] board, bool colorPuzzle)
    {
        height = board.GetLength(0);
        width = board.GetLength(1);
        var solutions = Lines((row, column) => board[row, column]);
        if (colorPuzzle)
        {
            var pixels = new Colored.PCpixel[height, width];
            foreach (var (row, column) in AllCells()) pixels[row, column] = new(Colored.pixelstate.blank);
            var clues = solutions.ConvertAll(line => PictureCrossClues.Runs(line.ToArray(), byColor: true).ConvertAll(run => new Colored.rcVal(run.Length, run.Color)));
            var lines = Lines((row, column) => pixels[row, column]);
            List<List<Colored.rcVal>> rowClues = clues[..height], columnClues = clues[height..];
            Play(line => Colored.Solver.Helper.Deduce(lines[line], clues[line], true, line < height ? columnClues : rowClues, solutions[line]).Grade, (line, cell) => lines[line][cell].altered);
            OpenCells = [.. AllCells().Where(cell => pixels[cell.Row, cell.Column].Blank)];
        }
        else
        {
            var pixels = new Mono.PCpixel[height, width];
            foreach (var (row, column) in AllCells()) pixels[row, column] = new(Mono.pixelstate.blank);
            var clues = solutions.ConvertAll(line => PictureCrossClues.Runs(line.ToArray(), byColor: false).ConvertAll(run => run.Length));
            var lines = Lines((row, column) => pixels[row, column]);
            var filled = solutions.ConvertAll(line => line.ConvertAll(cell => cell != 0));
            Play(line => Mono.Solver.Helper.Deduce(lines[line], clues[line], true, filled[line]).Grade, (line, cell) => lines[line][cell].altered);
            OpenCells = [.. AllCells().Where(cell => pixels[cell.Row, cell.Column].Blank)];
        }
    }

    /// <summary>Cells that the hints never reached.</summary>
    public IReadOnlyList<(int Row, int Column)> OpenCells { get; }

    public bool IsSolved => OpenCells.Count == 0;

    /// <summary>How often a player has to go over the whole board.</summary>
    public int Rounds { get; private set; }

    /// <summary>The share of deductions that need a closer look.</summary>
    public double DemandingShare => deductions == 0 ? 0 : (double)demandingDeductions / deductions;

    /// <param name="deduce">Makes the next deduction on a line and tells its grade, or 0.</param>
    private void Play(Func<int, int> deduce, Func<int, int, bool> wasAltered)
    {
        var waiting = new bool[height + width];
        Array.Fill(waiting, true);
        for (var any = true; any; Rounds++)
        {
            any = false;
            for (var line = 0; line < waiting.Length; line++)
            {
                if (!waiting[line]) continue;
                waiting[line] = false;
                for (int grade; (grade = deduce(line)) > 0;)
                {
                    any = true;
                    deductions++;
                    if (grade == 3) demandingDeductions++;
                    var isRow = line < height;
                    for (var cell = 0; cell < (isRow ? width : height); cell++)
                    {
                        if (wasAltered(line, cell)) waiting[isRow ? height + cell : cell] = true;
                    }
                }
            }
        }
    }

    private IEnumerable<(int Row, int Column)> AllCells() => Enumerable.Range(0, height * width).Select(cell => (cell / width, cell % width));

    /// <summary>All rows, then all columns.</summary>
    private List<List<T>> Lines<T>(Func<int, int, T> cell) =>
    [
        .. Enumerable.Range(0, height).Select(row => Enumerable.Range(0, width).Select(column => cell(row, column)).ToList()),
        .. Enumerable.Range(0, width).Select(column => Enumerable.Range(0, height).Select(row => cell(row, column)).ToList()),
    ];
}
