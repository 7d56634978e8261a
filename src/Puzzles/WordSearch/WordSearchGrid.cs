namespace Gridwise.Puzzles.WordSearch;

/// <summary>What word search and word snake share: the letters, the words that are found among them, and the end of the game.</summary>
public abstract class WordSearchGrid : GridGame<PuzzleData_Wordsearch>
{
    protected WordsearchLetter[] gridLetter { get; private set; } = [];

    protected abstract LetterBoard Letters { get; }

    protected override CellBoard Grid => Letters;

    /// <summary>A word that is found is known.</summary>
    public override bool CanUndo => false;

    protected override PuzzleType PriceKind => PuzzleType.Wordsearch;

    public override string TitleOf(PuzzleData_Wordsearch model) => model.Title;

    protected override void ShowBoard(PuzzleData_Wordsearch model)
    {
        if (gridLetter.Length < model.Width * model.Height) gridLetter = [.. Enumerable.Range(0, model.Width * model.Height).Select(static _ => new WordsearchLetter())];
        Letters.Show(gridLetter, model.Width, model.Height);
        LastCell = 0;
        OpenZoom();
    }

    protected override void ShowModel(PuzzleData_Wordsearch model)
    {
        for (var cell = 0; cell < Letters.Count; cell++) gridLetter[cell].Setup(model.GridLetter(cell));
        MarkStarts(model);
        Letters.Repaint();
    }

    protected void MarkStarts(PuzzleData_Wordsearch model)
    {
        for (var cell = 0; cell < Letters.Count; cell++) gridLetter[cell].IsStart = model.IsStartMarked(cell);
    }

    public override void OnEntered()
    {
        base.OnEntered();
        // A save from elsewhere can hold all words without the end of the game.
        if (Model is { Completed: false } model && model.CheckIfCompleted()) CheckCompletion();
    }

    /// <summary>The steps after each word.</summary>
    /// <param name="hand">The cell on which it was found.</param>
    protected void WordFound(PuzzleData_Wordsearch model, PuzzleData_Wordsearch.Solution word, int hand)
    {
        model.FoundWord(word);
        MarkStarts(model);
        model.CheckIfCompleted();
        AfterMove(hand);
    }

    protected override IEnumerable<int> WrongCells(PuzzleData_Wordsearch model) => [];
}
