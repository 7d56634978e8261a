using Gridwise.Puzzles.Letters;
using Gridwise.Rules.LinkWords;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.LinkWords;

/// <summary>The game of linked words. The player selects a cell, and presses a letter for it. Words that are right stay.</summary>
public sealed class LinkWordsGame : LetterGame<PuzzleData_LinkWords>
{
    private const float SpinDelay = 0.4f;
    private const float SpinStep = 0.02f;

    private int selectedCell = Nothing;

    /// <summary>The word that is being written. Null if the next letter decides that.</summary>
    private WordRun? writing;

    /// <summary>The cells that were filled since the player last selected one, with their words. Backspace goes back through them.</summary>
    private readonly Stack<(int Cell, WordRun? Word)> filled = [];

    public required LinkWordsBoard Board { get; init; }

    // Set by the scene. Views for miniatures only have the theme.
    public HelpButton? helpButton_HelpMe { get; set; }
    public HelpButton? helpButton_RevealErrors { get; set; }

    /// <summary>The notice of how many cells are wrong, for a full board.</summary>
    public Toast? completeWithErrorsPanel { get; set; }

    /// <summary>The theme above a miniature.</summary>
    public Text? TitleRenTex { get; set; }

    /// <summary>Makes room for this many rows of keys.</summary>
    public Action<int>? RowsOfKeys { get; set; }

    protected override CellBoard Grid => Board;

    protected override bool HasSelection => selectedCell >= 0;

    protected override float CompletionDelay => 2;

    public override string TitleOf(PuzzleData_LinkWords model) => model.Title;

    protected override void ShowBoard(PuzzleData_LinkWords model)
    {
        (selectedCell, writing) = (Nothing, null);
        filled.Clear();
        Board.Lay(model);
        LastCell = Enumerable.Range(0, Board.Count).First(model.IsSquare);
        if (TitleRenTex is not null)
            TitleRenTex.Value = model.Title;
        if (RenderingForTexture)
            return;
        var rows = (model.InitialLetters.Length + LinkWordsContent.LettersPerRow - 1) / LinkWordsContent.LettersPerRow;
        RowsOfKeys?.Invoke(rows);
        Keys.Show(model.InitialLetters, rows, LinkWordsContent.LettersPerRow);
    }

    protected override void ShowModel(PuzzleData_LinkWords model)
    {
        for (var cell = 0; cell < Board.Count; cell++)
            Board.Square(cell).HideError();
        Board.ShowLetters(model, false);
        if (RenderingForTexture)
            return;
        completeWithErrorsPanel?.Hide();
        Select(Nothing);
        for (var key = 0; key < model.InitialLetters.Length; key++)
            Keys[key].ButtonInteraction(true);
        foreach (var letter in model.GetEnteredLetters())
            UseKey(letter);
    }

    /// <summary>Disables a key with this letter. It doesn't matter which one, if there are several.</summary>
    private void UseKey(char letter)
    {
        if (Keys.FindFree(letter) is >= 0 and var key)
            Keys[key].ButtonInteraction(false);
    }

    private void FreeKey(char letter) =>
        Keys.Keys.FirstOrDefault(key => key.IsActive() && !key.isInteractable && key.SelectedLetter == letter)?.ButtonInteraction(true);

    private void Select(int cell)
    {
        if (selectedCell >= 0)
            Board.Square(selectedCell).Select(false);
        selectedCell = cell;
        if (cell >= 0)
        {
            Board.Square(cell).Select(true);
            LastCell = cell;
        }
        // If no cell is selected, highlight the word where typing would start.
        var waiting = cell < 0 && !RenderingForTexture && Model is { Completed: false } model ? NextOpenWord(model, false) : null;
        for (var square = 0; square < Board.Count; square++)
            Board.Square(square).Waits = waiting?.Cells.Contains(square) == true;
        Board.Repaint();
        UpdateHelperButtons();
    }

    protected override bool KeepsSelection => true;

    protected override void ClearSelection() => Select(Nothing);

    // Selecting a cell and removing its letter

    /// <summary>Selects a cell. If it has a letter of the player, that is returned to the keys.
    /// If its letter is permanent, selects an open word through the cell.</summary>
    public void Clicked_Cell(int cell)
    {
        if (Model is not { DifficultyRevealAvailable: false } model || cell < 0 || announcedCompleted)
            return;
        filled.Clear();
        if (!CanStandOn(cell))
        {
            if (model.IsSquare(cell))
                ChooseThrough(model, cell);
            return;
        }
        if (cell == selectedCell && model.IsBlank(cell))
            return;
        Sfx.Play("SelectWord");
        writing = null;
        WordBegins(model.IsBlank(cell) ? Nothing : cell);
        Clear(model, cell);
        SelectByHand(model, cell);
    }

    /// <summary>Selects a cell that the player has chosen himself.</summary>
    private void SelectByHand(PuzzleData_LinkWords model, int cell)
    {
        Select(cell);
        writing = OnlyWordAt(model, cell);
    }

