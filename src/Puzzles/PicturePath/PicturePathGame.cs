namespace Gridwise.Puzzles.PicturePath;

/// <summary>The game of picture path. The player connects equal numbers of the same colour by paths with that many cells,
/// until they form the picture.</summary>
public sealed partial class PicturePathGame : GridGame<PuzzleData_PicturePath>
{
    private const float SpinStep = 0.05f;
    private const float ErrorsIn = 0.3f;

    private PicturePath_Cell[] cells = [];

    public required PicturePathBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public PathPen? pathPen { get; set; }
    public HelpButton? helpMe { get; set; }
    public HelpButton? checkForErrors { get; set; }

    protected override CellBoard Grid => Board;

    /// <summary>There is no undo, as paths are as easy to change as to draw.</summary>
    public override bool CanUndo => false;

    protected override float CompletionDelay => 1.2f;

    public override string TitleOf(PuzzleData_PicturePath model) => model.Title;

    protected override string CompletionTitle(PuzzleData_PicturePath model) => model.Title;

    // Paid helpers

    /// <summary>Has the pen draw a path.</summary>
    public void Clicked_HelpMe()
    {
        if (AutoDrawing)
            return;
        HelpOn(helpMe!, Clicked_CheckForErrors, model =>
        {
            if (model.SuggestMove(World.Random) is not { } path)
                return false;
            foreach (var line in Board.Lines.FindAll(line => line.UserPath.Intersect(path).Any()))
                RemoveLine(model, line);
            // Store the path immediately, in case the drawing is interrupted.
            model.CompletedPath(model.GetCellData(path[0]).Path);
            AutomaticallyDrawPath(path);
            return true;
        });
    }

    public void Clicked_CheckForErrors()
    {
        if (!AutoDrawing)
            CheckForErrors(checkForErrors!);
    }

    protected override bool CanHelp(HelpButton helper) => !AutoDrawing && (helper == helpMe || Model!.ActivePaths.Count > 0);

    protected override IEnumerable<int> WrongCells(PuzzleData_PicturePath model) =>
        model.ActivePaths.Where(path => !model.IsCorrect(path)).SelectMany(static path => path).Order();

    protected override float ErrorDelay(int place, int count) => ErrorsIn * place / count;

    protected override void ShowErrors(PuzzleData_PicturePath model)
    {
        base.ShowErrors(model);
        LockCorrectCells(model);
        model.KnowErrors();
    }

    protected override void FoundNoErrors(PuzzleData_PicturePath model) => LockCorrectCells(model);

    private void LockCorrectCells(PuzzleData_PicturePath model)
    {
        model.LockedCorrectCells();
        for (var cell = 0; cell < Board.Count; cell++)
            if (model.IsSingle(cell))
                cells[cell].LockIt(true);
        foreach (var id in model.CompletedPaths)
        foreach (var cell in model.PathOf(id))
            cells[cell].LockIt(true);
        Board.Repaint();
        UpdateHelperButtons();
    }

    // The board

    protected override void ShowBoard(PuzzleData_PicturePath model)
    {
        if (cells.Length < model.Width * model.Height)
            cells = [.. Enumerable.Range(0, model.Width * model.Height).Select(static _ => new PicturePath_Cell())];
        Board.Show(cells, model.Width, model.Height);
        LastCell = Board.MiddleCell;
        OpenZoom();
    }

    protected override void ShowModel(PuzzleData_PicturePath model)
    {
        StopDrawing();
        // Paths of a single cell are confirmed with the player's first right ones, and at the easier difficulties after the reveal.
        var singlesAreSettled = model.LockedCells || model.Difficulty != PuzzleDifficulty.Hard && !model.DifficultyRevealAvailable;
        for (var cell = 0; cell < Board.Count; cell++)
        {
            cells[cell].Setup(model.GetCellData(cell).Number, model.GetColor(cell));
            if (model.Completed)
                cells[cell].Turn();
            if (model.IsSingle(cell))
                cells[cell].FillIt(cells[cell].PlayColor, default);
            if (model.Completed || model.IsSingle(cell) && singlesAreSettled)
                cells[cell].LockIt(false);
        }
        foreach (var id in model.CompletedPaths)
        foreach (var cell in model.PathOf(id))
            cells[cell].LockIt(false);
        foreach (var path in model.ActivePaths)
            FillPath(path, false);
        foreach (var path in model.IncompletePaths)
            Board.Lines.Add(new([.. path], cells[path[0]].PlayColor));
        Board.Repaint();
    }

    public override void CutStroke() => PutDown();

    protected override void ClearSelection() => EndPath();

    /// <summary>Merges all paths, and changes the picture to its final colours.</summary>
    protected override void OnCompleted(PuzzleData_PicturePath model)
    {
        Zoom?.DisableScrolling();
        LockCorrectCells(model);
        for (var cell = 0; cell < Board.Count; cell++)
        {
            cells[cell].LockIt(true);
            cells[cell].Wave(0);
        }
    }

    /// <summary>Shows a finished path as a band over its cells.</summary>
    private void FillPath(int[] path, bool animate)
    {
        for (var place = 0; place < path.Length; place++)
        {
            var (before, cell, after) = (place > 0 ? path[place - 1] : Nothing, path[place], place + 1 < path.Length ? path[place + 1] : Nothing);
            cells[cell].FillIt(cells[path[0]].PlayColor, (Leads(cell - 1), Leads(cell - Board.Columns), Leads(cell + 1), Leads(cell + Board.Columns)));
            if (animate)
                cells[cell].SpinInFill(SpinStep * place);

            bool Leads(int near) => near >= 0 && (near == before || near == after);
        }
    }
}
