using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureSweep;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>The game of picture sweep. A tap marks a cell with the selected tool, and a long press on a number marks everything around it that is
/// certain.</summary>
public sealed partial class PictureSweepGame : GridGame<PuzzleData_PictureSweep>
{
    /// <summary>The animation of the finished picture takes one second, whatever its size.</summary>
    private const float WaveTime = 1;
    private const float CellStep = 0.02f;
    private const float SettleAfterHelp = 0.5f;

    private readonly PictureSweepPixel[] pixels =
    [
        .. Enumerable.Range(0, SweepCell.LargestSide * SweepCell.LargestSide).Select(static _ => new PictureSweepPixel()),
    ];

    /// <summary>The selected tool.</summary>
    private pixelstate mode = pixelstate.filled;

    public required PictureSweepBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public PlotTool? fill { get; set; }
    public PlotTool? cross { get; set; }
    public MiniPicPS? miniPicColor_Completion { get; set; }
    public AutoCompleteButton? autoCompleteButton { get; set; }
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    protected override CellBoard Grid => Board;

    protected override float CompletionDelay => WaveTime + 0.5f;

    public override string TitleOf(PuzzleData_PictureSweep model) => model.Title;

    protected override string CompletionTitle(PuzzleData_PictureSweep model) => model.Title;

    // Tools

    public void Clicked_Fill() => Take(pixelstate.filled);

    public void Clicked_Blank() => Take(pixelstate.crossed);

    private void Take(pixelstate tool)
    {
        Sfx.Play("SelectPuzzle");
        Hold(tool);
    }

    private void Hold(pixelstate tool)
    {
        mode = tool;
        fill?.Choose(tool == pixelstate.filled);
        cross?.Choose(tool == pixelstate.crossed);
    }

    // Marks

    /// <summary>Marks a cell with the selected tool, or clears the cell if it already has that mark.</summary>
    public void Clicked_Pixel(int cell)
    {
        autoCompleteButton?.HideMessage();
        if (Model is not { } model || announcedCompleted || model.IsPermanent(cell))
            return;
        Sfx.Play("SelectLetter");
        model.AddUndo(false);
        Mark(model, cell, model.RetreivePlayerPixel(cell) == mode ? pixelstate.blank : mode);
        AfterMove(cell);
    }

    /// <summary>Marks all open cells around a number, if the player's marks make that certain. If not, this costs a life.</summary>
    public void ClickedLong_Pixel(int cell)
    {
        autoCompleteButton?.HideMessage();
        if (Model is not { } model || announcedCompleted)
            return;
        if (pixels[cell].NumberShown <= 0 || pixels[cell].Number == 0)
        {
            Clicked_Pixel(cell);
            return;
        }
        if (model.AutoCompleteLives > 0)
        {
            Sfx.Play("SelectLetter");
            if (autoComplete(model, cell))
            {
                autoCompleteButton?.AnimateUsed();
                AfterMove(cell);
                return;
            }
            model.AutoCompleteLives--;
        }
        Sfx.Play("PuzzleIncorrectWord");
        autoCompleteButton?.AnimateUnused(model.AutoCompleteLives);
    }

    private bool autoComplete(PuzzleData_PictureSweep model, int cell)
    {
        var (square, number) = (model.getSurroundingCells(cell), model.solution_GetNumber(cell));
        if (!square.Crosses(number) && !square.Fills(number))
            return false;
        model.AddUndo(false);
        foreach (var near in square.Cells)
            if (model.RetreivePlayerPixel(near) == pixelstate.blank)
                Mark(model, near, square.Crosses(number) ? pixelstate.crossed : pixelstate.filled);
        return true;
    }

    private void Mark(PuzzleData_PictureSweep model, int cell, pixelstate state, float delay = 0)
    {
        model.StorePlayerPixel(cell, state);
        pixels[cell].Become(state, delay);
    }

    // Paid helpers

    public void Clicked_RechargeAutoComplete()
    {
        autoCompleteButton?.HideMessage();
        if (Model is not { AutoCompleteLives: 0 } model || !CanPay(AutoCompleteButton.RechargeCost))
            return;
        model.AutoCompleteLives = PuzzleData_PictureSweep.AllLives;
        autoCompleteButton?.SetLivesRemaining(model.AutoCompleteLives);
        Charge(Transactions.Helper.Help, "helpme", AutoCompleteButton.RechargeCost);
    }

