using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>The game of picture block. The player draws rectangles around numbers, each with the size of its number, until the picture is complete.</summary>
public sealed partial class PictureBlockGame : GridGame<PuzzleData_PictureBlock>
{
    /// <summary>The seconds for which the last rectangle stays visible, before the frames disappear.</summary>
    private const float RevealDelay = 0.75f;

    private GridNumber[] numberInfos = [];

    public required PictureBlockBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public CurrentBlockSize? currentBlockSize { get; set; }
    public AutoCompleteButton? autoCompleteButton { get; set; }
    public HelpButton? helpMe { get; set; }
    public HelpButton? checkForErrors { get; set; }

    protected override CellBoard Grid => Board;

    protected override float CompletionDelay => 2.5f;

    public override string TitleOf(PuzzleData_PictureBlock model) => model.Title;

    protected override string CompletionTitle(PuzzleData_PictureBlock model) => model.Title;

    // Paid helpers

    public void Clicked_RechargeAutoComplete()
    {
        autoCompleteButton?.HideMessage();
        if (Model is not { AutoCompleteLives: 0 } model || !CanPay(AutoCompleteButton.RechargeCost))
            return;
        model.AutoCompleteLives = PuzzleData_PictureBlock.AllLives;
        autoCompleteButton?.SetLivesRemaining(model.AutoCompleteLives);
        Charge(Transactions.Helper.Help, "help.me", AutoCompleteButton.RechargeCost);
    }

    /// <summary>Draws a block for the player permanently.</summary>
    public void Clicked_HelpMe() => HelpOn(helpMe!, Clicked_CheckForErrors, Help);

    private bool Help(PuzzleData_PictureBlock model)
    {
        if (model.GetHelp() is not { } help)
            return false;
        var block = FindPlayerBlock(help.NumberX, help.NumberY) ?? CreatePlayerBlock(help.NumberX, help.NumberY);
        block.AutoDraw(help.Area);
        block.Reveal(true);
        model.StoreBlock(help.ID, help.Area);
        model.LockedCorrectBlock(help.ID);
        var cell = help.NumberY * Board.Columns + help.NumberX;
        Zoom?.Reveal(Board.Rect.FromDrawing(Board.MiddleOf(cell)), Board.CellSide * 2);
        AfterMove(cell);
        return true;
    }

    public void Clicked_CheckForErrors() => CheckForErrors(checkForErrors!);

    protected override bool CanHelp(HelpButton helper) => helper == helpMe || Model!.DrawnBlocks.Count > 0;

    /// <summary>The cells with the numbers of wrong rectangles.</summary>
    protected override IEnumerable<int> WrongCells(PuzzleData_PictureBlock model) =>
        Board.Blocks.Where(block => !model.IsBlockCorrect(block.ID)).Select(block => block.AnchorRow * Board.Columns + block.AnchorColumn);

    protected override void ShowErrors(PuzzleData_PictureBlock model)
    {
        base.ShowErrors(model);
        LockCorrectBlocks(model);
        model.KnowErrors();
    }

    protected override void FoundNoErrors(PuzzleData_PictureBlock model) => LockCorrectBlocks(model);

    private void LockCorrectBlocks(PuzzleData_PictureBlock model)
    {
        model.LockedCorrectBlocks();
        foreach (var block in Board.Blocks)
            if (!block.LockedInPlace && model.IsBlockCorrect(block.ID))
                block.Reveal(true);
        Board.Repaint();
        UpdateHelperButtons();
    }

    // The board

    protected override void ShowBoard(PuzzleData_PictureBlock model)
    {
        if (numberInfos.Length < model.Width * model.Height)
            numberInfos = [.. Enumerable.Range(0, model.Width * model.Height).Select(static _ => new GridNumber())];
        foreach (var cell in numberInfos)
            cell.Setup(0, default);
        foreach (var block in model.Blocks)
            numberInfos[block.NumberY * model.Width + block.NumberX].Setup(block.Size, block.Color);
        Board.Show(numberInfos, model.Width, model.Height);
        LastCell = Board.MiddleCell;
        currentPlayerBlock = null;
        StopTimer(doreveal);
        if (RenderingForTexture)
            return;
        OpenZoom();
        currentBlockSize?.Hide();
        autoCompleteButton?.HideMessage();
        autoCompleteButton?.SetLivesRemaining(model.AutoCompleteLives);
    }

    protected override void ShowModel(PuzzleData_PictureBlock model)
    {
        currentPlayerBlock = null;
        currentBlockSize?.Hide();
        Board.Blocks.Clear();
        foreach (var block in model.Blocks)
        {
            var number = numberInfos[block.NumberY * model.Width + block.NumberX];
            number.Setup(block.Size, block.Color);
            if (model.Completed)
                number.Turn();
            if (block.Completed)
            {
                var shown = CreatePlayerBlock(block.NumberX, block.NumberY);
                shown.Resize(block.Area, false);
                shown.Reveal(false);
            }
            else if (model.GetDrawnBlockByID(block.ID) is { } drawn)
                CreatePlayerBlock(block.NumberX, block.NumberY).Resize(drawn.Area, false);
        }
        Board.Repaint();
    }

    public override void Clicked_Restart()
    {
        StopTimer(doreveal);
        base.Clicked_Restart();
    }

    public override void CutStroke() => PutDown();

    protected override void ClearSelection()
    {
        TouchFinished();
        autoCompleteButton?.HideMessage();
    }

    /// <summary>Removes the frames, and changes the picture to its final colours.</summary>
    protected override void OnCompleted(PuzzleData_PictureBlock model)
    {
        Zoom?.DisableScrolling();
        CallLater(doreveal, RevealDelay);
    }

    private void doreveal()
    {
        if (Model is not { } model)
            return;
        LockCorrectBlocks(model);
        foreach (var cell in numberInfos)
            cell.Wave(0.2f);
    }

    private GridNumber? GetNumberInfo(int column, int row) => numberInfos[row * Board.Columns + column] is { Number: > 0 } number ? number : null;

    private PlayerBlock? FindPlayerBlock(int column, int row) => Board.Blocks.Find(block => block.Area.Contains(column, row));

    private PlayerBlock CreatePlayerBlock(int column, int row)
    {
        var block = new PlayerBlock(GetNumberInfo(column, row)!, column, row);
        Board.Blocks.Add(block);
        return block;
    }
}
