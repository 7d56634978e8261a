using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>The base class of games on a grid of cells. It handles touches and arrow keys, shows errors one by one, and animates a solved board.</summary>
public abstract class GridGame<TModel> : GameView<TModel>
    where TModel : PuzzleData
{
    protected const int Nothing = -1;

    /// <summary>The fraction of a cell from which a movement is a drag, and no longer a click.</summary>
    private const float DragShare = 0.4f;

    private const float WaveDelay = 0.15f;
    private const float WaveStep = 0.07f;
    private const float ShakeTime = 0.3f;
    private const float ShakeWidth = 10;

    /// <summary>The board.</summary>
    protected abstract CellBoard Grid { get; }

    /// <summary>The view in which the board can be zoomed; set by the scene. Null if there is none.</summary>
    public ScrollRectPinchZoom? Zoom { get; set; }

    /// <summary>Whether nothing else is open beside the board, such as the menu or a page to read.</summary>
    protected static bool IsInFront => Layers.Top is null or { Kind: LayerKind.Screen };

    /// <summary>The last cell that was used. The arrow keys and the animation of a solved board start there.</summary>
    protected int LastCell
    {
        get;
        set => (field, Grid.Cursor) = (value, ByKeys ? value : Nothing);
    }

    /// <summary>Whether the player is using the arrow keys, and not the pointer. The last cell then has the cursor.</summary>
    protected bool ByKeys
    {
        get => Grid.Cursor >= 0;
        set => Grid.Cursor = value ? LastCell : Nothing;
    }

    /// <summary>Whether an arrow key is being processed.</summary>
    private bool walks;

    /// <summary>The cell where a touch started that draws nothing.</summary>
    private int missed = Nothing;

    /// <summary>What the touch does when it ends, if it is a click. Set this to null when it has done something else, such as drag a letter.</summary>
    protected Action? AwaitedClick { get; set; }

    /// <summary>Connects the touch events of the board; set by the scene.</summary>
    public TouchBox Touch
    {
        set
        {
            value.Draws = () => TouchDraws;
            value.PlaceAt = PlaceAt;
            value.onTouchBegan += touch =>
            {
                (ByKeys, AwaitedClick) = (false, null);
                var cell = Grid.CellAt(touch.localPosition);
                if (touch.tapCount == 2)
                    CellDoubleTapped(cell, touch);
                else
                    CellTapped(cell, touch);
                missed = touch.tapCount == 1 && !TouchDraws ? cell : Nothing;
            };
            // A finger that trembles may already be over the next cell.
            value.onTouchHeld += touch => CellHeld(Grid.CellAt(touch.start), touch);
            value.onTouchMoved += TouchMoved;
            value.onTouchEnded += touch =>
            {
                var isInPlace = PlaceAt(touch.localPosition) == PlaceAt(touch.start);
                if (!announcedCompleted && (isInPlace || !IsDrag(touch)))
                    AwaitedClick?.Invoke();
                AwaitedClick = null;
                TouchEnded(touch);
                if (missed >= 0 && !announcedCompleted)
                    TouchMissed(missed, Grid.CellNear(touch.localPosition));
            };
            value.onTouchAborted += touch =>
            {
                AwaitedClick = null;
                TouchAborted(touch);
            };
        }
    }

    // Touch events. The cell is -1 outside the grid.

    /// <summary>Whether the touch that has just started draws something. If not, dragging moves a zoomed board, without <see cref="TouchMoved"/>.</summary>
    protected virtual bool TouchDraws => AwaitedClick is null || Zoom is null;

    /// <summary>Tells places apart, as two quick taps only count as a double tap in the same one.</summary>
    protected virtual int PlaceAt(Vector2 at) => Grid.CellAt(at);

    /// <summary>Called when a cell is pressed and released. Not for a drag, two fingers that zoom, or the second click of a double click.</summary>
    protected virtual void CellClicked(int cell, TouchData touch) { }

    /// <summary>Called as soon as a cell is pressed. Only override this if that already does something, such as begin a stroke.</summary>
    protected virtual void CellTapped(int cell, TouchData touch) =>
        AwaitedClick = () =>
        {
            if (touch.tapCount == 1)
                CellClicked(cell, touch);
        };

    /// <summary>Called for the second of two taps. The first one has already called <see cref="CellTapped"/>.</summary>
    protected virtual void CellDoubleTapped(int cell, TouchData touch) => CellTapped(cell, touch);

    /// <summary>Called when a cell is held for a while, or clicked with the right button. The touch can still become a click.</summary>
    protected virtual void CellHeld(int cell, TouchData touch) { }

    /// <summary>Called while the pointer is dragged, if <see cref="TouchDraws"/>. Until <see cref="IsDrag"/>, the touch can still become a click.</summary>
    protected virtual void TouchMoved(TouchData touch) { }

    protected virtual void TouchEnded(TouchData touch) => StrokeEnded();

    /// <summary>Called when the player can no longer be drawing, with the pointer or a key. Ends the stroke, if there is one.</summary>
    protected virtual void StrokeEnded() { }

    /// <summary>Called when the player drags from one cell to another, but there is nothing to draw with. The game can then show where to start.</summary>
    protected virtual void TouchMissed(int from, int to) { }

    protected virtual void TouchAborted(TouchData touch) => TouchEnded(touch);

    /// <summary>A press that began before undo or help is no click any more, as the board has changed under it.</summary>
    public override void CutStroke() => AwaitedClick = null;

    /// <summary>Whether a touch has moved too far for a click.</summary>
    protected bool IsDrag(TouchData touch) => Vector2.Distance(touch.localPosition, touch.start) >= DragShare * Grid.CellSide;

    /// <summary>Whether a touch is aborted because two fingers zoom.</summary>
    protected bool IsPinching => World.Input.Pointers.Count(static pointer => pointer.IsFinger && pointer.IsHeld()) > 1;

    /// <summary>Makes Escape clear the selection first, before it leaves the game. This doesn't block the player in any other way.</summary>
    protected void EscapeLetsGo(Func<bool> isChosen) => Layers.Show(LayerKind.Screen, this, isChosen, ClearSelection);

    // Keyboard

    /// <summary>Whether the keyboard cursor can be on a cell. Others are skipped.</summary>
    protected virtual bool CanStandOn(int cell) => true;

    /// <summary>Called when the keyboard cursor has moved to a cell.</summary>
    protected virtual void CursorMoved(int cell) => Zoom?.Reveal(Grid.Rect.FromDrawing(Grid.MiddleOf(cell)), Grid.CellSide);

    /// <summary>Handles the keys that were pressed in this frame. Only called if they are meant for the board.</summary>
    protected virtual void TakeKeys(InputState input)
    {
        if (ByKeys)
            UseCursor(input);
        // The first key after the pointer only shows where the next one counts.
        else if (!input.HoldsPointer && CursorKeys.Any(input.WasPressed))
        {
            ByKeys = true;
            CursorMoved(LastCell);
        }
    }

    /// <summary>The keys that <see cref="UseCursor"/> handles.</summary>
    protected virtual IEnumerable<Key> CursorKeys => [Key.Space, Key.Enter, Key.Backspace, Key.Delete];

    /// <summary>Handles the keys that change what is under the cursor. Only called while that is visible.</summary>
    protected virtual void UseCursor(InputState input) { }

    /// <summary>Plays the sound for a selection. Not while moving by arrow keys, as it would sound at each step.</summary>
    protected void SoundChosen()
    {
        if (!walks)
            Sfx.Play("SelectWord");
    }

    /// <summary>The cell that the player has selected with the pointer, from which the arrow keys go on.
    /// If there is none, the first one only shows the cursor on the last cell.</summary>
    protected virtual int SelectedCell => Nothing;

    /// <summary>Moves the cursor by one cell. At the board's edge, it continues on the opposite side, but a key that is held stops there.</summary>
    protected virtual void MoveCursor(int x, int y)
    {
        var (columns, rows) = (Grid.Columns, Grid.Rows);
        var cell = Math.Clamp(LastCell, 0, Grid.Count - 1);
        // Before the first move, the last cell is the one in the middle, where the cursor may not be allowed.
        if ((x, y) == (0, 0) && !CanStandOn(cell))
            x = 1;
        // Stop after a complete lap, if no cell is possible.
        for (var step = ByKeys ? 0 : 1; step == 0 || !CanStandOn(cell) && step <= columns * rows; step++)
        {
            if (World.Input.Repeated != Key.None && Grid.CellBeside(cell, x, y) < 0)
                return;
            cell = (cell / columns + y + rows) % rows * columns + (cell % columns + x + columns) % columns;
        }
        (LastCell, ByKeys) = (cell, true);
        CursorMoved(cell);
    }

    protected override void OnFrame()
    {
        if (announcedCompleted)
            ByKeys = false;
        if (Model is not null && !announcedCompleted && HasNewKeys)
        {
            // What the pointer draws isn't moved by keys. But they go on from a cell that the mouse has just selected, even before its button is up.
            var selects = SelectedCell >= 0 && Grid.Rect.Contains(World.Input.Mouse.PressPosition);
            var mayMove = ByKeys || !World.Input.HoldsPointer || AwaitedClick is not null || selects;
            if (World.Input.HasKeys)
            {
                // The other hand may type before the mouse button is up.
                AwaitedClick?.Invoke();
                AwaitedClick = null;
            }
            if (mayMove && ArrowKeys.Pressed(World.Input, out var x, out var y))
            {
                // Remove the focus from any button, as the next key should go to the board.
                World.Focus.Current = null;
                if (!ByKeys && SelectedCell is >= 0 and var selected)
                    (LastCell, ByKeys) = (selected, true);
                walks = true;
                MoveCursor(x, y);
                walks = false;
            }
            TakeKeys(World.Input);
        }
        if (ByKeys && !World.Input.IsHeld(Key.Space) && !World.Input.IsHeld(Key.X))
            StrokeEnded();
    }

    // The board

    protected override void InkChanged(TModel model) => Grid.Repaint();

    /// <summary>The cells with wrong entries of the player.</summary>
    protected abstract IEnumerable<int> WrongCells(TModel model);

    /// <summary>The delay after which an error is shown, from its position among all errors.</summary>
    protected virtual float ErrorDelay(int place, int count) => 0;

    /// <summary>Whether errors are shown in random order, and not row by row.</summary>
    protected virtual bool ShufflesErrors => false;

    protected override bool AnyErrors(TModel model) => WrongCells(model).Any();

    protected override void ShowErrors(TModel model)
    {
        // Zoom out, so that all errors are visible.
        Zoom?.GlideBack();
        var errors = WrongCells(model).ToArray();
        if (ShufflesErrors)
            World.Random.Shuffle(errors);
        for (var i = 0; i < errors.Length; i++)
            MarkError(model, errors[i], ErrorDelay(i, errors.Length));
        UpdateHelperButtons();
    }

    /// <summary>Marks a cell as wrong, after a delay.</summary>
    protected virtual void MarkError(TModel model, int cell, float delay) => Grid[cell].ShowError(delay);

    protected override IEnumerable<int> FindMarkedErrors(TModel model) => WrongCells(model).Where(cell => Grid[cell].ShowsError);

    protected override void MarkErrorsAgain(TModel model, IReadOnlyCollection<int> places)
    {
        foreach (var cell in WrongCells(model).Where(places.Contains))
            MarkError(model, cell, 0);
    }

    public override void Clicked_Restart()
    {
        base.Clicked_Restart();
        OpenZoom();
    }

    /// <summary>Resets the zoom for a new board.</summary>
    protected void OpenZoom()
    {
        Zoom?.EnableScrolling();
        Zoom?.ComputeMinimumZoom();
    }

    protected override void OnCompleted(TModel model)
    {
        Zoom?.DisableScrolling();
        for (var cell = 0; cell < Grid.Count; cell++)
            Grid[cell].Wave(WaveDelay + WaveStep * Grid.Distance(cell, LastCell));
    }

    /// <summary>Shakes the board, to show that a move isn't possible.</summary>
    protected void Refuse()
    {
        Sfx.Play("PuzzleIncorrectWord");
        Run(Animations.Steps(ShakeTime, share => Grid.Rect.Shift = new(share < 1 ? ShakeWidth * MathF.Sin(4 * MathF.PI * share) : 0, 0)));
    }

    /// <summary>Updates everything after a move.</summary>
    protected void AfterMove(int cell)
    {
        var cursor = Grid.Cursor;
        LastCell = cell;
        Grid.Repaint();
        CheckCompletion();
        // If a helper has made the move, the keyboard cursor stays where it was.
        if (ByKeys)
            LastCell = cursor;
        UpdateHelperButtons();
    }
}
