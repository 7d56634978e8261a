using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Crossword;

/// <summary>Plays a crossword: each word has its clue.</summary>
public sealed class CrosswordGame : WordGame<PuzzleData_Crossword>
{
    // Set by the scene.
    public ClueCard? Clue { get; set; }
    public ClueSheet? Clues { get; set; }
    public CrosswordTile? Tile { get; init; }

    private bool looksUp, allShow;

    protected override PuzzleType PriceKind => PuzzleType.Crossword;

    protected override float CompletionDelay => 1.75f;

    /// <summary>A clue of the list was pressed, also one that is solved.</summary>
    public void Clicked_AcrossClue(int number) => ChooseClue(number, true);

    public void Clicked_DownClue(int number) => ChooseClue(number, false);

    /// <summary>All clues are in sight beside the board for the whole game, and the card with one of them isn't needed.</summary>
    public void AllCluesShow(bool allShow)
    {
        this.allShow = allShow;
        ShowClues(looksUp);
    }

    /// <summary>Looks the other clues up. The word under way stays as it is.</summary>
    public void Clicked_Clue() => ShowClues(true);

    protected override void ShowModel(PuzzleData_Crossword model)
    {
        base.ShowModel(model);
        Tile?.Show(model, TileSize);
    }

    protected override void ShowClue(PuzzleData_Crossword model, WordRun? word)
    {
        if (Clue is null) return;
        ShowClues(word is null && !model.Completed);
        if (word is null) return;
        var clue = model.ClueOf(word);
        Clue.Show(StringTable.Get(word.Across ? "Crossword_numacross" : "Crossword_numdown", clue.number), clue.text, clue.letters);
    }

    // Whoever writes wants to see the word's clue and keys.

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

    /// <summary>Looked-up clues go first.</summary>
    protected override void LeaveBoard()
    {
        if (looksUp && !allShow && Model?.Entry is not null) ShowClues(false);
        else base.LeaveBoard();
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        ShowClues(Model?.Entry is null);
        base.CellTapped(cell, touch);
    }

    private void ShowClues(bool shown)
    {
        looksUp = shown;
        if (Clues is null || Model is not { } model) return;
        Clues.Node.Active = shown || allShow;
        Clue!.Node.Active = !shown && !allShow && model.Entry is not null;
        if (Clues.Node.Active) Clues.Show(model, model.Entry?.Word ?? FindNext(model));
    }

    private void ChooseClue(int number, bool across)
    {
        if (Model is { Completed: false } model && (across ? model.acrossClues : model.downClues).Find(clue => clue.number == number) is { } clue && model.WordOf(clue, across) is { } word) Choose(model, word, Nothing);
    }
}
