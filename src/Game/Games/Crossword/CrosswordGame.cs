/*
 * Adds to the shared word game what a crossword has of its own: once the base class has shown a
 * model, the tile of a miniature is filled, and the clue card follows the chosen word.
 */
using Gridwise.Games.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Games.Crossword;

/// <summary>Plays a crossword: each word has its clue.</summary>
public sealed class CrosswordGame : WordGame<PuzzleData_Crossword>
{
    // Set by the scene.
    public ClueCard? Clue { get; set; }
    public CrosswordTile? Tile { get; init; }

    protected override PuzzleType PriceKind => PuzzleType.Crossword;

    protected override float CompletionDelay => 1.75f;

    protected override void ShowModel(PuzzleData_Crossword model)
    {
        base.ShowModel(model);
        Tile?.Show(model, TileSize);
    }

    protected override void ShowClue(PuzzleData_Crossword model, WordRun? word)
    {
        // A miniature gets no card. On the play screen the card disappears once the puzzle is
        // completed, though its text is still set.
        if (Clue is null) return;
        Clue.Node.Active = !model.Completed;
        if (word is null)
        {
            Clue.ShowPrompt(StringTable.Get("Crossword_touch"));
            return;
        }
        var clue = model.ClueOf(word);
        Clue.Show(StringTable.Get(word.Across ? "Crossword_numacross" : "Crossword_numdown", clue.number), clue.text, clue.letters);
    }
}
