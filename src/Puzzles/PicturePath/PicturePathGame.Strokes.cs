using System.Numerics;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>Drawing paths with the pointer and the keyboard. The arrow keys move the cursor, and draw while Space is held. Backspace deletes a path.</summary>
public sealed partial class PicturePathGame
{
    /// <summary>The seconds for which a finished path must be pressed before it can be changed. Moving the pointer has the same effect.</summary>
    private const float PickUpTime = 0.15f;

    private IncompletePath? activeNewPath;

    /// <summary>The length of the path when the current stroke has started.</summary>
    private int takenLength;

    /// <summary>The finished path that is pressed at one of its ends, and that end.</summary>
    private (int[] Path, int End)? pressed;

    private Vector2 hand;

    /// <summary>Whether this touch has deleted a finished path. Dragging on then does nothing.</summary>
    private bool deletes;

    private bool Touching => activeNewPath is not null;

    protected override bool TouchDraws => Touching || deletes || pressed is not null;

    /// <summary>The length that the current path needs.</summary>
    private int MaxDrawLength => cells[activeNewPath!.UserPath[0]].Number;

    private bool PathCompleted => activeNewPath!.UserPath.Count == MaxDrawLength && cells[activeNewPath.UserPath[^1]].Number == MaxDrawLength;

    protected override void CellTapped(int cell, TouchData touch)
    {
        (hand, deletes) = (touch.localPosition, false);
        if (cell >= 0)
            BeginTouch(cell);
    }

    /// <summary>A double tap deletes a path.</summary>
    protected override void CellDoubleTapped(int cell, TouchData touch)
    {
        var isFinished = cell >= 0 && cells[cell].Fill is not null;
        if (Model is null || cell < 0 || !RemovePath(cell))
            CellTapped(cell, touch);
        else
            deletes = isFinished;
    }

    protected override void TouchMoved(TouchData touch)
    {
        // Ignore small movements within the first cell.
        if (pressed is not null && Board.CellNear(touch.localPosition) != pressed.Value.End)
            PickUp();
        foreach (var cell in Board.CellsBetween(hand, touch.localPosition))
            UpdatePath(cell);
        hand = touch.localPosition;
    }

    protected override void TouchEnded(TouchData touch)
    {
        StopTimer(PickUp);
        pressed = null;
        base.TouchEnded(touch);
    }

    /// <summary>Discards what the first finger has drawn if a second one starts to zoom.</summary>
    protected override void TouchAborted(TouchData touch)
    {
        if (IsPinching && activeNewPath?.UserPath is { } path && path.Count > takenLength)
            path.RemoveRange(takenLength, path.Count - takenLength);
        TouchEnded(touch);
    }

    /// <summary>Called if no path can start where the touch does. Highlights the nearest number, or if its path has begun, the end from which that goes on.</summary>
    protected override void TouchMissed(int from, int to)
    {
        // Ignore a single tap on a path, as another one may follow.
        if (AutoDrawing || from == to && (cells[from].Fill is not null || Board.Lines.Exists(line => line.UserPath.Contains(from))))
            return;
        var open = Enumerable.Range(0, Board.Count).Where(cell => cells[cell] is { Number: > 1, Fill: null }).ToList();
        if (open.Count == 0)
            return;
        var number = open.MinBy(cell => Board.Distance(cell, from));
        cells[Board.Lines.Find(line => line.UserPath.Contains(number))?.UserPath[^1] ?? number].Call();
        Sfx.Play("PuzzleIncorrectWord");
    }

    private void BeginTouch(int cell)
    {
        if (Model is not { } model || announcedCompleted || AutoDrawing || Touching)
            return;
        if (cells[cell].Fill is not null)
        {
            if (model.FindActivePath(cell) is not { } path || path[0] != cell && path[^1] != cell)
                return;
            pressed = (path, cell);
            CallLater(PickUp, PickUpTime);
        }
        else if (Board.Lines.Find(line => line.UserPath.Contains(cell)) is { } line)
        {
            // A line can only be continued at its loose end.
            if (line.UserPath[^1] != cell)
                return;
            RemoveLine(model, line);
            Take(line.UserPath);
        }
        else if (cells[cell].Number > 1)
            Take([cell]);
    }

    private void Take(List<int> path)
    {
        takenLength = path.Count;
        Board.Lines.Add(activeNewPath = new(path, cells[path[0]].PlayColor) { InHand = true });
        Sfx.Play("SelectLetter");
        Board.Repaint();
    }

    /// <summary>Starts to change a finished path. The pressed end follows the pointer.</summary>
    private void PickUp()
    {
        StopTimer(PickUp);
        if (pressed is not var (path, end) || Model is not { } model)
            return;
        pressed = null;
        model.DeletePath(path);
        foreach (var cell in path)
            cells[cell].UnFillIt();
        Take(end == path[0] ? [.. path.Reverse()] : [.. path]);
    }

