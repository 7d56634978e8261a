/*
 * Runs the car park puzzle between the player, the model and the board. Presses, held cars and
 * hints go through SetMark, which changes the model first and animates the cell only if the model
 * accepts the mark. AfterMark must follow a group of marks, because it copies the recalculated
 * connections to the cells and updates the warning. ShowBoard prepares the cells for a puzzle,
 * ShowModel copies the model's state without animation, and OnCompleted starts the charging wave.
 */
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The game of cars and chargers. The player marks each cell as car or floor.
/// A car is plugged in automatically as soon as its charger is certain.</summary>
public sealed class CampsiteGame : CountedGame<PuzzleData_ChargeUp, CampsiteCell>
{
    // After solving, the chargers are switched on one after another, from the top.
    private const float ChargeDelay = 0.25f;
    private const float ChargeStep = 0.03f;
    private const float Rest = 0.9f;

    /// <summary>
    /// Made once for the largest board and reused by later puzzles. A smaller board uses the first
    /// Board.Count entries, and those behind them may hold old state, so loops must stop at that
    /// count.
    /// </summary>
    private readonly CampsiteCell[] cells =
    [
        .. Enumerable.Range(0, ChargeUpContent.MostColumns * ChargeUpContent.MostRows).Select(static _ => new CampsiteCell()),
    ];

    /// <summary>The eight neighbours of a cell, clockwise from the upper left.</summary>
    private static readonly (int X, int Y)[] Around = [(-1, -1), (0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0)];

    /// <summary>
    /// The cell whose car was there when the press began, or Nothing. CellHeld acts on this cell
    /// alone.
    /// </summary>
    private int heldCar = Nothing;

    // Set by the scene.
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    private CampsiteBoard Park => (CampsiteBoard)Board;

    protected override float CompletionDelay => PlaqueDelay + Rest;

