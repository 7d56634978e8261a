using Gridwise.Rules.Bridges;

namespace Gridwise.Puzzles.Bridges;

/// <summary>The game of bridges. Tapping two islands one after the other, or dragging between them, builds a bridge. Tapping a bridge removes it.</summary>
public sealed class BridgesGame : GridGame<PuzzleData_Bridges>
{
    private readonly BridgesCell[] cellList =
    [
        .. Enumerable.Range(0, BridgesContent.LargestWidth * BridgesContent.LargestHeight).Select(static _ => new BridgesCell()),
    ];
    private BridgeSpan[] spans = [];
    private int firstClickedCell = Nothing;
    private int touchedCell = Nothing;
    private int draggedOverCell = Nothing;

    public required BridgesBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.

    /// <summary>Shows how many bridges have been built, and how many the solution has.</summary>
    public Text? bridgeCount { get; set; }

    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    protected override CellBoard Grid => Board;

    // Touch

    protected override void CellTapped(int cell, TouchData touch)
    {
        touchedCell = draggedOverCell = cell;
        if (IsIsland(cell))
            Light(firstClickedCell, cell);
    }

    /// <summary>Highlights the island under the finger, too, if a bridge can be built to it.</summary>
    protected override void TouchMoved(TouchData touch)
    {
        var cell = Board.CellAt(touch.localPosition);
        if (!IsIsland(touchedCell) || !IsIsland(cell) || cell == draggedOverCell)
            return;
        draggedOverCell = cell == touchedCell || IsPathClear(touchedCell, cell) ? cell : touchedCell;
        Light(touchedCell, draggedOverCell);
    }

    protected override void TouchEnded(TouchData touch)
    {
        var (from, to) = (touchedCell, draggedOverCell);
        touchedCell = draggedOverCell = Nothing;
        if (from != to)
        {
            ClearSelection();
            LastCell = to;
            JoinIslands(from, to);
        }
        else if (Board.CellAt(touch.localPosition) == from)
            Clicked_Cell(from);
        else
            Light(firstClickedCell);
    }

    protected override void TouchAborted(TouchData touch)
    {
        touchedCell = draggedOverCell = Nothing;
        ClearSelection();
    }

    /// <summary>Cancels the bridge that the player is dragging.</summary>
    public override void CutStroke() => touchedCell = draggedOverCell = Nothing;

    /// <summary>Handles a tap on a cell. The second of two islands gets a bridge to the first, and becomes the first island for the next bridge.</summary>
    public void Clicked_Cell(int cell)
    {
        if (cell < 0 || Model is not { } model || announcedCompleted)
            return;
        Sfx.Play("SelectLetter");
        if (IsIsland(cell))
        {
            var first = firstClickedCell;
            firstClickedCell = cell;
            Light(cell);
            LastCell = cell;
            EscapeLetsGo(() => firstClickedCell >= 0);
            if (first < 0 || first == cell)
                return;
            JoinIslands(first, cell);
            LeaveFullIsland(model);
            return;
        }
        ClearSelection();
        if (BridgeAt(model, cell) is var lane and >= 0)
            Join(model, lane, -1);
    }

    /// <summary>Clears the selection if the selected island has all its bridges.</summary>
    private void LeaveFullIsland(PuzzleData_Bridges model)
    {
        if (IsIsland(firstClickedCell) && model.Board.Remaining(cellList[firstClickedCell].Island) == 0)
            ClearSelection();
    }

    protected override bool KeepsSelection => true;

    protected override void ClearSelection()
    {
        firstClickedCell = Nothing;
        Light();
    }

    // Keyboard

    protected override bool CanStandOn(int cell) => IsIsland(cell);

    protected override int SelectedCell => firstClickedCell;

    /// <summary>Moves the cursor to the next island. With Shift, also builds a bridge there; with Control, removes one.</summary>
    protected override void MoveCursor(int x, int y)
    {
        var input = World.Input;
        ClearSelection();
        if (!ByKeys || !input.WithShift && !input.WithControl)
        {
            base.MoveCursor(x, y);
            return;
        }
        var side =
            x > 0 ? Side.East
            : x < 0 ? Side.West
            : y > 0 ? Side.South
            : Side.North;
        var lane = Model!.Board.Map.LaneOf(cellList[LastCell].Island, side);
        // A held key only counts once.
        if (lane >= 0 && input.Repeated == Key.None)
            Join(Model, lane, input.WithShift ? 1 : -1);
    }

    // Bridges

    private void JoinIslands(int cell, int other)
    {
        if (LaneBetween(cell, other) is var lane and >= 0)
            Join(Model!, lane, 1);
    }

    /// <summary>Adds bridges to a lane or removes them, as far as the rules allow.</summary>
    /// <param name="at">Where it happens, if not where the player is.</param>
    private void Join(PuzzleData_Bridges model, int lane, int change, int at = Nothing)
    {
        // Wait for the bridges that the chosen difficulty is about to reveal, as the player would lose them by a move now.
        if (announcedCompleted || model.DifficultyRevealAvailable)
            return;
        var (board, ends) = (model.Board, model.Board.Map[lane]);
        if (change > 0)
        {
            if (board.IsCrossed(lane))
                return;
            if (board.Remaining(ends.Near) <= 0 || board.Remaining(ends.Far) <= 0)
            {
                CellOf(board.Remaining(ends.Near) <= 0 ? ends.Near : ends.Far).PulseNumber();
                return;
            }
        }
        if (board[lane] + change is < 0 or > BridgeBoard.Most)
            return;
        model.JoinIslands(lane, change);
        if (change < 0)
        {
            CellOf(ends.Near).HideError(true);
            CellOf(ends.Far).HideError(true);
            spans[lane].Wrong = 0;
        }
        ShowBridges(model, true);
        AfterMove(at < 0 ? LastCell : at);
        if (model.Board.IsFull && !announcedCompleted)
            ShowCutOff(model);
    }

