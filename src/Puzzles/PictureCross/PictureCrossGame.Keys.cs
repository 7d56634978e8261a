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
        var (draws, clears) = (input.WasPressed(Key.Space), input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete));
        var moves = ArrowKeys.Pressed(input, out var x, out var y);
        if (!usingCrosshair)
        {
            // The first key only shows the crosshair, where the last stroke has ended.
            if (draws || clears || moves)
                AimAt(previousCellX, previousCellY);
            return;
        }
        if (draws && !Touching)
        {
            keyStroke = true;
            BeginStroke(crossHairX, crossHairY, dragMode);
        }
        if (moves)
            MoveCrosshair(x, y);
        if (clears && !Touching)
            ClearCell();
    }

    private void MoveCrosshair(int x, int y)
    {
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