    /// <summary>The word through a cell; null if two words cross there.</summary>
    private static WordRun? OnlyWordAt(PuzzleData_LinkWords model, int cell) =>
        (model.WordAt(cell, true), model.WordAt(cell, false)) switch
        {
            (var across, null) => across,
            (null, var down) => down,
            _ => null,
        };

    /// <summary>Selects an unfinished word through a cell: first the one that starts there, and with another click the crossing one.</summary>
    private void ChooseThrough(PuzzleData_LinkWords model, int cell)
    {
        var open = new[] { model.WordAt(cell, true), model.WordAt(cell, false) }.OfType<WordRun>().Where(word => word.Cells.Any(model.IsBlank));
        if (open.OrderBy(word => word == writing).ThenBy(word => word.Start != cell).FirstOrDefault() is { } word)
            Begin(model, word);
    }

    private void Begin(PuzzleData_LinkWords model, WordRun word, int place = 0)
    {
        Sfx.Play("SelectWord");
        Select(word.Cells.Skip(place).First(model.IsBlank));
        writing = word;
        Typing.Begin();
    }

    private void Clear(PuzzleData_LinkWords model, int cell)
    {
        Board.Square(cell).HideError();
        if (model.IsBlank(cell))
            return;
        var letter = model.GetCell(cell);
        model.SetPlayer(cell, PuzzleData_LinkWords.Open);
        FreeKey(letter);
        Board.ShowLetters(model, true);
        AfterMove(cell);
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        base.CellTapped(cell, touch);
        Clicked_Cell(cell);
    }

    // Writing

    /// <summary>Called when a key is pressed. Puts its letter into the selected cell, and moves on to the next one.</summary>
    public void Clicked_Letter(int key)
    {
        if (Model is not { DifficultyRevealAvailable: false } model)
            return;
        if (selectedCell is not (>= 0 and var cell))
        {
            Refuse();
            return;
        }
        Sfx.Play("SelectLetter");
        if (!model.IsBlank(cell))
            FreeKey(model.GetCell(cell));
        var letter = Keys[key].SelectedLetter;
        model.SetPlayer(cell, letter);
        filled.Push((cell, writing));
        Typing.Enter(letter);
        Keys[key].ButtonInteraction(false);
        Written(model, cell);
    }

    private void Written(PuzzleData_LinkWords model, int cell)
    {
        Board.Square(cell).HideError();
        Select(Nothing);
        Board.ShowLetters(model, true);
        AfterMove(cell);
        if (announcedCompleted)
            return;
        CountErrors();
        Select(FindNext(model, cell));
    }

    /// <summary>If the board is full but not right, shows how many cells are wrong.</summary>
    private void CountErrors()
    {
        if (Model?.IsCompleteWithErrors() is > 0 and var wrong)
            completeWithErrorsPanel?.Show(StringTable.Count("LinkWords_wrong", wrong));
    }

    public override void OnEntered()
    {
        base.OnEntered();
        CountErrors();
    }

    public override void RedoUndoDone()
    {
        var before = Enumerable.Range(0, Board.Count).Select(cell => Board.Square(cell).Letter).ToArray();
        base.RedoUndoDone();
        CountErrors();
        // If undo has removed a single letter, select its cell, so that the player can enter another one.
        if (Enumerable.Range(0, Board.Count).Where(cell => Board.Square(cell).Letter != before[cell]).ToArray() is not [var changed] || !IsOpen(changed))
            return;
        if (writing?.Cells.Contains(changed) != true)
            writing = null;
        Select(changed);
    }

    private bool IsOpen(int cell) => Model is { } model && CanStandOn(cell) && model.IsBlank(cell);

    /// <summary>The cell for the next letter: in the word that is being written, or otherwise in the word through this cell whose next open cell is
    /// closer.</summary>
    private int FindNext(PuzzleData_LinkWords model, int cell)
    {
        if (writing is not null)
            return Write(writing, FirstOpen(writing, cell));
        var (across, down) = (model.WordAt(cell, true), model.WordAt(cell, false));
        var (right, below) = (FirstOpen(across, Nothing), FirstOpen(down, Nothing));
        if (right < 0 || across!.Cells[^1] == cell)
            return Write(down, FirstOpen(down, cell));
        if (below < 0 || down!.Cells[^1] == cell)
            return Write(across, FirstOpen(across, cell));
        if (across.Start == cell != (down.Start == cell))
            return across.Start == cell ? Write(across, right) : Write(down, below);
        var (aside, under) = (right - cell, (below - cell) / model.Width);
        if (aside > 0 && (aside < under || under < 0))
            return Write(across, right);
        return under > 0 && (aside < 0 || under < aside) ? Write(down, below) : Nothing;

        int FirstOpen(WordRun? word, int after)
        {
            foreach (var place in word?.Cells ?? [])
                if (place > after && model.IsBlank(place))
                    return place;
            return Nothing;
        }

        int Write(WordRun? word, int next)
        {
            writing = next < 0 ? null : word;
            return next;
        }
    }

    protected override void OnCompleted(PuzzleData_LinkWords model)
    {
        var delay = SpinDelay;
        for (var cell = Board.Count - 1; cell >= 0; cell--)
        {
            if (!model.IsSquare(cell))
                continue;
            Board.Square(cell).Wave(delay);
            delay += SpinStep;
        }
    }

