namespace Gridwise.Puzzles.WordSearch;

/// <summary>The game of word snakes. The player traces one word after another, horizontally and vertically.</summary>
public sealed partial class WordSnakeGame : WordSearchGrid
{
    private const float FoundStep = 0.1f;

    private Clueword[] clueWords = [];
    private Color[] snakeHighlightColors = [];

    public required WordSnakeBoard Board { get; init; }

    // Set by the scene. Views for miniatures only have the title.
    public Text? TitleRenTex { get; set; }
    public SnakeList? List { get; set; }
    public HelpButton? helpButton_RevealEndLetter { get; set; }
    public HelpButton? helpButton_RevealRandomWord { get; set; }

    protected override LetterBoard Letters => Board;

    protected override void ShowBoard(PuzzleData_Wordsearch model)
    {
        clueWords = [.. model.Words.Select(static word => new Clueword(word.Word))];
        snakeHighlightColors = WordSnakeBoard.ColorsFor(model.Words.Count, model.ID);
        base.ShowBoard(model);
        if (List is not null)
            List.Total = model.Words.Count;
        if (TitleRenTex is not null)
            TitleRenTex.Value = model.Title;
        LastCell = model.Words[0].Start;
    }

    protected override void ShowModel(PuzzleData_Wordsearch model)
    {
        base.ShowModel(model);
        ClearPartialSnakePath();
        Board.Lines.Clear();
        for (var place = 0; place < clueWords.Length; place++)
        {
            var word = model.Words[place];
            clueWords[place].Found = word.Found;
            if (!word.Found)
                continue;
            Board.Lines.Add(new(word, snakeHighlightColors[place]));
            foreach (var cell in word.Cells)
                gridLetter[cell].SnakeFound();
        }
        Join(model);
        showSnakeRevealedWords(model);
    }

    protected override void InkChanged(PuzzleData_Wordsearch model)
    {
        base.InkChanged(model);
        List?.Repaint();
    }

    /// <summary>Sorts the lines, and connects each to the next word.</summary>
    private void Join(PuzzleData_Wordsearch model)
    {
        Board.Lines.Sort((line, other) => model.IndexOf(line.Word) - model.IndexOf(other.Word));
        foreach (var line in Board.Lines)
            line.Next = model.GetNextWord(line.Word) is { Found: true } next ? next.Start : null;
        Board.Repaint();
    }

    private void showSnakeRevealedWords(PuzzleData_Wordsearch model) =>
        List?.Show(clueWords.Where((_, place) => model.Words[place].Found || model.Words[place].Revealed));

    /// <summary>Shows the permanent line over a found word, and pays its reward.</summary>
    private void Celebrate(PuzzleData_Wordsearch model, PuzzleData_Wordsearch.Solution word, int hand)
    {
        Board.Traced.Clear();
        var (place, line) = (model.IndexOf(word), new SnakeLine(word, snakeHighlightColors[model.IndexOf(word)]));
        line.Come();
        Board.Lines.Add(line);
        clueWords[place].Found = true;
        for (var letter = 0; letter < word.Cells.Length; letter++)
            gridLetter[word.Cells[letter]].SnakeFound(FoundStep * (letter + 2));
        List?.Pulse(word.Word);
        WordFound(model, word, hand);
        Join(model);
        showSnakeRevealedWords(model);
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper) => helper != helpButton_RevealEndLetter || Model!.NextUnnamedWord() is not null;

    /// <summary>Shows the next word in the list.</summary>
    public void Clicked_RevealEndLetter() => Help(helpButton_RevealEndLetter, model =>
        {
            if (model.NextUnnamedWord() is not { } word)
                return false;
            model.RevealWord(word);
            showSnakeRevealedWords(model);
            // Show the letters in hand again, and not the word that was found last.
            plotPath(model);
            return true;
        });

    /// <summary>Traces a word for the player.</summary>
    public void Clicked_RevealRandomWord() => Help(helpButton_RevealRandomWord, model =>
        {
            if (model.GetUnfoundWord() is not { } word)
                return false;
            ClearPartialSnakePath();
            Zoom?.GlideBack();
            Celebrate(model, word, word.End);
            return true;
        });
}