    /// <summary>Shows that every island has its bridges, but not all of them are connected.</summary>
    private void ShowCutOff(PuzzleData_Bridges model)
    {
        Refuse();
        foreach (var island in new IslandGroups(model.Board).CutOff())
            CellOf(island).PulseNumber();
    }

    private bool IsIsland(int cell) => cell >= 0 && cellList[cell].Island >= 0;

    private bool IsPathClear(int cell, int other) => LaneBetween(cell, other) is var lane and >= 0 && !Model!.Board.IsCrossed(lane);

    private int LaneBetween(int cell, int other)
    {
        var map = Model!.Board.Map;
        var (one, two) = (cellList[cell].Island, cellList[other].Island);
        for (var side = Side.North; side <= Side.West; side++)
            if (map.LaneOf(one, side) is var lane and >= 0 && (map[lane].Near == two || map[lane].Far == two))
                return lane;
        return Nothing;
    }

    /// <summary>The lane of the bridges that cross a cell of water.</summary>
    private int BridgeAt(PuzzleData_Bridges model, int cell)
    {
        for (var lane = 0; lane < spans.Length; lane++)
            if (model.Board[lane] > 0 && cell >= 0 && model.Board.Map.LeadsOver(lane, cell % model.Width, cell / model.Width))
                return lane;
        return Nothing;
    }

    private int PlaceOf(int island) => Model!.Board.Map.Place(island) is var (x, y) ? y * Model.Width + x : Nothing;

    private BridgesCell CellOf(int island) => cellList[PlaceOf(island)];

    // Paid helpers

    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            if (!model.FindHint(World.Random, out var lane, out var amount))
                return false;
            Join(model, lane, amount, PlaceOf(model.Board.Map[lane].Far));
            LeaveFullIsland(model);
            return true;
        });

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_RevealErrors!);

    protected override bool CanHelp(HelpButton helper) => helper == helpButton_HelpMe || !Model!.Blank;

    protected override IEnumerable<int> WrongCells(PuzzleData_Bridges model) =>
        Enumerable
            .Range(0, spans.Length)
            .Where(lane => model.BridgesWrong(lane) > 0)
            .SelectMany(lane => new[] { model.Board.Map[lane].Near, model.Board.Map[lane].Far })
            .Distinct()
            .Select(island => PlaceOf(island));

    protected override void ShowErrors(PuzzleData_Bridges model)
    {
        base.ShowErrors(model);
        for (var lane = 0; lane < spans.Length; lane++)
            spans[lane].Wrong = Math.Max(0, model.BridgesWrong(lane));
        Board.Repaint();
    }

    /// <summary>The lanes whose bridges are marked. Their islands are marked with them.</summary>
    protected override IEnumerable<int> FindMarkedErrors(PuzzleData_Bridges model) => Enumerable.Range(0, spans.Length).Where(lane => spans[lane].Wrong > 0);

    protected override void MarkErrorsAgain(PuzzleData_Bridges model, IReadOnlyCollection<int> places)
    {
        for (var lane = 0; lane < spans.Length; lane++)
        {
            if (!places.Contains(lane) || model.BridgesWrong(lane) is not (> 0 and var wrong))
                continue;
            spans[lane].Wrong = wrong;
            CellOf(model.Board.Map[lane].Near).ShowError(0);
            CellOf(model.Board.Map[lane].Far).ShowError(0);
        }
    }

    // The board

    protected override void ShowBoard(PuzzleData_Bridges model)
    {
        var map = model.Board.Map;
        if (!RenderingForTexture)
            model.RenewReveal();
        foreach (var water in cellList)
            water.SetupBridges();
        for (var island = 0; island < map.Islands; island++)
            CellOf(island).SetupIsland(island, model.Board.Number(island));
        spans = [.. Enumerable.Range(0, map.Lanes).Select(static _ => new BridgeSpan())];
        Board.FitTo(model.Width, model.Height);
        Board.Show(cellList, model.Width, model.Height, map, spans);
        // The miniature is square and filled up with water. Only a tall tile has room for the board's own shape.
        if (RenderingForTexture)
            Rect.Size = Board.Rect.Size with { X = TileSize == TileRecord.GridSize.Width1Height2 ? Board.Rect.Width : Board.Rect.Height };
        LastCell = map.Islands > 0 ? PlaceOf(map.Islands / 2) : 0;
        ClearSelection();
        ShowBridges(model, false);
    }

    protected override void ShowModel(PuzzleData_Bridges model)
    {
        foreach (var cell in cellList)
            cell.HideError(false);
        foreach (var span in spans)
            span.Wrong = 0;
        ShowBridges(model, true);
    }

    private void ShowBridges(PuzzleData_Bridges model, bool animate)
    {
        for (var lane = 0; lane < spans.Length; lane++)
            spans[lane].Bridges = model.Board[lane];
        for (var island = 0; island < model.Board.Map.Islands; island++)
            CellOf(island).ShowComplete(model.Board.Remaining(island) == 0, animate);
        if (bridgeCount is not null)
            bridgeCount.Value = StringTable.Get("Bridges_added", model.Board.Count, model.TotalBridges);
        Board.Repaint();
    }

    private void Light(params ReadOnlySpan<int> cells)
    {
        for (var cell = 0; cell < cellList.Length; cell++)
            cellList[cell].Highlight(cells.Contains(cell));
    }
}