    // Keyboard

    protected override char WantedNext =>
        Model is { } model && NextOpenWord(model, false) is { } word ? model.GetSolution(word.Cells.First(model.IsBlank)) : '\0';

    protected override void LetterTyped(char letter)
    {
        if (Model is not { } model)
            return;
        if (!HasSelection)
            NextWord(false);
        var word = writing;
        if (Typing.Repeats(letter, Shown()[..(word?.PlaceOf(selectedCell) ?? 0)], model.GetSolution(selectedCell)))
            return;
        base.LetterTyped(letter);
        if (!HasSelection)
            Typing.End(Shown(), Clock.Now);

        string Shown() => string.Concat(word?.Cells.Select(model.GetCell) ?? []).ToUpperInvariant();
    }

    protected override bool TypesAgain(string typed, int clicked)
    {
        foreach (var word in Model!.Words.Where(word => word.Cells.Contains(clicked)))
        {
            var solution = string.Concat(word.Cells.Select(Model.GetSolution));
            var written = string.Concat(word.Cells.Select(cell => CanStandOn(cell) ? Model.GetCell(cell) : char.ToLowerInvariant(Model.GetCell(cell))));
            if (WordTyping.FindPart(typed, word.PlaceOf(clicked), solution, written) is not { } part)
                continue;
            foreach (var cell in word.Cells.Take(part.End + 1).Skip(part.Start).Where(CanStandOn))
                Clear(Model, cell);
            Begin(Model, word, part.Start);
            return true;
        }
        return false;
    }

    /// <summary>The keys are those of all words, and printed letters have none.</summary>
    protected override bool MayBelong(char letter, int clicked) =>
        Model!.Words.Any(word => word.Cells.Contains(clicked) && word.Cells.Any(cell => Model.GetSolution(cell) == letter));

    protected override bool CanStandOn(int cell) =>
        Model is { } model && cell >= 0 && model.IsSquare(cell) && !model.IsLocked(cell) && !model.IsInCorrectWord(cell);

    protected override int SelectedCell => selectedCell;

    protected override void CursorMoved(int cell)
    {
        writing = null;
        filled.Clear();
        if (CanStandOn(cell))
            SelectByHand(Model!, cell);
    }

    /// <summary>Removes the last letter that was entered. After a click or an arrow key, the one before the selected cell.</summary>
    protected override void TakeBack()
    {
        if (Model is not { } model)
            return;
        (int Cell, WordRun? Word) selected = (selectedCell >= 0 ? selectedCell : LastCell, writing);
        var (cell, word) = filled.FirstOrDefault(last => !model.IsBlank(last.Cell) && !model.IsLocked(last.Cell), selected);
        if (model.IsBlank(cell))
            cell = Before(model, cell);
        if (!CanStandOn(cell))
            return;
        Clear(model, cell);
        Select(cell);
        writing = word;
    }

    private int Before(PuzzleData_LinkWords model, int cell)
    {
        var word = writing ?? model.WordAt(cell, true) ?? model.WordAt(cell, false);
        return word?.Cells.LastOrDefault(place => place < cell && CanStandOn(place), cell) ?? cell;
    }

    /// <summary>Selects the first open cell of the next unfinished word.</summary>
    protected override void NextWord(bool backwards)
    {
        // Backspace doesn't go back into a word that the player has left unfinished.
        if (HasSelection)
            filled.Clear();
        if (Model is { } model && NextOpenWord(model, backwards) is { } word)
            Begin(model, word);
    }

    private WordRun? NextOpenWord(PuzzleData_LinkWords model, bool backwards)
    {
        var (count, at) = (
            model.Words.Count,
            model.Words.Index().FirstOrDefault(word => word.Item == (writing ?? model.WordAt(LastCell, true) ?? model.WordAt(LastCell, false))).Index
        );
        if (selectedCell < 0 && writing is null)
            at -= backwards ? 0 : 1;
        for (var steps = 0; steps < count; steps++)
        {
            at = (at + (backwards ? count - 1 : 1)) % count;
            if (model.Words[at].Cells.Any(model.IsBlank))
                return model.Words[at];
        }
        return null;
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper) => helper != helpButton_RevealErrors || Model?.AnythingEntered() == true;

    protected override IEnumerable<int> WrongCells(PuzzleData_LinkWords model) => Enumerable.Range(0, Board.Count).Where(model.IsWrong);

    public void Clicked_CheckForErrors() => CheckForErrors(helpButton_RevealErrors!);

    /// <summary>Reveals the letter of the selected cell, or of any open one.</summary>
    public void Clicked_HelpMe() => HelpOn(helpButton_HelpMe!, Clicked_CheckForErrors, model =>
        {
            int[] open = [.. Enumerable.Range(0, Board.Count).Where(model.IsBlank)];
            if (open.Length == 0)
                return false;
            var cell = open.Contains(selectedCell) ? selectedCell : open[World.Random.Next(open.Length)];
            model.Reveal(cell);
            UseKey(model.GetSolution(cell));
            Written(model, cell);
            return true;
        });
}
