using System.Numerics;
using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

public sealed partial class PictureCrossGame
{
    /// <summary>The direction of a stroke. The second cell determines it, and it doesn't change afterwards.</summary>
    private enum @dir
    {
        unknown = 0,
        up = 1,
        down = 2,
        left = 3,
        right = 4,
    }

    private pixelstate mode = pixelstate.filled;
    private pixelstate dragMode = pixelstate.filled;
    private int plotColorIndex = PictureCrossCell.FirstColor;

    /// <summary>The colour of the current stroke, which stays if the player already selects the next one.</summary>
    private int strokeColor;

    private bool pixelOn;
    private dir direction;
    private int previousCellX;
    private int previousCellY;
    private Vector2 plottingOffset;

    // Set by the scene.
    public Crosshair? Crosshair { get; set; }

    /// <summary>The buttons of the tools: first the crosses, then the colours.</summary>
    public IReadOnlyList<PlotTool> fillButtons { get; set; } = [];

    /// <summary>Whether a stroke is being drawn.</summary>
    public bool Touching { get; private set; }

    private IEnumerable<PlotTool> ShownTools => fillButtons.Where(static tool => tool.Node.Active);

    /// <summary>The first row and column that can be drawn. The outer ones, on all four sides, were revealed by the difficulty.</summary>
    private int minDraw => PictureCrossReveal.Rings(Model!.Difficulty);

    private int maxDraw => Side - 1 - minDraw;

    /// <summary>Selects a colour, crosses or the eraser. With the crosshair, also marks its cell.</summary>
    public void Clicked_FingerPlot(int color)
    {
        enablePlotting(color);
        if (plotting != Plotting.Crosshair)
        {
            Sfx.Play("SelectPuzzle");
            return;
        }
        Sfx.Play("SelectLetter");
        PlotAtCrosshair();
    }

    /// <summary>Selects the next tool in the row, or a previous one if negative.</summary>
    public void TurnTools(int steps)
    {
        var tools = ShownTools.Select(static tool => tool.ColorIndex).ToList();
        // A finger may slip on the wheel during a stroke.
        if (tools.Count == 0 || announcedCompleted || Touching)
            return;
        var now = tools.IndexOf(dragMode == pixelstate.crossed ? 1 : plotColorIndex);
        Sfx.Play("SelectPuzzle");
        enablePlotting(tools[((now + steps) % tools.Count + tools.Count) % tools.Count]);
    }

    private bool TakesTouch => !Touching && !aiming && !announcedCompleted && Model is { DifficultyRevealAvailable: false };

    /// <summary>The cell at a point, or the closest one.</summary>
    public int CellNear(Vector2 point)
    {
        var place = Grid.ToGrid(point);
        return Within((int)place.Y) * Side + Within((int)place.X);
    }

    /// <summary>Called when the grid is pressed, or up to half a cell beside it. The left button draws with the selected tool, the right one draws crosses.
    /// False if nothing begins.</summary>
    /// <param name="again">Whether it is the second press of a double click.</param>
    public bool BeginTouch(Vector2 point, PointerButton button, bool again = false)
    {
        if (!TakesTouch)
            return false;
        var place = Grid.ToGrid(point);
        if (plotting == Plotting.Crosshair)
        {
            BeginAim(place);
            return true;
        }
        if (place.X < -0.5f || place.Y < -0.5f || place.X > Side + 0.5f || place.Y > Side + 0.5f)
            return false;
        var (x, y) = (Within((int)place.X), Within((int)place.Y));
        plottingOffset = new(OffsetIn(x, place.X), OffsetIn(y, place.Y));
        usingCrosshair = false;
        BeginStroke(x, y, button == PointerButton.Right ? pixelstate.crossed : dragMode, again);
        return true;

        // From beside the grid, the stroke goes to the cell under the pointer.
        static float OffsetIn(int cell, float place) => place >= cell && place <= cell + 1 ? place - cell : 0.5f;
    }

