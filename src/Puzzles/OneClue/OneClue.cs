namespace Gridwise.Puzzles.OneClue;

/// <summary>The screen of the crossword with one clue.</summary>
public sealed class OneClue : GameScreen<PuzzleData_OneClue>
{
    protected override PuzzleType Kind => PuzzleType.OneClue;
}
