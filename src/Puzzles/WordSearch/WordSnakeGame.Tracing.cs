using System.Numerics;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Tracing words with the pointer, or with the arrow keys after pressing Space.</summary>
public sealed partial class WordSnakeGame
{
    /// <summary>The cells that the player has traced again after restarting at the first letter. Null if he has left the old path.</summary>
    private List<int>? retraced;

    private Vector2 hand;

    /// <summary>Whether the path follows the pointer or the arrow keys.</summary>
    private bool Touching { get; set; }

    protected override bool TouchDraws => Touching;

    protected override void CellTapped(int cell, TouchData touch)
    {
        hand = touch.localPosition;
        BeginTouch(Board.CellNear(hand));
    }

    protected override void TouchMoved(TouchData touch)
    {
        foreach (var cell in Board.CellsBetween(hand, touch.localPosition))
            UpdateSnakePath(cell);
        hand = touch.localPosition;
    }

    protected override void TouchEnded(TouchData touch) => EndTouch();

    protected override void TouchAborted(TouchData touch)
    {
        // Discard the path if a second finger starts to zoom, as the first one has drawn by mistake.
        if (IsPinching && Touching)
            ClearPartialSnakePath();
        else
            EndTouch();
    }

    protected override void ClearSelection() => ClearPartialSnakePath();

    /// <summary>Starts a path, or continues the existing one from one of its ends.</summary>
    private void BeginTouch(int cell)
    {
        if (Model is not { } model || announcedCompleted)
            return;
        Sfx.Play("SelectWord");
        if (gridLetter[cell].Found || gridLetter[cell].Blank)
            return;
        Touching = true;
        EscapeLetsGo(() => Board.Traced.Count > 0);
        var path = Board.Traced;
        retraced = null;
        if (path.Count > 0 && path[^1] == cell)
            return;
        if (path.Count > 0 && path[0] == cell)
        {
            path.Reverse();
            retraced = [];
        }
        else
        {
            path.Clear();
            path.Add(cell);
        }
        Board.TracedColor = snakeHighlightColors[model.Words.Index().First(static word => !word.Item.Found).Index];
        plotPath(model);
    }

    /// <summary>Ends the stroke. A path with several letters stays, and can be continued, also with the arrow keys.</summary>
    private void EndTouch()
    {
        if (Touching && Board.Traced.Count == 1)
            ClearPartialSnakePath();
        else if (Touching)
            LastCell = Board.Traced[^1];
        Touching = false;
    }

    private void ClearPartialSnakePath()
    {
        Touching = false;
        Board.Traced.Clear();
        Board.Repaint();
        if (List is not null)
            List.SnakeWord = "";
    }

    private void plotPath(PuzzleData_Wordsearch model)
    {
        if (List is not null)
            List.SnakeWord = model.TextOn(Board.Traced);
        Board.Repaint();
    }

    /// <summary>Extends or shortens the path towards a cell in the same row or column as its end, as far as it can go.</summary>
    private void UpdateSnakePath(int target)
    {
        if (!Touching || Model is not { } model)
            return;
        var (cell, columns) = (Board.Traced[^1], Board.Columns);
        var isAbove = cell % columns == target % columns;
        if (cell == target || !isAbove && cell / columns != target / columns)
            return;
        var step = Math.Sign(target - cell) * (isAbove ? columns : 1);
        while (cell != target && validatePathPosition(model, cell += step))
        {
            Sfx.Play("SelectLetter");
            plotPath(model);
            if (model.WordOn(Board.Traced) is not { } word)
                continue;
            Touching = false;
            Celebrate(model, word, cell);
            return;
        }
    }

    private bool validatePathPosition(PuzzleData_Wordsearch model, int cell)
    {
        var path = Board.Traced;
        if (path.Contains(cell))
        {
            if (path.Count < 2 || path[^2] != cell)
                return false;
            retraced?.Add(path[^1]);
            path.RemoveAt(path.Count - 1);
            return true;
        }
        if (gridLetter[cell].Found || gridLetter[cell].Blank || path.Count > model.LongestSnakeWord)
            return false;
        if (retraced is [.., var last] && last == cell)
            retraced.RemoveAt(retraced.Count - 1);
        else
        {
            // The player has traced the word again from its first letter, and continues beyond the old end, so restore these letters.
            if (path.Count == 1 && retraced is not null && !retraced.Contains(cell))
                path.InsertRange(0, retraced);
            retraced = null;
        }
        path.Add(cell);
        return true;
    }

    // Keyboard

    /// <summary>While a path is being traced, the arrow keys extend it.</summary>
    protected override void MoveCursor(int x, int y)
    {
        if (!Touching)
        {
            base.MoveCursor(x, y);
            return;
        }
        if (Board.CellBeside(Board.Traced[^1], x, y) is not (>= 0 and var next))
            return;
        UpdateSnakePath(next);
        // A word that is found leaves no path, and this was its last letter.
        (LastCell, ByKeys) = (Board.Traced.Count > 0 ? Board.Traced[^1] : next, true);
        CursorMoved(LastCell);
    }

    protected override void TakeKeys(InputState input)
    {
        // Backspace also takes away a line that was drawn with the mouse.
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            ClearPartialSnakePath();
        else if (!ByKeys || !input.WasPressed(Key.Space))
            return;
        else if (Touching)
            EndTouch();
        else
            BeginTouch(LastCell);
    }
}
