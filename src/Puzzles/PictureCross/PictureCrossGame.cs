using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>The game of picture cross. It shows a puzzle's cells and clues, checks the lines after each change, and reveals the finished picture.</summary>
public sealed partial class PictureCrossGame : GameView<PuzzleData_PictureCross>
{
    /// <summary>The maximum number of cells in a row.</summary>
    public const int maxWidth = 20;

    private const float WaveStep = 0.1f;
    private const float CellStep = 0.02f;
    private const float TurnTime = 0.5f;

    private PictureCrossPixel[,] pixels = new PictureCrossPixel[0, 0];

    public required PictureGrid Grid { get; init; }

    /// <summary>Sets whether a finished picture fills the whole tile. Null in the game itself, where the clues stay visible.</summary>
    public Action<bool>? Spread { get; set; }

    public required IReadOnlyList<HorizontalValues> HorizontalValuesList { get; init; }

    public required IReadOnlyList<VerticalValues> VerticalValuesList { get; init; }

    /// <summary>A small picture of the player's marks.</summary>
    public required MiniPic miniPic { get; init; }

    /// <summary>The finished picture, which covers the other one when the puzzle is solved.</summary>
    public required MiniPic miniPicColor_Completion { get; init; }

    protected override float CompletionDelay => 2.5f;

    protected override int SubType => Model?.ColorPuzzle == true ? 3 : 0;

    protected override PuzzleType AnalyticsKind => Model?.ColorPuzzle == true ? PuzzleType.PictureCrossColor : puzzleType;

    private IEnumerable<ClueStrip> Columns => VerticalValuesList.Take(Side);

    private IEnumerable<ClueStrip> Rows => HorizontalValuesList.Take(Side);

    private int Side => pixels.GetLength(0);

    public override string TitleOf(PuzzleData_PictureCross model) => model.Title;

    protected override string CompletionTitle(PuzzleData_PictureCross model) => model.Title;

    protected override void ShowBoard(PuzzleData_PictureCross model)
    {
        var block = model.Width is 8 or 12 ? 4 : 5;
        pixels = new PictureCrossPixel[model.Height, model.Width];
        for (var row = 0; row < model.Height; row++)
        {
            for (var column = 0; column < model.Width; column++)
            {
                pixels[row, column] = new PictureCrossPixel
                {
                    Shaded = !model.ColorPuzzle && (row / block + column / block) % 2 == 1,
                    completedColor = model.HasPicture ? model.GetPixelColor(row, column) : null,
                };
            }
        }
        previousCellX = previousCellY = Side / 2;
        Spread?.Invoke(model.Completed);
        var small = RenderingForTexture && TileSize == TileRecord.GridSize.Width1Height1;
        Grid.Boldness = small ? 1.7f : 1;
        Grid.Show(pixels, block, !model.ColorPuzzle);
        ShowClues(model, small);
        miniPic.Configure(model);
        miniPicColor_Completion.Configure(model);
        HideHint();
        if (!RenderingForTexture)
            PrepareTools(model);
    }

    protected override void ShowModel(PuzzleData_PictureCross model)
    {
        ShowCells(model);
        Grid.ShowLines(!model.Completed);
        // On a tile, the clues look untouched.
        if (!RenderingForTexture)
            MatchLines();
        if (model.Completed)
            miniPicColor_Completion.Refresh(false);
        else
            miniPicColor_Completion.Blank();
        if (!RenderingForTexture && !model.Completed)
            HighlightHelpers_Free();
    }

    protected override void InkChanged(PuzzleData_PictureCross model)
    {
        if (Touching)
            EndStroke();
        int[] marked = [.. FindMarkedErrors(model)];
        ShowCells(model);
        MarkErrorsAgain(model, marked);
        PaintTools(model);
    }

    public override void OnEntered()
    {
        base.OnEntered();
        if (Model is { Completed: false })
            ResumeHint();
        CheckBoard();
    }

    public override void Clicked_Restart()
    {
        DeactiveHelpers();
        base.Clicked_Restart();
        if (plotting == Plotting.Crosshair)
            AimAt(Side / 2, Side / 2);
        // The difficulty can reveal everything that has to be filled.
        CheckBoard();
    }

    public override void RedoUndoDone()
    {
        base.RedoUndoDone();
        CheckBoard();
    }

    /// <summary>Updates everything after a change: strikes out clues, stores the cells, and checks whether the puzzle is solved.</summary>
    public void CheckBoard()
    {
        if (!checkForCompletionEnabled || announcedCompleted || Model is not { } model)
            return;
        var solved = MatchLines();
        StoreCells(model);
        miniPic.Refresh(true);
        HighlightHelpers_Free();
        if (solved)
        {
            CrossBlanks(model);
            model.SetCompleted();
            CheckCompletion();
        }
        if (usingCrosshair)
            computePixelWidthHeight(crossHairX, crossHairY);
        UpdateHelperButtons();
    }

