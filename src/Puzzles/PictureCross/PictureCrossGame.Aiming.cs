using System.Numerics;
using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>Two alternative ways to draw. Crosshair: the player moves it by dragging anywhere, like with a touchpad, and the tools act on its cell.
/// Direct: without any lines over the board.</summary>
public sealed partial class PictureCrossGame
{
    /// <summary>The distance in cells that a drag needs to move the crosshair. Anything shorter is a tap.</summary>
    private const float LeastPush = 0.5f;

    private Plotting plotting;
    private Vector2 crossHairTarget;
    private Vector2 crossHairDrag;
    private Vector2 aimStart;
    private bool aiming;
    private bool DraggingCrosshair;
    private bool dragPlottingEnabled;

    /// <summary>The ways to draw with the pointer.</summary>
    public enum Plotting
    {
        Finger,
        Crosshair,
        Direct,
    }

    // Set by the scene.
    public Icon? plottingSign { get; set; }
    public Text? plottingWords { get; set; }
    public PlotTool? blankButton { get; set; }
    public PlotTool? dragActive { get; set; }

    /// <summary>Switches to the next way of drawing.</summary>
    public void Clicked_TogglePlotting()
    {
        Sfx.Play("SelectPuzzle");
        SetupPlotting((Plotting)(((int)plotting + 1) % 3));
        // The new way may need more or fewer tools.
        Node.GetAbove<WideDesk>()?.Lay();
    }

    /// <summary>Makes the next touch draw with the selected tool, starting at the crosshair's cell.</summary>
    public void Clicked_EnableDragPlotting()
    {
        Sfx.Play("SelectPuzzle");
        Arm(!dragPlottingEnabled);
    }

    private void SetupPlotting(Plotting way)
    {
        plotting = way;
        aiming = false;
        Arm(false);
        LeaveCrosshair();
        if (blankButton is null || dragActive is null || plottingSign is null || plottingWords is null)
            return;
        plottingSign.Picture = way switch
        {
            Plotting.Crosshair => "crosshair",
            Plotting.Direct => "pen",
            _ => "pencil",
        };
        plottingWords.Value = StringTable.Get($"PictureCross_plotting.{way}");
        blankButton.Node.Active = way != Plotting.Finger;
        dragActive.Node.Active = way == Plotting.Crosshair;
        if (way == Plotting.Finger && dragMode == pixelstate.blank)
            enablePlotting(PictureCrossCell.FirstColor);
        if (way == Plotting.Crosshair)
            AimAt(Side / 2, Side / 2);
    }

    /// <summary>Starts to move the crosshair by a drag that begins beside or above the grid. False if there is no crosshair.</summary>
    public bool BeginPush(Vector2 point)
    {
        if (plotting != Plotting.Crosshair || !TakesTouch)
            return false;
        BeginAim(Grid.ToGrid(point));
        // If the next touch was meant to draw, it draws a single cell here, as it is outside the grid.
        EndStroke();
        return DraggingCrosshair = aiming = !announcedCompleted;
    }

    private void BeginAim(Vector2 place)
    {
        aiming = true;
        DraggingCrosshair = false;
        aimStart = crossHairDrag = place;
        if (!dragPlottingEnabled)
            return;
        plottingOffset = place - new Vector2(crossHairX, crossHairY);
        BeginStroke(crossHairX, crossHairY, dragMode);
    }

    private void MoveAim(Vector2 place)
    {
        if (!DraggingCrosshair && Vector2.Distance(place, aimStart) < LeastPush)
            return;
        DraggingCrosshair = true;
        crossHairTarget = Vector2.Clamp(crossHairTarget + place - crossHairDrag, Vector2.Zero, new Vector2(Side - 1));
        crossHairDrag = place;
        (crossHairX, crossHairY) = (Within((int)(crossHairTarget.X + 0.5f)), Within((int)(crossHairTarget.Y + 0.5f)));
        Crosshair?.MoveTo(crossHairTarget.X, crossHairTarget.Y);
        computePixelWidthHeight(crossHairX, crossHairY);
    }

    /// <summary>Places the crosshair on the cell that it was moved to, or that was tapped.</summary>
    private void EndAim()
    {
        aiming = false;
        if (Touching)
            EndStroke();
        else if (!DraggingCrosshair)
            (crossHairX, crossHairY) = (Within((int)aimStart.X), Within((int)aimStart.Y));
        Arm(false);
        AimAt(crossHairX, crossHairY);
    }

    private void AimAt(int x, int y)
    {
        (crossHairX, crossHairY) = (x, y);
        crossHairTarget = new Vector2(x, y);
        if (usingCrosshair)
        {
            Crosshair?.MoveTo(x, y);
            computePixelWidthHeight(x, y);
            return;
        }
        usingCrosshair = true;
        ShowCrosshair(x, y);
    }

    /// <summary>Marks the crosshair's cell with the selected tool, whatever mark it had.</summary>
    private void PlotAtCrosshair()
    {
        if (announcedCompleted || Touching || Model is not { DifficultyRevealAvailable: false } model || !CanDraw(crossHairX, crossHairY))
            return;
        var cell = pixels[crossHairY, crossHairX];
        model.AddUndo(false);
        if (dragMode == pixelstate.crossed)
            cell.Cross(true);
        else
        {
            if (dragMode == pixelstate.filled && model.ColorPuzzle)
                cell.SetFillColor((byte)plotColorIndex, model.Palette![plotColorIndex]);
            cell.Fill(dragMode == pixelstate.filled);
        }
        Grid.Follow(cell);
        CheckBoard();
    }

    private void Arm(bool armed)
    {
        dragPlottingEnabled = armed;
        dragActive?.Choose(armed);
    }
}
