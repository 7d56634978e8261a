using System.Numerics;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>Drawing rectangles with the pointer and the keyboard. The arrow keys move the cursor, and draw while Space is held.
/// Enter completes a rectangle like a long press, and Backspace deletes it.</summary>
public sealed partial class PictureBlockGame
{
    /// <summary>The rectangle that is being drawn.</summary>
    private PlayerBlock? currentPlayerBlock;

    private bool Touching => currentPlayerBlock is not null;

    protected override bool TouchDraws => Touching;

    protected override void CellTapped(int cell, TouchData touch)
    {
        autoCompleteButton?.HideMessage();
        if (Touching || cell < 0)
            return;
        BeginTouch(cell);
        ShowSize(touch.position);
    }

    /// <summary>A double tap deletes a rectangle.</summary>
    protected override void CellDoubleTapped(int cell, TouchData touch)
    {
        if (cell >= 0 && FindPlayerBlock(cell % Board.Columns, cell / Board.Columns) is { } block)
            RemoveByHand(block);
        else
            CellTapped(cell, touch);
    }

    protected override void TouchMoved(TouchData touch)
    {
        if (currentPlayerBlock is null)
            return;
        DrawTowards(Board.CellNear(touch.localPosition));
        ShowSize(touch.position);
    }

    /// <summary>Handles a drag that doesn't start on a number or rectangle. If it ends on a number, the rectangle is drawn backwards from there.
    /// Otherwise, highlights a number to start from: the only one in the dragged area, or the nearest.</summary>
    protected override void TouchMissed(int from, int to)
    {
        if (from != to && numberInfos[to].Number > 0)
        {
            var before = BlockAt(to)?.Area;
            BeginTouch(to);
            DrawTowards(from);
            TouchFinished();
            // A rectangle of the right size can't always be changed from its number. It is then replaced below.
            if (BlockAt(to) is { LockedInPlace: false } drawn && drawn.Area != before)
                return;
        }
        // Ignore a single tap on a rectangle, as another one may follow.
        if (from == to && BlockAt(from) is not null)
            return;
        var (x, y, toX, toY) = (from % Board.Columns, from / Board.Columns, to % Board.Columns, to / Board.Columns);
        var way = new BlockArea(Math.Min(x, toX), Math.Min(y, toY), Math.Max(x, toX), Math.Max(y, toY));
        var open = Enumerable.Range(0, Board.Count).Where(cell => numberInfos[cell].Number > 0 && BlockAt(cell) is not { LockedInPlace: true }).ToList();
        if (open.Count == 0)
            return;
        var called = open.MinBy(cell => Board.Distance(cell, from));
        if (open.FindAll(cell => way.Contains(cell % Board.Columns, cell / Board.Columns)) is [var only])
        {
            // The drag went from corner to corner around a number, with the right size, so accept it. It replaces a previous rectangle of that number.
            if (way.Size == numberInfos[only].Number && !Board.Blocks.Exists(block => block.Number != numberInfos[only] && block.Area.Overlaps(way)))
            {
                BeginTouch(only);
                // A rectangle of the right size can't be picked up at the number inside.
                if (currentPlayerBlock is null && BlockAt(only) is { IsAutoDrawing: false } previous)
                    Draw(previous);
                currentPlayerBlock?.Resize(way, animate: true);
                TouchFinished();
                return;
            }
            called = only;
        }
        numberInfos[called].Call();
        Sfx.Play("PuzzleIncorrectWord");

        PlayerBlock? BlockAt(int cell) => FindPlayerBlock(cell % Board.Columns, cell / Board.Columns);
    }

    protected override void CellHeld(int cell, TouchData touch)
    {
        if (touch.button == PointerButton.Left)
            Touch_LongPress();
        else if (cell >= 0 && !Touching)
        {
            BeginTouch(cell);
            if (!Touching)
                TouchMissed(cell, cell);
            Touch_LongPress();
            TouchFinished();
        }
    }

    /// <summary>Selects an existing rectangle for resizing, or starts one at a number.</summary>
    private void BeginTouch(int cell)
    {
        if (Model is null || announcedCompleted)
            return;
        var (x, y) = (cell % Board.Columns, cell / Board.Columns);
        var block = FindPlayerBlock(x, y);
        if (block is { LockedInPlace: true } or { IsAutoDrawing: true })
            return;
        if (block is null)
        {
            if (GetNumberInfo(x, y) is null)
                return;
            block = CreatePlayerBlock(x, y);
            block.Resize(block.Area, false);
        }
        if (block.PickUp(x, y))
            Draw(block);
    }