    /// <summary>Extends the path towards a cell in the same row or column as its end.</summary>
    private void UpdatePath(int target)
    {
        if (activeNewPath is not { } line)
            return;
        var (from, columns, length) = (line.UserPath[^1], Board.Columns, line.UserPath.Count);
        if (from == target || from % columns != target % columns && from / columns != target / columns)
            return;
        var step = from / columns != target / columns ? Math.Sign(target - from) * columns : Math.Sign(target - from);
        for (var cell = from; cell != target; )
            if (!validatePathPosition(cell += step))
                break;
        if (activeNewPath == line && line.UserPath.Count == length)
            return;
        Sfx.Play("SelectLetter");
        Board.Repaint();
    }

    /// <summary>Extends the path by one cell, or shortens it. False if it can't go there or has to stop.</summary>
    private bool validatePathPosition(int cell)
    {
        var (model, line, path) = (Model!, activeNewPath!, activeNewPath!.UserPath);
        if (path.IndexOf(cell) is >= 0 and var place)
        {
            if (place == path.Count - 2)
                path.RemoveAt(path.Count - 1);
            return false;
        }
        if (path.Count == MaxDrawLength || cells[cell].Fill is not null)
            return false;
        if (Board.Lines.Find(other => other != line && other.UserPath.Contains(cell)) is { } met)
        {
            if (met.UserPath[^1] == cell && IsPartner(met.UserPath[0]) && path.Count + met.UserPath.Count == MaxDrawLength)
                JoinIncompletePaths(model, met);
            return false;
        }
        if (cells[cell].Number > 0 && !(IsPartner(cell) && path.Count == MaxDrawLength - 1))
            return false;
        path.Add(cell);
        return true;

        bool IsPartner(int number) => cells[number].Number == MaxDrawLength && cells[number].FillColor == cells[path[0]].FillColor;
    }

    /// <summary>Connects two unfinished lines whose loose ends meet, if they have the right length together.</summary>
    private void JoinIncompletePaths(PuzzleData_PicturePath model, IncompletePath met)
    {
        var path = activeNewPath!.UserPath;
        path.AddRange(met.UserPath.AsEnumerable().Reverse());
        RemoveLine(model, met);
        EndPath();
    }

    private void EndPath()
    {
        if (PutDown() is { } path)
            AfterMove(path[^1]);
    }

    /// <summary>Ends the current stroke. If the path has reached its other number, it is finished.
    /// If it has its full length without that, or only one cell, it is deleted.</summary>
    private List<int>? PutDown()
    {
        if (activeNewPath is not { } line || Model is not { } model)
            return null;
        var path = line.UserPath;
        if (PathCompleted)
        {
            Board.Lines.Remove(line);
            model.StoreActivePath([.. path]);
            FillPath([.. path], true);
            Sfx.Play("SelectWord");
        }
        else if (path.Count == 1 || path.Count == MaxDrawLength)
            Board.Lines.Remove(line);
        else
            model.StoreIncompletePath([.. path]);
        line.InHand = false;
        activeNewPath = null;
        Board.Repaint();
        return path;
    }

    private bool RemovePath(int cell)
    {
        if (Model is not { } model || announcedCompleted || AutoDrawing || Touching)
            return false;
        if (Board.Lines.Find(line => line.UserPath.Contains(cell)) is { } line)
            RemoveLine(model, line);
        else if (model.FindActivePath(cell) is { } path)
        {
            model.DeletePath(path);
            foreach (var free in path)
                cells[free].UnFillIt();
        }
        else
            return false;
        Sfx.Play("SelectLetter");
        AfterMove(cell);
        return true;
    }

    private void RemoveLine(PuzzleData_PicturePath model, IncompletePath line)
    {
        Board.Lines.Remove(line);
        if (model.FindIncompletePathContainingCell(line.UserPath[0]) is { } stored)
            model.DeletePath(stored);
    }

    /// <summary>Cancels the current stroke and the pen.</summary>
    private void StopDrawing()
    {
        StopTimer(PickUp);
        StopAutoDraw();
        (pressed, activeNewPath) = (null, null);
        Board.Lines.Clear();
    }

    // Keyboard

    /// <summary>While drawing, the cursor stays at the end of the path.</summary>
    protected override void MoveCursor(int x, int y)
    {
        if (!Touching)
        {
            base.MoveCursor(x, y);
            return;
        }
        var path = activeNewPath!.UserPath;
        if (Board.CellBeside(path[^1], x, y) is not (>= 0 and var next))
            return;
        UpdatePath(next);
        LastCell = path[^1];
        CursorMoved(LastCell);
    }

    protected override void UseCursor(InputState input)
    {
        if (!Touching && input.WasPressed(Key.Space))
        {
            BeginTouch(LastCell);
            PickUp();
            if (!Touching)
                TouchMissed(LastCell, LastCell);
        }
        else if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            RemovePath(LastCell);
    }

    protected override void StrokeEnded() => EndPath();
}
