namespace Gridwise.Press.Kinds.Circuit;

/// <summary>Checks by backtracking whether a board of bulbs has a unique solution: a bulb has one neighbour of its color, every other cell has two,
/// and no wire forms a loop.</summary>
internal sealed partial class WireSearch
{
    private readonly int mostSteps;
    private int solutions;

    private WireSearch(int mostSteps) => this.mostSteps = mostSteps;

    /// <summary>The number of guesses so far.</summary>
    private int Steps { get; set; }

    /// <param name="bulbs">The color of each cell with a bulb, from 1; 0 for other cells.</param>
    /// <param name="steps">The number of guesses; mostSteps if the search was given up.</param>
    public static bool HasOneSolution(int side, int[] bulbs, int mostSteps, out int steps)
    {
        var search = new WireSearch(mostSteps);
        var board = new Board(side, bulbs);
        if (board.Reason())
            search.Try(board);
        steps = search.Steps;
        return search.solutions == 1 && steps < mostSteps;
    }

    private void Try(Board board)
    {
        var open = board.TightestEdge();
        if (open < 0)
        {
            solutions++;
            return;
        }
        foreach (var joined in new[] { true, false })
        {
            if (solutions > 1 || ++Steps >= mostSteps)
                return;
            var tried = new Board(board);
            if (tried.Set(open, joined) && tried.Reason())
                Try(tried);
        }
    }
}
