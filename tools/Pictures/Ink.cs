namespace Gridwise.Pictures;

/// <summary>Converts a coloured board to one colour. It tries all ways to fill some colours and clear the others,
/// and uses the one that preserves most of the visible edges.</summary>
public static class Ink
{
    public static byte[,] Of(Board board)
    {
        var (edges, areas) = Measure(board);
        var filled = Choose(board, edges, areas);
        var cells = new byte[board.Side, board.Side];
        for (var row = 0; row < board.Side; row++)
        {
            for (var column = 0; column < board.Side; column++)
                cells[row, column] = (byte)(filled >> board.Cells[row, column] & 1);
        }
        return cells;
    }

    /// <summary>Measures how visible the edges between each two colours are, and how many cells each has.</summary>
    private static (double[,] Edges, int[] Areas) Measure(Board board)
    {
        var count = board.Colors.Count + 1;
        var edges = new double[count, count];
        var areas = new int[count];
        for (var row = -1; row < board.Side; row++)
        {
            for (var column = -1; column < board.Side; column++)
            {
                var cell = At(board, row, column);
                areas[cell]++;
                Count(cell, At(board, row, column + 1));
                Count(cell, At(board, row + 1, column));
            }
        }
        return (edges, areas);

        void Count(int first, int second)
        {
            if (first == second)
                return;
            // Edges of the outline count most.
            var weight = first == 0 || second == 0 ? 0.55 : Tint.Of(board.Colors[first - 1]).To(Tint.Of(board.Colors[second - 1]));
            edges[Math.Min(first, second), Math.Max(first, second)] += weight;
        }
    }

    /// <summary>Returns the colours to fill, as the bits of a number.</summary>
    private static int Choose(Board board, double[,] edges, int[] areas)
    {
        var count = areas.Length;
        var best = (Score: double.MinValue, Filled: 0);
        for (var filled = 2; filled < 1 << count; filled += 2)
        {
            double score = 0;
            for (var first = 0; first < count; first++)
            {
                for (var second = first + 1; second < count; second++)
                {
                    if ((filled >> first & 1) != (filled >> second & 1))
                        score += edges[first, second];
                }
            }
            var area = Enumerable.Range(1, count - 1).Where(color => (filled >> color & 1) != 0).Sum(color => areas[color]);
            if (area < board.Cells.Length * 0.25)
                score -= 1000;
            // Prefer to fill dark colours.
            score += Enumerable
                .Range(1, count - 1)
                .Where(color => (filled >> color & 1) != 0)
                .Sum(color => areas[color] * (0.6 - Tint.Of(board.Colors[color - 1]).Light) * 0.1);
            if (score > best.Score)
                best = (score, filled);
        }
        return best.Filled;
    }

    private static int At(Board board, int row, int column) =>
        row < 0 || column < 0 || row >= board.Side || column >= board.Side ? 0 : board.Cells[row, column];
}