    /// <summary>Starts a stroke with a drag that begins on the clues, close to the grid. False if it isn't one.</summary>
    public bool BeginBeside(PointerEvent pointer)
    {
        var from = Grid.ToGrid(pointer.PressPosition);
        var way = Grid.ToGrid(pointer.Position) - from;
        // On a highlighted line, a click may tremble, so a stroke has to lead to the grid there.
        var leadsToGrid = from.X < 0 ? way.X > Math.Abs(way.Y) : way.Y > Math.Abs(way.X);
        var isClick = !leadsToGrid && pointer.Under?.Get<ClueStrip>() is { HelperLevel: > 0 };
        return !isClick && BeginTouch(pointer.PressPosition, pointer.Button);
    }

    /// <summary>Continues the stroke by one cell for each cell that the pointer moves, wherever in the first cell it has started.</summary>
    public void TouchMoved(Vector2 point)
    {
        if (aiming && !Touching)
            MoveAim(Grid.ToGrid(point));
        if (!Touching || keyStroke)
            return;
        var place = Grid.ToGrid(point) - plottingOffset;
        var reached = ContinueStroke(Within((int)(place.X + 0.5f)), Within((int)(place.Y + 0.5f)));
        if (aiming)
            (crossHairX, crossHairY) = reached;
    }

    public void EndTouch()
    {
        if (plotting != Plotting.Finger && (aiming || Touching && !keyStroke))
            Sfx.Play("SelectWord");
        if (aiming)
            EndAim();
        else if (!keyStroke)
            EndStroke();
    }

    private void BeginStroke(int x, int y, pixelstate drawn, bool again = false)
    {
        Touching = true;
        direction = dir.unknown;
        (previousCellX, previousCellY) = (x, y);
        (mode, strokeColor) = (drawn, plotColorIndex);
        Model!.AddUndo(false);
        // In direct mode, a stroke also draws if it starts on a mark of the other kind.
        // The second click of a double click does the same as the first one, and doesn't take it back.
        if (!again)
            pixelOn = plotting == Plotting.Direct ? pixels[y, x].State != mode : pixels[y, x].IsBlank();
        Sfx.Play("SelectLetter");
        if (!aiming || mode != pixelstate.blank)
            setPixel(x, y);
        ShowCrosshair(x, y);
    }

    /// <summary>Continues the stroke in its first row or column, including all cells that a fast pointer has skipped.
    /// Returns the cell that it has reached.</summary>
    private (int X, int Y) ContinueStroke(int x, int y)
    {
        if (x == previousCellX && y == previousCellY)
            return (x, y);
        if (direction == dir.unknown)
            direction =
                x > previousCellX ? dir.right
                : x < previousCellX ? dir.left
                : y >= previousCellY ? dir.down
                : dir.up;
        if (direction is dir.up or dir.down)
            x = previousCellX;
        else
            y = previousCellY;
        var (stepX, stepY) = (Math.Sign(x - previousCellX), Math.Sign(y - previousCellY));
        while (previousCellX != x || previousCellY != y)
        {
            setPixel(previousCellX += stepX, previousCellY += stepY);
            Sfx.Play("SelectLetter");
        }
        if (Crosshair is not null && plotting == Plotting.Direct)
            Crosshair.ShowCount(direction is dir.left or dir.right);
        Crosshair?.MoveTo(x, y);
        computePixelWidthHeight(x, y);
        return (x, y);
    }

    private void EndStroke()
    {
        if (!Touching)
            return;
        Touching = keyStroke = false;
        if (!usingCrosshair)
            Crosshair?.Hide();
        CheckBoard();
    }

    /// <summary>Ends an interrupted stroke. Its marks are kept, but don't complete the puzzle.</summary>
    public override void CutStroke()
    {
        if (!Touching || Model is not { } model)
            return;
        Touching = keyStroke = false;
        if (!usingCrosshair)
            Crosshair?.Hide();
        StoreCells(model);
    }