    /// <summary>Marks one cell that follows from a number.</summary>
    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            if (!FindCertain(model, out var cell, out var state))
                return false;
            Mark(model, cell, state);
            Zoom?.GlideBack();
            AfterMove(cell);
            CallLater(SettleMarks, SettleAfterHelp);
            return true;
        });

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_RevealErrors!);

    protected override bool CanHelp(HelpButton helper) => helper == helpButton_HelpMe || !Model!.IsBlank();

    protected override float ErrorDelay(int place, int count) => 2f * (place + 1) / Board.Count;

    protected override IEnumerable<int> WrongCells(PuzzleData_PictureSweep model) => Enumerable.Range(0, Board.Count).Where(model.IsWrong);

    protected override void ShowErrors(PuzzleData_PictureSweep model)
    {
        base.ShowErrors(model);
        SettleMarks();
        model.KnowErrors();
    }

    protected override void FoundNoErrors(PuzzleData_PictureSweep model) => SettleMarks();

    /// <summary>Finds a cell that must be filled because of a number, or otherwise one that must be empty.</summary>
    private bool FindCertain(PuzzleData_PictureSweep model, out int cell, out pixelstate state)
    {
        foreach (var found in (ReadOnlySpan<pixelstate>)[pixelstate.permfilled, pixelstate.permcrossed])
        {
            state = found;
            for (var at = 0; at < Board.Count; at++)
            {
                var (square, number) = (model.getSurroundingCells(at), model.solution_GetNumber(at));
                if (square.Open == 0 || !(found == pixelstate.permfilled ? square.Fills(number) : square.Crosses(number)))
                    continue;
                cell = square.Cells.First(near => model.RetreivePlayerPixel(near) == pixelstate.blank);
                return true;
            }
        }
        (cell, state) = (Nothing, pixelstate.blank);
        return false;
    }

    /// <summary>Confirms the player's right marks, which he now knows are right. They stay after undo.</summary>
    private void SettleMarks()
    {
        if (Model is not { } model || announcedCompleted)
            return;
        model.TakeHelp(() =>
        {
            var (step, delay) = (2f / Board.Count, 0f);
            for (var cell = 0; cell < Board.Count; cell++)
            {
                var state = model.RetreivePlayerPixel(cell);
                if (state is pixelstate.filled or pixelstate.crossed && !model.IsWrong(cell))
                    Mark(model, cell, state == pixelstate.filled ? pixelstate.permfilled : pixelstate.permcrossed, delay += step);
            }
            return delay > 0;
        });
        ShowNumbers(model, animate: true);
        UpdateHelperButtons();
    }

    // The board

    protected override void ShowBoard(PuzzleData_PictureSweep model)
    {
        for (var cell = 0; cell < model.Width * model.Height; cell++)
            pixels[cell].Link(model.solution_GetNumber(cell), model.GetPixelColor(cell));
        Board.Show(pixels, model.Width, model.Height);
        LastCell = Board.MiddleCell;
        StopTimer(SettleMarks);
        if (RenderingForTexture)
            return;
        OpenZoom();
        miniPicColor_Completion?.Configure(model);
        autoCompleteButton?.HideMessage();
        autoCompleteButton?.SetLivesRemaining(model.AutoCompleteLives);
        PaintTools();
        Hold(pixelstate.filled);
    }

    protected override void ShowModel(PuzzleData_PictureSweep model)
    {
        for (var cell = 0; cell < Board.Count; cell++)
            pixels[cell].Restore(model.Completed ? pixelstate.colored : model.RetreivePlayerPixel(cell));
        ShowNumbers(model, animate: false);
        miniPicColor_Completion?.SetFaceUp(model.Completed);
        Board.Repaint();
    }

    protected override void InkChanged(PuzzleData_PictureSweep model)
    {
        PaintTools();
        base.InkChanged(model);
    }

    public override void Clicked_Restart()
    {
        StopTimer(SettleMarks);
        base.Clicked_Restart();
    }

    protected override void ClearSelection() => autoCompleteButton?.HideMessage();

    protected override void OnCompleted(PuzzleData_PictureSweep model)
    {
        StopTimer(SettleMarks);
        Zoom?.DisableScrolling();
        var side = Board.Columns;
        for (var cell = 0; cell < Board.Count; cell++)
        {
            var (row, column) = (cell / side, cell % side);
            pixels[cell].Wave(WaveTime * (Math.Min(row, column) + 1) / side + CellStep * Math.Abs(column - row));
        }
        miniPicColor_Completion?.TurnOver();
    }

    private void PaintTools()
    {
        fill?.Paint(GameSaveManager.InkColor);
        cross?.Paint(GameSaveManager.InkColor);
    }

    /// <summary>Hides each number whose surrounding cells are all confirmed.</summary>
    private void ShowNumbers(PuzzleData_PictureSweep model, bool animate)
    {
        for (var cell = 0; cell < Board.Count; cell++)
            if (pixels[cell].Number > 0)
                pixels[cell].ShowNumber(!model.getSurroundingCells(cell).Cells.All(model.IsPermanent), animate);
    }
}
