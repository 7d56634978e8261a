namespace Gridwise.Puzzles.Framework;

/// <summary>The base class of games with two tools: one marks cells with a piece, the other marks empty cells.
/// The number of each line tells how many pieces it has. Pressing the number of a line with all its pieces marks the rest as empty.</summary>
public abstract partial class CountedGame<TModel, TCell> : GridGame<TModel>
    where TModel : PuzzleData
    where TCell : IGridCell
{
    /// <summary>The seconds between the cells of a line that is filled.</summary>
    protected const float FillStep = 0.01f;

    private bool toldOfRest;

    public required CountedBoard<TCell> Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    /// <summary>The buttons for the two tools.</summary>
    public MarkTool? PieceTool { get; set; }

    public MarkTool? EmptyTool { get; set; }

    protected sealed override CellBoard Grid => Board;

    /// <summary>What the selected tool draws: <see cref="Mark.Piece"/> or <see cref="Mark.Empty"/>.</summary>
    protected Mark Tool { get; private set; } = Mark.Piece;

    protected abstract Mark MarkOf(TModel model, int cell);

    /// <summary>Marks a cell, and shows that after a delay. False if the cell can't have this mark.</summary>
    protected abstract bool SetMark(TModel model, int cell, Mark mark, float delay);

    /// <summary>The number of pieces in a line of the solution.</summary>
    protected abstract int NumberOf(TModel model, int line);

    public void Clicked_Fill() => PickUp(Mark.Piece);

    public void Clicked_Blank() => PickUp(Mark.Empty);

    /// <summary>Whether pressing a line's number can mark the rest of the line.</summary>
    protected virtual bool FillsLines(TModel model) => true;

    /// <summary>Whether a cell can have a mark, considering the given cells around it.</summary>
    /// <param name="moving">Whether the stroke is only passing through, so that no reason has to be shown.</param>
    protected virtual bool MayMark(TModel model, int cell, Mark mark, bool moving) => true;

    /// <summary>If a line has all its pieces, marks its blank cells as empty.</summary>
    public void Clicked_Number(int line) => FillRest(line);

    /// <summary>Fills the rest of these lines, as far as they have all their pieces, in a single undo step.</summary>
    private void FillRest(params ReadOnlySpan<int> lines)
    {
        if (Model is not { DifficultyRevealAvailable: false } model || announcedCompleted || !FillsLines(model))
            return;
        var fills = false;
        foreach (var line in lines)
        {
            if (CountOf(model, line) is not LineCount.Met)
                continue;
            if (!fills)
                model.AddUndo(false);
            fills = true;
            var delay = 0f;
            foreach (var cell in Board.CellsOf(line).Reverse())
                if (MarkOf(model, cell) == Mark.Blank && SetMark(model, cell, Mark.Empty, delay + FillStep))
                    delay += FillStep;
        }
        if (fills)
            Sfx.Play("SelectLetter");
        AfterMark(model, LastCell);
    }

    protected override void ShowBoard(TModel model)
    {
        LastCell = Board.MiddleCell;
        toldOfRest = false;
        EndStroke();
    }

    protected override void ShowModel(TModel model)
    {
        ShowCounts(model);
        Board.Repaint();
    }

    protected override void InkChanged(TModel model)
    {
        base.InkChanged(model);
        PieceTool?.Sign.Repaint();
    }

    protected override void ClearSelection() => EndStroke();

    /// <summary>Ends the current stroke, as its further marks would belong to no undo step.</summary>
    public override void CutStroke() => EndStroke();

    protected override float ErrorDelay(int place, int count) => (place + 1) / (1.5f * Board.Count);

    private void PickUp(Mark tool)
    {
        Sfx.Play("SelectPuzzle");
        Choose(tool);
    }

    protected void Choose(Mark tool)
    {
        Tool = tool;
        PieceTool?.Choose(tool == Mark.Piece);
        EmptyTool?.Choose(tool == Mark.Empty);
    }

    /// <summary>Updates everything after the player or a helper has marked cells.</summary>
    protected virtual void AfterMark(TModel model, int cell)
    {
        ShowCounts(model);
        AfterMove(cell);
        TellOfRest(model);
    }

    /// <summary>Tells the player to mark the empty cells, too, if he has placed all pieces and seems to be waiting for the end.</summary>
    private void TellOfRest(TModel model)
    {
        if (toldOfRest || NoErrors is null)
            return;
        var marks = Enumerable.Range(0, Board.Count).CountBy(cell => MarkOf(model, cell)).ToDictionary();
        var pieces = marks.GetValueOrDefault(Mark.Piece);
        if (pieces != Enumerable.Range(0, Board.Rows).Sum(line => NumberOf(model, line)) || marks.GetValueOrDefault(Mark.Blank) < pieces)
            return;
        // If a line has too many pieces, others are missing elsewhere, so that has to be solved first.
        if (TellsLines(model) && Enumerable.Range(0, Board.Rows + Board.Columns).Any(line => CountOf(model, line) == LineCount.Exceeded))
            return;
        toldOfRest = true;
        NoErrors.ShowTask(StringTable.Of(puzzleType, "rest"));
    }

    private void ShowCounts(TModel model)
    {
        var told = TellsLines(model);
        for (var line = 0; line < Board.Rows + Board.Columns; line++)
        {
            var count = CountOf(model, line);
            Board.ShowCount(line, told || count == LineCount.Full ? count : LineCount.Open);
        }
    }

    /// <summary>Whether to show that a line is right before it is full, or that it is wrong. That is only done at the easier difficulties.</summary>
    private static bool TellsLines(TModel model) => model is { DifficultyRevealAvailable: false, Difficulty: PuzzleDifficulty.Easy or PuzzleDifficulty.Medium };

    private LineCount CountOf(TModel model, int line)
    {
        int pieces = 0;
        int blanks = 0;
        foreach (var cell in Board.CellsOf(line))
        {
            var mark = MarkOf(model, cell);
            if (mark == Mark.Piece)
                pieces++;
            else if (mark == Mark.Blank)
                blanks++;
        }
        var missing = NumberOf(model, line) - pieces;
        return missing > 0 ? LineCount.Open
            : missing < 0 ? LineCount.Exceeded
            : blanks > 0 ? LineCount.Met
            : LineCount.Full;
    }
}