    /// <summary>
    /// Waits until the last charger's turn in OnCompleted: 10 chargers give 0.25 + 10 * 0.03 =
    /// 0.55.
    /// </summary>
    protected override float PlaqueDelay => ChargeDelay + ChargeStep * cells.Take(Board.Count).Count(static cell => cell.cellstate == CellType.Charger);

    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            if (model.SuggestMove() is not { } hint)
                return false;
            for (var cell = hint.Length - 1; cell >= 0; cell--)
            {
                if (hint[cell] is not ((byte)CellType.Car or (byte)CellType.Floor))
                    continue;
                // The mark has to be set before the lock, because SetPlayerCell refuses a locked
                // cell.
                SetMark(model, cell, hint[cell] == (byte)CellType.Car ? Mark.Piece : Mark.Empty, 0);
                model.LockCell(cell % model.Width, cell / model.Width);
            }
            Sfx.Play("SelectLetter");
            AfterMark(model, LastCell);
            return true;
        });

    /// <summary>Holding a car marks all cells around it as floor. This is undone together with the press.</summary>
    protected override void CellHeld(int cell, TouchData touch)
    {
        if (Model is not { } model || cell < 0 || cell != heldCar || touch.button == PointerButton.Right || announcedCompleted)
            return;
        EndStroke();
        // The press itself may have removed the car.
        SetMark(model, cell, Mark.Piece, 0);
        if (fillTentSurroundsWithGrass(model, cell))
            Sfx.Play("SelectLetter");
        AfterMark(model, cell);
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        // Must be read before the base handles the tap, as that may remove the car.
        heldCar = Model is { } model && cell >= 0 && MarkOf(model, cell) == Mark.Piece ? cell : Nothing;
        base.CellTapped(cell, touch);
    }

    private bool fillTentSurroundsWithGrass(PuzzleData_ChargeUp model, int cell)
    {
        const float step = 0.04f;
        var (column, row, delay) = (cell % model.Width, cell / model.Width, 0f);
        foreach (var (x, y) in Around)
        {
            // Without this check, an index beyond the left or right edge would land in another
            // row.
            if (column + x < 0 || column + x >= model.Width || row + y < 0 || row + y >= model.Height)
                continue;
            var neighbour = (row + y) * model.Width + column + x;
            // Existing marks and chargers stay as they are. The delay grows with accepted marks
            // only, so three new floors start at 0, 0.04 and 0.08, and the final 0.12 tells the
            // caller that something changed.
            if (MarkOf(model, neighbour) == Mark.Blank && SetMark(model, neighbour, Mark.Empty, delay))
                delay += step;
        }
        return delay > 0;
    }

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_RevealErrors!);

    /// <summary>
    /// The error check needs a car or floor mark that isn't locked, while the hint button has no
    /// condition here.
    /// </summary>
    protected override bool CanHelp(HelpButton helper) => helper == helpButton_HelpMe || Model!.IsAnyMarked();

    protected override IEnumerable<int> WrongCells(PuzzleData_ChargeUp model) =>
        Enumerable.Range(0, Board.Count).Where(cell => model.IsWrong(cell % model.Width, cell / model.Width));

    protected override Mark MarkOf(PuzzleData_ChargeUp model, int cell) =>
        model.GetPlayerCell(cell % model.Width, cell / model.Width) switch
        {
            CellType.Car => Mark.Piece,
            CellType.Floor => Mark.Empty,
            CellType.Charger => Mark.Printed,
            _ => Mark.Blank,
        };

    protected override bool SetMark(PuzzleData_ChargeUp model, int cell, Mark mark, float delay)
    {
        var type = mark switch
        {
            Mark.Piece => CellType.Car,
            Mark.Empty => CellType.Floor,
            _ => CellType.Blank,
        };
        // False for a locked cell or an unchanged mark; the cell's animation is then left alone.
        if (!model.SetPlayerCell(cell % model.Width, cell / model.Width, type))
            return false;
        cells[cell].UpdateVisual(type, delay);
        return true;
    }

    protected override int NumberOf(PuzzleData_ChargeUp model, int line) => line < model.Height ? model.hNumbers[line] : model.vNumbers[line - model.Height];

    protected override void AfterMark(PuzzleData_ChargeUp model, int cell)
    {
        // One mark can change connections elsewhere. For example, a floor in the last blank cell
        // beside a charger can connect it to a car on its other side, so the whole board is
        // refreshed.
        for (var i = 0; i < Board.Count; i++)
            cells[i].RefreshConnection(model.GetConnectedDirection(i % model.Width, i / model.Width));
        Park.ShowTouchingCars(model.AnyCarsTouching());
        base.AfterMark(model, cell);
    }

    protected override void ShowBoard(PuzzleData_ChargeUp model)
    {
        if (RenderingForTexture)
        {
            var size = CampsiteBoard.MiniatureSize(model.Width, model.Height);
            Rect.Place(0, 0, size.X, size.Y);
        }
        for (var cell = 0; cell < model.Width * model.Height; cell++)
            cells[cell].Link(cell % model.Width, cell / model.Width);
        Board.Show(cells, model.Width, model.Height);
        Board.ShowNumbers(model.hNumbers, model.vNumbers);
        Park.HideWarning();
        base.ShowBoard(model);
        Choose(Mark.Empty);
    }

    protected override void ShowModel(PuzzleData_ChargeUp model)
    {
        // A completed puzzle that isn't announced yet is shown uncharged, so that OnCompleted can
        // still animate the charge from 0 to 1.
        var charged = model.Completed && (RenderingForTexture || announcedCompleted);
        for (var cell = 0; cell < Board.Count; cell++)
        {
            var (x, y) = (cell % model.Width, cell / model.Width);
            cells[cell].Refresh(model.GetPlayerCell(x, y), model.GetConnectedDirection(x, y), charged);
        }
        if (!RenderingForTexture)
            Park.ShowTouchingCars(model.AnyCarsTouching());
        base.ShowModel(model);
    }

    protected override void OnCompleted(PuzzleData_ChargeUp model)
    {
        var delay = ChargeDelay;
        for (var cell = 0; cell < Board.Count; cell++)
        {
            if (cells[cell].cellstate != CellType.Charger)
                continue;
            cells[cell].Wave(delay);
            // The partner starts one step after its charger, together with the next charger. It is
            // found through the direction stored in the cell, so the connections must have been
            // copied from the model before.
            cells[PartnerOf(cell)].Wave(delay + ChargeStep);
            delay += ChargeStep;
        }
    }

    /// <summary>The cell at the other end of the cable.</summary>
    private int PartnerOf(int cell) =>
        cell
        + cells[cell].chargerDirection switch
        {
            Connected.North => -Board.Columns,
            Connected.South => Board.Columns,
            Connected.West => -1,
            Connected.East => 1,
            _ => 0,
        };
}
