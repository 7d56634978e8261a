namespace Gridwise.Puzzles.Framework;

/// <summary>Drawing marks with the pointer and the keyboard.
/// The arrow keys move the cursor, Space draws with the selected tool, X with the other one, Backspace clears,
/// and Enter fills the rest of finished lines.</summary>
public abstract partial class CountedGame<TModel, TCell>
{
    private enum @tld
    {
        None = 0,
        Horizontal = 1,
        Vertical = 2,
    }

    private bool touching;
    private bool drawBlank;

    /// <summary>Whether the last stroke has begun by marking a blank cell.</summary>
    private bool hasMarked;
    private int touchCell = Nothing;
    private tld touchLockDirection;

    /// <summary>What the current stroke draws, even if the player already selects the next tool.</summary>
    private Mark drawn;

    /// <summary>Marks a cell, or clears it if it already has that mark. A stroke that has started by clearing continues to clear.
    /// No stroke changes marks of the other tool.</summary>
    /// <param name="moving">Whether the stroke has started in another cell.</param>
    public void Touched_Cell(int cell, bool moving)
    {
        if (Model is not { } model || announcedCompleted)
            return;
        Sfx.Play("SelectLetter");
        var mark = MarkOf(model, cell);
        var next =
            mark == Mark.Blank && !drawBlank ? drawn
            : mark == drawn && (drawBlank || !moving) ? Mark.Blank
            : mark;
        // Ask even if nothing would change, so that the player sees why the cell can't have this mark.
        if (next != Mark.Blank && !MayMark(model, cell, drawn, moving) || next == mark || !SetMark(model, cell, next, 0))
            return;
        if (!moving)
            (drawBlank, hasMarked) = (next == Mark.Blank, next != Mark.Blank);
        AfterMark(model, cell);
    }

    /// <summary>Clears a cell, whatever its mark.</summary>
    public void DoubleClicked_Cell(int cell)
    {
        if (Model is { } model && MarkOf(model, cell) is Mark.Piece or Mark.Empty && SetMark(model, cell, Mark.Blank, 0))
            AfterMark(model, cell);
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        if (cell >= 0)
            BeginStroke(cell, touch.button == PointerButton.Right, touch.tapCount == 2 && cell == touchCell);
        else if (Board.LineAt(touch.localPosition) is >= 0 and var line)
            Clicked_Number(line);
    }

    /// <summary>Clears a cell, whatever its mark. But if the first tap has just marked it, the second one only continues that stroke,
    /// as many people double-click everything.</summary>
    protected override void CellDoubleTapped(int cell, TouchData touch)
    {
        if (cell >= 0 && cell == touchCell && !hasMarked)
            DoubleClicked_Cell(cell);
        else
            CellTapped(cell, touch);
    }

    /// <summary>Continues the stroke. It stays in its first row or column, and includes cells that a fast pointer has skipped.</summary>
    protected override void TouchMoved(TouchData touch)
    {
        if (!touching)
            return;
        var columns = Board.Columns;
        var cell = Board.CellNear(touch.localPosition);
        var (x, y) = (cell % columns, cell / columns);
        var (fromX, fromY) = (touchCell % columns, touchCell / columns);
        var (dx, dy) = (Math.Abs(x - fromX), Math.Abs(y - fromY));
        if (dx >= 2 && dy <= 1)
            Sweep(tld.Horizontal, Math.Sign(x - fromX), dx);
        else if (dy >= 2 && dx <= 1)
            Sweep(tld.Vertical, Math.Sign(y - fromY) * columns, dy);
        else
        {
            if (dx > dy || dx == dy && touchLockDirection == tld.Horizontal)
                y = fromY;
            else if (dy > dx || touchLockDirection == tld.Vertical)
                x = fromX;
            if (y * columns + x != touchCell)
                Sweep(x == fromX ? tld.Vertical : tld.Horizontal, y * columns + x - touchCell, 1);
        }
    }

    protected override void MoveCursor(int x, int y)
    {
        // A stroke can't continue on the opposite edge.
        if (!touching || Board.CellBeside(LastCell, x, y) >= 0)
            base.MoveCursor(x, y);
    }

    protected override void CursorMoved(int cell)
    {
        if (touching)
            Draw(cell);
    }

    protected override IEnumerable<Key> CursorKeys => [Key.X, .. base.CursorKeys];

    protected override void UseCursor(InputState input)
    {
        var other = input.WasPressed(Key.X);
        if (other || input.WasPressed(Key.Space))
            BeginStroke(LastCell, other);
        else if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
        {
            Model!.AddUndo(false);
            DoubleClicked_Cell(LastCell);
        }
        else if (input.WasPressed(Key.Enter))
            FillRest(LastCell / Board.Columns, Board.Rows + LastCell % Board.Columns);
    }

    protected override void StrokeEnded() => EndStroke();

    /// <param name="continues">Whether the cell belongs to the last stroke, which has marked it.</param>
    private void BeginStroke(int cell, bool withOther, bool continues = false)
    {
        if (touching || Model is not { DifficultyRevealAvailable: false } model || announcedCompleted)
            return;
        model.AddUndo(false);
        touching = true;
        drawBlank = hasMarked = false;
        drawn = withOther == (Tool == Mark.Piece) ? Mark.Empty : Mark.Piece;
        LastCell = touchCell = cell;
        touchLockDirection = tld.None;
        Touched_Cell(cell, continues);
    }

    private void Sweep(tld direction, int step, int count)
    {
        touchLockDirection = direction;
        for (; count > 0 && touching; count--)
            Draw(touchCell + step);
    }

    private void Draw(int cell)
    {
        touchCell = cell;
        Touched_Cell(cell, true);
    }

    protected void EndStroke() => touching = false;
}
