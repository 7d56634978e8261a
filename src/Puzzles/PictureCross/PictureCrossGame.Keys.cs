namespace Gridwise.Puzzles.PictureCross;

/// <summary>Keyboard input. The arrow keys move the crosshair, Space draws with the selected tool, also while moving, and Backspace clears.</summary>
public sealed partial class PictureCrossGame
{
    private bool usingCrosshair;
    private bool keyStroke;
    private int crossHairX;
    private int crossHairY;

    protected override void OnFrame()
    {
        if (HasNewKeys && !announcedCompleted && Model is { DifficultyRevealAvailable: false })
            TakeKeys(World.Input);
        if (keyStroke && !World.Input.IsHeld(Key.Space))
            EndStroke();
    }

    private void TakeKeys(InputState input)
    {
        if (aiming || Touching && !keyStroke)
            return;
        if (usingCrosshair && !Touching && input.WasPressed(Key.Space))
        {
            keyStroke = true;
            BeginStroke(crossHairX, crossHairY, dragMode);
        }
        if (ArrowKeys.Pressed(input, out var x, out var y))
            MoveCrosshair(x, y);
        if (usingCrosshair && !Touching && (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)))
            ClearCell();
    }

    /// <summary>Moves the crosshair by one cell. The first arrow key only shows it, where the last stroke has ended.</summary>
    private void MoveCrosshair(int x, int y)
    {
        if (!usingCrosshair)
        {
            usingCrosshair = true;
            (crossHairX, crossHairY) = (previousCellX, previousCellY);
            ShowCrosshair(crossHairX, crossHairY);
            return;
        }
        (crossHairX, crossHairY) = (Within(crossHairX + x), Within(crossHairY + y));
        crossHairTarget = new(crossHairX, crossHairY);
        if (Touching)
            (crossHairX, crossHairY) = ContinueStroke(crossHairX, crossHairY);
        else
        {
            Crosshair?.MoveTo(crossHairX, crossHairY);
            computePixelWidthHeight(crossHairX, crossHairY);
        }
    }

    private void ClearCell()
    {
        if (!CanDraw(crossHairX, crossHairY) || pixels[crossHairY, crossHairX].IsBlank())
            return;
        Model!.AddUndo(false);
        pixels[crossHairY, crossHairX].Fill(false);
        Grid.Follow(pixels[crossHairY, crossHairX]);
        CheckBoard();
    }

    private void LeaveCrosshair()
    {
        usingCrosshair = false;
        Crosshair?.Hide();
    }
}
