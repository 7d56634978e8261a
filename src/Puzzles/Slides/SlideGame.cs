using System.Numerics;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.Slides;

/// <summary>The base class of games in which letters are slid into a grid.
/// The player drags them along their line, or selects a cell and a letter in either order. Typed letters move by themselves.</summary>
public abstract class SlideGame<TModel> : LetterGame<TModel>
    where TModel : SlidePuzzle
{
    private const float DragBegins = 14;

    /// <summary>The seconds from one highlighted cell to the next.</summary>
    protected const float LightStep = 0.05f;

    /// <summary>The selected cell, and the letter that was selected before a cell was.</summary>
    private int activeCell = Nothing;
    private int activeSideLetter = Nothing;
    private bool chosenByHand;

    /// <summary>The visible letter of each cell.</summary>
    private int[] shown = [];

    private int lastWritten = Nothing;
    private int pressedLetter = Nothing;
    private bool isDragging;

    /// <summary>The cells that were filled since the player has begun a word. Backspace goes back through them.</summary>
    private readonly Stack<int> filled = [];

    public required SlideBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public HelpButton? SolveCell { get; set; }
    public HelpButton? CheckForErrorsButton { get; set; }

    protected override CellBoard Grid => Board;

    protected override bool KeepsSelection => true;

    protected override bool HasSelection => activeCell >= 0 || activeSideLetter >= 0 || isDragging;

    /// <summary>Whether a single tap returns a letter to its place outside. Otherwise, it takes two.</summary>
    protected abstract bool OneTapTakesOut { get; }

    /// <summary>Whether the next open cell is selected after the player has tapped a letter, as is always done for typed letters.</summary>
    protected abstract bool TapsGoOn { get; }

    /// <summary>The seconds from one letter to the next when those for a selected cell are highlighted.</summary>
    protected virtual float OfferStep => 0;

    protected override float PlaqueDelay => SlidingLetter.FlightTime;

    /// <summary>The cells of the word in which typing continues.</summary>
    protected virtual IReadOnlyList<int> WordOf(int cell)
    {
        var (start, end) = (cell, cell);
        while (start % Grid.Columns > 0 && !IsBlank(start - 1))
            start--;
        while (end % Grid.Columns < Grid.Columns - 1 && !IsBlank(end + 1))
            end++;
        return [.. Enumerable.Range(start, end - start + 1).Where(Model!.Grid.IsLetter)];
    }

    protected override void ShowBoard(TModel model)
    {
        Board.Lay(model);
        if (RenderingForTexture)
            Rect.Size = TileSize == TileRecord.GridSize.Width2Height1 ? Board.ContentSize : new(Math.Max(Board.ContentSize.X, Board.ContentSize.Y));
        (activeCell, activeSideLetter, pressedLetter, isDragging, LastCell) = (Nothing, Nothing, Nothing, false, 0);
    }

    protected override void ShowModel(TModel model)
    {
        (pressedLetter, isDragging) = (Nothing, false);
        Typing.Begin();
        for (var cell = 0; cell < Grid.Count; cell++)
            Board.Square(cell).HideError();
        ShowLetters(model, false);
        shown = [.. Enumerable.Range(0, Grid.Count).Select(model.GetPlayerData)];
        Choose(Nothing);
    }

    /// <summary>Moves all letters to their current places.</summary>
    protected virtual void ShowLetters(TModel model, bool animate) => Board.ShowLetters(model, animate);

    /// <summary>Selects a cell, or clears the selection with <see cref="GridGame{TModel}.Nothing"/>.
    /// If a letter was selected before, it moves to the cell.</summary>
    public virtual void Clicked_Cell(int cell)
    {
        if (Model is not { } model)
            return;
        var letter = activeSideLetter;
        if (letter >= 0 && cell >= 0 && model.GetPlayerData(cell) < 0 && model.Grid.Leads(letter, cell))
        {
            Choose(Nothing);
            Place(model, letter, cell);
            LightWay(model, letter);
            return;
        }
        if (cell >= 0)
            Sfx.Play("SelectWord");
        ChooseByHand(cell);
    }

    /// <summary>Selects a letter outside the grid. It moves to the selected cell, or otherwise waits until a cell in its line is selected.</summary>
    public void Clicked_SideLetter(int letter)
    {
        if (Model is not { } model)
            return;
        Sfx.Play("SelectLetter");
        if (activeCell is >= 0 and var cell && model.GetPlayerData(cell) < 0 && model.Grid.Leads(letter, cell))
        {
            if (!TapsGoOn)
                Choose(Nothing);
            Place(model, letter, cell);
            if (TapsGoOn && !announcedCompleted)
                GoOn(cell);
            else
            {
                Board.ShowLine(letter);
                CallLater(LineGoesOut, SlidingLetter.FlightTime);
            }
            return;
        }
        Choose(Nothing);
        activeSideLetter = letter;
        Board.Letter(letter).Light(true, 0);
        LightLine(model, letter);
        ShowWaiting();
    }

    /// <summary>Whether the player has selected a cell himself. If it was selected for him after the last letter, he may still click it.</summary>
    protected bool IsChosenByHand(int cell) => cell >= 0 && cell == activeCell && chosenByHand;

    /// <summary>Whether a cell has no letter yet.</summary>
    protected bool IsOpen(int cell) => Model is { } model && model.Grid.IsLetter(cell) && model.GetPlayerData(cell) < 0;

    protected bool IsBlank(int cell) => Model?.Grid.Solution[cell] == SlideGrid.Blank;

    protected override void ClearSelection() => Choose(Nothing);

    protected void Choose(int cell)
    {
        if (Model is not { } model)
            return;
        if (cell >= 0 && !CanStandOn(cell))
            cell = Nothing;
        (activeCell, activeSideLetter, chosenByHand) = (cell, Nothing, false);
        if (cell >= 0)
            LastCell = cell;
        LightLine(model, Nothing);
        for (var place = 0; place < Grid.Count; place++)
            Board.Square(place).Selected = place == cell;
        var delay = 0f;
        for (var letter = model.Grid.Letters.Count - 1; letter >= 0; letter--)
        {
            var isOffered = cell >= 0 && model.Grid.Leads(letter, cell) && model.CellOf(letter) < 0;
            Board.Letter(letter).Light(isOffered, delay);
            if (isOffered)
                delay += OfferStep;
        }
        ShowWaiting();
        UpdateHelperButtons();
    }

    /// <summary>If nothing is selected, highlights the word where typing would start.</summary>
    private void ShowWaiting()
    {
        var word = HasSelection || RenderingForTexture || Model?.Completed != false ? [] : WaitingWord;
        for (var cell = 0; cell < Grid.Count; cell++)
            Board.Square(cell).Waits = word.Contains(cell);
        Board.Repaint();
    }

    /// <summary>Highlights the open cells that a letter can move to, starting with the nearest.</summary>
    private void LightLine(TModel model, int letter)
    {
        Board.ShowLine(letter);
        var delay = 0f;
        foreach (var cell in Enumerable.Range(0, Grid.Count).OrderBy(cell => letter < 0 ? 0 : Vector2.Distance(Board.MiddleOf(cell), Board.HomeOf(letter))))
        {
            var leads = letter >= 0 && IsOpen(cell) && model.Grid.Leads(letter, cell);
            Board.Square(cell).HighlightForDrop(leads, leads ? delay : 0);
            if (leads)
                delay += LightStep;
        }
    }

    /// <summary>Highlights a letter's line while it moves there by itself.</summary>
    private void LightWay(TModel model, int letter)
    {
        LightLine(model, letter);
        CallLater(LineGoesOut, SlidingLetter.FlightTime);
    }

    private void LineGoesOut()
    {
        if (Model is { } model && activeSideLetter < 0 && !isDragging)
            LightLine(model, Nothing);
    }

    private void Place(TModel model, int letter, int cell, bool isLocked = false)
    {
        Board.Square(cell).HideError();
        model.SetPlayerCell(cell, letter, isLocked);
        shown[cell] = letter;
        ShowLetters(model, true);
        ShowWaiting();
        AfterMove(cell);
    }

    // Pointer input

    /// <summary>Outside the grid, each letter is a place of its own.</summary>
    protected override int PlaceAt(Vector2 at) => Grid.CellAt(at) is >= 0 and var cell ? cell : Nothing - 1 - Board.LetterAt(at);

    protected override void CellTapped(int cell, TouchData touch)
    {
        base.CellTapped(cell, touch);
        filled.Clear();
        // Wait for the letters that the chosen difficulty is about to reveal, as the player would lose them by a move now.
        if (Model is not { DifficultyRevealAvailable: false } model || announcedCompleted)
            return;
        pressedLetter = Board.LetterAt(touch.localPosition);
        if (pressedLetter >= 0 && model.CellOf(pressedLetter) is >= 0 and var at && model.IsFixed(at))
            pressedLetter = Nothing;
        AwaitedClick = () => Click(model, cell, pressedLetter, touch.tapCount == 2);
    }

    protected override void TouchMoved(TouchData touch)
    {
        if (Model is not { } model || pressedLetter < 0)
            return;
        if (!isDragging)
        {
            if (AwaitedClick is null || Vector2.Distance(touch.localPosition, touch.start) < DragBegins)
                return;
            (isDragging, AwaitedClick) = (true, null);
            Choose(Nothing);
            if (model.CellOf(pressedLetter) is >= 0 and var cell)
                Place(model, Nothing, cell);
            LightLine(model, pressedLetter);
        }
        Board.Letter(pressedLetter).Hold(Board.Along(pressedLetter, touch.localPosition));
        Board.Repaint();
    }

    protected override void TouchEnded(TouchData touch)
    {
        if (isDragging)
            EndDrag(Grid.CellAt(Board.Letter(pressedLetter).Middle));
    }

    protected override void TouchAborted(TouchData touch) => CutStroke();

    private void Click(TModel model, int cell, int letter, bool again)
    {
        var at = letter < 0 ? Nothing : model.CellOf(letter);
        // The second click of a double click takes a letter out if the first one has selected it. Otherwise, it would only undo the first one.
        if (again && (at < 0 || at != activeCell))
            return;
        if (letter < 0)
        {
            // A click beside the open cells changes nothing.
            if (cell >= 0 && CanStandOn(cell))
                Clicked_Cell(cell);
        }
        else if (at < 0)
            Clicked_SideLetter(letter);
        else if (OneTapTakesOut || again)
        {
            Choose(Nothing);
            LastCell = at;
            Place(model, Nothing, at);
        }
        else
            Choose(at);
    }

    /// <summary>If undo has removed a single letter, selects its cell, so that the player can enter another one.</summary>
    public override void RedoUndoDone()
    {
        var before = shown;
        base.RedoUndoDone();
        if (
            before.Length == shown.Length
            && Enumerable.Range(0, shown.Length).Where(cell => shown[cell] != before[cell]).ToArray() is [var changed]
            && IsOpen(changed)
        )
            ChooseByHand(changed);
    }

    public override void CutStroke()
    {
        base.CutStroke();
        if (isDragging)
            EndDrag(Nothing);
    }

    /// <summary>Ends a drag. The letter moves to the cell, or if that isn't possible, back to its place.</summary>
    private void EndDrag(int cell)
    {
        var letter = pressedLetter;
        (isDragging, pressedLetter) = (false, Nothing);
        if (Model is not { } model)
            return;
        LightLine(model, Nothing);
        if (cell >= 0 && IsOpen(cell) && model.Grid.Leads(letter, cell))
            Place(model, letter, cell);
        else
            ShowLetters(model, true);
        ShowWaiting();
    }

    // Keyboard

    protected override bool CanStandOn(int cell) => Model is { } model && model.Grid.IsLetter(cell) && !model.IsFixed(cell);

    protected override int SelectedCell => activeCell;

    protected override void CursorMoved(int cell) => ChooseByHand(cell);

    private void ChooseByHand(int cell)
    {
        Choose(cell);
        chosenByHand = true;
        filled.Clear();
    }

    /// <summary>Starts to write a word, whose first open cell this is.</summary>
    protected void Begin(int cell)
    {
        Choose(cell);
        filled.Clear();
    }

    protected override char WantedNext => Model is { } model && activeCell >= 0 ? model.Grid.NeededAt(activeCell).Capital : '\0';

    protected override void LetterTyped(char letter)
    {
        if (Model is not { DifficultyRevealAvailable: false } model)
            return;
        if (activeCell < 0)
            NextWord(false);
        if (activeCell is not (>= 0 and var cell))
            return;
        var word = WordOf(cell);
        if (Typing.Repeats(letter, Shown()[..PlaceIn(word, cell)], model.Grid.NeededAt(cell).Capital))
            return;
        if (Capital(cell) != letter)
        {
            // If the letter is available in both lines of a cell, prefer the right one, as typing can't tell them apart.
            var coming = model.FindWaiting(cell, waiting => waiting.Capital == letter && waiting == model.Grid.NeededAt(cell));
            if (coming < 0)
                coming = model.FindWaiting(cell, waiting => waiting.Capital == letter);
            if (coming < 0)
            {
                Refuse();
                return;
            }
            Sfx.Play("SelectLetter");
            Place(model, coming, cell);
        }
        filled.Push(cell);
        Typing.Enter(letter);
        if (announcedCompleted)
            return;
        if (Seek(cell, 1, IsOpen) < 0)
            Typing.End(Shown(), Clock.Now);
        GoOn(cell);

        string Shown() => string.Concat(word.Select(Capital));

        char Capital(int at) => model.GetPlayerData(at) is >= 0 and var lies ? model.Grid.Letters[lies].Capital : '\0';
    }

    /// <summary>Returns the letter of the selected cell to its place, or if it has none, the one before it.</summary>
    protected override void TakeBack()
    {
        if (Model is not { } model || activeCell is not (>= 0 and var cell))
            return;
        if (HasMovedOn)
            cell = lastWritten;
        else if (filled.TryPop(out var last))
            cell = last;
        else if (IsOpen(cell) && Seek(cell, -1, CanStandOn) is >= 0 and var before)
            cell = before;
        if (!IsOpen(cell))
            Place(model, Nothing, cell);
        Choose(cell);
        chosenByHand = true;
    }

    /// <summary>Selects the next open cell of the word, or if there is none, of the following words.</summary>
    private void GoOn(int cell)
    {
        if (Seek(cell, 1, IsOpen) is >= 0 and var next)
        {
            Choose(next);
            return;
        }
        Choose(cell);
        lastWritten = cell;
        NextWord(false);
        HasMovedOn = activeCell != cell;
    }

    /// <summary>The first suitable cell in one direction of the word.</summary>
    private int Seek(int cell, int step, Predicate<int> suits)
    {
        var word = WordOf(cell);
        for (var place = PlaceIn(word, cell) + step; place >= 0 && place < word.Count; place += step)
            if (suits(word[place]))
                return word[place];
        return Nothing;
    }

    private static int PlaceIn(IReadOnlyList<int> word, int cell) => word.Index().First(place => place.Item == cell).Index;

    /// <summary>If a letter is being dragged, it returns to its place first.</summary>
    protected override void LeaveBoard()
    {
        if (isDragging)
            EndDrag(Nothing);
        else
            base.LeaveBoard();
    }

    protected override void NextWord(bool backwards)
    {
        if (FindNext(backwards) is >= 0 and var cell)
            Begin(cell);
    }

    protected virtual IReadOnlyList<int> WaitingWord => FindNext(false) is >= 0 and var cell ? WordOf(cell) : [];

    /// <summary>The next open cell that isn't in the same word.</summary>
    private int FindNext(bool backwards)
    {
        var (step, hasLeft) = (backwards ? -1 : 1, activeCell < 0);
        var cell = hasLeft ? LastCell - step : activeCell;
        for (var steps = 0; steps < Grid.Count; steps++)
        {
            cell = (cell + step + Grid.Count) % Grid.Count;
            hasLeft |= IsBlank(cell) || cell % Grid.Columns == (backwards ? Grid.Columns - 1 : 0);
            if (hasLeft && IsOpen(cell))
                return cell;
        }
        return Nothing;
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper) => helper == SolveCell ? activeCell >= 0 && IsOpen(activeCell) : Model?.IsAnyPlaced() == true;

    protected override float ErrorDelay(int place, int count) => 0.05f * place;

    protected override IEnumerable<int> WrongCells(TModel model) => Enumerable.Range(0, Grid.Count).Where(model.IsWrong);

    protected override void MarkError(TModel model, int cell, float delay)
    {
        Board.Square(cell).FromElsewhere = model.IsRight(cell);
        base.MarkError(model, cell, delay);
    }

    public void Clicked_SolveCell()
    {
        if (activeCell is >= 0 and var cell)
            HelpOn(SolveCell!, Clicked_CheckForErrors, model =>
            {
                if (!IsOpen(cell) || model.FindSolution(cell) is not (>= 0 and var letter))
                    return false;
                Choose(Nothing);
                Place(model, letter, cell, true);
                LightWay(model, letter);
                return true;
            });
    }

    public void Clicked_CheckForErrors() => CheckForErrors(CheckForErrorsButton!);
}
