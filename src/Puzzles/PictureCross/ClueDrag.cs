namespace Gridwise.Puzzles.PictureCross;

/// <summary>Lets the player move the crosshair by dragging on the clues, or begin a stroke there, close to the grid. Clicks on a clue still work.</summary>
public sealed class ClueDrag : Component, IBeginDrag, IDrag, IEndDrag, IAnyButton
{
    private int? draggedBy;

    public required PictureCrossGame Game { get; init; }

    public void OnBeginDrag(PointerEvent pointer)
    {
        pointer.Passed = !(Game.BeginPush(pointer.PressPosition) || Game.BeginBeside(pointer));
        if (!pointer.Passed)
            draggedBy = pointer.Id;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Id == draggedBy)
            Game.TouchMoved(pointer.Position);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.Id != draggedBy)
            return;
        draggedBy = null;
        Game.EndTouch();
    }
}
