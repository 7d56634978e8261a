namespace Gridwise.Puzzles.Framework;

/// <summary>A game that is played with two tools: one marks where something stands, the other where nothing does. The numbers beside the board say how much stands in each line, and a touch on one marks the rest of a finished line.</summary>
public abstract partial class CountedGame<TModel, TCell> : GridGame<TModel> where TModel : PuzzleData where TCell : IGridCell
{
    private const float FillStep = 0.01f;

    private bool toldOfRest;

    public required CountedBoard<TCell> Board { get; init; }

    // Set by the scene; a view for miniatures has none of these.
    /// <summary>The buttons that take the tools into the hand; none on a view for miniatures.</summary>
    public MarkTool? PieceTool { get; set; }

    public MarkTool? EmptyTool { get; set; }

    protected sealed override CellBoard Grid => Board;

    /// <summary>What the tool in the hand draws: <see cref="Mark.Piece"/> or <see cref="Mark.Empty"/>.</summary>
    protected Mark Tool { get; private set; } = Mark.Piece;

    protected abstract Mark MarkOf(TModel model, int cell);

    /// <summary>Gives a cell a mark and shows it after a while; false when the cell can't have it.</summary>
    protected abstract bool SetMark(TModel model, int cell, Mark mark, float delay);

    /// <summary>How many pieces stand in a line of the solution.</summary>
    protected abstract int NumberOf(TModel model, int line);

    public void Clicked_Fill() => Choose(Mark.Piece);

    public void Clicked_Blank() => Choose(Mark.Empty);

    /// <summary>Whether a press on a number fills up its line.</summary>
    protected virtual bool FillsLines(TModel model) => true;

    /// <summary>Whether a cell may get a mark, by what is printed around it.</summary>
    /// <param name="moving">Drawn over: then nothing need be said.</param>
    protected virtual bool MayMark(TModel model, int cell, Mark mark, bool moving) => true;

    /// <summary>Marks what is open in a line as empty once all its pieces are placed.</summary>
    public void Clicked_Number(int line)
    {
        if (Model is not { DifficultyRevealAvailable: false } model || announcedCompleted || !FillsLines(model)) return;
        if (CountOf(model, line) is LineCount.Met)
        {
            model.AddUndo(false);
            var delay = 0f;
            foreach (var cell in Board.CellsOf(line).Reverse())
                if (MarkOf(model, cell) == Mark.Blank && SetMark(model, cell, Mark.Empty, delay + FillStep)) delay += FillStep;
            Sfx.Play("SelectLetter");
        }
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

    /// <summary>Ends the stroke: marks drawn after this would belong to no undo step.</summary>
    public override void UndoOrRedoComes() => EndStroke();

    protected override float ErrorDelay(int place, int count) => (place + 1) / (1.5f * Board.Count);

    protected void Choose(Mark tool)
    {
        EndStroke();
        Tool = tool;
        PieceTool?.Choose(tool == Mark.Piece);
        EmptyTool?.Choose(tool == Mark.Empty);
    }

    /// <summary>The steps after the player or a helper has marked cells.</summary>
    protected virtual void AfterMark(TModel model, int cell)
    {
        ShowCounts(model);
        AfterMove(cell);
        TellOfRest(model);
    }

    /// <summary>Who has placed all pieces and marked little else would wait for an end that doesn't come.</summary>
    private void TellOfRest(TModel model)
    {
        if (toldOfRest || NoErrors is null) return;
        var marks = Enumerable.Range(0, Board.Count).CountBy(cell => MarkOf(model, cell)).ToDictionary();
        var pieces = marks.GetValueOrDefault(Mark.Piece);
        if (pieces != Enumerable.Range(0, Board.Rows).Sum(line => NumberOf(model, line)) || marks.GetValueOrDefault(Mark.Blank) < pieces) return;
        // Too many in one line are wrong elsewhere: there is more to do first.
        if (TellsLines(model) && Enumerable.Range(0, Board.Rows + Board.Columns).Any(line => CountOf(model, line) == LineCount.Exceeded)) return;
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

    /// <summary>Only those who chose an easier start are told of a line that is right before it is full, and of one that is wrong.</summary>
    private static bool TellsLines(TModel model) => model is { DifficultyRevealAvailable: false, Difficulty: PuzzleDifficulty.Easy or PuzzleDifficulty.Medium };

    private LineCount CountOf(TModel model, int line)
    {
        int pieces = 0, blanks = 0;
        foreach (var cell in Board.CellsOf(line))
        {
            var mark = MarkOf(model, cell);
            if (mark == Mark.Piece) pieces++;
            else if (mark == Mark.Blank) blanks++;
        }
        var missing = NumberOf(model, line) - pieces;
        return missing > 0 ? LineCount.Open : missing < 0 ? LineCount.Exceeded : blanks > 0 ? LineCount.Met : LineCount.Full;
    }
}