    private void Draw(PlayerBlock block)
    {
        currentPlayerBlock = block;
        block.Highlighted = true;
        block.Number.HideErrors();
        Sfx.Play("SelectLetter");
        Board.Repaint();
    }

    private void DrawTowards(int cell)
    {
        if (currentPlayerBlock is not { } block)
            return;
        var before = block.Area;
        block.DrawTowards(cell % Board.Columns, cell / Board.Columns, (x, y) => GetNumberInfo(x, y) is null && FindPlayerBlock(x, y) is null);
        if (block.Area == before)
            return;
        autoCompleteButton?.HideMessage();
        Sfx.Play("SelectLetter");
        Board.Repaint();
    }

    private void TouchFinished()
    {
        if (PutDown() is { } block)
            AfterMove(block.AnchorRow * Board.Columns + block.AnchorColumn);
    }

    /// <summary>Ends the current rectangle. It is removed if it only contains its number's cell.</summary>
    private PlayerBlock? PutDown()
    {
        if (currentPlayerBlock is not { } block || Model is not { } model)
            return null;
        currentPlayerBlock = null;
        block.Highlighted = false;
        currentBlockSize?.Display(false);
        BlockArea? drawn = block.Area.Size == 1 ? null : block.Area;
        if (model.GetDrawnBlockByID(block.ID)?.Area != drawn)
            model.AddUndo(false);
        if (drawn is { } area)
            model.StoreBlock(block.ID, area);
        else
            RemovePlayerBlock(model, block);
        return block;
    }

    /// <summary>Completes the current rectangle if it has only one possible place. If not, this costs a life, and the player continues to draw.</summary>
    private void Touch_LongPress()
    {
        if (currentPlayerBlock is not { } block || Model is not { } model || block.Area.Size == block.Number.Number)
            return;
        if (model.AutoCompleteLives > 0 && model.IsSingleSolution(block.ID, out var solution))
        {
            autoCompleteButton?.AnimateUsed();
            block.AutoDraw(solution);
            TouchFinished();
            return;
        }
        if (model.AutoCompleteLives > 0)
            model.AutoCompleteLives--;
        Sfx.Play("PuzzleIncorrectWord");
        autoCompleteButton?.AnimateUnused(model.AutoCompleteLives);
    }

    private void RemoveByHand(PlayerBlock block)
    {
        if (Model is not { } model || announcedCompleted || Touching || block.LockedInPlace || block.IsAutoDrawing)
            return;
        model.AddUndo(false);
        Sfx.Play("SelectLetter");
        RemovePlayerBlock(model, block);
        AfterMove(block.AnchorRow * Board.Columns + block.AnchorColumn);
    }

    private void RemovePlayerBlock(PuzzleData_PictureBlock model, PlayerBlock block)
    {
        model.DeleteBlock(block.ID);
        Board.Blocks.Remove(block);
        block.Number.ShowingBlock = false;
        block.Number.HideErrors();
        block.Number.Filled(false, animate: false);
    }

    private void ShowSize(Vector2 finger)
    {
        if (currentPlayerBlock is not { } block || currentBlockSize is not { } label)
            return;
        label.SetPosition(finger);
        label.SetNumber(block.Area.Size);
        label.Display(true);
    }

    // Keyboard

    protected override void MoveCursor(int x, int y)
    {
        if (!Touching)
        {
            base.MoveCursor(x, y);
            return;
        }
        // A stroke can't continue on the opposite edge.
        if (Board.CellBeside(LastCell, x, y) is >= 0 and var next)
            LastCell = next;
        CursorMoved(LastCell);
        DrawTowards(LastCell);
        ShowSize(Board.Rect.FromDrawing(Board.MiddleOf(LastCell)));
    }

    protected override void UseCursor(InputState input)
    {
        var (x, y) = (LastCell % Board.Columns, LastCell / Board.Columns);
        if (!Touching && input.WasPressed(Key.Space))
        {
            BeginTouch(LastCell);
            if (!Touching)
                TouchMissed(LastCell, LastCell);
        }
        else if (input.WasPressed(Key.Enter))
        {
            var held = Touching;
            if (!held)
                BeginTouch(LastCell);
            Touch_LongPress();
            if (!held)
                TouchFinished();
        }
        else if ((input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) && FindPlayerBlock(x, y) is { } block)
            RemoveByHand(block);
    }

    protected override void StrokeEnded() => TouchFinished();
}
