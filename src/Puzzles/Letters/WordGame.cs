using System.Numerics;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>The base class of games in which the player selects a word in a grid, and writes it with a row of letters.</summary>
public abstract partial class WordGame<TModel> : LetterGame<TModel>
    where TModel : WordPuzzle
{
    private CrosswordLetter[] letters = [];

    /// <summary>Whether the last tap was in the selected word.</summary>
    private bool wasInWord;
    private int lastWord = Nothing;

    public required CrosswordBoard Board { get; init; }

    // Views for miniatures don't have these.
    public HelpButton? helpButton_RevealNextLetter { get; private set; }
    public HelpButton? helpButton_RemoveWrongLetters { get; private set; }

    protected override CellBoard Grid => Board;

    protected override bool HasSelection => Model?.Entry is not null;

    /// <summary>Creates the buttons of the helpers.</summary>
    public void AddHelpers(WideDesk desk) =>
        Helpers = [
            helpButton_RevealNextLetter = GameDesk.Helper(
                desk,
                0,
                2,
                StringTable.Get("Crossword_solve.cell"),
                "wand",
                "RevealNextLetterCost",
                Transactions.Helper.SolveCell,
                "solve.cell",
                Clicked_RevealLetter
            ),
            helpButton_RemoveWrongLetters = GameDesk.Helper(
                desk,
                1,
                2,
                StringTable.Get("Crossword_remove.letters"),
                "eraser",
                "RemoveWrongLettersCost",
                Transactions.Helper.RemoveLeters,
                "remove.letters",
                Clicked_RemoveWrongLetters
            ),
        ];

    /// <summary>Shows the clue of a word. With null, shows that no word is selected.</summary>
    protected abstract void ShowClue(TModel model, WordRun? word);

    /// <summary>Whether an answer consists of several words, such as SLOW COOKER.</summary>
    protected abstract bool HasSpaces(TModel model, WordRun answer);

    protected override void ShowBoard(TModel model)
    {
        if (!RenderingForTexture)
            model.Select(null);
        letters = new CrosswordLetter[model.Width * model.Height];
        for (var cell = 0; cell < letters.Length; cell++)
        {
            letters[cell] = new() { MarkTimes = MarkTimes };
            if (model.IsBlank(cell))
                letters[cell].MakeBlank(model.IsOutside(cell));
            else
                letters[cell].SetNumber(model.GetNumber(cell));
        }
        Board.ShowGrid(letters, model.Width, model.Height);
        (LastCell, lastWord) = (model.Words[0].Start, Nothing);
        rewarded.Clear();
        Coins?.Forget();
    }

    protected override void ShowModel(TModel model)
    {
        for (var cell = 0; cell < letters.Length; cell++)
        {
            letters[cell].SetPlayerLetterImage(model.letterFound(cell) ? model.GetSolutionLetter(cell) : '\0', model.FormOf(cell));
            letters[cell].HideError();
        }
        Board.Repaint();
        if (RenderingForTexture)
            return;
        Keys.LongestRow = model.LongestRow;
        // Don't reward words that are already complete: they were revealed, or rewarded before, possibly before a restart.
        rewarded.UnionWith(model.Words.Where((word, place) => model.IsWordCorrect(word) || model.Notes.Contains((PuzzleNote.WordPaid, (byte)place))));
        ShowEntry(model, false);
        if (model.Entry is { IsFull: true } entry && !model.IsWordCorrect(entry.Word))
            ShowWrong(entry);
    }

    /// <summary>Shows the selected word with its clue and keys, or that none is selected.</summary>
    private void ShowEntry(TModel model, bool animate)
    {
        ShowClue(model, model.Entry?.Word);
        if (model.Entry is not { } entry)
        {
            Light(model, animate);
            Keys.Hide();
            return;
        }
        for (var place = 0; place < entry.Length; place++)
            if (!entry.IsDone(place))
                letters[entry.Word.Cells[place]].SetPlayerLetterImage(entry[place]);
        Light(model, animate);
        if (model.IsWordCorrect(entry.Word))
            Keys.Hide();
        else
            ShowKeys(model, entry);
        lastWord = model.PlaceOf(entry.Word);
    }

    private void Light(TModel model, bool animate)
    {
        if (model.Entry is not null)
            LastCell = model.Entry.NextCell;
        // Highlight the word where typing would start.
        var waiting = model.Entry is null && !RenderingForTexture ? FindNext(model) : null;
        for (var cell = 0; cell < letters.Length; cell++)
        {
            var place = model.Entry?.PlaceOf(cell) ?? Nothing;
            letters[cell]
                .Hilight(
                    waiting?.Cells.Contains(cell) == true ? CrosswordLetter.Waiting
                        : place < 0 ? CrosswordLetter.Unlit
                        : place == model.Entry!.Next && !model.Entry.IsFull ? CrosswordLetter.Next
                        : CrosswordLetter.InWord,
                    animate
                );
        }
    }

    /// <summary>Shows the keys for a word, always in the same order. Letters that are already in the word are disabled.</summary>
    private void ShowKeys(TModel model, WordEntry entry)
    {
        var row = model.RowFor(entry.Word);
        Keys.Show(row, row.Length > Keys.MostInRow ? 2 : 1);
        for (var place = 0; place < entry.Length; place++)
            if (entry[place] != 0)
                Keys[entry.KeyAt(place)].ButtonInteraction(false);
        for (var place = 0; place < entry.Length; place++)
            if (entry.IsDone(place) && Keys.FindFree(model.GetSolutionLetter(entry.Word.Cells[place])) is >= 0 and var key)
                Keys[key].ButtonInteraction(false);
    }

    // Selecting a word

    protected override void CellTapped(int cell, TouchData touch)
    {
        base.CellTapped(cell, touch);
        // In the selected word, the first click of a double click has taken a letter back, or turned to the crossing word.
        // The second one would lose the other letters, or turn back.
        AwaitedClick = touch.tapCount == 2 && wasInWord ? null : () => Clicked_GridLetter(cell);
        wasInWord = Model?.Entry?.PlaceOf(cell) >= 0;
    }

    /// <summary>Selects the word in the direction of a drag, unless that starts on a written letter.</summary>
    protected override void TouchMoved(TouchData touch)
    {
        if (AwaitedClick is null || !IsDrag(touch))
            return;
        AwaitedClick = null;
        var way = Vector2.Abs(touch.localPosition - touch.start);
        if (Board.CellAt(touch.start) is >= 0 and var cell && !IsWritten(cell))
            LetterDragged(cell, way.X > way.Y);
    }

    /// <summary>Removes the player's letter in this cell if there is one.
    /// Otherwise selects the word through the cell; another tap switches to the crossing word.</summary>
    public void Clicked_GridLetter(int cell)
    {
        if (Model is not { } model || cell < 0 || model.IsBlank(cell))
            return;
        var place = model.Entry?.PlaceOf(cell) ?? Nothing;
        if (IsWritten(cell))
        {
            TakeBack(model, place);
            WordBegins(cell);
            return;
        }
        var across = UnlessSolved(model.WordAt(cell, true));
        var down = UnlessSolved(model.WordAt(cell, false));
        if ((across ?? down) is null)
        {
            SoundChosen();
            return;
        }
        WordRun word;
        if (across is null || down is null)
            word = (across ?? down)!;
        else if (place >= 0 && KeepsWord)
            word = model.Entry!.Word;
        else if (place >= 0)
            word = model.Entry!.Word.Across ? down : across;
        else
            word = FirstOf(model, cell, across, down);
        Choose(model, word, place >= 0 && word == model.Entry!.Word ? cell : Nothing);

        WordRun? UnlessSolved(WordRun? run) => run is null || model.IsWordCorrect(run) ? null : run;
    }

    /// <summary>Whether the player has written a letter of the selected word into this cell.</summary>
    private bool IsWritten(int cell) => Model?.Entry is { } entry && entry.PlaceOf(cell) is >= 0 and var place && entry[place] != 0;

    /// <summary>Whether neither a tap within the selected word nor a drag leaves it, as its letters would be lost.</summary>
    protected virtual bool KeepsWord => false;

    /// <summary>Which of two crossing words the first tap on their common cell selects.</summary>
    protected virtual WordRun FirstOf(TModel model, int cell, WordRun across, WordRun down) => down.Start == cell && across.Start != cell ? down : across;

    /// <summary>Selects the word through a cell in the direction of a drag.</summary>
    public void LetterDragged(int cell, bool across)
    {
        if (!KeepsWord && Model is { } model && model.WordAt(cell, across) is { } word && !model.IsWordCorrect(word) && model.Entry?.Word != word)
            Choose(model, word, Nothing);
    }

    /// <summary>Selects a word, or moves to another cell of the selected one.</summary>
    protected void Choose(TModel model, WordRun word, int cell)
    {
        SoundChosen();
        WordBegins();
        // A held arrow key is a single step. Otherwise, the letters that it leaves would soon be out of reach of undo.
        if (World.Input.Repeated == Key.None)
            model.AddUndo(false);
        if (model.Entry?.Word != word)
        {
            DropLetters(model);
            model.Select(word);
        }
        if (cell >= 0)
            model.Entry!.GoTo(model.Entry.PlaceOf(cell));
        ShowEntry(model, true);
        UpdateHelperButtons();
    }

    /// <summary>Discards the letters of an unsolved word when the player leaves it.</summary>
    private void DropLetters(TModel model)
    {
        if (model.Entry is not { } entry)
            return;
        HideErrors(entry);
        for (var place = 0; place < entry.Length; place++)
            if (!entry.IsDone(place))
                letters[entry.Word.Cells[place]].SetPlayerLetterImage('\0');
    }

    protected override void ClearSelection()
    {
        if (Model is not { Entry: not null } model)
            return;
        DropLetters(model);
        model.Select(null);
        ShowEntry(model, true);
        UpdateHelperButtons();
    }

    // Keyboard

    protected override char WantedNext =>
        Model is not { } model ? '\0'
        : model.Entry is { IsFull: false } entry ? model.GetSolutionLetter(entry.NextCell)
        : FindNext(model) is { } word ? model.GetSolutionLetter(word.Cells.First(cell => !model.letterFound(cell)))
        : '\0';

    protected override void LetterTyped(char letter)
    {
        if (Model is not { } model)
            return;
        // If the last word is complete, continue with the next one.
        if (model.Entry is null || model.IsWordCorrect(model.Entry.Word))
            NextWord(false);
        if (model.Entry is { IsFull: true } full && Keys.Has(letter))
        {
            // A letter too many doesn't remove the others. Only the first one begins the word anew at once.
            if (MayTypeOn && WordTyping.FindPart($"{letter}", 0, model.SolutionOf(full.Word), Written(model, full)) is null)
            {
                Refuse();
                return;
            }
            BeginAnew(model, full);
        }
        if (model.Entry is not { } entry)
            return;
        var place = entry.Next;
        if (!Typing.Repeats(letter, Shown()[..place], model.GetSolutionLetter(entry.NextCell)))
        {
            SwapBack(model, entry, letter);
            base.LetterTyped(letter);
        }
        // At the word's end, the player may still type what was already there, also if he has left an earlier cell open.
        if (entry.IsFull || entry.Next < place)
            Typing.End(Shown(), Clock.Now);

        string Shown() => Written(model, entry).ToUpperInvariant();
    }

    protected override void NextWord(bool backwards)
    {
        if (Model is { } model && FindNext(model, backwards) is { } word)
            Choose(model, word, Nothing);
    }

    /// <summary>The next unsolved word, or the previous one; null if all are solved. If none is selected, such as after undo,
    /// the player continues with the word that he left.</summary>
    protected WordRun? FindNext(TModel model, bool backwards = false)
    {
        var (count, at) = (model.Words.Count, model.Entry is { } entry ? model.PlaceOf(entry.Word) : lastWord);
        if (model.Entry is null && at >= 0 && !model.IsWordCorrect(model.Words[at]))
            return model.Words[at];
        for (var steps = 0; steps < count; steps++)
        {
            at = (at + (backwards ? count - 1 : 1) + count) % count;
            if (!model.IsWordCorrect(model.Words[at]))
                return model.Words[at];
        }
        return null;
    }

    protected override void Turn()
    {
        // The player types the spaces of an answer like its letters.
        if (Model is not { Entry: { } entry } model || entry.Last >= 0 && HasSpaces(model, entry.Word))
            return;
        if (model.WordAt(entry.NextCell, !entry.Word.Across) is { } other && !model.IsWordCorrect(other))
            Choose(model, other, entry.NextCell);
    }

    /// <summary>Handles an arrow key. Along the word, it moves to the next open cell, and beyond the end to the next word; across the word,
    /// it selects the crossing one.</summary>
    protected override void MoveCursor(int x, int y)
    {
        if (Model is not { } model)
            return;
        BackToBoard();
        var (cell, across, entry) = (LastCell, x != 0, model.Entry);
        if (entry?.Word.Across != across && Waits(cell))
        {
            Choose(model, model.WordAt(cell, across)!, cell);
            return;
        }
        for (var steps = 1; steps < letters.Length; steps++)
        {
            cell = (cell / model.Width + y + model.Height) % model.Height * model.Width + (cell % model.Width + x + model.Width) % model.Width;
            if (model.IsBlank(cell) || model.letterFound(cell))
                continue;
            var place = entry?.PlaceOf(cell) ?? Nothing;
            if (place >= 0 && entry![place] != 0)
                continue;
            // An open cell belongs to at least one unsolved word.
            Choose(model, place >= 0 ? entry!.Word : model.WordAt(cell, across) ?? model.WordAt(cell, !across)!, cell);
            return;
        }

        bool Waits(int at) => model.WordAt(at, across) is { } word && !model.IsWordCorrect(word);
    }

    protected override IEnumerable<int> WrongCells(TModel model) => [];
}
