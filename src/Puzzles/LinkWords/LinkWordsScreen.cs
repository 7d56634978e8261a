namespace Gridwise.Puzzles.LinkWords;

/// <summary>The screen of linked words.</summary>
public sealed class LinkWordsScreen : GameScreen<PuzzleData_LinkWords>
{
    protected override PuzzleType Kind => PuzzleType.LinkWords;
}
