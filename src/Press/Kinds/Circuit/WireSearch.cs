namespace Gridwise.Press.Kinds.Circuit;

/// <summary>Finds out whether a board of bulbs can be wired in one way alone: a bulb has one neighbour of its color, every other cell two, and no wire runs in a ring.</summary>
internal sealed partial class WireSearch
{
    private readonly int mostSteps;
    private int solutions;

    private WireSearch(int mostSteps) => this.mostSteps = mostSteps;

    /// <summary>How often something had to be tried.</summary>
    private int Steps { get; set; }

    /// <param name="bulbs">The color of each cell with a bulb, from 1 on; 0 elsewhere.</param>
    /// <param name="steps">How often something had to be tried; so many mean that it gave up.</param>
    public static bool HasOneSolution(int side, int[] bulbs, int mostSteps, out int steps)
    {
        var search = new WireSearch(mostSteps);
        var board = new Board(side, bulbs);
        if (board.Reason()) search.Try(board);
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
            if (solutions > 1 || ++Steps >= mostSteps) return;
            var tried = new Board(board);
            if (tried.Set(open, joined) && tried.Reason()) Try(tried);
        }
    }
}
