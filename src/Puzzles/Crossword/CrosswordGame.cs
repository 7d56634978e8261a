using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Crossword;

/// <summary>The game of crosswords.</summary>
public sealed class CrosswordGame : WordGame<PuzzleData_Crossword>
{
    // Set by the scene.
    public ClueCard? Clue { get; set; }
    public ClueSheet? Clues { get; set; }
    public CrosswordTile? Tile { get; init; }

    private bool looksUp;
    private bool allShow;

    protected override PuzzleType PriceKind => PuzzleType.Crossword;

    protected override float CompletionDelay => 1.75f;

    /// <summary>Selects a word by its clue, even if it is already solved.</summary>
    public void Clicked_AcrossClue(int number) => ChooseClue(number, true);

    public void Clicked_DownClue(int number) => ChooseClue(number, false);

    /// <summary>Sets whether all clues are always visible. The card with a single clue is then hidden.</summary>
    public void AllCluesShow(bool allShow)
    {
        this.allShow = allShow;
        ShowClues(looksUp);
    }

    /// <summary>Shows the list of all clues. The selected word stays selected.</summary>
    public void Clicked_Clue() => ShowClues(true);

    protected override void ShowModel(PuzzleData_Crossword model)
    {
        base.ShowModel(model);
        Tile?.Show(model, TileSize);
    }

    protected override bool HasSpaces(PuzzleData_Crossword model, WordRun answer) => model.ClueOf(answer).letters.Contains(',');

    protected override void ShowClue(PuzzleData_Crossword model, WordRun? word)
    {
        if (Clue is null)
            return;
        ShowClues(word is null && !model.Completed);
        HideKeys(word is null);
        if (word is null)
            return;
        var clue = model.ClueOf(word);
        Clue.Show(StringTable.Get(word.Across ? "Crossword_numacross" : "Crossword_numdown", clue.number), clue.text, clue.letters);
    }

    // Hide the list when the player types, as he needs the word's clue and keys.

    protected override void LetterTyped(char letter)
    {
        ShowClues(false);
        base.LetterTyped(letter);
    }

    protected override void TakeBack()
    {
        ShowClues(Model?.Entry is null);
        base.TakeBack();
    }

    /// <summary>Closes the list of clues first, if it is open.</summary>
    protected override void LeaveBoard()
    {
        if (looksUp && !allShow && Model?.Entry is not null)
            ShowClues(false);
        else
            base.LeaveBoard();
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        ShowClues(Model?.Entry is null);
        base.CellTapped(cell, touch);
    }

    /// <summary>Hides the keys while no word is selected. In a tall window, the sheet with the clues then covers their place.</summary>
    private void HideKeys(bool hidden)
    {
        if (Keys.Node.Active != hidden)
            return;
        Keys.Node.Active = !hidden;
        if (Node.GetAbove<WideDesk>() is { IsTall: true } desk)
            desk.Lay();
    }

    private void ShowClues(bool shown)
    {
        looksUp = shown;
        if (Clues is null || Model is not { } model)
            return;
        Clues.Node.Active = shown || allShow;
        Clue!.Node.Active = !shown && !allShow && model.Entry is not null;
        if (Clues.Node.Active)
            Clues.Show(model, model.Entry?.Word ?? FindNext(model));
    }

    private void ChooseClue(int number, bool across)
    {
        if (
            Model is { Completed: false } model
            && (across ? model.acrossClues : model.downClues).Find(clue => clue.number == number) is { } clue
            && model.WordOf(clue, across) is { } word
        )
            Choose(model, word, Nothing);
    }
}
