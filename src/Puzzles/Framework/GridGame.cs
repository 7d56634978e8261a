namespace Gridwise.Puzzles.Framework;

/// <summary>What games on a grid of cells share: touch and arrow keys that lead from cell to cell, errors that light up one by one, the wave over a finished board, and the steps after a move.</summary>
public abstract class GridGame<TModel> : GameView<TModel> where TModel : PuzzleData
{
    protected const int Nothing = -1;

    private const float WaveDelay = 0.15f, WaveStep = 0.07f, ShakeTime = 0.3f, ShakeWidth = 10;

    /// <summary>The board, as the game's scene has set it.</summary>
    protected abstract CellBoard Grid { get; }

    /// <summary>The view onto a board that can be seen closely; set by the scene, where there is one.</summary>
    public ScrollRectPinchZoom? Zoom { get; set; }

    /// <summary>Where the arrow keys go on from, and the wave of a finished board begins.</summary>
    protected int LastCell { get; set; }

    /// <summary>The arrow keys are in use, not the mouse or a finger.</summary>
    protected bool ByKeys { get; set; }

    /// <summary>An arrow key is being followed.</summary>
    private bool walks;

    /// <summary>Where a touch began that found nothing to draw with.</summary>
    private int missed = Nothing;

    /// <summary>Follows the touches on the board; set by the scene.</summary>
    public TouchBox Touch
    {
        set
        {
            value.Draws = () => TouchDraws;
            value.onTouchBegan += touch =>
            {
                ByKeys = false;
                var cell = Grid.CellAt(touch.localPosition);
                if (touch.tapCount == 2) CellDoubleTapped(cell, touch);
                else CellTapped(cell, touch);
                missed = touch.tapCount == 1 && !TouchDraws ? cell : Nothing;
            };
            value.onTouchHeld += touch => CellHeld(Grid.CellAt(touch.localPosition), touch);
            value.onTouchMoved += TouchMoved;
            value.onTouchEnded += touch =>
            {
                TouchEnded(touch);
                if (missed >= 0 && !announcedCompleted) TouchMissed(missed, Grid.CellNear(touch.localPosition));
            };
            value.onTouchAborted += TouchAborted;
        }
    }

    // What the player's hand does. The cell is -1 beside the grid.

    /// <summary>Whether the touch that has just begun has something in the hand. If not, its drag moves a zoomed board.</summary>
    protected virtual bool TouchDraws => true;

    protected virtual void CellTapped(int cell, TouchData touch) { }

    /// <summary>The second of two taps; the first was told as a tap.</summary>
    protected virtual void CellDoubleTapped(int cell, TouchData touch) => CellTapped(cell, touch);

    /// <summary>Held for a while, or clicked with the right button.</summary>
    protected virtual void CellHeld(int cell, TouchData touch) { }

    protected virtual void TouchMoved(TouchData touch) { }

    protected virtual void TouchEnded(TouchData touch) { }

    /// <summary>The hand has found nothing to draw with, and gone over the board from one cell to another: the moment to show where it could begin.</summary>
    protected virtual void TouchMissed(int from, int to) { }

    protected virtual void TouchAborted(TouchData touch) => TouchEnded(touch);

    /// <summary>The player has chosen something: Escape lets go of it first, and leaves the game only then. He is no less free for that.</summary>
    protected void EscapeLetsGo(Func<bool> isChosen) => Layers.Show(LayerKind.Screen, this, isChosen, ClearSelection);

    // Keys

    /// <summary>Whether the arrow keys stop at a cell; others are skipped.</summary>
    protected virtual bool CanStandOn(int cell) => true;

    /// <summary>The arrow keys have reached a cell.</summary>
    protected virtual void CursorMoved(int cell) => Zoom?.Reveal(Grid.Rect.FromDrawing(Grid.MiddleOf(cell)), Grid.CellSide);

    /// <summary>Takes the keys that were pressed in this frame; called only when they are meant for the board.</summary>
    protected virtual void TakeKeys(InputState input) { }

    /// <summary>Lets the player hear that he has chosen something. On a walk by arrow keys each step would tick.</summary>
    protected void SoundChosen()
    {
        if (!walks) Sfx.Play("SelectWord");
    }

    /// <summary>Whether the player sees where the arrow keys stand; if not, the first arrow shows it.</summary>
    protected virtual bool CursorShows => ByKeys;

    /// <summary>An arrow key was pressed: one cell on, round the edges.</summary>
    protected virtual void MoveCursor(int x, int y)
    {
        var (columns, rows) = (Grid.Columns, Grid.Rows);
        var cell = Math.Clamp(LastCell, 0, Grid.Count - 1);
        // A lap around leads back to where it began.
        for (var step = CursorShows ? 0 : 1; step == 0 || !CanStandOn(cell) && step <= columns * rows; step++)
            cell = (cell / columns + y + rows) % rows * columns + (cell % columns + x + columns) % columns;
        ByKeys = true;
        LastCell = Grid.Cursor = cell;
        CursorMoved(cell);
    }

    protected override void OnFrame()
    {
        if (!ByKeys && Grid.Cursor >= 0) Grid.Cursor = Nothing;
        if (Model is null || announcedCompleted || !HasNewKeys) return;
        if (ArrowKeys.Pressed(World.Input, out var x, out var y))
        {
            // The next key is meant for the board again, not for a button.
            World.Focus.Current = null;
            walks = true;
            MoveCursor(x, y);
            walks = false;
        }
        TakeKeys(World.Input);
    }

    // The board

    protected override void InkChanged(TModel model) => Grid.Repaint();

    /// <summary>The cells in which the player has entered something wrong.</summary>
    protected abstract IEnumerable<int> WrongCells(TModel model);

    /// <summary>When the error at this place of so many comes up.</summary>
    protected virtual float ErrorDelay(int place, int count) => 0.1f + 0.4f * (place + 1) / count;

    protected override bool AnyErrors(TModel model) => WrongCells(model).Any();

    protected override void ShowErrors(TModel model)
    {
        // All of them come into view.
        Zoom?.GlideBack();
        var errors = WrongCells(model).ToArray();
        World.Random.Shuffle(errors);
        for (var i = 0; i < errors.Length; i++) Grid[errors[i]].ShowError(ErrorDelay(i, errors.Length));
        UpdateHelperButtons();
    }

    public override void Clicked_Restart()
    {
        base.Clicked_Restart();
        OpenZoom();
    }

    /// <summary>A board begins: it is seen whole, and can be looked at closely.</summary>
    protected void OpenZoom()
    {
        Zoom?.EnableScrolling();
        Zoom?.ComputeMinimumZoom();
    }

    protected override void OnCompleted(TModel model)
    {
        Zoom?.DisableScrolling();
        Grid.Cursor = Nothing;
        for (var cell = 0; cell < Grid.Count; cell++) Grid[cell].Wave(WaveDelay + WaveStep * Grid.Distance(cell, LastCell));
    }

    /// <summary>Shakes the board, so that the player sees that his move was noticed but isn't possible.</summary>
    protected void Refuse()
    {
        Sfx.Play("PuzzleIncorrectWord");
        Run(Animations.Steps(ShakeTime, share => Grid.Rect.Shift = new(share < 1 ? ShakeWidth * MathF.Sin(4 * MathF.PI * share) : 0, 0)));
    }

    /// <summary>The steps after each move.</summary>
    protected void AfterMove(int cell)
    {
        LastCell = cell;
        Grid.Repaint();
        CheckCompletion();
        UpdateHelperButtons();
    }
}
