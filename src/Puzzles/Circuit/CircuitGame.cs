using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

/// <summary>The game of circuits. The player connects bulbs of the same colour with paths until all cells are used.
/// A complete path has a lit background, and a confirmed one glows.</summary>
public sealed partial class CircuitGame : GridGame<PuzzleData_Circuit>
{
    /// <summary>On a solved board, the delay between the glow of nearer and farther paths, per cell of distance from the last stroke.</summary>
    private const float SpreadStep = 0.06f;

    private readonly CircuitCell[] cells = [.. Enumerable.Range(0, CircuitContent.MostCells * CircuitContent.MostCells).Select(static _ => new CircuitCell())];

    public required CircuitBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    protected override CellBoard Grid => Board;

    protected override float CompletionDelay => 1.25f;

    /// <summary>Wait until the glow has reached the other side of the board.</summary>
    protected override float PlaqueDelay => SpreadStep * Board.Columns;

    // Paid helpers

    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            var bulbs = model.Bulbs(static bulb => bulb.Blank).ToArray();
            if (bulbs.Length == 0)
                bulbs = [.. model.Bulbs(static _ => true).Where(bulb => !model.IsPathComplete(bulb))];
            if (bulbs.Length == 0)
                return false;
            model.ExposePath(model.GetPlayerCellData(bulbs[World.Random.Next(bulbs.Length)]).PathID);
            model.LockCorrectPaths();
            Sfx.Play("HintAdd");
            AfterStroke(model);
            return true;
        });

    public void Clicked_CheckForErrors()
    {
        CheckForErrors(helpButton_RevealErrors!);
        if (Model is { ErrorsAreKnown: true } model && !AnyErrors(model))
            Confirm(model);
    }

    protected override bool CanHelp(HelpButton helper) => helper == helpButton_HelpMe || Model!.IsAnyDrawn();

    protected override IEnumerable<int> WrongCells(PuzzleData_Circuit model)
    {
        var wrong = model.GetWrongPaths();
        return Enumerable.Range(0, Board.Count).Where(cell => model.GetPlayerCellData(cell) is { Blank: false } data && wrong.Contains(data.PathID));
    }

    protected override void ShowErrors(PuzzleData_Circuit model)
    {
        Confirm(model);
        base.ShowErrors(model);
    }

    // The board

    protected override void ShowBoard(PuzzleData_Circuit model)
    {
        for (var cell = 0; cell < cells.Length; cell++)
            cells[cell].Setup(cell < model.Width * model.Height ? model.GetPlayerCellData(cell) : default);
        Board.Show(cells, model.Width, model.Height);
        LastCell = Board.MiddleCell;
        stroke = null;
        ShowPaths(model, false);
    }

    protected override void ShowModel(PuzzleData_Circuit model)
    {
        EndStroke();
        foreach (var cell in cells)
            cell.HideError();
        ShowPaths(model, !RenderingForTexture);
    }

    protected override void ClearSelection()
    {
        if (stroke is null)
            return;
        EndStroke();
        ShowPaths(Model!, true);
    }

    protected override void OnCompleted(PuzzleData_Circuit model) => Confirm(model);

    /// <summary>Locks the correct paths, which makes them glow.</summary>
    private void Confirm(PuzzleData_Circuit model)
    {
        var known = model.ErrorsAreKnown;
        model.LockCorrectPaths();
        // The player has drawn nothing, so the errors that he paid to see are still known.
        if (known)
            model.KnowErrors();
        ShowPaths(model, true);
        UpdateHelperButtons();
    }

    /// <summary>Shows the current state of every cell, with its glow and sparks. The path that is being drawn doesn't glow.</summary>
    private void ShowPaths(PuzzleData_Circuit model, bool animate)
    {
        var changed = new HashSet<int>();
        for (var cell = 0; cell < Board.Count; cell++)
        {
            var data = model.GetPlayerCellData(cell);
            if (data != cells[cell].Data)
                changed.UnionWith([data.PathID, cells[cell].Data.PathID]);
            cells[cell].Refresh(data);
            cells[cell].Sparking_Left = cells[cell].Sparking_Above = false;
        }

        var (joined, lit) = (new HashSet<int>(), new HashSet<int>());
        foreach (var bulb in model.Bulbs(static bulb => !bulb.Blank))
        {
            var path = model.buildPath(bulb);
            foreach (var (cell, side) in model.Sparks(path))
                ShowSpark(cell, side);
            var data = cells[bulb].Data;
            if (!data.Start || data.PathID == stroke?.Number || !model.IsPathClosed(bulb))
                continue;
            joined.UnionWith(path);
            if (!data.Locked)
                continue;
            lit.Add(data.PathID);
            Board.Lights[data.PathID].LightOn(path, animate, announcedCompleted ? SpreadStep * Board.Distance(bulb, LastCell) : 0);
        }
        for (var cell = 0; cell < Board.Count; cell++)
            cells[cell].HilightBackground(joined.Contains(cell), animate);
        foreach (var (number, light) in Board.Lights.Index())
            if (!lit.Contains(number))
                light.LightOff(animate);
        // Hide the error of a path that has been changed.
        foreach (var cell in cells.Take(Board.Count).Where(cell => cell.ShowsError && (cell.Data.Blank || changed.Contains(cell.Data.PathID))))
            cell.HideError();
        Board.Repaint();
    }

    /// <summary>Shows a spark between two cells. It is drawn by the cell to the right of it or below it.</summary>
    private void ShowSpark(int cell, Direction side)
    {
        if (side == Direction.West)
            cells[cell].Sparking_Left = true;
        else if (side == Direction.North)
            cells[cell].Sparking_Above = true;
        else if (side == Direction.East)
            cells[cell + 1].Sparking_Left = true;
        else
            cells[cell + Board.Columns].Sparking_Above = true;
    }
}