    private void ShowCrosshair(int x, int y)
    {
        var drawn = Touching ? mode : dragMode;
        if (Crosshair is not null)
        {
            Crosshair.Focused = usingCrosshair;
            Crosshair.ShowsAll = usingCrosshair || plotting != Plotting.Direct;
        }
        Crosshair?.Show(
            x,
            y,
            Model!.ColorPuzzle
                ? drawn == pixelstate.crossed
                    ? GameSaveManager.InkColor
                    : Model.Palette![plotColorIndex]
                : null
        );
        computePixelWidthHeight(x, y);
    }

    private bool CanDraw(int x, int y) => x >= minDraw && x <= maxDraw && y >= minDraw && y <= maxDraw;

    private int Within(int cell) => Math.Clamp(cell, 0, Side - 1);

    /// <summary>Draws a cell of the stroke. The first cell determines whether the stroke marks or clears. Marks of the other kind don't change.</summary>
    private void setPixel(int x, int y)
    {
        if (!CanDraw(x, y))
            return;
        var cell = pixels[y, x];
        if (mode == pixelstate.blank)
            cell.Fill(false);
        else if (mode == pixelstate.filled)
        {
            if (cell.IsCrossed() || cell.IsFilled() == pixelOn)
                return;
            if (pixelOn && Model!.ColorPuzzle)
                cell.SetFillColor((byte)strokeColor, Model.Palette![strokeColor]);
            cell.Fill(pixelOn);
        }
        else
        {
            if (cell.IsFilled() || cell.IsCrossed() == pixelOn)
                return;
            cell.Cross(pixelOn);
        }
        Grid.Follow(cell);
    }

    /// <summary>Shows the lengths of the runs through this cell, along its row and its column.</summary>
    private void computePixelWidthHeight(int px, int py)
    {
        var cell = pixels[py, px];
        Crosshair?.ShowCounts(Run(1, 0), Run(0, 1), HorizontalValuesList[py], VerticalValuesList[px]);

        int Run(int stepX, int stepY) => 1 + Reach(stepX, stepY) + Reach(-stepX, -stepY);

        int Reach(int stepX, int stepY)
        {
            var length = 0;
            for (var (x, y) = (px + stepX, py + stepY); x >= 0 && x < Side && y >= 0 && y < Side && Alike(pixels[y, x]); (x, y) = (x + stepX, y + stepY))
                length++;
            return length;
        }

        bool Alike(PictureCrossPixel other) => other.State == cell.State && (!cell.IsFilled() || other.FillColorIndex == cell.FillColorIndex);
    }

    /// <summary>Shows a tool for each colour of the puzzle, and selects the first.</summary>
    private void PrepareTools(PuzzleData_PictureCross model)
    {
        Touching = keyStroke = false;
        foreach (var tool in fillButtons)
            tool.Node.Active = tool.ColorIndex < (model.Palette?.Length ?? PictureCrossCell.FirstColor + 1);
        PaintTools(model);
        enablePlotting(PictureCrossCell.FirstColor);
        SetupPlotting(Plotting.Finger);
    }

    private void PaintTools(PuzzleData_PictureCross model)
    {
        foreach (var tool in ShownTools)
            tool.Paint(tool.ColorIndex < PictureCrossCell.FirstColor || model.Palette is not { } palette ? GameSaveManager.InkColor : palette[tool.ColorIndex]);
    }

    private void enablePlotting(int color)
    {
        dragMode =
            color == PlotTool.Blank ? pixelstate.blank
            : color < PictureCrossCell.FirstColor ? pixelstate.crossed
            : pixelstate.filled;
        if (dragMode == pixelstate.filled)
            plotColorIndex = color;
        foreach (var tool in fillButtons)
            tool.Choose(tool.ColorIndex == color);
        blankButton?.Choose(color == PlotTool.Blank);
        foreach (var strip in Rows.Concat(Columns))
            strip.HighlightColorIndex(dragMode == pixelstate.filled ? color : -1);
        if (usingCrosshair)
            ShowCrosshair(crossHairX, crossHairY);
    }
}
