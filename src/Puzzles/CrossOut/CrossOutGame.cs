using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;
using static Gridwise.Puzzles.CrossOut.PuzzleData_CrossOut.Cell;

namespace Gridwise.Puzzles.CrossOut;

/// <summary>The game of cross out. Tapping a letter keeps it and crosses out the other one.</summary>
public sealed class CrossOutGame : GridGame<PuzzleData_CrossOut>
{
    /// <summary>When at most this many letters are left, their number is shown.</summary>
    private const int Counted = 5;

    private const float RevealDelay = 0.25f;
    private const float RevealStep = 0.01f;
    private const float RevealRest = 0.5f;

    /// <summary>The seconds for which the finished words stay visible.</summary>
    private const float Stands = 0.5f;

    private CrossOutUICell[] uiCells = [];

    /// <summary>The cell under the finger, if it had no letter before this touch. Holding it then doesn't clear it again.</summary>
    private int justDecided = Nothing;

    /// <summary>The cell whose letter was changed by this touch.</summary>
    private int tapped = Nothing;

    /// <summary>The cells whose letters were typed since the cursor was last moved, with their words. Backspace goes back through them.</summary>
    private readonly Stack<(int Cell, WordRun Word)> typed = [];

    /// <summary>The word that is being typed. Null if the next letter decides that.</summary>
    private WordRun? writing;

    private readonly WordTyping typing = new();

    public required CrossOutBoard Board { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public HelpButton? helpButton_HelpMe { get; set; }
    public Text? Message { get; set; }

    protected override CellBoard Grid => Board;

    protected override float CompletionDelay => RevealDelay + RevealStep * uiCells.Length + RevealRest + Stands;

    protected override void ShowBoard(PuzzleData_CrossOut model)
    {
        uiCells = [.. model.Grid.Select(static cell => new CrossOutUICell(cell))];
        Board.ShowGrid(uiCells, model.Width, model.Height);
        ForgetTyping();
        LastCell = Array.FindIndex(uiCells, static cell => cell.Data is not null);
    }

    protected override void ShowModel(PuzzleData_CrossOut model)
    {
        foreach (var cell in uiCells)
            cell.UpdateVisuals(model.Completed, false);
        Board.Repaint();
        ShowMessage(model);
        typing.Begin();
    }

    // Keeping a letter

    protected override void CellTapped(int cell, TouchData touch)
    {
        if (Data(cell) is not { Locked: false } data)
            return;
        ForgetTyping();
        LastCell = tapped = cell;
        justDecided = data.UserSelection == uState.Not_Selected ? cell : Nothing;
        // The selected letter is always above the line. Tapping it again clears the selection.
        var above = Board.IsAbove(cell, touch.localPosition);
        Keep(
            cell,
            data.UserSelection switch
            {
                uState.Not_Selected => above ? uState.A_Selected : uState.B_Selected,
                _ when above => uState.Not_Selected,
                uState.A_Selected => uState.B_Selected,
                _ => uState.A_Selected,
            }
        );
    }

    /// <summary>Ignores the second click of a double click, which would only take back the first one.</summary>
    protected override void CellDoubleTapped(int cell, TouchData touch) { }

    protected override void CellHeld(int cell, TouchData touch)
    {
        if (cell == justDecided || Data(cell) is not { Locked: false } data || data.UserSelection == uState.Not_Selected)
            return;
        // Undo the tap first, so that tap and hold together are a single undo step.
        if (cell == tapped)
            Model!.Undo();
        Keep(cell, uState.Not_Selected);
    }

    protected override void TouchEnded(TouchData touch) => CutStroke();

    /// <summary>Forgets what the touch has changed. If undo has already taken that back, holding on must not undo the move before.</summary>
    public override void CutStroke() => justDecided = tapped = Nothing;

    private PuzzleData_CrossOut.Cell? Data(int cell) => Model is not null && !announcedCompleted && cell >= 0 ? Model.Grid[cell] : null;

    private void Keep(int cell, uState letter)
    {
        if (Model!.Grid[cell]!.UserSelection == letter)
            return;
        Sfx.Play("SelectLetter");
        Model.Keep(cell, letter);
        Changed(cell);
    }

    private void Changed(int cell)
    {
        uiCells[cell].UpdateVisuals(false, true);
        ShowMessage(Model!);
        AfterMove(cell);
    }

    /// <summary>Shows only the right letter in one cell after another.</summary>
    protected override void OnCompleted(PuzzleData_CrossOut model)
    {
        foreach (var (place, cell) in uiCells.Index())
            cell.UpdateVisuals(true, true, RevealDelay + RevealStep * place);
    }

    private void ShowMessage(PuzzleData_CrossOut model)
    {
        if (Message is null)
            return;
        model.CellCompletionStats(out _, out var remaining, out var wrong);
        var words =
            model.Completed ? ""
            : remaining is > 0 and <= Counted ? StringTable.Count("CrossOut_remaining", remaining)
            : remaining == 0 && wrong > 0 ? StringTable.Get(wrong == 1 ? "CrossOut_wrong.one" : "CrossOut_wrong")
            : StringTable.Get(model.Blank ? "CrossOut_first" : "CrossOut_begin");
        if (Message.Value == words)
            return;
        Message.Value = words;
        if (remaining <= Counted)
            Run(Animations.PulseText(Message));
    }

    // Keyboard: typing a letter selects it, and the cursor moves on along the word.

    private void ForgetTyping()
    {
        typed.Clear();
        writing = null;
        typing.Begin();
    }

    protected override bool CanStandOn(int cell) => Data(cell) is { Locked: false };

    protected override void CursorMoved(int cell)
    {
        ForgetTyping();
        base.CursorMoved(cell);
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WithControl)
            return;
        if ((input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) && typing.TakeBack(Clock.Now))
            TakeBack();
        foreach (var letter in input.Typed.Select(char.ToUpperInvariant).Where(char.IsAsciiLetter))
            if (!typing.RepeatsLastWord(letter, Data(LastCell)?.Solution ?? '\0', Clock.Now))
                LetterTyped(letter);
    }

