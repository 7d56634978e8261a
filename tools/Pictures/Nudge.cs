using Gridwise.Press.Kinds.PictureCross;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Pictures;

/// <summary>Changes single cells of a board until it can be solved line by line.</summary>
public static class Nudge
{
    private const int MostClues = 6;

    /// <summary>Returns the board with as few changes as possible; null if too many are needed.</summary>
    public static byte[,]? ToSolvable(byte[,] picture, bool colorPuzzle)
    {
        var board = (byte[,])picture.Clone();
        var most = board.GetLength(0) / 2;
        // Keep symmetric pictures symmetric, by changing both sides together.
        var axis = Symmetry.Of(board) > 0.93 ? Symmetry.Axis(board) : -1;
        for (var changes = 0; ; changes++)
        {
            var (faults, places) = Judge(board, colorPuzzle);
            if (faults == 0)
                return board;
            if (changes == most)
                return null;

            var best = (Score: double.MaxValue, Row: 0, Column: 0, Color: (byte)0);
            foreach (var (row, column) in places.Take(60))
            {
                var mirror = Mirror(column);
                var (old, oldMirror) = (board[row, column], board[row, mirror]);
                foreach (var color in Around(board, row, column).Append((byte)0).Distinct().Where(color => color != old).ToArray())
                {
                    // If several changes are equally good, prefer the one with the smoothest result. But don't remove all single cells, as they may be eyes.
                    var rough = Around(board, row, column).Count(near => near == old) - Around(board, row, column).Count(near => near == color);
                    board[row, column] = board[row, mirror] = color;
                    var score = Judge(board, colorPuzzle).Faults + (rough <= -7 ? 4 : 0.4 * rough);
                    if (score < best.Score)
                        best = (score, row, column, color);
                    (board[row, column], board[row, mirror]) = (old, oldMirror);
                }
            }
            if (best.Score >= faults + 1)
                return null;
            board[best.Row, best.Column] = board[best.Row, Mirror(best.Column)] = best.Color;
        }

        int Mirror(int column) => axis - column is var mirror && axis >= 0 && mirror >= 0 && mirror < board.GetLength(0) ? mirror : column;
    }

    /// <summary>Returns how far the board is from being solvable, and the cells where a change may help.</summary>
    private static (int Faults, IReadOnlyCollection<(int Row, int Column)> Places) Judge(byte[,] board, bool colorPuzzle)
    {
        var side = board.GetLength(0);
        var crowded = new List<(int Row, int Column)>();
        var excess = 0;
        for (var line = 0; line < side; line++)
        {
            if (Excess(column => board[line, column]) is > 0 and var across)
            {
                excess += across;
                crowded.AddRange(Enumerable.Range(0, side).Select(column => (line, column)));
            }
            if (Excess(row => board[row, line]) is > 0 and var down)
            {
                excess += down;
                crowded.AddRange(Enumerable.Range(0, side).Select(row => (row, line)));
            }
        }
        if (excess > 0)
            return (1000 * excess, crowded);

        var open = new BoardProof(board).OpenCells().ToArray();
        if (open.Length > 0)
            return (open.Length, open);
        var unreached = new BoardPlay(board, colorPuzzle).OpenCells;
        return (unreached.Count, unreached);

        int Excess(Func<int, byte> cell) => PictureCrossClues.Runs(Enumerable.Range(0, side).Select(cell).ToArray(), colorPuzzle).Count - MostClues;
    }

    private static IEnumerable<byte> Around(byte[,] board, int row, int column)
    {
        for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, board.GetLength(0) - 1); y++)
        {
            for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, board.GetLength(1) - 1); x++)
            {
                if (y != row || x != column)
                    yield return board[y, x];
            }
        }
    }
}
