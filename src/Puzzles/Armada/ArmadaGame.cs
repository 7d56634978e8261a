using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>The game of battleships. The player marks each cell as boat or water.</summary>
public sealed class ArmadaGame : CountedGame<PuzzleData_Armada, ArmadaCell>
{
    /// <summary>The seconds between the cells of water that help marks around a boat.</summary>
    private const float AroundStep = 0.04f;

    // The animation after solving: the boats get their colours, then the sea, followed by a pause to look at it.
    private const float ShowBegins = 0.25f;
    private const float SweepStep = 0.05f;
    private const float Rest = 1.6f;

    /// <summary>The sea begins when this share of the boats' time is over.</summary>
    private const float BoatsShare = 0.85f;

    private readonly ArmadaCell[] cells = [.. Enumerable.Range(0, ArmadaContent.LargestSide * ArmadaContent.LargestSide).Select(static _ => new ArmadaCell())];
    private float showTime;

    // Set by the scene.
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    /// <summary>The list of boats beside the board.</summary>
    public FleetList? Fleet { get; set; }

    private ArmadaBoard SeaBoard => (ArmadaBoard)Board;

    protected override float CompletionDelay => showTime + Rest;

    protected override float PlaqueDelay => showTime;

    // Paid helpers

    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            if (ArmadaHint.Find(model.Chart) is not { } hint)
                return false;
            // A step that was taken from the solution is free, but undo doesn't take it back, either.
            model.TakeHelp(() =>
            {
                var step =
                    hint.Boat ? 0
                    : hint.AroundBoat ? AroundStep
                    : FillStep;
                foreach (var (place, cell) in hint.Cells.Index())
                    SetMark(model, cell, hint.Boat ? Mark.Piece : Mark.Empty, step * place);
                return true;
            });
            Sfx.Play("SelectLetter");
            AfterMark(model, hint.Cells[^1]);
            return !hint.FromSolution;
        });

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_RevealErrors!);

    protected override bool CanHelp(HelpButton helper) => helper == helpButton_HelpMe || !Model!.Blank;

    protected override IEnumerable<int> WrongCells(PuzzleData_Armada model) => Enumerable.Range(0, Board.Count).Where(model.Chart.IsWrong);

    // Marks

    protected override Mark MarkOf(PuzzleData_Armada model, int cell) =>
        model.Chart[cell] switch
        {
            aCellState.Blank => Mark.Blank,
            aCellState.Water => Mark.Empty,
            _ => Mark.Piece,
        };

    protected override bool SetMark(PuzzleData_Armada model, int cell, Mark mark, float delay)
    {
        if (
            !model.SetPlayerCell(
                cell,
                mark switch
                {
                    Mark.Piece => true,
                    Mark.Empty => false,
                    _ => null,
                }
            )
        )
            return false;
        cells[cell].UpdateVisual(model.Chart[cell], true, delay);
        return true;
    }

    /// <summary>Refuses water where a visible boat must continue.</summary>
    protected override bool MayMark(PuzzleData_Armada model, int cell, Mark mark, bool moving)
    {
        if (mark != Mark.Empty || model.Chart.BoatInto(cell) is not (var boat and >= 0))
            return true;
        if (moving)
            return false;
        cells[cell].FlashWrong();
        cells[boat].FlashWrong();
        return false;
    }

    protected override bool FillsLines(PuzzleData_Armada model) => model.Difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium;

    protected override int NumberOf(PuzzleData_Armada model, int line) => model.Sea.Numbers[line];

    protected override void AfterMark(PuzzleData_Armada model, int cell)
    {
        for (var i = 0; i < Board.Count; i++)
        {
            // A new mark can change the shape of the boats around it.
            if (model.Chart.IsBoat(i))
                cells[i].UpdateVisual(model.Chart[i], true, 0);
            if (!model.Chart.IsWrong(i))
                cells[i].HideError();
        }
        ShowFleet(model);
        base.AfterMark(model, cell);
    }

    // The board

    protected override void ShowBoard(PuzzleData_Armada model)
    {
        Board.Show(cells, model.Width, model.Height);
        Board.ShowNumbers([.. model.Sea.Numbers.Take(model.Height)], [.. model.Sea.Numbers.Skip(model.Height)]);
        base.ShowBoard(model);
        Choose(Mark.Piece);
    }

    protected override void ShowModel(PuzzleData_Armada model)
    {
        var solved = model.Completed && (RenderingForTexture || announcedCompleted);
        for (var cell = 0; cell < Board.Count; cell++)
            cells[cell].Refresh(model.Chart[cell], model.Chart.IsLocked(cell), solved);
        SeaBoard.Solved = solved ? [.. model.Sea.Boats.Select(static boat => new SolvedBoat(boat))] : [];
        foreach (var boat in SeaBoard.Solved)
            boat.ShowAtOnce();
        ShowFleet(model);
        base.ShowModel(model);
    }

    protected override void OnCompleted(PuzzleData_Armada model)
    {
        SeaBoard.Solved = [.. model.Sea.Boats.Select(static boat => new SolvedBoat(boat))];
        var boats = 0f;
        foreach (var boat in SeaBoard.Solved)
            boats += boat.Show(ShowBegins + boats);
        showTime = ShowBegins + BoatsShare * boats;
        // The first row and the first column come together, then the second ones, and so on.
        for (var cell = 0; cell < Board.Count; cell++)
            cells[cell].Wave(showTime + SweepStep * Math.Min(cell % model.Width, cell / model.Width));
        showTime += SweepStep * model.Width;
    }

    private void ShowFleet(PuzzleData_Armada model)
    {
        var found = new int[ArmadaContent.LongestBoat + 1];
        foreach (var boat in Boat.Find(model.Chart.Cells, model.Width))
            found[boat.Length]++;
        SeaBoard.ShowFleet(model.Sea.Fleet, found);
        Fleet?.Show(model.Sea.Fleet, found);
    }
}
