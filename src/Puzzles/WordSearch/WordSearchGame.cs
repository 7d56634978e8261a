using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The game of word search. The player drags from the first letter of a word to its last, or clicks both.</summary>
public sealed partial class WordSearchGame : WordSearchGrid
{
    private const float PulseStep = 0.05f;

    private Clueword[] clueWords = [];

    public required WordSearchBoard Board { get; init; }

    public required WordSearchPage Page { get; init; }

    // Set by the scene. Views for miniatures don't have these.
    public Magnifier? magnifier { get; set; }
    public WordCoins? Coins { get; set; }
    public HelpButton? helpButton_RevealEndLetter { get; set; }
    public HelpButton? helpButton_RevealRandomWord { get; set; }
    public HelpButton? helpButton_RemoveUnusedLetters { get; set; }

    protected override LetterBoard Letters => Board;

    protected override void ShowBoard(PuzzleData_Wordsearch model)
    {
        clueWords = [.. model.Words.Select(static word => new Clueword(word.Word))];
        if (RenderingForTexture)
            Page.ShowOnTile(model, clueWords, TileSize);
        else
            Page.ShowOnDesk(model, clueWords);
        base.ShowBoard(model);
        Coins?.Forget();
    }

    protected override void ShowModel(PuzzleData_Wordsearch model)
    {
        base.ShowModel(model);
        Drop();
        Board.Found.Clear();
        for (var place = 0; place < clueWords.Length; place++)
        {
            var word = model.Words[place];
            clueWords[place].Found = word.Found;
            gridLetter[word.End].ShowEnd(model.IsEndShown(word.End));
            if (!word.Found)
                continue;
            Board.Found.Add(
                new()
                {
                    Start = word.Start,
                    End = word.End,
                    Found = true,
                }
            );
        }
        if (model.HiddenUnusedLetters)
            hideUnusedLetters(model, false);
        Page.List.Repaint();
    }

    protected override void InkChanged(PuzzleData_Wordsearch model)
    {
        base.InkChanged(model);
        Page.List.Repaint();
    }

    private void hideUnusedLetters(PuzzleData_Wordsearch model, bool animate)
    {
        for (var cell = 0; cell < Board.Count; cell++)
            if (!model.GridLetterUsed(cell))
                gridLetter[cell].GrayOut(animate);
    }

    /// <summary>Keeps the bar around a found word, strikes it out in the list, and pays its reward.</summary>
    private void Celebrate(PuzzleData_Wordsearch model, PuzzleData_Wordsearch.Solution word, WordFoundHighlight bar)
    {
        bar.Found = true;
        Board.Found.Add(bar);
        clueWords[model.IndexOf(word)].Found = true;
        Page.List.Repaint();
        for (var place = 0; place < word.Cells.Length; place++)
            gridLetter[word.Cells[place]].letterPulse(PulseStep * (place + 1));
        var pays = !model.Awarded && !model.HasPaid(word);
        // Otherwise, the coins make the sound.
        if (!pays)
            Sfx.Play("SelectWord");
        WordFound(model, word, bar.End);
        gridLetter[word.End].ShowEnd(model.IsEndShown(word.End));
        if (!pays)
            return;
        Save();
        Coins?.Pay(
            PriceKind,
            puzzleType,
            puzzleID,
            model.IndexOf(word),
            Board.Rect.FromDrawing(Board.MiddleOf(word.Cells.MinBy(cell => (cell % Board.Columns, cell))))
        );
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper)
    {
        if (helper == helpButton_RemoveUnusedLetters)
            return !Model!.HiddenUnusedLetters;
        return helper != helpButton_RevealEndLetter || Model!.Words.Any(Model.CanShowEnd);
    }

    /// <summary>Shows the last letter of a random word.</summary>
    public void Clicked_RevealEndLetter() => Help(helpButton_RevealEndLetter, model =>
        {
            if (model.GetUnfoundWordEnd(World.Random) is not { } word)
                return false;
            model.ShowEnd(word);
            gridLetter[word.End].ShowEnd(true, true);
            Zoom?.Reveal(Board.Rect.FromDrawing(Board.MiddleOf(word.End)), 2 * Board.CellSide);
            return true;
        });

    /// <summary>Finds the next word of the list.</summary>
    public void Clicked_RevealRandomWord() => Help(helpButton_RevealRandomWord, model =>
        {
            if (model.GetUnfoundWord() is not { } word)
                return false;
            Drop();
            Zoom?.GlideBack();
            Celebrate(model, word, new() { Start = word.Start, End = word.End });
            return true;
        });

    /// <summary>Makes the letters grey that belong to no word.</summary>
    public void Clicked_HideUnusedLetters() => Help(helpButton_RemoveUnusedLetters, model =>
        {
            if (model.HiddenUnusedLetters)
                return false;
            model.HiddenUnusedLetters = true;
            hideUnusedLetters(model, true);
            return true;
        });
}
