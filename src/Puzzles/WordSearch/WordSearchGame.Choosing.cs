using System.Numerics;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Choosing letters in a line: by a drag, by two clicks, or with the arrows between two presses of the space bar.</summary>
public sealed partial class WordSearchGame
{
    /// <summary>A press that goes on so far, in cells, is a drag.</summary>
    private const float DragShare = 0.4f;

    /// <summary>Where the second of two clicks came down; it may still turn out to be a drag of its own.</summary>
    private Vector2? secondPress;

    protected override void CellTapped(int cell, TouchData touch)
    {
        if (Model is null || announcedCompleted) return;
        secondPress = Board.Chosen is null ? null : touch.localPosition;
        Begin(Board.CellNear(touch.localPosition));
        if (Board.Chosen is { } bar) magnifier?.Show(touch.position, Model.GridLetter(bar.End));
    }

    protected override void TouchMoved(TouchData touch)
    {
        if (Board.Chosen is null) return;
        if (secondPress is { } pressed)
        {
            if (Vector2.Distance(pressed, touch.localPosition) < DragShare * Board.CellSide) return;
            secondPress = null;
            Board.Chosen = null;
            Begin(Board.CellNear(pressed));
        }
        Reach(Board.CellNear(touch.localPosition));
        if (Board.Chosen is not { } bar) return;
        magnifier?.UpdatePosition(touch.position);
        magnifier?.UpdateLetter(Model!.GridLetter(bar.End));
    }

    /// <summary>A single letter waits for the second click.</summary>
    protected override void TouchEnded(TouchData touch)
    {
        magnifier?.Hide();
        if (Board.Chosen is not { } bar || bar.Start == bar.End) return;
        Sfx.Play("SelectWord");
        Drop();
    }

    protected override void TouchAborted(TouchData touch) => Drop();

    protected override void ClearSelection() => Drop();

    /// <summary>Chooses a first letter; if there is one, this is the last.</summary>
    private void Begin(int cell)
    {
        if (Board.Chosen is not null)
        {
            Reach(cell);
            return;
        }
        Sfx.Play("SelectWord");
        Board.Chosen = new() { Start = cell, End = cell };
        Board.Repaint();
    }

    /// <summary>Leads the bar towards a cell. A word counts as soon as the bar covers it.</summary>
    private void Reach(int cell)
    {
        if (Board.Chosen is not { } bar || Model is not { } model) return;
        var end = LimitRequestedTouch(bar.Start, cell, Board.Columns, Board.Rows);
        if (end == bar.End) return;
        bar.End = end;
        Board.Repaint();
        if (model.WordBetween(bar.Start, end) is not { } word) return;
        Board.Chosen = null;
        magnifier?.Hide();
        Celebrate(model, word, bar);
    }

    private void Drop()
    {
        magnifier?.Hide();
        if (Board.Chosen is null) return;
        Board.Chosen = null;
        Board.Repaint();
    }

    /// <summary>The cell nearest to a wanted one that lies in a straight line with the first letter, across, down or slantwise.</summary>
    internal static int LimitRequestedTouch(int start, int wanted, int columns, int rows)
    {
        var (x, y) = (wanted % columns - start % columns, wanted / columns - start / columns);
        if (x == 0 || y == 0) return wanted;
        var (stepX, stepY) = (Math.Sign(x), Math.Sign(y));
        var (nearest, least) = (start, int.MaxValue);
        // Between two that are as near, the first of these decides.
        (int, int)[] ways = [(stepX, 0), (stepX, stepY), (0, stepY)];
        if (stepX < 0 && stepY < 0) Array.Reverse(ways);
        foreach (var (wayX, wayY) in ways)
        {
            for (var steps = 1; IsIn(start % columns + steps * wayX, start / columns + steps * wayY); steps++)
            {
                var distance = (x - steps * wayX) * (x - steps * wayX) + (y - steps * wayY) * (y - steps * wayY);
                if (distance < least) (least, nearest) = (distance, start + steps * (wayX + wayY * columns));
            }
        }
        return nearest;

        bool IsIn(int column, int row) => column >= 0 && row >= 0 && column < columns && row < rows;
    }

    // Keys

    protected override void CursorMoved(int cell)
    {
        base.CursorMoved(cell);
        Reach(cell);
    }

    protected override void TakeKeys(InputState input)
    {
        if (!ByKeys) return;
        if (input.WasPressed(Key.Space))
        {
            if (Board.Chosen is null) Begin(LastCell);
            else Drop();
        }
        else if (input.WasPressed(Key.Backspace)) Drop();
    }
}
