namespace Gridwise.Puzzles.WordSearch;

/// <summary>Selecting letters in a straight line: by dragging, by clicking the first and the last one, or with the arrow keys after pressing Space.</summary>
public sealed partial class WordSearchGame
{
    /// <summary>Whether the touch is the second of two clicks. It may still become a separate drag.</summary>
    private bool isSecond;

    /// <summary>Whether the last arrow key has found a word. Space then only confirms it, and doesn't start another one.</summary>
    private bool justFound;

    protected override void CellTapped(int cell, TouchData touch)
    {
        if (Model is null || announcedCompleted)
            return;
        isSecond = Board.Chosen is not null;
        Begin(Board.CellNear(touch.localPosition));
        if (Board.Chosen is { } bar)
            magnifier?.Show(touch.position, Model.GridLetter(bar.End));
    }

    protected override void TouchMoved(TouchData touch)
    {
        if (Board.Chosen is null)
            return;
        if (isSecond)
        {
            if (!IsDrag(touch))
                return;
            isSecond = false;
            Board.Chosen = null;
            Begin(Board.CellNear(touch.start));
        }
        Reach(Board.PlaceOf(touch.localPosition));
        if (Board.Chosen is not { } bar)
            return;
        magnifier?.UpdatePosition(touch.position);
        magnifier?.UpdateLetter(Model!.GridLetter(bar.End));
    }

    /// <summary>If only a single letter is selected, waits for the second click.</summary>
    protected override void TouchEnded(TouchData touch)
    {
        magnifier?.Hide();
        if (Board.Chosen is not { } bar || bar.Start == bar.End)
            return;
        Sfx.Play("SelectWord");
        Drop();
    }

    protected override void TouchAborted(TouchData touch) => Drop();

    protected override void ClearSelection() => Drop();

    /// <summary>Selects the first letter of a word. If there is one already, selects the last.</summary>
    private void Begin(int cell)
    {
        if (Board.Chosen is not null)
        {
            Reach(PlaceOf(cell));
            return;
        }
        Sfx.Play("SelectWord");
        Board.Chosen = new() { Start = cell, End = cell };
        Board.Repaint();
        EscapeLetsGo(() => Board.Chosen is not null);
    }

    private (int Column, int Row) PlaceOf(int cell) => (cell % Board.Columns, cell / Board.Columns);

    /// <summary>Extends the selection towards a place, which can be outside the board. A word counts as soon as it is completely selected.</summary>
    private void Reach((int Column, int Row) place)
    {
        if (Board.Chosen is not { } bar || Model is not { } model)
            return;
        var end = LimitRequestedTouch(bar.Start, place, Board.Columns, Board.Rows);
        if (end == bar.End)
            return;
        bar.End = end;
        Board.Repaint();
        if (model.WordBetween(bar.Start, end) is not { } word)
            return;
        Board.Chosen = null;
        magnifier?.Hide();
        Celebrate(model, word, bar);
    }

    private void Drop()
    {
        magnifier?.Hide();
        if (Board.Chosen is null)
            return;
        Board.Chosen = null;
        Board.Repaint();
    }

    /// <summary>The cell that is closest to the requested place, and in a straight line with the first letter: horizontally, vertically or diagonally.</summary>
    internal static int LimitRequestedTouch(int start, (int Column, int Row) wanted, int columns, int rows)
    {
        var (x, y) = (wanted.Column - start % columns, wanted.Row - start / columns);
        if (x == 0 || y == 0)
            return Math.Clamp(wanted.Row, 0, rows - 1) * columns + Math.Clamp(wanted.Column, 0, columns - 1);
        var (stepX, stepY) = (Math.Sign(x), Math.Sign(y));
        var (nearest, least) = (start, int.MaxValue);
        // If two cells are equally close, the first direction in this list is used.
        (int, int)[] ways = [(stepX, 0), (stepX, stepY), (0, stepY)];
        if (stepX < 0 && stepY < 0)
            Array.Reverse(ways);
        foreach (var (wayX, wayY) in ways)
        {
            for (var steps = 1; IsIn(start % columns + steps * wayX, start / columns + steps * wayY); steps++)
            {
                var distance = (x - steps * wayX) * (x - steps * wayX) + (y - steps * wayY) * (y - steps * wayY);
                if (distance < least)
                    (least, nearest) = (distance, start + steps * (wayX + wayY * columns));
            }
        }
        return nearest;

        bool IsIn(int column, int row) => column >= 0 && row >= 0 && column < columns && row < rows;
    }

    // Keyboard

    protected override int SelectedCell => Board.Chosen?.End ?? Nothing;

    protected override void CursorMoved(int cell)
    {
        base.CursorMoved(cell);
        var selects = Board.Chosen is not null;
        Reach(PlaceOf(cell));
        justFound = selects && Board.Chosen is null;
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            Drop();
        else if (ByKeys && input.WasPressed(Key.Space))
        {
            if (Board.Chosen is not null)
                Drop();
            else if (!justFound)
                Begin(LastCell);
            justFound = false;
        }
    }
}