    private void LetterTyped(char letter)
    {
        var word = ChooseWord(letter);
        if (!CanStandOn(LastCell) || !ByKeys && IsForNext(letter, word))
        {
            MoveOn(word);
            word = ChooseWord(letter);
        }
        if (Data(LastCell) is not { Locked: false } data || typing.Repeats(letter, Kept()[..word.PlaceOf(LastCell)], data.Solution))
            return;
        if (letter != data.cA && letter != data.cB)
        {
            Refuse();
            return;
        }
        typing.Enter(letter);
        typed.Push((LastCell, word));
        Keep(LastCell, letter == data.cA ? uState.A_Selected : uState.B_Selected);
        if (NextIn(word) < 0)
            typing.End(Kept(), Clock.Now);
        MoveOn(word);

        string Kept() => string.Concat(word.Cells.Select(cell => Model!.Grid[cell]!.Kept));
    }

    /// <summary>Whether a letter that is typed after a click belongs to the next cell, as no cursor is visible then.
    /// It does if it is right there, or isn't in the clicked cell.</summary>
    private bool IsForNext(char letter, WordRun word) =>
        Data(LastCell) is { UserSelection: not uState.Not_Selected } clicked && (IsNext(letter, word) || letter != clicked.cA && letter != clicked.cB);

    /// <summary>The word that is being typed. If the cursor isn't in that, another one, if possible one that goes on from there with this letter.</summary>
    private WordRun ChooseWord(char letter) =>
        writing =
            writing?.Cells.Contains(LastCell) == true
                ? writing
                : Model!.Words.Where(word => word.Cells.Contains(LastCell)).MaxBy(word => (IsNext(letter, word), NextIn(word) >= 0)) ?? new(true, [LastCell]);

    /// <summary>Whether a letter is right in the first open cell of a word from the cursor on.</summary>
    private bool IsNext(char letter, WordRun word) => Data(IsOpen(LastCell) ? LastCell : NextIn(word))?.Solution == letter;

    /// <summary>The next open cell of a word after the cursor; -1 if there is none.</summary>
    private int NextIn(WordRun word) => word.Cells.FirstOrDefault(cell => cell > LastCell && IsOpen(cell), Nothing);

    private bool IsOpen(int cell) => Data(cell) is { UserSelection: uState.Not_Selected };

    /// <summary>Opens the last typed cell that still has its letter, or if there is none, the one with the cursor.</summary>
    private void TakeBack()
    {
        while (typed.TryPop(out var last))
        {
            if (Data(last.Cell) is not { Locked: false, UserSelection: not uState.Not_Selected })
                continue;
            (LastCell, writing) = last;
            break;
        }
        if (CanStandOn(LastCell))
            Keep(LastCell, uState.Not_Selected);
    }

    /// <summary>Moves the cursor back to a letter that was undone, so that the player can type the other one.</summary>
    public override void RedoUndoDone()
    {
        var changed = Array.FindIndex(uiCells, static cell => cell.IsOutdated);
        base.RedoUndoDone();
        if (!ByKeys || changed < 0 || announcedCompleted)
            return;
        LastCell = changed;
        if (Data(changed) is not { UserSelection: uState.Not_Selected })
            MoveOn(ChooseWord(default));
    }

    /// <summary>Moves the cursor to the next open cell of the word. After the last one, moves to the first unfinished word.</summary>
    private void MoveOn(WordRun word)
    {
        ByKeys = true;
        var next = NextIn(word);
        if (next < 0)
        {
            writing = Model!.Words.FirstOrDefault(other => other.Cells.Any(IsOpen));
            next = writing?.Cells.First(IsOpen) ?? LastCell;
        }
        LastCell = next;
    }

    // Paid helpers

    protected override IEnumerable<int> WrongCells(PuzzleData_CrossOut model) => [];

    public void Clicked_HelpMe() => UseHelper(helpButton_HelpMe!, model =>
        {
            int[] open = [.. Enumerable.Range(0, uiCells.Length).Where(cell => model.Grid[cell] is { IsCorrect: false })];
            if (open.Length == 0)
                return false;
            var cell = open[World.Random.Next(open.Length)];
            model.Reveal(cell);
            Changed(cell);
            return true;
        });
}
