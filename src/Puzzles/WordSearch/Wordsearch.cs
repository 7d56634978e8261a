namespace Gridwise.Puzzles.WordSearch;

/// <summary>The screen of the word search, or of the word snake.</summary>
public sealed class Wordsearch(PuzzleType kind) : GameScreen<PuzzleData_Wordsearch>
{
    protected override PuzzleType Kind => kind;
}
