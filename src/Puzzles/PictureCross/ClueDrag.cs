namespace Gridwise.Puzzles.PictureCross;

/// <summary>Lets the player move the crosshair by dragging on the clues. Clicks on a clue still work.</summary>
public sealed class ClueDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    private int? draggedBy;

    public required PictureCrossGame Game { get; init; }

    public void OnBeginDrag(PointerEvent pointer)
    {
        pointer.Passed = !Game.BeginPush(pointer.PressPosition);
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