    protected override void OnCompleted(PuzzleData_PictureCross model)
    {
        DeactiveHelpers();
        miniPic.Refresh(true);
        miniPicColor_Completion.Refresh(false);
        for (var k = 0; k < Side; k++)
        {
            var start = WaveStep * (k + 1);
            for (var j = 0; k + j < Side; j++)
                Turn(k, k + j, start + CellStep * j);
            for (var j = 0; k + 1 + j < Side; j++)
                Turn(k + 1 + j, k, start + CellStep * j);
        }
        // Fade the lines out during the second half of the animation, so that the whole picture is visible before the reward appears.
        Grid.ShowLines(false, TurnTime, WaveStep * Side / 2);

        void Turn(int row, int column, float delay)
        {
            pixels[row, column].Pulse(delay);
            Grid.Follow(pixels[row, column]);
        }
    }

    protected override bool KeepsSelection => true;

    protected override void ClearSelection()
    {
        EndStroke();
        LeaveCrosshair();
    }

    private void ShowCells(PuzzleData_PictureCross model)
    {
        for (var row = 0; row < Side; row++)
        {
            for (var column = 0; column < Side; column++)
            {
                var (cell, state) = (pixels[row, column], model.RetrievePlayerPixel(row, column));
                if (!model.ColorPuzzle)
                    cell.SetFillColor(PictureCrossCell.Ink, GameSaveManager.InkColor);
                else if (state == pixelstate.filled)
                {
                    var color = model.RetrievePlayerFillColor(row, column, out var index);
                    cell.SetFillColor(index, color);
                }
                cell.Restore(state);
                if (model.Completed)
                    cell.ColorIt();
            }
        }
        Grid.Repaint();
        if (!RenderingForTexture)
            miniPic.Refresh(true);
    }

    /// <summary>Places a strip with clues beside each row and above each column.</summary>
    public void LayClues()
    {
        var (corner, cell) = (Grid.Rect.X - Grid.Rect.Width * Grid.Rect.Pivot.X, Grid.Rect.Width / Math.Max(1, Side));
        // If the grid fills the tile, it covers the clues, which then keep their length.
        var length = corner > 0 ? corner - ClueStrip.Distance : ClueStrip.Length;
        for (var i = 0; i < Side; i++)
        {
            var start = corner + i * cell + 1.5f;
            HorizontalValuesList[i].Rect.Place(0, start, length, cell - 3);
            VerticalValuesList[i].Rect.Place(start, 0, cell - 3, length);
        }
    }

    private void ShowClues(PuzzleData_PictureCross model, bool small)
    {
        var side = model.Width;
        var rowClues = ReadClues(model.row_Numbers, model.row_Numbers_Color);
        var columnClues = ReadClues(model.column_Numbers, model.column_Numbers_Color);
        for (var i = 0; i < maxWidth; i++)
        {
            var (row, column) = (HorizontalValuesList[i], VerticalValuesList[i]);
            row.Node.Active = column.Node.Active = i < side;
            if (i >= side)
                continue;
            row.OnSmallTile = column.OnSmallTile = small;
            Show(row, rowClues[i], columnClues, x => (i, x));
            Show(column, columnClues[i], rowClues, y => (y, i));
        }
        LayClues();

        void Show(ClueStrip strip, List<rcVal> clues, List<List<rcVal>> crossing, Func<int, (int Row, int Column)> place)
        {
            var places = Enumerable.Range(0, side).Select(place).ToArray();
            var cells = Array.ConvertAll(places, at => pixels[at.Row, at.Column]);
            var solution = Array.ConvertAll(places, at => PictureCrossCell.SolutionFill(model.Pixels[at.Row, at.Column], model.ColorPuzzle));
            var line = new BoardLine(cells, clues, solution, model.ColorPuzzle ? crossing : null, model.Palette);
            strip.Show(line, [.. clues.Select(clue => new PCValue(clue.value, clue.color, model.Palette?[Math.Min(clue.color, model.Palette.Length - 1)]))]);
        }

        static List<List<rcVal>> ReadClues(byte[][] numbers, byte[][,]? colors) =>
            colors is null
                ? [.. numbers.Select(static line => line.Select(static length => new rcVal(length, PictureCrossCell.Ink)).ToList())]
                : [.. colors.Select(static line => Enumerable.Range(0, line.GetLength(0)).Select(clue => new rcVal(line[clue, 0], line[clue, 1])).ToList())];
    }

    /// <summary>Compares every line with its clues. True if all are complete.</summary>
    private bool MatchLines()
    {
        var solved = true;
        foreach (var strip in Rows.Concat(Columns))
        {
            strip.Line.Match();
            strip.ShowMatches(World.Random);
            solved &= strip.Line.Complete;
        }
        return solved;
    }

    private void StoreCells(PuzzleData_PictureCross model)
    {
        for (var row = 0; row < Side; row++)
        for (var column = 0; column < Side; column++)
            model.StorePlayerPixel(row, column, pixels[row, column].State, pixels[row, column].FillColorIndex);
        model.ComputeBlank();
    }

    /// <summary>Crosses the cells that the player has left blank, as they are empty.</summary>
    private void CrossBlanks(PuzzleData_PictureCross model)
    {
        foreach (var cell in pixels)
        {
            if (!cell.IsBlank())
                continue;
            cell.Cross(true);
            Grid.Follow(cell);
        }
        StoreCells(model);
    }
}
