namespace Gridwise.Puzzles.WordSearch;

/// <summary>The base class of word search and word snake.</summary>
public abstract class WordSearchGrid : GridGame<PuzzleData_Wordsearch>
{
    protected WordsearchLetter[] gridLetter { get; private set; } = [];

    protected abstract LetterBoard Letters { get; }

    protected override CellBoard Grid => Letters;

    /// <summary>There is no undo, as finding a word can't be forgotten.</summary>
    public override bool CanUndo => false;

    protected override PuzzleType PriceKind => PuzzleType.Wordsearch;

    public override string TitleOf(PuzzleData_Wordsearch model) => model.Title;

    protected override void ShowBoard(PuzzleData_Wordsearch model)
    {
        if (gridLetter.Length < model.Width * model.Height)
            gridLetter = [.. Enumerable.Range(0, model.Width * model.Height).Select(static _ => new WordsearchLetter())];
        Letters.Show(gridLetter, model.Width, model.Height);
        LastCell = 0;
        OpenZoom();
    }

    protected override void ShowModel(PuzzleData_Wordsearch model)
    {
        for (var cell = 0; cell < Letters.Count; cell++)
            gridLetter[cell].Setup(model.GridLetter(cell));
        MarkStarts(model);
        Letters.Repaint();
    }

    protected void MarkStarts(PuzzleData_Wordsearch model)
    {
        for (var cell = 0; cell < Letters.Count; cell++)
            gridLetter[cell].IsStart = model.IsStartMarked(cell);
    }

    /// <summary>Updates everything after a word was found.</summary>
    /// <param name="hand">The cell where the player has finished the word.</param>
    protected void WordFound(PuzzleData_Wordsearch model, PuzzleData_Wordsearch.Solution word, int hand)
    {
        model.FoundWord(word);
        MarkStarts(model);
        AfterMove(hand);
    }

    /// <summary>Runs a helper, and sounds like one even if the player is only offered the coins for it.</summary>
    protected void Help(HelpButton? helper, Func<PuzzleData_Wordsearch, bool> work)
    {
        Sfx.Play("ButtonForward");
        UseHelper(helper!, work);
    }

    protected override IEnumerable<int> WrongCells(PuzzleData_Wordsearch model) => [];
}
